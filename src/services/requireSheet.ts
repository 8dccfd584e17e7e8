import { call, listCall, withRows, type Rows } from '@/bll/call'
import type { DocumentLine } from '@/bll/product/line'
import { isQuaden, isVarsen } from '@/common/edition'
import type { Choice } from '@/common/pickers'
import type { ResponseEnvelope } from '@/common/records'
import { session } from '@/common/session'
import { dayOf, getDate, timeOf } from '@/utils/date'
import {
  deliverySheet,
  detailOf,
  listOf,
  olderListQuery,
  removeOf,
  type BrandHeader,
} from './deliveryCalls'
import { nameGoods } from './product/reshape'
import {
  importCall,
  newerSheet,
  newestFirst,
  saveCall,
  type SheetHeader,
  type SheetListQuery,
  type SheetRow,
  type StoredFields,
  type StoredSheet,
} from './sheetCalls'

/** What a requisition says. As in other documents, `BranchId` is the branch that makes it. */
export interface RequisitionHeader extends SheetHeader {
  BranchName?: string
  /** "J" is a franchise store. */
  BranchType?: string
  /** The branch that is to ship the goods. */
  shipping: Choice
  /** yyyy-mm-dd, or nothing. */
  ValidDate: string
  /** The template that it began with. */
  ItemRequiredTemplateId?: number | string | null
  /** 2 is paid. */
  PayStatus?: number
}

type Branches = Pick<RequisitionHeader, 'BranchId' | 'shipping'>

/**
 * Both branches as the back ends want them. To the newer one `BranchId` is the branch that ships,
 * to the older one the branch that asks.
 */
export const branchIds = ({ BranchId, shipping }: Branches) =>
  isVarsen() ? shipsTo(BranchId, shipping) : { BranchId, DBranchId: Number(shipping.Id) }

const shipsTo = (DBranchId: number, { Id }: Choice) => ({ BranchId: Number(Id), DBranchId })

interface ToldBranches {
  BranchId: number
  BranchName: string
  BranchType?: string
  DBranchId: number
  DBranchName: string
  DBranchType?: string
  ValidDate?: string | null
}

function readRequisition(reply: ResponseEnvelope & StoredSheet<RequisitionHeader>) {
  const { header } = reply
  const told = header as unknown as ToldBranches
  const own = { Id: told.BranchId, Name: told.BranchName, Type: told.BranchType }
  const other = { Id: told.DBranchId, Name: told.DBranchName, Type: told.DBranchType }
  const [shipping, asking] = isVarsen() ? [own, other] : [other, own]
  const branches = { BranchId: asking.Id, BranchName: asking.Name, BranchType: asking.Type }
  // The older back end tells of a day as 2024/5/6 0:00:00.
  const day = told.ValidDate?.split(/[ T]/)[0]
  const ValidDate = day ? getDate(day) : ''
  return { ...reply, header: { ...header, ...branches, shipping, ValidDate } }
}

const newer = 'api/v1/chain/sheet/yh/'

export const getRequireYhSheetList = listCall<SheetListQuery, SheetRow>({
  name: '要货首页获取单据数据',
  key: 'QueryYhSheetList',
  newer: `${newer}index`,
  older: 'qvtool/ClientQVTool/QueryYhSheetList',
  rowsField: 'YHSheetList',
  cacheTime: 180,
  ask(query, isNewer) {
    if (!isNewer) return olderListQuery(query)
    const { SheetNo, Status, PageSize, begin: BeginDate, end: EndDate } = query
    return {
      SheetNo,
      Status,
      PageSize,
      BeginDate,
      EndDate,
      DeliverStatus: -1,
      BranchId: 0,
      DBranchId: session.reportselectBranchId ?? 0,
      Sort: newestFirst,
      ...(isQuaden() && { TransStatus: -1 }),
    }
  },
  answer: (reply, isNewer) => ({
    ...reply,
    rows: reply.rows.map((row) => ({
      ...row,
      OperDate: isNewer ? timeOf(row.OperDate) : dayOf(row.OperDate),
    })),
  }),
})

export const getQueryYhSheetDetail = call<
  { SheetId: number },
  unknown,
  StoredSheet<RequisitionHeader>
>({
  name: '查询要货单明细',
  key: 'getQueryYhSheetDetail',
  newer: `${newer}{+SheetId}`,
  older: 'qvtool/ClientQVTool/QueryYhSheetDetail',
  newerSend: 'get',
  cacheTime: 180,
  answer(reply, isNewer) {
    const sheet = isNewer
      ? newerSheet<RequisitionHeader>(reply, 'SheetDetails')
      : deliverySheet<RequisitionHeader>(reply, 'Detail')
    return sheet.Code === 0 ? readRequisition(sheet) : sheet
  },
})

/** For the newer back end, which has a call of its own for new ones. */
export const createYHSheets = saveCall({
  name: '新增要货单',
  key: 'getCreateYHSheets',
  newer: `${newer}create`,
})

