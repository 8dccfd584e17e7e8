/*
 * Configures the shared `sheetCalls` for documents of code `BS` and exports the six calls that
 * come back under names of their own. The second string of each pair equals the exported name.
 */
import { sheetCalls, type SheetHeader } from './sheetCalls'

/** What a document says that writes off lost or damaged goods. */
export interface LossHeader extends SheetHeader {
  WarehouseId: number
  WarehouseName?: string
}

export const {
  list: getBSSheetIndex,
  detail: getBSSheetDetail,
  add: createBSSheet,
  edit: editBSSheet,
  remove: deleteBSSheet,
  approve: approveBSSheet,
} = sheetCalls<LossHeader>({
  code: 'BS',
  newer: 'api/v1/stockadjust/sheet/bs/',
  list: ['获取报损单列表', 'getBSSheetIndex'],
  detail: ['获取报损单详情', 'getBSSheetDetail'],
  add: ['报损单新增', 'createBSSheet'],
  edit: ['报损单编辑', 'editBSSheet'],
  remove: ['删除报损单', 'deleteBSSheet'],
  approve: ['审核报损单', 'approveBSSheet'],
  always: { IO: '-' },
})
