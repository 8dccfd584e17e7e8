import type { DocumentLine } from '@/bll/product'
import { isQuaden, isVarsen } from '@/common/edition'
import { useBar, useOptions } from '@/common/wxp'
import { ticketOf } from '@/kit/sheet/detail/ticket'
import type { SheetFamily } from '@/kit/sheet/family'
import { costPrices } from '@/kit/sheet/prices'
import { changeSet, flatRecord, goodsFields, withoutDashes } from '@/kit/sheet/save'
import StockLine from '@/kit/stock/StockLine.vue'
import { stockTrade, writeStockLine } from '@/kit/stock/trade'
import * as calls from '@/services/stockAdjustSheet'

/** 1 brings goods into stock, 2 takes them out. */
type Way = 1 | 2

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
  const { name, IO, ...older } = ways[stockType]
  const route = (screen: string) => `pages/pageStock/${screen}/${screen}?stockType=${stockType}`
  return {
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
    list: isVarsen()
      ? {
          load: (query) => calls.getStockAdjustSheetIndex({ ...query, IO }),
          remove: calls.deleteStockAdjustSheet,
          query: () => ({}),
        }
      : { load: older.list, remove: older.remove, query: () => ({}) },
    lines: { ...stockTrade, filesGoods: true },
    saving: {
      load: isVarsen() ? calls.getStockAdjustSheetDetail : older.load,
      add: isVarsen() ? calls.createStockAdjustSheet : older.save,
      edit: isVarsen() ? calls.editStockAdjustSheet : older.save,
      record(draft) {
        const { Memo, Reason = '', WarehouseId = 0, SheetNo } = draft.header
        return isVarsen()
          ? flatRecord(draft, { IO, Memo, Reason, WarehouseId }, writeStockLine)
          : changeSet(
              draft,
              { Memo, Reason, ...(SheetNo && { SheetNo: withoutDashes(SheetNo) }) },
              writeOlderLine,
            )
      },
    },
    detail: {
      facts: (header) => [
        { label: '业务单号', value: header.SheetNo },
        { label: '门店', value: header.BranchName },
        ...(isQuaden() ? [{ label: '仓库', value: header.WarehouseName }] : []),
        ...(isVarsen() ? [{ label: '原因', value: reasonOf(header) }] : []),
      ],
      line: StockLine,
      approve: ({ Id, ModifiedCount, BranchId }, isConfirmed) =>
        isVarsen()
          ? calls.approveStockAdjustSheet({ Id, ModifiedCount })
          : older.approve({ isCheck: isConfirmed ? 0 : 1, Id, ModifiedCount, BranchId }),
      isWarning: ({ Code, Data }) =>
        !isVarsen() && Code !== 0 && (Data as { Code?: number } | null)?.Code === 1,
      ticket: (sheet) => ({
        printData: { ...ticketOf('SA', sheet, costPrices()), orderType: `${name}单: ` },
        templateVersion: 3,
      }),
    },
    success: {
      title: '提交成功',
      facts: ({ BranchName }) => [{ label: '生效门店', value: BranchName }],
      ways: ['detail', 'print', 'again'],
    },
  } satisfies SheetFamily<calls.StockHeader>
}

function writeOlderLine(line: DocumentLine) {
  const { ItemId, Qty, Price, Amount, PackFactor, UnitName } = goodsFields(line)
  return { ItemId, Qty, Price, Amount, PackFactor, UnitName }
}

const reasonOf = ({ Reason }: calls.StockHeader) =>
  calls.reasonList.find(({ Id }) => Id === Number(Reason || 0))?.Name

/** For the screens: the family of their direction, whose name they bear. */
export function useStockSheet(title = '') {
  const { stockType } = useOptions<{ stockType: Way | `${Way}` }>()
  const way = Number(stockType) === 2 ? 2 : 1
  useBar().title = ways[way].name + title
  return stockSheet(way)
}
