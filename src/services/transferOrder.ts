import { call, listCall, type PageAsk } from '@/bll/call'
import { isRt } from '@/common/edition'
import type { ResponseEnvelope } from '@/common/records'
import { session } from '@/common/session'
import { dayOf, timeOf } from '@/utils/date'
import { deliverySheet } from './deliveryCalls'
import type { DistributionRow } from './distributionCalls'
import {
  endOf,
  saveCall,
  type SheetApproveParams,
  type SheetHeader,
  type StoredSheet,
} from './sheetCalls'

/** What transfers between two branches say, and the receipts of their goods. */
export interface TransferHeader extends SheetHeader {
  // `BranchId` ships the goods to `DBranchId`.
  DBranchId: number
  BranchName?: string
  DBranchName?: string
  /** When a transfer was approved. `ApproveDate` is a receipt's. */
  TwiceApproveDate?: string
  /** Of a receipt: somebody has said how many goods have come. */
  isCounted?: boolean
}

interface TransferQuery extends PageAsk {
  /** A part of the document's number, without dashes. */
  number: string
  // Without days, documents of all days.
  begin?: string
  end?: string
}

/** Only the older chain service knows these documents. Some editions know it by another name. */
const row = (name: string, key: string, path: string) => ({
  name,
  key,
  newer: `qvtool/ClientQVToolTransferOrder/${path}`,
  older: `qvtool/ClientQVTChainSheet/${path}`,
  isNewer: () => !isRt(),
})

interface ToldRow extends DistributionRow {
  /** Already as the operator reads it. */
  OperDateFormat?: string
  PSBranchName?: string
  YHBranchName?: string
  YHBranchType?: string
}

const dayToldIn = ({ OperDate }: ToldRow) => dayOf(OperDate)
const timeToldIn = ({ OperDate }: ToldRow) => timeOf(OperDate)

const transferList = <Ask extends TransferQuery>(
  calledRow: ReturnType<typeof row>,
  dateOf: (told: ToldRow) => string,
) =>
  listCall<Ask, DistributionRow>({
    ...calledRow,
    rowsField: 'YHSheetList',
    cacheTime: 180,
    ask: ({ number, begin = '', end, ...query }) => ({
      Status: '',
      ...query,
      // Stays empty: the service searches by the other one.
      SheetNo: '',
      ...(number && { sheetNo: number }),
      OperStartDate: begin,
      OperEndDate: end ? endOf(end) : '',
      ...(!isRt() && { BranchId: session.reportselectBranchId }),
    }),
    answer: (reply) => ({
      ...reply,
      rows: reply.rows.map((told: ToldRow) => ({
        ...told,
        OperDate: dateOf(told),
        BranchName: told.PSBranchName,
        DBranchName: told.YHBranchName,
        DBranchType: told.YHBranchType,
      })),
    }),
  })

/** Requisitions that wait to be shipped. */
export const getTransferOrder = transferList(
  row('查询调拨单（待配送）', 'getTransferOrder', 'GetTransferOrder'),
  (told) => told.OperDateFormat || timeToldIn(told),
)

/** Transfers: 0 are being picked, 1 are approved or finished. */
export const getTransferPickingOrder = transferList<TransferQuery & { Status: 0 | 1 }>(
  row('查询调拨单（待拣货、已完成）', 'getTransferPickingOrder', 'GetTransferPickingOrder'),
  timeToldIn,
)

/** Receipts: 1 wait for their goods, 2 have them. */
export const transferPickingReciveList = transferList<TransferQuery & { Status: 1 | 2 }>(
  row('查询调拨收货单', 'transferPickingReciveList', 'TransferPickingReciveList'),
  dayToldIn,
)

/** A transfer or a receipt. Its `Status` counts as in the lists of its kind. */
export const transferPickingReciveDetile = call<
  { SheetId: number },
  unknown,
  StoredSheet<TransferHeader>
>({
  ...row('调拨单详情', 'transferPickingReciveDetile', 'TransferPickingReciveDetile'),
  cacheTime: 180,
  answer: (reply) => deliverySheet({ ...reply, ...(reply.Data as object) }, 'Detail'),
})

export const saveTransferPickingSheet = saveCall(
  row('保存调拨单', 'saveTransferPickingSheet', 'SaveTransferPickingSheet'),
)

/** A requisition becomes a transfer. `ConfirmSave` says yes to what the service has asked. */
export const approveTransferPickingRecive = call<{ Id: number; ConfirmSave?: true }>({
  ...row('要货单转调拨单', 'approveTransferPickingRecive', 'ApproveTransferPickingRecive'),
  writes: true,
  ask: (params) => ({ TransNo: 'YH', ...params }),
})

const approve = call<SheetApproveParams & Pick<TransferHeader, 'DBranchId'>>({
  ...row('调拨单/调拨收货单 审核', 'approveTransferPickingSheet', 'ApproveTransferPickingSheet'),
  writes: true,
  // Receipts too.
  ask: (params) => ({ ...params, TransNo: 'DB' }),
})

export async function approveTransferPickingSheet(
  params: Parameters<typeof approve>[0],
): Promise<ResponseEnvelope | undefined> {
  const reply = await approve(params)
  return reply && { ...reply, Message: reply.Message?.replace('<br/>', '，') }
}

/** Refusals with this code are questions. */
export const QUESTION = 4
