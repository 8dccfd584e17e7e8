import { session } from '@/common/session'
import { sheetCalls, type SheetHeader, type SheetListQuery } from './sheetCalls'

/** What a document says that moves goods from one warehouse of a branch to another. */
export interface SwitchHeader extends SheetHeader {
  OutWarehouseId: number
  OutWarehouseName?: string
  InWarehouseId: number
  InWarehouseName?: string
}

const { list, ...calls } = sheetCalls<SwitchHeader>({
  code: 'ZC',
  newer: 'api/v1/switchSheet/sheet/sw/',
  index: 'Index',
  linesField: 'SheetDetails',
  list: ['获取转仓单列表', 'getSwitchSheetIndex'],
  detail: ['获取转仓单详情', 'getSwitchSheetDetail'],
  add: ['转仓单新增', 'createSwitchSheet'],
  edit: ['转仓单编辑', 'editSwitchSheet'],
  remove: ['删除转仓单', 'deleteSwitchSheet'],
  approve: ['转仓单审核', 'approveSwitchSheet'],
})

/** Those of the login branch, whichever the reports are about. */
export const getSwitchSheetIndex = (query: SheetListQuery) =>
  list({ ...query, BranchId: session.branchId })

export const {
  detail: getSwitchSheetDetail,
  add: createSwitchSheet,
  edit: editSwitchSheet,
  remove: deleteSwitchSheet,
  approve: approveSwitchSheet,
} = calls
