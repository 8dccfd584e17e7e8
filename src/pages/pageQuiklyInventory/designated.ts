import type { DocumentLine } from '@/bll/product'
import { loadWhole } from '@/common/loadWhole'
import { money } from '@/common/numberFormat'
import type { PageQuery } from '@/common/pages'
import PickedQuantity from '@/kit/sheet/cart/inputs/PickedQuantity.vue'
import type { PickingFamily } from '@/kit/sheet/family'
import { isOther } from '@/kit/sheet/cart/line'
import { getProductSelectItem } from '@/services/product'
import { countedLine, type CountHeader } from '@/services/inventoryBatch'
import { quickCount } from './quickCount'

/** Goods that are counted more often than others, by the numbers that a search knows them by. */
export const designatedList = [
  { id: 4096, name: '日清商品' },
  { id: 64, name: '高值商品' },
  { id: 128, name: '交班盘点' },
]

export const MOST_DESIGNATED = 100

/** The goods of these kinds: one more than can be counted at once tells that there are too many. */
export async function findDesignated(dIds: number[], { BranchId }: CountHeader) {
  const most = MOST_DESIGNATED + 1
  const load = (page: PageQuery) =>
    getProductSelectItem({
      CategoryIds: [],
      BrandIds: [],
      Query: '',
      ...page,
      TransNo: 'CR',
      VendorId: 0,
      InventoryItemMoreFeature: dIds,
      IsStock: 'Y',
      BranchId,
    })
  const reply = await loadWhole(load, { keyOf: ({ ItemId }) => ItemId, pageSize: most, most })
  return reply?.Code === 0 ? { ...reply, rows: reply.rows.map(countedLine) } : reply
}

const stockOf = ({ StockQty }: DocumentLine) => String(StockQty ?? 0)

/** All of them are lines from the beginning, and each is ticked off once it is counted. */
export const designatedCount = {
  ...quickCount,
  lines: {
    ...quickCount.lines,
    // None can be left out for want of room.
    admits: () => true,
    head: (line) => [
      [{ label: line.ItemCode }, { label: '零售价：', value: money(line.SalePrice) }],
    ],
    inputs: () => [PickedQuantity],
  },
  saving: { ...quickCount.saving, words: { save: '保存单据' } },
  picking: {
    point: '快速盘点-指定商品',
    scans: 'goods',
    facts: (line) => [!line.UnitName && '未指定', !isOther(line) && `库存 ${stockOf(line)}`],
    words: { marks: ['待盘点', '已盘点'], unit: '种' },
    countingChecks: true,
    doubt: (unchecked) => `还有 ${unchecked} 种商品未盘点，将按 0 提交，是否继续？`,
  },
} satisfies PickingFamily<CountHeader>
