import { call } from '@/bll/call'
import type { DocumentLine } from '@/bll/product/line'
import { nameGoods } from './product/reshape'
import { sheetCalls } from './sheetCalls'

/** Purchase orders. */
export const calls = sheetCalls({
  code: 'PO',
  newer: 'api/v1/purchase/sheet/po/',
  list: ['获取订货单列表', 'getPOSheetList', 'GetPOSheetList'],
  remove: ['删除采购订单', 'deletePOSheet', 'SheetDelete'],
  goods: ['采购订单搜索商品', 'queryPOItems', 'QueryePurchaseItem'],
  add: ['新增采购订单', 'addPOSheet', 'POSheetSubmit'],
  edit: ['编辑采购订单', 'editPOSheet', 'POSheetSubmit'],
  detail: ['查询采购订单详情', 'getPOSheetDetails', 'GetPOSheetDetails'],
  approve: ['审核采购订单', 'approvePOSheet', 'POSheetApprove'],
  rowsField: 'POSheetList',
})

export const {
  list: getPOSheetList,
  remove: deletePOSheet,
  goods: queryPOItems,
  add: addPOSheet,
  edit: editPOSheet,
  detail: getPOSheetDetails,
  approve: approvePOSheet,
} = calls

export const getPOItemDetails = call<object, unknown>({
  name: '获取采购订单商品参考信息',
  key: 'GetItemDetails',
  newer: 'api/v1/purchase/sheet/po/queryiteminfo',
  cacheTime: 600,
  showLoading: false,
})

interface ImportItemRequest {
  VendorId: number
  Items: { Id: number; Code: string; Qty: number; Price: number }[]
}

/** Turns recognised goods into order lines. */
export const POImportItem = call<ImportItemRequest, DocumentLine[]>({
  name: '采购订单导入商品',
  key: 'POImportItem',
  newer: 'api/v1/purchase/sheet/po/generasheetdetail',
  answer(reply) {
    nameGoods(reply.Data)
    return reply
  },
})
