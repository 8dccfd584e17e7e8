import { call, listCall, type CallRow } from '@/bll/call'
import type { Params } from '@/bll/parameter'
import type { ResponseEnvelope } from '@/common/records'
import {
  endOf,
  olderSheet,
  withoutTimes,
  type SheetHeader,
  type SheetListQuery,
  type SheetRow,
  type StoredSheet,
} from './sheetCalls'

/** What a document says that passes between a tenant and the brand tenant that it has joined. */
export interface BrandHeader extends SheetHeader {
  TenantId: number
  TenantName?: string
  /** The other tenant, and the branch of it that the document concerns. */
  ToTenantId: number | ''
  ToTenantName?: string
  ToBranchId: number | ''
  ToBranchName?: string
  /** The operator who made it. */
  WorkerId?: number
}

// Only the older back end knows these documents, and serves them to all editions. It counts their
// lists by the branch that every call names.

type OlderRow = Required<Pick<CallRow<void, unknown>, 'name' | 'key' | 'older'>>

export const olderListQuery = ({ SheetNo, Status, PageSize, begin, end }: SheetListQuery) => ({
  SheetNo,
  Status,
  PageSize,
  OperStartDate: begin,
  OperEndDate: endOf(end),
})

export const listOf = (row: OlderRow, rowsField: string) =>
  listCall<SheetListQuery, SheetRow>({
    ...row,
    rowsField,
    cacheTime: 180,
    ask: olderListQuery,
    answer: withoutTimes,
  })

export const detailOf = <Header extends SheetHeader>(
  row: OlderRow & { ask?: (ask: { SheetId: number }) => Params },
) =>
  call<{ SheetId: number }, unknown, StoredSheet<Header>>({
    ...row,
    cacheTime: 180,
    answer: (reply) => deliverySheet(reply, 'Details'),
  })

export const deliverySheet = <Header extends SheetHeader>(
  reply: ResponseEnvelope,
  linesField: string,
) => olderSheet<Header>(reply, 'Master', linesField)

export const removeOf = (row: OlderRow, SheetType: string) =>
  call<{ Id: number }>({ ...row, writes: true, ask: ({ Id }) => ({ SheetIds: [Id], SheetType }) })
