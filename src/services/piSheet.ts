/*
 * Binds the calls for purchase receipts to their paths and names. The shared factory yields the
 * six usual document calls, the goods search adds a seventh, and the quote factory lets a receipt
 * look up purchase orders. Receipts extend the supplier header of orders, so both kinds of
 * document name vendor, warehouse and handler alike. Adding and editing are separate calls that
 * share the name `SavePISheets`.
 */
import { ofTenant } from '@/bll/call'
import type { SupplierHeader } from './poSheet'
import { quoteCalls } from './quoteCalls'
import { goodsCall, sheetCalls } from './sheetCalls'

/** Goods that a supplier has delivered. */
export interface ReceiptHeader extends SupplierHeader {
  /** Number of the order that they were ordered with, without dashes. */
  VoucherNo?: string
  /** yyyy-mm-dd */
  ArrivalDate?: string
}

const newer = 'api/v1/purchase/sheet/pi/'

/** Purchase receipts. */
export const {
  list: getPISheetList,
  remove: deletePISheet,
  add: addPISheet,
  edit: editPISheet,
  detail: getPISheetDetails,
  approve: approvePISheet,
} = sheetCalls<ReceiptHeader>({
  code: 'PI',
  newer,
  list: ['获取采购收货列表', 'getPISheetList', 'QueryPISheetList'],
  remove: ['删除采购收货单据', 'deletePISheet', 'DeltetPISheets'],
  add: ['新增采购收货单', 'addPISheet', 'SavePISheets'],
  edit: ['编辑采购收货单', 'editPISheet', 'SavePISheets'],
  detail: ['查询采购收货详情', 'getPISheetDetails', 'QueryPISheetDetail'],
  approve: ['审核采购收货单', 'approvePISheet', 'ApprovePISheets'],
  rowsField: 'PISheetList',
  always: { VendorId: 0 },
})

/**
 * Shares the name `QueryePurchaseItem` with the search for orders, but needs no warehouse.
 */
export const queryPIItems = goodsCall<
  Pick<ReceiptHeader, 'BranchId' | 'VendorId'> & { IsPureQuery?: boolean }
>(['采购收货搜索商品', 'queryPIItems', 'QueryePurchaseItem'], newer)

/** The orders that a receipt may quote. */
export const { list: getRefPOSheetList, detail: getRefPOSheetDetails } = quoteCalls<ReceiptHeader>({
  newer,
  list: ['采购收货查询可引用的采购订单列表', 'getRefPOSheetList', 'getPOSheet'],
  detail: ['采购收货查询引用的采购订单列表详情', 'getRefPOSheetDetails', 'GetPOSheetDetails'],
  rowsField: 'POSheetList',
  // A function, so that `ofTenant` runs when it is called and not while the module loads.
  olderList: () => ofTenant({ TransNo: 'PO' }),
  olderDetail: { Type: 1 },
})
