/*
 * Defines the header that supplier documents share and binds the calls for purchase orders. The
 * sheet factory yields the six usual document calls, while goods search, item information and
 * import are bound one by one under the same path prefix.
 */
import { call } from '@/bll/call'
import { goodsCall, importCall, sheetCalls, type SheetHeader, type StoredSheet } from './sheetCalls'

/** What documents say that are made out to a supplier. */
export interface SupplierHeader extends SheetHeader {
  VendorId: number
  /**
   * The goods search for orders requires it; the one for receipts does not.
   */
  WarehouseId: number
  /** The handler. */
  WorkerId: number
  // Told of stored documents.
  VendorCode?: string
  VendorName?: string
  WarehouseName?: string
  WorkerName?: string
  OperName?: string
  BranchAddress?: string
  BranchPhone?: string
  TenantPhone?: string
}

export type StoredOrder = StoredSheet<SupplierHeader>

/**
 * The closing slash matters, as names are appended directly: `queryiteminfo` gives
 * `api/v1/purchase/sheet/po/queryiteminfo`.
 */
const newer = 'api/v1/purchase/sheet/po/'

/** Purchase orders. */
export const {
  list: getPOSheetList,
  remove: deletePOSheet,
  add: addPOSheet,
  edit: editPOSheet,
  detail: getPOSheetDetails,
  approve: approvePOSheet,
} = sheetCalls<SupplierHeader>({
  code: 'PO',
  newer,
  list: ['获取订货单列表', 'getPOSheetList', 'GetPOSheetList'],
  remove: ['删除采购订单', 'deletePOSheet', 'SheetDelete'],
  add: ['新增采购订单', 'addPOSheet', 'POSheetSubmit'],
  edit: ['编辑采购订单', 'editPOSheet', 'POSheetSubmit'],
  detail: ['查询采购订单详情', 'getPOSheetDetails', 'GetPOSheetDetails'],
  approve: ['审核采购订单', 'approvePOSheet', 'POSheetApprove'],
  rowsField: 'POSheetList',
  always: { VendorId: 0 },
})

export const queryPOItems = goodsCall<
  Pick<SupplierHeader, 'BranchId' | 'VendorId' | 'WarehouseId'>
>(['采购订单搜索商品', 'queryPOItems', 'QueryePurchaseItem'], newer)

/**
 * Its answer is typed `unknown`, so a caller has to narrow it before use.
 */
export const getPOItemDetails = call<object, unknown>({
  name: '获取采购订单商品参考信息',
  key: 'GetItemDetails',
  newer: `${newer}queryiteminfo`,
  cacheTime: 600,
  showLoading: false,
})

/**
 * Takes two names where the sheet calls take three, and a full path instead of the prefix.
 */
export const POImportItem = importCall<Pick<SupplierHeader, 'BranchId' | 'VendorId'>>(
  ['采购订单导入商品', 'POImportItem'],
  `${newer}generasheetdetail`,
)
