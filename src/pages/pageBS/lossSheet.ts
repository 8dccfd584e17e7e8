/*
 * Describes sheets for lost or damaged goods to the shared stock screens. stockFamily receives the
 * routes, the names of the pages, the server calls and the facts of the header, while the lines
 * follow stockTrade.
 */
import { isQuaden } from '@/common/edition'
import { withoutDashes } from '@/kit/sheet/save'
import { stockFamily } from '@/kit/stock/family'
import { stockTrade } from '@/kit/stock/trade'
import * as calls from '@/services/bsSheet'

/** Goods that were lost or damaged leave the stock. */
export const lossSheet = stockFamily({
  code: 'BS',
  name: '报损单',
  routes: {
    list: 'pages/pageBS/BSOrder/BSOrder',
    query: 'pages/pageBS/BSOrderQuery/BSOrderQuery',
    form: 'pages/pageBS/BSOrderAdd/BSOrderAdd',
    cart: 'pages/pageBS/BSOrderCommit/BSOrderCommit',
    detail: 'pages/pageBS/BSOrderDetail/BSOrderDetail',
    success: 'pages/pageBS/BSOrderSuccess/BSOrderSuccess',
  },
  points: {
    list: '报损单-单据列表',
    query: '报损单-单据查询条件',
    cart: '报损单-选择商品',
    detail: '报损单-单据详情',
    success: '报损单-成功页',
  },
  calls: {
    // The sheet number loses its dashes before the search; the other conditions pass unchanged.
    list: (query) => calls.getBSSheetIndex({ ...query, SheetNo: withoutDashes(query.SheetNo) }),
    detail: calls.getBSSheetDetail,
    add: calls.createBSSheet,
    edit: calls.editBSSheet,
    remove: calls.deleteBSSheet,
    approve: calls.approveBSSheet,
  },
  lines: stockTrade,
  // Each of these sheets carries the minus sign. An undefined WarehouseId becomes 0, but null
  // would stay null, as a default steps in for undefined only.
  own: ({ WarehouseId = 0 }) => ({ IO: '-', WarehouseId }),
  facts: (header) => [
    { label: '业务单号', value: header.SheetNo },
    { label: '门店', value: header.BranchName },
    ...(isQuaden() ? [{ label: '仓库', value: header.WarehouseName }] : []),
  ],
})
