import { h } from 'vue'
import type { Count } from '@/bll/product'
import { session } from '@/common/session'
import { useBar } from '@/common/wxp'
import { distributionFamily } from '@/kit/delivery/family'
import { arrivalName } from '@/kit/delivery/names'
import ProductionDay from '@/kit/sheet/cart/inputs/ProductionDay.vue'
import { distributionRecord, distributionFields } from '@/kit/delivery/shipmentRecord'
import { deliveryInputs, deliveryTrade } from '@/kit/delivery/trade'
import { isUncounted, withoutMark } from '@/kit/delivery/uncounted'
import type { SheetFamily } from '@/kit/sheet/family'
import * as calls from '@/services/diSheet'
import type { DistributionHeader } from '@/services/distributionCalls'
import { routes } from './arrivalRoutes'

/**
 * A branch takes in what another one has shipped to it; with `isFixed` at the quantities and prices
 * that the shipment says.
 */
export function arrival(isFixed = false) {
  const family = distributionFamily('SH', arrivalName(), {
    detail: calls.getDISheetDetail,
    add: calls.addDISheet,
    edit: calls.editDISheet,
    remove: calls.deleteDISheet,
    approve: calls.approveDISheet,
  })
  return {
    ...family,
    code: 'DI',
    routes,
    list: { ...family.list, load: loadReceived },
    lines: {
      ...deliveryTrade,
      staysWith: 'zero',
      inputs: () => [
        ...deliveryInputs({ keepsQuantities: isFixed, keepsPrices: isFixed }),
        ArrivedDay,
      ],
    },
    saving: {
      ...family.saving,
      forgetsQuotes: true,
      // All lines go each time, under the ids that they came with.
      record: ({ header, lines }) =>
        distributionRecord(
          header,
          lines.map((line, RowNo) => ({
            ...distributionFields(line),
            ...(isUncounted(line) && { Memo: withoutMark(line) }),
            Id: line.Id,
            ItemId: line.ItemId,
            RowNo,
          })),
        ),
    },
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

const ArrivedDay = (props: { count: Count }) => h(ProductionDay, { ...props, keepsFormer: true })

/** For the screens, which bear the name that the edition has for it. */
export function useArrival() {
  useBar().title = arrivalName()
  return arrival()
}
