/*
 * Describes stock in and stock out to the shared sheet screens. `stockSheet` builds a family from
 * the direction's entry in `ways` and, on editions other than varsen, lays the calls from
 * `olderWays` over it. The edition is read while the family is built, so one built before login
 * can have the wrong calls. Screens come in through `useStockSheet`, which takes the direction
 * from their options.
 */
import type { DocumentLine } from '@/bll/product'
import { isQuaden, isVarsen } from '@/common/edition'
import { useBar, useOptions } from '@/common/wxp'
import type { SheetFamily } from '@/kit/sheet/family'
import { changeSet, goodsFields, withoutDashes } from '@/kit/sheet/save'
import { stockFamily } from '@/kit/stock/family'
import { stockTrade } from '@/kit/stock/trade'
import * as calls from '@/services/stockAdjustSheet'

/** 1 brings goods into stock, 2 takes them out. */
type Way = 1 | 2

/**
 * Keyed by `stockType`. The calls in here serve the older back ends; the newer one has a single
 * set and tells the directions apart by `IO`.
 */
const ways = {
  1: {
    name: '入库',
    IO: '+',
    load: calls.GetIOSheetDetails,
    list: calls.GetIOSheetList,
    save: calls.SaveIOSheet,
    remove: calls.DeleteIOSheet,
    approve: calls.ApproveIOSheet,
  },
  2: {
    name: '出库',
    IO: '-',
    load: calls.GetOOSheetDetails,
    list: calls.GetOOSheetList,
    save: calls.SaveOOSheet,
    remove: calls.DeleteOOSheet,
    approve: calls.ApproveOOSheet,
  },
}

/** Stock in and stock out: one set of screens, told apart by the option `stockType`. */
export function stockSheet(stockType: Way) {
  // Taking out `name` and `IO` leaves just the calls that `olderWays` expects.
  const { name, IO, ...older } = ways[stockType]
  const route = (screen: string) => `pages/pageStock/${screen}/${screen}?stockType=${stockType}`
  const family = stockFamily({
    code: 'SA',
    name: `${name}单`,
    routes: {
      list: route('stockOrder'),
      query: route('stockOrderQuery'),
      form: route('stockOrderAdd'),
      cart: route('stockOrderCommit'),
      detail: route('stockOrderDetail'),
      success: route('stockOrderSuccess'),
    },
    points: {
      list: `${name}单单据列表`,
      query: '入库/出库单单据查询条件',
      cart: `${name}-选择商品`,
      detail: `${name}单单据详情`,
      success: `${name}单成功页`,
    },
    calls: {
      // `IO` comes last so that nothing in the query can replace it; without it the list wouldn't
      // be limited to one direction.
      list: (query) => calls.getStockAdjustSheetIndex({ ...query, IO }),
      detail: calls.getStockAdjustSheetDetail,
      add: calls.createStockAdjustSheet,
      edit: calls.editStockAdjustSheet,
      remove: calls.deleteStockAdjustSheet,
      approve: calls.approveStockAdjustSheet,
    },
    lines: stockTrade,
    // The fields that this kind of document adds to the common header. A header without them sends
    // an empty reason and warehouse 0.
    own: ({ Reason = '', WarehouseId = 0 }) => ({ IO, Reason, WarehouseId }),
    facts: (header) => [
      { label: '业务单号', value: header.SheetNo },
      { label: '门店', value: header.BranchName },
      ...(isQuaden() ? [{ label: '仓库', value: header.WarehouseName }] : []),
      ...(isVarsen() ? [{ label: '原因', value: reasonOf(header) }] : []),
    ],
  })
  // The order of the spreads matters: list, saving and detail are replaced, while routes, points
  // and the rest stay.
  return isVarsen() ? family : { ...family, ...olderWays(family, older) }
}

/** The older back ends have calls of their own, and ask before they take out what isn't there. */
function olderWays(
  { detail }: SheetFamily<calls.StockHeader>,
  { list, load, save, remove, approve }: Omit<(typeof ways)[Way], 'name' | 'IO'>,
): Pick<SheetFamily<calls.StockHeader>, 'list' | 'saving' | 'detail'> {
  return {
    list: { load: list, remove },
    saving: {
      load,
      add: save,
      edit: save,
      // Adding and editing share one call here, so the record itself has to say which document is
      // meant.
      record(draft) {
        const { Memo, Reason = '', SheetNo } = draft.header
        // A new document has no number; spreading the empty value then adds no `SheetNo` field at
        // all.
        const number = SheetNo && { SheetNo: withoutDashes(SheetNo) }
        return changeSet(draft, { Memo, Reason, ...number }, writeOlderLine)
      },
    },
    detail: {
      ...detail,
      // The first attempt sends `isCheck` 1; once the operator has confirmed the shortage, the
      // repeat sends 0.
      approve: ({ Id, ModifiedCount, BranchId }, isConfirmed) =>
        approve({ isCheck: isConfirmed ? 0 : 1, Id, ModifiedCount, BranchId }),
      // A shortage needs both signs, a failed reply and an inner code of 1. A failure with null as
      // its data is no warning.
      isWarning: ({ Code, Data }) => Code !== 0 && (Data as { Code?: number } | null)?.Code === 1,
    },
  }
}

/**
 * Passes on just these six fields, whatever else `goodsFields` yields.
 */
function writeOlderLine(line: DocumentLine) {
  const { ItemId, Qty, Price, Amount, PackFactor, UnitName } = goodsFields(line)
  return { ItemId, Qty, Price, Amount, PackFactor, UnitName }
}

/**
 * The reason may be text or a number; an empty or missing one is looked up as 0. An unknown one
 * gives undefined.
 */
const reasonOf = ({ Reason }: calls.StockHeader) =>
  calls.reasonList.find(({ Id }) => Id === Number(Reason || 0))?.Name

/** For the screens: the family of their direction, whose name they bear. */
export function useStockSheet(title = '') {
  // The option may arrive as text, so '2' has to count as 2. Anything else, even a missing option,
  // means stock in.
  const { stockType } = useOptions<{ stockType: Way | `${Way}` }>()
  const way = Number(stockType) === 2 ? 2 : 1
  useBar().title = ways[way].name + title
  return stockSheet(way)
}
