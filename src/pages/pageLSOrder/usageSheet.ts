/*
 * Sets up the usage document for the shared stock screens, and the receipts that it may quote.
 * `stockFamily` gets the routes, calls and wording and returns the parts that the screens use;
 * `usageSheet` changes only how a memo is saved. The edition is asked on each call, not once at
 * loading.
 */
import { isQuaden } from '@/common/edition'
import { session } from '@/common/session'
import type { SheetSource } from '@/kit/sheet/quoting'
import { stockFamily } from '@/kit/stock/family'
import { findBy, shopTrade } from '@/kit/stock/trade'
import * as calls from '@/services/consumerSheet'
import { dateStrAddDays, getDate } from '@/utils/date'

/** A branch draws goods for its own use. */
const family = stockFamily({
  code: 'LS',
  name: '领用单',
  routes: {
    list: 'pages/pageLSOrder/LSOrderList/LSOrderList',
    query: 'pages/pageLSOrder/LSOrderQuery/LSOrderQuery',
    form: 'pages/pageLSOrder/LSOrderAdd/LSOrderAdd',
    cart: 'pages/pageLSOrder/LSOrderCommit/LSOrderCommit',
    detail: 'pages/pageLSOrder/LSOrderDetail/LSOrderDetail',
    success: 'pages/pageLSOrder/LSOrderSuccess/LSOrderSuccess',
  },
  points: {
    list: '领用单单据列表',
    query: '领用单单据查询条件',
    cart: '领用单-选择商品',
    detail: '领用单详情',
    success: '领用单成功页',
  },
  calls: {
    list: calls.getLSSheetIndex,
    detail: calls.getLSSheetDetail,
    add: calls.createLSSheet,
    edit: calls.editLSSheet,
    remove: calls.deleteLSSheet,
    approve: calls.approveLSSheet,
  },
  lines: { ...shopTrade, search: findBy(calls.queryLSSelectItem) },
  // Outside the quaden edition the spread of `false` adds nothing, so `VoucherNo` isn't sent at
  // all, not even empty.
  own: ({ WarehouseId = 0, WorkerId = 0, VoucherNo = '' }) => ({
    IO: '-',
    WarehouseId,
    WorkerId,
    ...(isQuaden() && { VoucherNo }),
  }),
  // Rows without a meaning here are left out instead of being shown blank.
  facts: (header) => [
    { label: '业务单号', value: header.SheetNo },
    ...(header.VoucherNo ? [{ label: '引用收货单号', value: header.VoucherNo }] : []),
    { label: '门店', value: header.BranchName },
    ...(isQuaden() ? [{ label: '仓库', value: header.WarehouseName }] : []),
    { label: '经手人', value: header.WorkerName },
  ],
  // An absent name would otherwise be printed as "undefined".
  ticket: (header) => ({
    orderType: '领用单：',
    workerName: `经手人: ${header.WorkerName ?? ''}`,
  }),
})

export const usageSheet = {
  ...family,
  detail: {
    ...family.detail,
    // Another memo leaves the quoted receipt alone.
    memo: { record: (draft) => ({ ...family.saving.record(draft), VoucherNo: undefined }) },
  },
} satisfies typeof family

/**
 * Today comes on top: on the 14th, the range begins on the 1st.
 */
const DAYS_BACK = 13

/** The purchase receipts of the branch that a new document may begin with. */
export const receipts: SheetSource<calls.UsageHeader> = {
  point: '领用单引用收货单',
  emptyText: '暂无收货单',
  // The branch and the dates follow the spread, so they win over the same keys in `query`.
  load: (query) =>
    calls.getLSRefPISheetList({
      ...query,
      BranchId: session.selectBranchId,
      begin: dateStrAddDays(-DAYS_BACK, getDate()),
      end: getDate(),
    }),
  // The branch in session replaces one that the row may carry.
  open: (row) => calls.getLSRefPISheetDetails({ ...row, BranchId: session.selectBranchId }),
}
