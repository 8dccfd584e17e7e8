/*
 * Binds the shared wholesale calls to the code SR and adds the two that look up sales to quote.
 * Those take SR as well, since the code picks the family that quotes, not the one quoted.
 */
import { wholesaleCalls, wholesaleQuoteCalls } from './wholesaleCalls'

/** Wholesale returns. */
export const returnCalls = wholesaleCalls('SR', {
  list: ['获取批发退货单列表', 'getSRSheetIndex'],
  remove: ['删除批发退货单', 'deleteSRSheet'],
  detail: ['获取批发退货单详情', 'getSRSheetDetail'],
  add: ['批发退货单新增', 'createSRSheet'],
  edit: ['批发退货单编辑', 'editSRSheet'],
  approve: ['批发退货单审核', 'approveSRSheet'],
  goods: ['批发退货单查询商品', 'querySRSelectItem'],
  import: ['批发退货导入商品', 'SRImportItem'],
})

/**
 * `importGoods` hands back lines with the document's rate already applied, except where a price
 * was read.
 */
export const {
  list: getSRSheetIndex,
  remove: deleteSRSheet,
  detail: getSRSheetDetail,
  add: createSRSheet,
  edit: editSRSheet,
  approve: approveSRSheet,
  goods: querySRSelectItem,
  importGoods: SRImportItem,
} = returnCalls

/** The sales that a return may quote. */
export const { list: getRefSWSheetList, detail: getRefSWSheetDetail } = wholesaleQuoteCalls('SR', {
  list: ['批发退货单获取引用批发销售单列表', 'getRefSWSheetList'],
  detail: ['批发退货单获取引用批发销售单详情', 'getRefSWSheetDetail'],
})
