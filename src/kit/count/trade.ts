import { picksOf } from '@/bll/inventoryRange'
import type { SheetTrade } from '@/kit/sheet/family'
import { countedLine, type CountHeader } from '@/services/inventoryBatch'
import { getProductSelectItem } from '@/services/product'
import CountInputs from './CountInputs.vue'

const SUPPLIER = 4

/** Only a search can tell whose goods come from the supplier of a batch. */
const supplierOf = ({ batch }: CountHeader) =>
  batch?.CheckRange === SUPPLIER ? (picksOf(batch.CheckDetail)[0]?.Id ?? 0) : 0

/** How goods are counted: nothing found is a count too, and so are more sold than were there. */
export const countTrade = {
  staysWith: 'anything',
  prices: () => 'shown',
  countsLines: true,
  search: {
    async find({ isPrecise, ...query }, header) {
      const reply = await getProductSelectItem({
        ...query,
        IsPreciseQuery: isPrecise,
        TransNo: 'CR',
        VendorId: supplierOf(header),
        BranchId: header.BranchId,
      })
      return reply?.Code === 0 ? { ...reply, rows: reply.rows.map(countedLine) } : reply
    },
  },
  facts: ({ Specification }) => [Specification && `【规格】${Specification}`],
  inputs: () => [CountInputs],
} satisfies SheetTrade<CountHeader>
