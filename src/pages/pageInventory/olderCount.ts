/*
 * Describes the count document to the shared sheet screens: its routes, how goods are found, how a
 * draft becomes a request, and what the detail and success screens tell. Goods found by search get
 * their book stock and cost under the names that the profit functions read. From there a line is
 * compared with the books while it is counted, and written with both quantities when it is saved.
 * The total profit is not part of what is sent; it is reckoned from the lines whenever a sheet is
 * loaded.
 */
import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { money } from '@/common/numberFormat'
import { session } from '@/common/session'
import { countWords } from '@/kit/count/record'
import PlainQuantity from '@/kit/sheet/cart/inputs/PlainQuantity.vue'
import type { SheetFamily } from '@/kit/sheet/family'
import { changeSet } from '@/kit/sheet/save'
import * as crSheet from '@/services/crSheet'
import { getProductSelectItem } from '@/services/product'
import CountedLine from './checkInventoryDetail/components/CountedLine.vue'
import { profitCost, profitOf } from './profit'

/**
 * Folder and file share a name: 'inventorySuccess' gives
 * 'pages/pageInventory/inventorySuccess/inventorySuccess'. The result has to match a key in this
 * folder's routes.
 */
const route = (screen: string) => `pages/pageInventory/${screen}/${screen}`
const cart = route('inventoryGoodsCommit')

/**
 * The extra field is filled in by load below, so a header that has just begun lacks it.
 */
interface Header extends crSheet.OlderCountHeader {
  profitCost?: number
}

/** What a search tells of the books, by the names that count sheets know. */
const withBooks = (goods: DocumentLine): DocumentLine => ({
  ...goods,
  CostPrice: goods.PurcPrice,
  StockQty: goods.StockRemains,
})

/**
 * With 7 on the books and 1 counted, the second fact reads -6. Goods outside the cart have no
 * count yet, so that entry is falsy for them.
 */
const againstBooks = (line: DocumentLine) => [
  `【库存】 ${toNumber(line.StockQty)}`,
  line.isInCart && `【盈亏数量】 ${profitOf(line)}`,
]

/**
 * Names the fields that go out, so that whatever else a line carries stays here. The counted
 * quantity travels as CheckQty, beside the StockQty it was compared with.
 */
const writeLine = ({ ItemId, ItemName, Qty, ...line }: DocumentLine) => ({
  ItemId,
  ItemName,
  CheckQty: Qty,
  PackFactor: line.PackFactor,
  CostPrice: line.CostPrice,
  SalePrice: line.SalePrice,
  StockQty: line.StockQty,
})

/** Counts without a batch, each compared with the books and approved by itself. */
export const olderCount = {
  code: 'CR',
  name: '盘点单',
  routes: {
    list: route('inventoryOrderList'),
    query: route('inventoryGoodsQuery'),
    form: cart,
    cart,
    detail: route('checkInventoryDetail'),
    success: route('inventorySuccess'),
  },
  points: {
    list: '标准版盘点单单据列表',
    query: '标准版盘点-单据查询条件',
    cart: '标准版盘点-选择商品',
    detail: '标准版盘点单单据详情',
    success: '标准版盘点单成功页',
  },
  list: { load: crSheet.queryAllSheet, remove: crSheet.deleteSheet },
  lines: {
    staysWith: 'anything',
    // Zero passes, since finding none of a goods is a valid count.
    objection: ({ Qty }) => (Qty < 0 ? '盘点数量不能为负数' : undefined),
    prices: () => 'absent',
    countsLines: true,
    search: {
      // The flag is taken out of the query and sent under another name. A reply that failed, or
      // none at all, goes back untouched, because it may have no rows to map.
      async find({ isPrecise, ...query }) {
        const TransNo = isPrecise ? undefined : 'GL'
        const reply = await getProductSelectItem({ ...query, TransNo, IsPreciseQuery: isPrecise })
        return reply?.Code === 0 ? { ...reply, rows: reply.rows.map(withBooks) } : reply
      },
      words: { nothingTyped: '请输入查询条件' },
    },
    facts: againstBooks,
    lineFacts: againstBooks,
    inputs: () => [PlainQuantity],
  },
  saving: {
    // Reckoned from the loaded lines, so the cost on the detail screen is that of the saved sheet.
    async load(ask) {
      const reply = await crSheet.querySheetDetail(ask)
      return reply?.Code === 0
        ? { ...reply, header: { ...reply.header, profitCost: profitCost(reply.lines) } }
        : reply
    },
    begin: () => ({ BranchId: session.branchId, Memo: '' }),
    // Both add and edit use saveSheet, so Master has to tell them apart: an empty string for a new
    // sheet, the id with its ModifiedCount for a stored one. It stands after the spread so that it
    // wins over a Master from there.
    record(draft) {
      const { Id, ModifiedCount, OperDate } = draft.header
      const Master = Id ? { Id, ModifiedCount, OperDate } : ''
      return { ...changeSet(draft, {}, writeLine), Master }
    },
    add: crSheet.saveSheet,
    edit: crSheet.saveSheet,
    words: { ...countWords, save: '保存单据' },
  },
  detail: {
    // The number is left out while there is none, and the cost for those without the grant to see
    // purchase prices.
    facts: ({ BranchName, SheetNo, profitCost: cost }) => [
      { label: '门店信息', value: BranchName },
      ...(SheetNo ? [{ label: '盘点单号', value: SheetNo }] : []),
      ...(session.hasInPriceGrant ? [{ label: '盈亏成本', value: money(cost) }] : []),
    ],
    line: CountedLine,
    memo: false,
    approve: ({ Id, ModifiedCount }) => crSheet.cRSheetApprove({ Id, ModifiedCount }),
  },
  success: {
    title: '提交成功',
    facts: () => [{ label: '门店', value: session.branchName }],
    ways: ['detail', 'again'],
  },
} satisfies SheetFamily<Header>
