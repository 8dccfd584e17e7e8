/*
 * Assembles the sheet family for outgoing shipments: the server calls, the search for goods, and
 * how a document is saved and shown. `shipment` starts from the shared distribution family and
 * overrides parts of it, and `pickedShipment` does the same with the result of `shipment`. The
 * order of the spreads matters throughout, because a later entry replaces an earlier one whole and
 * does not merge with it.
 */
import { h } from 'vue'
import type { DocumentLine } from '@/bll/product'
import { session } from '@/common/session'
import { useBar } from '@/common/wxp'
import { distributionFamily } from '@/kit/delivery/family'
import { shipmentName } from '@/kit/delivery/names'
import { shipmentRecord } from '@/kit/delivery/shipmentRecord'
import { deliveryPicking, deliveryTrade, shelfTrade } from '@/kit/delivery/trade'
import SheetLine from '@/kit/sheet/detail/SheetLine.vue'
import type { PickingFamily, PriceSight, SheetFamily } from '@/kit/sheet/family'
import type { DistributionHeader, DistributionRow } from '@/services/distributionCalls'
import * as calls from '@/services/doSheet'
import { routes } from './shipmentRoutes'

/** A branch, mostly the head office, ships goods to another one. */
export function shipment() {
  const family = distributionFamily('DB', shipmentName(), {
    detail: calls.getDOSheetDetail,
    add: calls.addDOSheet,
    edit: calls.editDOSheet,
    remove: calls.deleteDOSheet,
    approve: calls.approveDOSheet,
  })
  // `satisfies` checks the shape but keeps the exact type, on which `pickedShipment` builds.
  return {
    ...family,
    code: 'DO',
    routes,
    list: {
      ...family.list,
      // The fixed filters stand after `...query`, so the query cannot override them. An empty
      // reply is passed on before its rows are touched.
      async load(query) {
        const reply = await calls.getDOSheetList({
          ...query,
          BranchId: session.selectBranchId,
          DBranchId: 0,
          TransStatus: -1,
        })
        return reply && { ...reply, rows: reply.rows.map(withBranches) }
      },
    },
    lines: {
      ...deliveryTrade,
      search: {
        // Only a reply with `Code` 0 has its rows converted; another one goes back unchanged, so
        // the caller can still see the failure.
        async find(query, header) {
          const reply = await calls.queryDOItem({ ...query, ...goodsFor(header) })
          return reply?.Code === 0
            ? { ...reply, rows: reply.rows.map(calls.withPurchasePrice) }
            : reply
        },
        entries: ['scan', 'voice', 'photo'],
      },
    },
    saving: { ...family.saving, record: shipmentRecord },
    detail: { ...family.detail, line: ShippedLine },
  } satisfies SheetFamily<DistributionHeader>
}

/** A shipment whose goods are taken from the shelves. */
export function pickedShipment(): PickingFamily<DistributionHeader> {
  const family = shipment()
  return {
    ...family,
    lines: {
      ...family.lines,
      ...shelfTrade(),
      search: {
        // Narrows the search to the warehouse of the header. This `search` replaces the one from
        // `shipment`, so its `entries` and the step with `withPurchasePrice` do not apply here.
        find: (query, header) =>
          calls.queryDOItem({ ...query, ...goodsFor(header), WarehouseId: header.WarehouseId }),
      },
    },
    picking: {
      ...deliveryPicking,
      point: `${shipmentName()}引用单据-保存`,
      scans: 'goods',
    },
  }
}

/** Gifts go on their way like all other goods. */
const ShippedLine = ({ line, prices }: { line: DocumentLine; prices: PriceSight }) =>
  h(SheetLine, { line: { ...line, OtherQty: 0 }, prices })

const goodsFor = ({ BranchId, DBranchId }: DistributionHeader) => ({
  BusinessWay: -1 as const,
  BranchId,
  DBranchId,
})

/** In place of a partner the row names both branches. */
function withBranches(row: DistributionRow) {
  // Blank or missing names drop out, so the arrow stands only between two real ones: `A` and `B`
  // give `A-->B`, while `A` alone stays `A`.
  const names = [row.BranchName, row.DBranchName].map((name) => name?.trim())
  return { ...row, InfoName: names.filter(Boolean).join('-->') }
}

/** For the screens, which bear the name that the edition has for it. */
export function useShipment() {
  // Changes the title of the bar as well; use `shipment` where only the family is needed.
  useBar().title = shipmentName()
  return shipment()
}
