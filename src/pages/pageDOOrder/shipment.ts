import type { DocumentLine } from '@/bll/product'
import { session } from '@/common/session'
import { useBar } from '@/common/wxp'
import { distributionDetail, distributionSuccess } from '@/kit/delivery/distribution'
import { shipmentName } from '@/kit/delivery/names'
import { shipmentRecord } from '@/kit/delivery/shipmentRecord'
import { deliveryPicking, deliveryTrade } from '@/kit/delivery/trade'
import type { PickingFamily, SheetFamily } from '@/kit/sheet/family'
import type { DistributionHeader, DistributionRow } from '@/services/distributionCalls'
import * as calls from '@/services/doSheet'
import { routes } from './shipmentRoutes'

/** A branch, mostly the head office, ships goods to another one. */
export function shipment() {
  const title = shipmentName()
  const name = `${title}单`
  return {
    code: 'DO',
    name,
    routes,
    points: {
      list: `${title}单据列表`,
      query: `${title}-单据查询条件`,
      cart: `${title}-选择商品`,
      detail: `${title}详情`,
      success: `${title}-审核成功`,
    },
    list: {
      async load(query) {
        const reply = await calls.getDOSheetList({
          ...query,
          BranchId: session.selectBranchId,
          DBranchId: 0,
          TransStatus: -1,
        })
        return reply && { ...reply, rows: reply.rows.map(withBranches) }
      },
      remove: calls.deleteDOSheet,
      staysAfterRefusal: true,
      showsAmounts: () => session.hasDeliveryPriceGrant,
      hidesTotal: true,
    },
    lines: {
      ...deliveryTrade,
      entries: ['scan', 'voice', 'photo'],
      async find(query, header) {
        const reply = await calls.queryDOItem({ ...query, ...goodsFor(header) })
        return reply?.Code === 0 ? { ...reply, rows: reply.rows.map(withPurchasePrice) } : reply
      },
    },
    saving: {
      load: calls.getDOSheetDetail,
      add: calls.addDOSheet,
      edit: calls.editDOSheet,
      record: shipmentRecord,
      words: { save: '保存单据' },
    },
    detail: {
      ...distributionDetail('DB', name),
      // The lines go back as they came.
      record: (draft) => ({ ...shipmentRecord(draft), SheetDetails: draft.stored }),
      approve: ({ Id, ModifiedCount }) => calls.approveDOSheet({ Id, ModifiedCount }),
    },
    success: distributionSuccess,
  } satisfies SheetFamily<DistributionHeader>
}

/** A shipment whose goods are taken from the shelves. However many were asked for, all may go. */
export function pickedShipment(): PickingFamily<DistributionHeader> {
  const family = shipment()
  return {
    ...family,
    lines: {
      ...family.lines,
      admits: () => true,
      find: (query, header) =>
        calls.queryDOItem({ ...query, ...goodsFor(header), WarehouseId: header.WarehouseId }),
    },
    picking: {
      ...deliveryPicking,
      point: `${shipmentName()}引用单据-保存`,
      scans: 'goods',
      takesOthers: true,
    },
  }
}

const goodsFor = ({ BranchId, DBranchId }: DistributionHeader) => ({
  BusinessWay: -1 as const,
  BranchId,
  DBranchId,
})

const withPurchasePrice = (goods: DocumentLine) => ({
  ...goods,
  PurcPrice: goods.PurcPrice ?? goods.ItemPurcPrice,
})

/** In place of a partner the row names both branches. */
function withBranches(row: DistributionRow) {
  const names = [row.BranchName, row.DBranchName].map((name) => name?.trim())
  return { ...row, InfoName: names.filter(Boolean).join('-->') }
}

/** For the screens, which bear the name that the edition has for it. */
export function useShipment() {
  useBar().title = shipmentName()
  return shipment()
}
