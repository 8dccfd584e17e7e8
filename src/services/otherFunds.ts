/*
 * Lists, reads, saves, approves and deletes the sheets for other income and expenses, and serves
 * the accounts and projects that they refer to. A sheet is found in the list, read by its id and
 * approved with the `ModifiedCount` that belongs to it. The pickers and the call that adds to them
 * send `MoneyType` as a text through `withType`. All paths are built by `path`, and the reading
 * calls share one `cacheTime`.
 */
import { call, listCall, withLines, type PageAsk } from '@/bll/call'
import type { Params } from '@/bll/parameter'
import { isVarsen } from '@/common/edition'
import type { Choice } from '@/common/pickers'
import { session } from '@/common/session'
import { asRows, endOf, isNew, type SheetListQuery, type SheetRow } from './sheetCalls'

/** 1 is income, 2 are expenses. Sheets, accounts and projects belong to one or the other. */
export type MoneyType = 1 | 2

const path = (verb: string) => `qvtool/ClientQVTOtherFundsSheets/${verb}`
const cacheTime = 3

/**
 * Sheets are told apart by the text in `TransNo`, accounts and projects by `MoneyType`.
 */
type MoneyQuery = Pick<SheetListQuery, 'SheetNo' | 'Status' | 'begin' | 'end'> &
  PageAsk & { TransNo: 'FI' | 'FO' }

export const getIncomeOrExpendList = listCall<MoneyQuery, SheetRow>({
  name: '获取收入支出单列表',
  key: 'getIncomeOrExpendList',
  older: path('GetQVTOtherFundsSheets'),
  rowsField: 'sheets',
  cacheTime,
  // `begin` and `end` are taken out and sent under the service's names, the end by way of `endOf`.
  // The branch is sent only in the varsen edition; elsewhere the spread of false adds no field at
  // all.
  ask: ({ begin, end, ...query }) => ({
    ...query,
    StartDate: begin,
    EndDate: endOf(end),
    ...(isVarsen() && { BranchId: session.reportselectBranchId }),
  }),
  answer: asRows,
})

/**
 * `Master.Id` and `Master.ModifiedCount` are needed again for approval, where the count stands
 * beside `Master` and not in it.
 */
export interface MoneySheet {
  Master: {
    Id: number
    ModifiedCount: number
    BranchId: number
    Status: number
    OtherFundsFundAccount: Choice
  }
  Detail: {
    Id: number
    OtherFundsProjectId: number
    OtherFundsProjectName: string
    DetailAmount: number
    Memo?: string
  }[]
}

export const getIncomeOrExpendDetails = call<{ Master: { Id: number } }, MoneySheet>({
  name: '查询收入支出单详情',
  key: 'GetIncomeOrExpendDetails',
  older: path('GetQVTOtherFundsSheetsDetile'),
  cacheTime,
  // Lines count only together with a `Master`: a reply that has `Detail` but no `Master` passes no
  // lines on.
  answer: (reply) => withLines(reply, reply.Data?.Master && reply.Data.Detail),
})

/**
 * Carries a `ModifiedCount` of its own, as saving may change the one that was read before.
 */
interface SavedMoney {
  SheetId: number
  SheetNo: string
  SheetNoFormat: string
  ModifiedCount: number
}

/**
 * The sheet is typed as a plain `object`, so the compiler does not check its fields; `isNew` tells
 * from the sheet whether this save adds one.
 */
export const saveIncomeOrExpend = call<object, SavedMoney>({
  name: '保存收入支出单',
  key: 'SaveIncomeOrExpend',
  older: path('AddQVTOtherFundsSheets'),
  writes: true,
  adds: isNew,
})

export const approveIncomeOrExpend = call<{
  BranchId: number
  ModifiedCount: number
  Master: { Id: number }
}>({
  name: '审核收入支出单',
  key: 'IncomeOrExpendApprove',
  older: path('ApproveQVTOtherFundsSheets'),
  writes: true,
})

export const deleteIncomeOrExpend = call<{ Master: { Id: number } }>({
  name: '删除收入支出单',
  key: 'deleteIncomeOrExpend',
  older: path('DeleteQVTOtherFundsSheets'),
  writes: true,
})

type FundQuery = PageAsk & { Type: MoneyType }

/** The service knows the type as a text. */
const withType = ({ Type, ...params }: { Type: MoneyType }): Params => ({
  ...params,
  Type: String(Type),
})

/**
 * What the two pickers have in common. Their rows and page number have other field names than
 * those of the sheet list.
 */
const fundList = {
  rowsField: 'data',
  pageField: 'pageIndex',
  cacheTime,
  ask: withType,
} as const

export const getIncomeAndExpendUserList = listCall<FundQuery, Choice>({
  ...fundList,
  name: '查询收入支出账户列表',
  key: 'getIncomeAndExpendUserList',
  older: path('GetOtherFundsFundAccount'),
})

export const getIncomeAndExpendProjectList = listCall<FundQuery, Choice>({
  ...fundList,
  name: '查询收入支出项目列表',
  key: 'getIncomeAndExpendProjectList',
  older: path('GetOtherFundsProjects'),
})

/**
 * Adds accounts and projects alike, whatever the key says. Two fields run from 1 to 2 and are
 * easily confused: an expense project has `OtherFundsFundType` 1 and `Type` 2, and only `Type` is
 * turned into a text, "2".
 */
export const addIncomeAndExpendUserOrProject = call<{
  Name: string
  Code: string
  Memo: string
  Status: 1
  /** 1 is a project, 2 an account. */
  OtherFundsFundType: 1 | 2
  Type: MoneyType
}>({
  name: '新增收入支出账户',
  key: 'addIncomeAndExpendUser',
  older: path('AddOtherFundsFundAccount'),
  writes: true,
  ask: withType,
})
