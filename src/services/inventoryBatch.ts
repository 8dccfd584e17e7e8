import { rangeList } from '@/bll/inventoryRange'
import { call, listCall, withLines, withRecord, type PageAsk } from '@/bll/call'
import type { DocumentLine } from '@/bll/product/line'
import { isVarsen } from '@/common/edition'
import { formatFloatOfNum } from '@/common/numberFormat'
import type { CheckBatch } from '@/common/records'
import { session } from '@/common/session'
import { timeOf } from '@/utils/date'
import { formatImage } from './product/reshape'
import {
  endOf,
  saveCall,
  type SheetHeader,
  type SheetListQuery,
  type SheetRow,
  type StoredFields,
  type StoredSheet,
} from './sheetCalls'

/** What a count sheet says. Quick counts have no batch. */
export interface CountHeader extends SheetHeader {
  batch?: Pick<CheckBatch, 'Id' | 'SheetNo' | 'CheckRange' | 'CheckDetail'>
  WarehouseId?: number
  WarehouseName?: string
  OperDate?: string
}

/** One goods of a batch: what the books say, and what was counted. */
export interface DifferenceLine extends DocumentLine {
  StockQty: number
  CheckQty: number
  ProfitLossQty: number
  ProfitLossAmount: number
  CostPrice: number
}

export interface CheckBatchDetail {
  SheetNo: string
  BranchName: string
  WarehouseName?: string
  OperDate: string
  CheckRange: number
  /** "0" generated, "1" approved; anything else is neither. */
  Status?: string
  SumProfitLossQty: number
  SumProfitLossAmount: number
}

const path = (verb: string) => ({ older: `qvtool/inventory/${verb}` })
/** Adding up a whole shop takes its time. */
const long = { timeout: 60_000, showLoadingTitle: '请耐心等待..' }
const ofReportBranch = () => (isVarsen() ? { BranchId: session.reportselectBranchId } : {})

interface NewBatch {
  CheckRange: number
  CheckDetail: string
  Memo: string
  /** False once the operator has accepted the warning. */
  ValidNoApproved: boolean
  WarehouseId: number
}

/** A reply without "请求成功" in its message only warns. */
export const getCreateBatchNo = call<NewBatch, { SheetNo: string } | null>({
  name: '新增盘点批号',
  key: 'getCreateBatchNo',
  ...path('CreateBatchNo'),
  ...long,
  timeout: 50_000,
  writes: true,
})

const anyBatch = () => ({
  CheckRange: '',
  OperId: session.operatorId,
  ApproverId: '',
  Memo: '',
})

/** The batches that can be counted for, all at once. */
export const getQueryBatchNo = call<{ SheetNo: string }, CheckBatch[] | null>({
  name: '查询盘点批号（引用）',
  key: 'getQueryBatchNo',
  ...path('QueryBatchNo'),
  cacheTime: 180,
  ask: ({ SheetNo }) => ({ ...anyBatch(), SheetNo, Status: 0 }),
})

export const newQueryBatchNo = listCall<PageAsk & { SheetNo: string; Status: number }, CheckBatch>({
  name: '查询盘点差异（列表）',
  key: 'NewQueryBatchNo',
  ...path('NewQueryBatchNo'),
  cacheTime: 180,
  ask: ({ SheetNo, Status, PageSize }) => ({
    ...anyBatch(),
    ...ofReportBranch(),
    SheetNo,
    Status,
    PageSize,
  }),
})

export const getApproveBatchNo = call<{ SheetId: number; SheetNo: string }>({
  name: '审核盘点批号',
  key: 'getApproveBatchNo',
  ...path('ApproveBatchNo'),
  ...long,
  writes: true,
})

export const getDeleteBatchNo = call<{ Id: number }>({
  name: '删除盘点批号',
  key: 'getDeleteBatchNo',
  ...path('DeleteBatchNo'),
  ask: ({ Id }) => ({ SheetIds: [Id] }),
  writes: true,
})

/** A batch with a page of its differences. */
export const getQueryBatchNoDetail = listCall<
  PageAsk & { SheetId: number },
  DifferenceLine,
  { batch: CheckBatchDetail }
