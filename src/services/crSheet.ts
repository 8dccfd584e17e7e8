/*
 * Lists, reads, saves, approves and deletes count sheets, and imports goods into them. The older
 * back end's answers are reshaped here into the header, lines and `Data` that the shared sheet
 * types describe. Importing alone uses a newer path.
 */
import { call, listCall, withLines } from '@/bll/call'
import type { DocumentLine } from '@/bll/product/line'
import { dayOf } from '@/utils/date'
import { countedLine } from './inventoryBatch'
import { formatImage } from './product/reshape'
import {
  endOf,
  importCall,
  isNew,
  type SavedSheet,
  type SheetApproveParams,
  type SheetHeader,
  type SheetListQuery,
  type SheetRow,
  type StoredFields,
  type StoredSheet,
} from './sheetCalls'

/** The count sheets of the older back end, which are approved one by one. */
const path = (verb: string) => ({ older: `qvtool/ClientQVTool/${verb}` })

export interface OlderCountHeader extends SheetHeader {
  OperDate?: string
}

export const queryAllSheet = listCall<SheetListQuery, SheetRow>({
  name: '盘点单查询列表',
  key: 'QueryAllSheet',
  ...path('QueryAllSheet'),
  rowsField: 'Sheets',
  cacheTime: 180,
  // The number is sent without dashes, so one typed as 'A-12' is searched as 'A12'.
  ask: ({ SheetNo, Status, begin, end, PageSize }) => ({
    SheetNo: SheetNo.replaceAll('-', ''),
    Status,
    StartDate: begin,
    EndDate: endOf(end),
    PageSize,
  }),
  answer: (reply) => ({
    ...reply,
    rows: reply.rows.map((row) => ({ ...row, OperDate: dayOf(row.OperDate) })),
  }),
})

/** Carts know the counted quantity as `Qty`. */
export const querySheetDetail = call<
  { SheetId: number },
  unknown,
  StoredSheet<OlderCountHeader> & {
    Master?: Omit<StoredFields, 'Id'> & OlderCountHeader
    Detail?: DocumentLine[] | null
  }
>({
  name: '查询盘点单详情',
  key: 'querySheetDetail',
  ...path('QuerySheet'),
  cacheTime: 180,
  answer(reply) {
    // A `CheckQty` of '3' becomes a `Qty` of 3, and a missing one becomes 0. The lines are copies,
    // and the reply's `Detail` keeps its own.
    const lines = (reply.Detail ?? []).map((line) => ({
      ...line,
      Qty: Number(line.CheckQty ?? 0),
      UnitName: line.UnitName ?? '',
    }))
    // Its result isn't used: it works on the lines in place, so they must exist first.
    formatImage(lines)
    // The empty memo comes first so that a stored one replaces it.
    const header = { Memo: '', ...reply.Master } as StoredSheet<OlderCountHeader>['header']
    // Without a `Master`, `withLines` gets undefined instead of an empty list, which keeps a
    // missing sheet apart from one without lines.
    return withLines({ ...reply, header, lines }, reply.Master && lines)
  },
})

export const saveSheet = call<object, SavedSheet, { SheetId?: number }>({
  name: '保存盘点单',
  key: 'SaveSheet',
  ...path('SaveSheet'),
  writes: true,
  adds: isNew,
  // Moves the id into `Data`, as `SavedSheet` has it. The number is left empty, and a missing id
  // becomes 0.
  answer: ({ SheetId = 0, ...reply }) => ({ ...reply, Data: { SheetId, SheetNo: '' } }),
})

export const cRSheetApprove = call<SheetApproveParams>({
  name: '审核盘点单',
  key: 'CRSheetApprove',
  ...path('CRSheetApprove'),
  writes: true,
})

export const deleteSheet = call<{ Id: number }>({
  name: '删除盘点单',
  key: 'DeleteSheet',
  ...path('DeleteSheet'),
  ask: ({ Id }) => ({ SheetIds: [Id] }),
  writes: true,
})

export const CRImportItem = importCall<{ BranchId: number }>(
  ['盘点导入商品', 'CRImportItem'],
  'api/v1/stockcheck/sheet/cr/generasheetdetail',
  countedLine,
)