export const getSaveYHSheets = saveCall({
  name: '提交、保存要货单',
  key: 'getSaveYHSheets',
  newer: `${newer}edit`,
  older: 'qvtool/ClientQVTool/SaveYHSheets',
})

export const getApproveYHSheets = call<StoredFields & Branches>({
  name: '审核要货单据',
  key: 'getApproveYHSheets',
  newer: `${newer}approve`,
  older: 'qvtool/ClientQVTool/ApproveYHSheets',
  writes: true,
  ask: ({ Id, ModifiedCount, SheetNo, BranchId, shipping }, isNewer) => ({
    Id,
    ModifiedCount,
    // Unlike the other older calls, this one names the branches as the newer ones do.
    ...(!isNewer && { SheetNo, ...shipsTo(BranchId, shipping), TransNo: 'YH' }),
  }),
})

export const getDeltetYHSheets = call<{ Id: number }>({
  name: '删除要货单据',
  key: 'getDeltetYHSheets',
  newer: `${newer}delete`,
  older: 'qvtool/ClientQVTool/DeltetYHSheets',
  writes: true,
  ask: ({ Id }, isNewer) => (isNewer ? { Ids: [Id] } : { SheetIds: [Id], SheetType: 'YH' }),
})

/** The goods that a branch asks for again and again. */
export interface RequisitionTemplate {
  Id: number
  Name: string
  /** The branch that ships them. */
  DBBranchId?: number
}

/** The templates of the branch that asks for goods. */
export const queryChainSheetTemplate = call<
  { BranchId: number },
  unknown,
  Rows<RequisitionTemplate>
>({
  name: '查询要货模板列表',
  key: 'queryChainSheetTemplate',
  newer: 'api/v1/ChainSheetTemplate/query',
  ask: ({ BranchId }) => ({ BranchId, Sort: [{ Name: 'Id', Direction: true }] }),
  answer: withRows(),
})

/** `BranchId` ships the goods to `DBranchId`: see `branchIds`. */
type BothBranches = ReturnType<typeof branchIds>

const withNames = <Reply extends ResponseEnvelope>(reply: Reply): Reply => {
  nameGoods(reply.Data)
  return reply
}

export const queryChainSheetTemplateItem = call<
  BothBranches & { Id: number | string },
  DocumentLine[] | null
>({
  name: '查询要货模板详情',
  key: 'queryChainSheetTemplateItem',
  newer: `${newer}getitemdetailbytemplateid`,
  answer: withNames,
})

export const yhGeneraSheetDetail = importCall<BothBranches>(
  ['语音要货导入要货单', 'yhGeneraSheetDetail'],
  `${newer}GeneraSheetDetail`,
)

/** Applications for goods of the brand tenant. */
export const getRequireWQSheetList = listOf(
  {
    name: '配送申请首页获取单据数据',
    key: 'getQueryWQSheetList',
    older: 'qvtool/ClientQVTool/QueryWQSheetList',
  },
  'WQSheetList',
)

export const getQueryWQSheetDetail = detailOf<BrandHeader>({
  name: '查询配送申请单明细',
  key: 'getQueryWQSheetDetail',
  older: 'qvtool/ClientQVTool/QueryWQSheetDetail',
})

export const getSaveWQSheets = saveCall({
  name: '提交、保存配送申请单',
  key: 'getSaveWQSheets',
  older: 'qvtool/ClientQVTool/SaveWQSheets',
})

export const getApproveWQSheets = call<StoredFields & BrandHeader>({
  name: '审核配送申请单据',
  key: 'getApproveWQSheets',
  older: 'qvtool/ClientQVTool/ApproveWQSheets',
  writes: true,
  ask: ({ Id, ModifiedCount, SheetNo, BranchId, ToBranchId }) => ({
    Id,
    ModifiedCount,
    SheetNo,
    BranchId: ToBranchId,
    DBranchId: BranchId,
    TransNo: 'WQ',
    IsJoinTenant: true,
  }),
})

export const getDeltetWQSheets = removeOf(
  {
    name: '删除配送申请单据',
    key: 'getDeleteWQSheets',
    older: 'qvtool/ClientQVTool/DeleteWQSheets',
  },
  'WQ',
)

/** What the payment program wants to know, and where it is found. */
export interface HalfScreenPay extends Record<string, unknown> {
  halfscreenappid: string
  halfscreenpath: string
}

export const GetHalfScreenPayInfo = call<
  { OrderNo: string; RealPay: number },
  HalfScreenPay | null
>({
  name: '获取半屏支付参数',
  key: 'getHalfScreenPayInfo',
  older: 'qvtool/halfscreen/ReadyPay',
  writes: true,
})

/** `PayStatus` 2 is paid, as in the requisition itself. */
export const GetHalfScreenPayResult = call<{ OrderNo: string }, { PayStatus: number } | null>({
  name: '获取半屏支付结果',
  key: 'getHalfScreenPayResult',
  older: 'qvtool/halfscreen/GetPayResult',
})