>({
  name: '查询盘点批号详情',
  key: 'getQueryBatchNoDetail',
  ...path('QueryBatchNoDetail'),
  ...long,
  rowsField: 'BatchNoDetail',
  cacheTime: 180,
  answer(reply, _, { PageIndex }) {
    formatImage(reply.rows)
    const rows = reply.rows.map((line) => ({ ...line, Qty: line.CheckQty, Price: line.CostPrice }))
    const batch = reply.Data as CheckBatchDetail
    // Behind the last page there may be nothing at all.
    return withRecord({ ...reply, rows, batch }, batch || PageIndex > 0)
  },
  has: {
    rows: [{ StockQty: 0, CheckQty: 0, ProfitLossQty: 0, ProfitLossAmount: 0 }],
    batch: { SumProfitLossQty: 0, SumProfitLossAmount: 0 },
  },
})

export const getGenerateDetail = call<{ SheetId: number }>({
  name: '生成盘点差异',
  key: 'getGenerateDetail',
  ...path('GenerateDetail'),
  ...long,
  writes: true,
})

export const getApproveQuery = call<object>({
  name: '查询审核结果',
  key: 'getApproveQuery',
  ...path('ApproveQuery'),
  cacheTime: 180,
})

const ANY_STATE = 2

export const getQueryAllSheet = listCall<SheetListQuery, SheetRow>({
  name: '查询单据',
  key: 'getQueryAllSheet',
  ...path('QueryAllSheet'),
  rowsField: 'Sheets',
  cacheTime: 180,
  ask: ({ SheetNo, Status, begin, end, PageSize }) => ({
    SheetNo,
    Status: Status === -1 ? ANY_STATE : Status,
    StartDate: begin,
    EndDate: endOf(end),
    ApproverId: '',
    PageSize,
    ...ofReportBranch(),
  }),
  answer: (reply) => ({
    ...reply,
    rows: reply.rows.map((row) => ({
      ...row,
      SheetNoFormat: row.SheetNoFormat ?? (row as { SheetNo?: string }).SheetNo,
      OperDate: timeOf(row.OperDate),
    })),
  }),
})

/** The head of a count sheet as the back end tells it, with the name of the range. */
interface CountMaster extends StoredFields, Omit<CountHeader, 'batch'> {
  CheckId?: number
  CheckBatchNo?: string
  CheckRange?: string
  CheckDetail?: string
}

/**
 * Nobody pays for what is counted: lines come to what the goods would sell for. They are counted in
 * pieces or boxes, also when the code of another package was scanned.
 */
export const countedLine = (line: DocumentLine): DocumentLine => ({
  ...line,
  Price: formatFloatOfNum(line.SalePrice ?? 0),
  PackageCode: undefined,
  PackageUnit: undefined,
})

export const getQuerySheet = call<{ SheetId: number }, unknown, StoredSheet<CountHeader>>({
  name: '查询盘点单据详细信息',
  key: 'getQuerySheet',
  ...path('QuerySheet'),
  cacheTime: 180,
  answer(reply) {
    const { Master, Detail } = (reply.Data ?? {}) as {
      Master?: CountMaster
      Detail?: DocumentLine[]
    }
    if (!Master) return withRecord(reply, Master)
    const { CheckId, CheckBatchNo = '', CheckRange, CheckDetail = '', ...header } = Master
    const range = rangeList.find(({ Type }) => Type === CheckRange)?.Id ?? -1
    const batch = CheckId
      ? { Id: CheckId, SheetNo: CheckBatchNo, CheckRange: range, CheckDetail }
      : undefined
    const lines = (Detail ?? []).map((line) =>
      countedLine({ ...line, Qty: Number(line.CheckQty ?? 0) }),
    )
    formatImage(lines)
    const known = { ...header, Memo: header.Memo ?? '', batch }
    return withLines({ ...reply, header: known, lines }, lines)
  },
})

export const saveSheetSubmit = saveCall({
  name: '提交盘点单',
  key: 'saveSheetSubmit',
  ...path('SaveSheet'),
  timeout: 50_000,
})

export const saveSheetSubmitQuickly = saveCall({
  name: '提交盘点单（快速盘点）',
  key: 'saveSheetSubmitQuickly',
  ...path('CheckInventory'),
  timeout: 50_000,
})

export const getDeleteSheet = call<{ Id: number }>({
  name: '删除单据',
  key: 'getDeleteSheet',
  ...path('DeleteSheet'),
  ask: ({ Id }) => ({ SheetIds: [Id] }),
  writes: true,
})
