import { distributionCalls } from './distributionCalls'

/** Documents by which a branch takes in what another one has shipped to it. */
export const {
  list: getDISheetList,
  detail: getDISheetDetail,
  approve: approveDISheet,
  add: addDISheet,
  edit: editDISheet,
  remove: deleteDISheet,
  quotable: getRefDOSheetList,
  quoted: getRefDOSheetDetails,
} = distributionCalls({
  code: 'DI',
  newer: 'api/v1/chain/sheet/di/',
  list: ['查询调拨收货列表DI', 'getDISheetList'],
  detail: ['查询调拨收货详情', 'getDISheetDetails'],
  approve: ['审核调拨收货单DI', 'approveDISheet'],
  add: ['新增调拨收货单DI', 'addDISheet'],
  edit: ['编辑调拨收货单DI', 'editDISheet'],
  remove: ['删除调拨收货单DI', 'deleteDISheet'],
  quotable: ['查询调拨收货引用的调拨单的列表', 'getRefDOSheetList'],
  quoted: ['查询调拨收货引用的调拨单的详情', 'getRefDOSheetDetails'],
})
