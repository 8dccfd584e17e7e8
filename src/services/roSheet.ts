/*
 * Sets up the calls for purchase returns by handing names and path endings to the shared builders
 * of `sheetCalls` and `quoteCalls`. Storing and reading returns, searching goods, quoting receipts
 * and importing recognised goods all hang on one path prefix for the newer back end. No request is
 * sent when the module loads; the builders only give back functions.
 */
import type { ReceiptHeader } from './piSheet'
import type { SupplierHeader } from './poSheet'
import { quoteCalls } from './quoteCalls'
import { goodsCall, importCall, sheetCalls } from './sheetCalls'

/** Goods that go back to their supplier. */
export interface ReturnHeader extends SupplierHeader {
  /** Number of the receipt that they came with, without dashes. */
  VoucherNo?: string
}

/**
 * Must end in a slash, because the builders append their endings directly: `sheetCalls` makes
 * "…/ro/delete" of it.
 */
const newer = 'api/v1/purchase/sheet/ro/'

/** Purchase returns. */
export const {
  list: getROSheetList,
  remove: deleteROSheet,
  add: addROSheet,
  edit: editROSheet,
  detail: getROSheetDetails,
  approve: approveROSheet,
} = sheetCalls<ReturnHeader>({
  code: 'RO',
  newer,
  list: ['获取采购退货列表', 'getROSheetList', 'QueryAllSheetROSheet'],
  remove: ['删除采购退货单据', 'deleteROSheet', 'ROSheetDelete'],
  add: ['新增采购退货单', 'addROSheet', 'SaveROSheet'],
  edit: ['编辑采购退货单', 'editROSheet', 'SaveROSheet'],
  detail: ['查询采购退货详情', 'getROSheetDetails', 'GetROSheetDetails'],
  approve: ['审核采购退货单', 'approveROSheet', 'ROSheetApprove'],
  rowsField: 'Sheets',
  olderDates: ['StartDate', 'EndDate'],
  always: { VendorId: 0 },
})

/**
 * Branch and supplier travel along with the search conditions.
 */
export const queryROItems = goodsCall<Pick<ReturnHeader, 'BranchId' | 'VendorId'>>(
  ['采购退货搜索商品', 'queryROItems', 'QueryePurchaseItem'],
  newer,
)

/** The receipts that a return may quote. */
export const { list: getRefPISheetList, detail: getRefPISheetDetails } = quoteCalls<ReceiptHeader>({
  newer,
  list: ['采购退货查询可引用的采购收货单列表', 'getRefPISheetList', 'QueryPISheetList'],
  detail: ['采购退货查询引用的采购收货单详情', 'getRefPISheetDetails', 'QueryPISheetDetail'],
  rowsField: 'PISheetList',
})

/**
 * Unlike `goodsCall`, `importCall` appends nothing, so the path is whole here.
 */
export const ROImportItem = importCall<Pick<ReturnHeader, 'BranchId' | 'VendorId'>>(
  ['采购订单导入商品', 'POImportItem'],
  `${newer}generasheetdetail`,
)
