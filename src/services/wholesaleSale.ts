import { call, withList } from '@/bll/call'
import { wholesaleCalls, wholesaleQuoteCalls } from './wholesaleCalls'

/** Wholesale sales. */
export const saleCalls = wholesaleCalls('SW', {
  list: ['获取批发销售单列表', 'getSWSheetIndex'],
  remove: ['删除批发销售单', 'deleteSWSheet'],
  detail: ['获取批发销售单详情', 'getSWSheetDetail'],
  add: ['批发销售单新增', 'createSWSheet'],
  edit: ['批发销售单编辑', 'editSWSheet'],
  approve: ['批发销售单审核', 'approveSWSheet'],
  goods: ['批发销售单查询商品', 'querySWSelectItem'],
  import: ['批发销售导入商品', 'SWImportItem'],
})

export const {
  list: getSWSheetIndex,
  remove: deleteSWSheet,
  detail: getSWSheetDetail,
  add: createSWSheet,
  edit: editSWSheet,
  approve: approveSWSheet,
  goods: querySWSelectItem,
  importGoods: SWImportItem,
} = saleCalls

/** The orders that a sale may quote. */
export const { list: getRefSESheetList, detail: getRefSESheetDetail } = wholesaleQuoteCalls('SW', {
  list: ['批发销售单获取引用批发订单列表', 'getRefSESheetList'],
  detail: ['批发销售单获取引用批发订单详情', 'getRefSESheetDetail'],
})

/** A line of a customer's statement. */
export interface StatementLine {
  Name: string
  Code: string
  UnitName?: string
  /** Begins with "SR" where the goods came back. */
  WhslesaleSheetNo: string
  Price: number
  Qty: number
}

export const getWASheetDetail = call<{ SheetId: number }, StatementLine[]>({
  name: '获取对账单详情',
  key: 'getWASheetDetail',
  newer: 'api/v1/CustomerAccount/sheet/wa/querywhslesalesheet/{+SheetId}',
  send: 'get',
  cacheTime: 180,
  answer: withList,
  has: { Data: [{ WhslesaleSheetNo: '', Price: 0, Qty: 0 }] },
})

/** What a customer has paid, and for which documents. */
export interface SettlementSheet {
  Id: number
  SheetNo: string
  BranchName: string
  CustomerName: string
  CustomerCode: string
  Phone: string
  Address: string
  OperName: string
  OperDate: string
  Amount: number
  /** `Amount` of each is what was paid of its `SheetAmount`. */
  SheetDetails: { SheetNo: string; SheetAmount: number; Amount: number }[]
}

export const getWSSheetDetail = call<{ SheetId: number }, SettlementSheet>({
  name: '获取结算单详情',
  key: 'getWSSheetDetail',
  newer: 'api/v1/customerSettlement/sheet/ws/{+SheetId}',
  send: 'get',
  cacheTime: 180,
  has: { Data: { SheetDetails: [] } },
})
