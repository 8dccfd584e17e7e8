import { call, listCall } from '@/bll/call'
import { isRt } from '@/common/edition'
import { session } from '@/common/session'
import {
  asRows,
  endOf,
  olderSheet,
  saveCall,
  sheetCalls,
  type SheetHeader,
  type SheetListQuery,
  type SheetRow,
  type StoredSheet,
} from './sheetCalls'

/** What a document says that takes goods into stock or out of it. */
export interface StockHeader extends SheetHeader {
  WarehouseId: number
  /** Only the newer back end knows reasons. */
  Reason: number | ''
  WarehouseName?: string
}

/** Why stock changes without a delivery or a sale. The first is the usual one. */
export const reasonList = [
  '无',
  '拆分',
  '报损',
  '损失',
  '丢失',
  '赠送',
  '借用',
  '退送品',
  '领用',
].map((Name, Id) => ({ Id, Name }))

/** The newer back end has one kind of document for both ways, told apart by `IO`. */
export const {
  list: getStockAdjustSheetIndex,
  detail: getStockAdjustSheetDetail,
  add: createStockAdjustSheet,
  edit: editStockAdjustSheet,
  remove: deleteStockAdjustSheet,
  approve: approveStockAdjustSheet,
} = sheetCalls<StockHeader>({
  code: 'SA',
  newer: 'api/v1/stockadjust/sheet/sa/',
  index: 'Index',
  list: ['获取库存调整单列表', 'getStockAdjustSheetIndex'],
  detail: ['获取库存调整单详情', 'getStockAdjustSheetDetail'],
  add: ['库存调整单新增', 'createStockAdjustSheet'],
  edit: ['库存调整单编辑', 'editStockAdjustSheet'],
  remove: ['删除库存调整单', 'deleteStockAdjustSheet'],
  approve: ['审核库存调整单', 'approveStockAdjustSheet'],
})

interface ApproveParams {
  Id: number
  ModifiedCount: number
  BranchId: number
  /** 0 once the operator has accepted the warning. */
  isCheck: 0 | 1
}

/** The older back ends have a kind for each way, with the same five calls. */
function olderCalls(SheetType: 'IO' | 'OO', name: string) {
  const row = (log: string, key: string, verb = key) => ({
    name: log,
    key,
    newer: `qvtool/iostock/${verb}`,
    older: `qvtool/ClientQVTool/${verb}`,
    isNewer: () => !isRt(),
  })
  return {
    list: listCall<SheetListQuery, SheetRow>({
      ...row(`获取${name}列表`, `QueryAllSheet${SheetType}Sheet`),
      rowsField: 'Sheets',
      cacheTime: 180,
      ask: ({ begin, end, ...query }, isNewer) => ({
        ...query,
        StartDate: begin,
        EndDate: endOf(end),
        ...(isNewer && { BranchId: session.reportselectBranchId }),
      }),
      answer: asRows,
    }),
    detail: call<{ SheetId: number }, unknown, StoredSheet<StockHeader>>({
      ...row(`查询${name}详情`, `Get${SheetType}SheetDetails`),
      cacheTime: 180,
      answer: (reply) => olderSheet(reply),
    }),
    save: saveCall(row(`保存${name}`, `Save${SheetType}Sheet`)),
    remove: call<{ Id: number }>({
      ...row(`删除${name}`, `Delete${SheetType}Sheet`, `${SheetType}SheetDelete`),
      writes: true,
      ask: ({ Id }) => ({ SheetIds: [Id], SheetType }),
    }),
    /** Answers with 1 in `Data.Code` when it only warns. */
    approve: call<ApproveParams, { Code?: number } | null>({
      ...row(`审核${name}`, `Approve${SheetType}Sheet`, `${SheetType}SheetApprove`),
      writes: true,
    }),
  }
}

export const {
  list: GetIOSheetList,
  detail: GetIOSheetDetails,
  save: SaveIOSheet,
  remove: DeleteIOSheet,
  approve: ApproveIOSheet,
} = olderCalls('IO', '入库单')

export const {
  list: GetOOSheetList,
  detail: GetOOSheetDetails,
  save: SaveOOSheet,
  remove: DeleteOOSheet,
  approve: ApproveOOSheet,
} = olderCalls('OO', '出库单')
