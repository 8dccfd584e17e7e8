/*
 * Binds the shared wholesale calls to the code SE, whose goods search and import then run under
 * `api/v1/Whslesale/sheet/se/`.
 */
import { wholesaleCalls } from './wholesaleCalls'

/** Wholesale orders. */
export const orderCalls = wholesaleCalls('SE', {
  list: ['获取批发订单列表', 'getSESheetIndex'],
  remove: ['删除批发订单', 'deleteSESheet'],
  detail: ['获取批发订单详情', 'getSESheetDetail'],
  add: ['批发订单新增', 'createSESheet'],
  edit: ['批发订单编辑', 'editSESheet'],
  approve: ['批发订单审核', 'approveSESheet'],
  goods: ['批发订单查询商品', 'querySESelectItem'],
  import: ['批发订单导入商品', 'SEImportItem'],
})

/**
 * `goods` and `importGoods` use no `this`, so they still work once taken out of the object.
 */
export const {
  list: getSESheetIndex,
  remove: deleteSESheet,
  detail: getSESheetDetail,
  add: createSESheet,
  edit: editSESheet,
  approve: approveSESheet,
  goods: querySESelectItem,
  importGoods: SEImportItem,
} = orderCalls
