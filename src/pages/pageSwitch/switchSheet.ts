/*
 * Describes the warehouse transfer sheet to `stockFamily`: its screens, back-end calls, line
 * inputs and the facts that are shown of it. `warehousesOf` feeds the detail, the outcome and the
 * printed ticket alike, so a change to its labels shows in all three.
 */
import { h } from 'vue'
import type { Count } from '@/bll/product'
import LineMemoInput from '@/kit/sheet/cart/inputs/LineMemoInput.vue'
import PlainQuantity from '@/kit/sheet/cart/inputs/PlainQuantity.vue'
import { stockFamily } from '@/kit/stock/family'
import { findBy, shopTrade } from '@/kit/stock/trade'
import { getSwitchProduct } from '@/services/product'
import * as calls from '@/services/switchSheet'

/**
 * Limits the memo of a line as well as that of the whole sheet.
 */
export const LONGEST_MEMO = 63

const ShortMemo = ({ count }: { count: Count }) =>
  h(LineMemoInput, { count, longest: LONGEST_MEMO })

const warehousesOf = (header: calls.SwitchHeader) => [
  { label: '发货仓库', value: header.OutWarehouseName },
  { label: '收货仓库', value: header.InWarehouseName },
]

/** Goods go from one warehouse of a branch to another. */
export const switchSheet = stockFamily({
  code: 'ZC',
  name: '转仓单',
  routes: {
    list: 'pages/pageSwitch/switchOrder/switchOrder',
    query: 'pages/pageSwitch/switchOrderQuery/switchOrderQuery',
    form: 'pages/pageSwitch/switchOrderAdd/switchOrderAdd',
    cart: 'pages/pageSwitch/switchOrderCommit/switchOrderCommit',
    detail: 'pages/pageSwitch/switchOrderDetail/switchOrderDetail',
    success: 'pages/pageSwitch/switchOrderSuccess/switchOrderSuccess',
  },
  points: {
    list: '转仓单单据列表',
    query: '转仓单单据查询条件',
    cart: '转仓单-选择商品',
    detail: '转仓单单据详情',
    success: '转仓单成功页',
  },
  calls: {
    list: calls.getSwitchSheetIndex,
    detail: calls.getSwitchSheetDetail,
    add: calls.createSwitchSheet,
    edit: calls.editSwitchSheet,
    remove: calls.deleteSwitchSheet,
    approve: calls.approveSwitchSheet,
  },
  lines: {
    ...shopTrade,
    search: findBy(getSwitchProduct),
    // Lines take a quantity and a memo, with the memo input bound to the limit above.
    inputs: () => [PlainQuantity, ShortMemo],
  },
  // Picks the two warehouse ids out of what it is given; a missing one becomes 0.
  own: ({ OutWarehouseId = 0, InWarehouseId = 0 }) => ({ OutWarehouseId, InWarehouseId }),
  linesField: 'SheetDetails',
  longestMemo: LONGEST_MEMO,
  facts: (header) => [
    { label: '业务单号', value: header.SheetNo },
    { label: '门店', value: header.BranchName },
    ...warehousesOf(header),
  ],
  outcome: warehousesOf,
  // Both warehouses share one field, on two lines: with names A and B it reads “发货仓库名称：A”, then
  // “收货仓库名称：B”. A missing name leaves nothing after the colon.
  ticket: (header) => ({
    warehouseName: warehousesOf(header)
      .map(({ label, value = '' }) => `${label}名称：${value}`)
      .join('\r\n'),
  }),
})
