import { h } from 'vue'
import type { Count } from '@/bll/product'
import { session } from '@/common/session'
import { useBar } from '@/common/wxp'
import DeliveryPrice from '@/kit/delivery/DeliveryPrice.vue'
import { distributionDetail, distributionSuccess } from '@/kit/delivery/distribution'
import { arrivalName } from '@/kit/delivery/names'
import ProductionDay from '@/kit/delivery/ProductionDay.vue'
import { distributionRecord, goodsFields } from '@/kit/delivery/shipmentRecord'
import { deliveryTrade } from '@/kit/delivery/trade'
import PickedQuantity from '@/kit/sheet/cart/inputs/PickedQuantity.vue'
import type { SheetFamily } from '@/kit/sheet/family'
import * as calls from '@/services/diSheet'
import type { DistributionHeader } from '@/services/distributionCalls'
import { routes } from './arrivalRoutes'

/**
 * A branch takes in what another one has shipped to it; with `isFixed` at the quantities and prices
 * that the shipment says.
 */
export function arrival(isFixed = false) {
  const title = arrivalName()
  const name = `${title}单`
  return {
    code: 'DI',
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
      load: loadReceived,
      remove: calls.deleteDISheet,
      staysAfterRefusal: true,
      showsAmounts: () => session.hasDeliveryPriceGrant,
      hidesTotal: true,
    },
    lines: {
      ...deliveryTrade,
      staysWith: 'zero',
      inputs: () => inputs(isFixed),
    },
    saving: {
      load: calls.getDISheetDetail,
      add: calls.addDISheet,
      edit: calls.editDISheet,
      forgetsQuotes: true,
      // All lines go each time, under the ids that they came with.
      record: ({ header, lines }) =>
        distributionRecord(
          header,
          lines.map((line, RowNo) => ({
            ...goodsFields(line),
            Id: line.Id,
            ItemId: line.ItemId,
            RowNo,
          })),
        ),
    },
    detail: {
      ...distributionDetail('SH', name),
      record: ({ header, stored }) => distributionRecord(header, stored),
      approve: ({ Id, ModifiedCount }) => calls.approveDISheet({ Id, ModifiedCount }),
    },
    success: distributionSuccess,
  } satisfies SheetFamily<DistributionHeader>
}

/** Its rows name the branch that gets the goods. */
const loadReceived: SheetFamily['list']['load'] = async (query) => {
  const reply = await calls.getDISheetList({ ...query, DBranchId: session.selectBranchId })
  return (
    reply && {
      ...reply,
      rows: reply.rows.map((row) => ({ ...row, BranchName: row.DBranchName })),
    }
  )
}

function inputs(disabled: boolean): ReturnType<SheetFamily['lines']['inputs']> {
  type Props = { count: Count }
  return [
    (props: Props) => h(PickedQuantity, { ...props, disabled }),
    (props: Props) => h(DeliveryPrice, { ...props, disabled }),
    (props: Props) => h(ProductionDay, { ...props, keepsFormer: true }),
  ]
}

/** For the screens, which bear the name that the edition has for it. */
export function useArrival() {
  useBar().title = arrivalName()
  return arrival()
}
