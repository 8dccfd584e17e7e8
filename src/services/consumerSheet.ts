import { stockSearch } from './product'
import { quoteCalls } from './quoteCalls'
import { sheetCalls, type SheetHeader } from './sheetCalls'

/** What a document says by which a branch draws goods for its own use. */
export interface UsageHeader extends SheetHeader {
  WarehouseId: number
  WarehouseName?: string
  /** The handler. */
  WorkerId: number
  WorkerName?: string
  /** The number of the purchase receipt that it quotes, without dashes. */
  VoucherNo?: string
}

const newer = 'api/v1/stockadjust/sheet/ls/'

export const {
  list: getLSSheetIndex,
  detail: getLSSheetDetail,
  add: createLSSheet,
  edit: editLSSheet,
  remove: deleteLSSheet,
  approve: approveLSSheet,
} = sheetCalls<UsageHeader>({
  code: 'LS',
  newer,
  list: ['获取领用单列表', 'getLSSheetIndex'],
  detail: ['获取领用单详情', 'getLSSheetDetail'],
  add: ['领用单新增', 'createLSSheet'],
  edit: ['领用单编辑', 'editLSSheet'],
  remove: ['删除领用单', 'deleteLSSheet'],
  approve: ['领用单审核', 'approveLSSheet'],
  always: { IO: '-' },
  tellsDay: true,
})

export const queryLSSelectItem = stockSearch({
  name: '领用单查询商品',
  key: 'queryLSSelectItem',
  newer: `${newer}queryselectitem`,
})

/** The approved purchase receipts that a new document may quote. */
export const { list: getLSRefPISheetList, detail: getLSRefPISheetDetails } =
  quoteCalls<UsageHeader>({
    newer,
    list: ['领用单查询可引用的采购收货单列表', 'getLSRefPISheetList'],
    detail: ['领用单查询引用的采购收货单详情', 'getLSRefPISheetDetails'],
  })
