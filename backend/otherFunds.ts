/*
 * Keeps a tenant's income and expense sheets together with the accounts and projects they refer
 * to. A sheet is created or changed by saving, then approved, after which it can be neither saved
 * nor removed. ModifiedCount keeps two clients from overwriting one another: approving, or saving
 * a known sheet, compares the count the client sends with the stored one and then raises it.
 * worldOf holds the shared state, and the handlers change its arrays and sheets in place.
 */
import dayjs from 'dayjs'
import { sum } from './amounts'
import { perTenant, type Named } from './goods'
import { olderPage, type Paging } from './paging'
import { mayDo } from './permission'
import { ok, refuse, type Area, type Ask } from './server'
import type { Operator, Tenant } from './world'

interface Fund extends Named {
  /** 1 is income, 2 are expenses. */
  type: number
}

interface Line {
  Id: number
  OtherFundsProjectId: number
  OtherFundsProjectName: string
  DetailAmount: number
  Memo: string
}

interface MoneySheet {
  Id: number
  TransNo: string
  SheetNo: string
  BranchId: number
  accountId: number
  lines: Line[]
  ModifiedCount: number
  Status: 0 | 1
  OperName: string
  OperDate: string
}

const accountNames = ['现金', '工商银行 6222', '微信收款', '支付宝', '备用金（由总部财务统一保管）']
const projectNames = [
  ['废品回收', '租金收入', '供应商促销费', '赔偿款'],
  ['房租', '水电费', '员工餐费', '运费', '办公用品'],
]

/** Some shops keep an account for each till. */
const tills = Array.from({ length: 22 }, (_, index) => `${index + 1} 号收银台备用金`)

const fundsOf = (names: string[], type: number, first: number): Fund[] =>
  names.map((Name, index) => ({
    Id: first + index,
    Code: String(index + 1).padStart(2, '0'),
    Name,
    type,
  }))

/**
 * One counter numbers the sheets, lines and added funds of all tenants. It starts above the ids of
 * the built-in funds, which end at 2504, so the two never meet.
 */
let lastId = 20_000

const worldOf = perTenant((tenant) => {
  // Ids are built from the type: accounts from 1000 or 2000, projects from 1500 or 2500. The 27
  // accounts of a type stay well below 500, so the ranges don't overlap.
  const accounts = [1, 2].flatMap((type) => fundsOf([...accountNames, ...tills], type, type * 1000))
  const projects = [1, 2].flatMap((type) =>
    fundsOf(projectNames[type - 1] ?? [], type, type * 1000 + 500),
  )
  return { accounts, projects, sheets: createExamples(tenant, projects) }
})

function createExamples({ operators }: Tenant, projects: Fund[]): MoneySheet[] {
  // The types alternate and the amounts run from 120 to 297.5. The accountId, 1000 or 2000, is the
  // first account of the type, and the last two of the six sheets are approved.
  return Array.from({ length: 6 }, (_, n) => {
    const type = 1 + (n % 2)
    const maker = operators[n % 3] as Operator
    const project = projects.find((one) => one.type === type) as Fund
    const line = { ...lineOf(project.Id, project.Name, 120 + n * 35.5), Id: ++lastId }
    const at = dayjs().subtract(n, 'hour')
    return {
      ...blank(type === 1 ? 'FI' : 'FO', maker, at),
      accountId: type * 1000,
      lines: [line],
      Status: n > 3 ? 1 : 0,
    }
  })
}

const lineOf = (OtherFundsProjectId: number, OtherFundsProjectName: string, amount: number) => ({
  OtherFundsProjectId,
  OtherFundsProjectName,
  DetailAmount: amount,
  Memo: '',
})

function blank(TransNo: string, maker: Operator, at = dayjs()): MoneySheet {
  // The id also ends the SheetNo, so two sheets made by one operator on one day still differ.
  const Id = ++lastId
  return {
    Id,
    TransNo,
    SheetNo: `${TransNo}${maker.branch.Code}-${at.format('YYMMDD')}-${Id}`,
    BranchId: maker.branch.Id,
    accountId: 0,
    lines: [],
    ModifiedCount: 0,
    Status: 0,
    OperName: maker.name,
    OperDate: at.format('YYYY-MM-DD HH:mm:ss'),
  }
}

interface ListQuery extends Paging {
  TransNo: string
  SheetNo: string
  Status: number
  StartDate: string
  EndDate: string
  BranchId: number
}

function list({ tenant, params }: Ask<ListQuery>) {
  const { TransNo, SheetNo, Status, StartDate, EndDate, BranchId } = params
  // The dates are compared as text with OperDate, which carries a time, so a bare day as EndDate
  // would leave that day's sheets out. Status -1 and BranchId 0 ask for all.
  const found = worldOf(tenant).sheets.filter(
    (sheet) =>
      sheet.TransNo === TransNo &&
      sheet.SheetNo.includes(SheetNo) &&
      (Status === -1 || sheet.Status === Status) &&
      StartDate <= sheet.OperDate &&
      sheet.OperDate <= EndDate &&
      (!BranchId || sheet.BranchId === BranchId),
  )
  const rows = found
    .toSorted((a, b) => b.OperDate.localeCompare(a.OperDate))
    .map(({ lines: _lines, ...sheet }) => ({ ...sheet, SheetNoFormat: sheet.SheetNo }))
  return ok({ sheets: olderPage(rows, params) })
}

type OneSheet = Ask<{ Master: { Id: number }; ModifiedCount?: number }>

const findSheet = ({ tenant, params }: OneSheet) =>
  worldOf(tenant).sheets.find(({ Id }) => Id === Number(params.Master.Id))

function detail(ask: OneSheet) {
  const sheet = findSheet(ask)
  if (!sheet) return refuse('单据不存在或已被删除')
  const { lines, accountId, ...master } = sheet
  // Stays undefined when the accountId matches no account, such as the 0 of a blank sheet.
  const account = worldOf(ask.tenant).accounts.find(({ Id }) => Id === accountId)
  const Amount = sum(lines.map(({ DetailAmount }) => DetailAmount))
  return ok({ Master: { ...master, Amount, OtherFundsFundAccount: account }, Detail: lines })
}

interface ChangeSet {
  BranchId: number
  Master: { Id?: number; ModifiedCount?: number; OtherFundsFundAccountId: number; TransNo: string }
  AddedItems: Line[]
  ModifiedItems: Line[]
  DeletedItems: { Id: number }[]
}

function save({ tenant, operator, params }: Ask<ChangeSet>) {
  const { BranchId, Master, AddedItems, ModifiedItems, DeletedItems } = params
  const { sheets } = worldOf(tenant)
  const known = sheets.find(({ Id }) => Id === Master.Id)
  // All refusals come before the first change, so a refused save leaves the sheet as it was.
  if (Master.Id && !known) return refuse('单据不存在或已被删除')
  if (known?.Status === 1) return refuse('单据已被其他人审核')
  if (known && known.ModifiedCount !== Master.ModifiedCount) {
    return refuse('单据已被其他人修改，请退出重试')
  }
  const sheet = known ?? blank(Master.TransNo, operator)
  if (!known) sheets.push(sheet)
  const gone = new Set(DeletedItems.map(({ Id }) => Id))
  const changed = new Map(ModifiedItems.map((line) => [line.Id, line]))
  // Deleted lines go first, so a line both deleted and modified is gone. A modified line replaces
  // the fields it brings, one unknown to the sheet is ignored, and an added line gets a fresh Id
  // over whatever it came with.
  const kept = sheet.lines.filter(({ Id }) => !gone.has(Id))
  const lines = [
    ...kept.map((line) => ({ ...line, ...changed.get(line.Id) })),
    ...AddedItems.map((line) => ({ ...line, Id: ++lastId })),
  ].map((line) => ({ ...line, DetailAmount: Number(line.DetailAmount) }))
  // A new sheet goes from 0 to 1 here. The client has to send the answered count with its next
  // save or approval.
  const ModifiedCount = sheet.ModifiedCount + 1
  Object.assign(sheet, {
    BranchId,
    accountId: Master.OtherFundsFundAccountId,
    lines,
    ModifiedCount,
  })
  const { Id: SheetId, SheetNo } = sheet
  return ok({
    SheetId,
    SheetNo: SheetNo.replaceAll('-', ''),
    SheetNoFormat: SheetNo,
    ModifiedCount,
  })
}

function approve(ask: OneSheet) {
  const sheet = findSheet(ask)
  if (!sheet) return refuse('单据不存在或已被删除')
  if (!mayDo(ask.operator, 'Approve')) return refuse('您没有审核单据的权限')
  if (sheet.Status === 1) return refuse('单据已被其他人审核')
  // A missing count becomes NaN, which equals nothing, so the approval is refused.
  if (sheet.ModifiedCount !== Number(ask.params.ModifiedCount)) {
    return refuse('单据已被其他人修改，请退出重试')
  }
  Object.assign(sheet, { Status: 1, ModifiedCount: sheet.ModifiedCount + 1 })
  return ok()
}

function remove(ask: OneSheet) {
  const sheet = findSheet(ask)
  // A missing sheet yields undefined here, so one test covers both cases.
  if (sheet?.Status !== 0) return refuse('单据不存在或已被审核')
  const { sheets } = worldOf(ask.tenant)
  sheets.splice(sheets.indexOf(sheet), 1)
  return ok()
}

const funds =
  (kind: 'accounts' | 'projects') =>
  ({ tenant, params }: Ask<Paging & { Type: string }>) => {
    const own = worldOf(tenant)[kind].filter(({ type }) => String(type) === params.Type)
    return ok({ data: olderPage(own, params) })
  }

interface NewFund {
  Name: string
  Code: string
  OtherFundsFundType: number
  Type: string
}

function addFund({ tenant, params }: Ask<NewFund>) {
  const { Name, Code, OtherFundsFundType, Type } = params
  // Here 1 means projects and anything else accounts, while Type is the separate choice between
  // income and expenses. A Code may repeat in the other list or under the other type.
  const all = worldOf(tenant)[OtherFundsFundType === 1 ? 'projects' : 'accounts']
  const type = Number(Type)
  if (all.some((fund) => fund.type === type && fund.Code === Code)) return refuse('编码已存在')
  all.push({ Id: ++lastId, Code, Name, type })
  return ok()
}

export const otherFunds: Area = {
  calls: {
    'qvtool/ClientQVTOtherFundsSheets/GetQVTOtherFundsSheets': list,
    'qvtool/ClientQVTOtherFundsSheets/GetQVTOtherFundsSheetsDetile': detail,
    'qvtool/ClientQVTOtherFundsSheets/AddQVTOtherFundsSheets': save,
    'qvtool/ClientQVTOtherFundsSheets/ApproveQVTOtherFundsSheets': approve,
    'qvtool/ClientQVTOtherFundsSheets/DeleteQVTOtherFundsSheets': remove,
    'qvtool/ClientQVTOtherFundsSheets/GetOtherFundsFundAccount': funds('accounts'),
    'qvtool/ClientQVTOtherFundsSheets/GetOtherFundsProjects': funds('projects'),
    'qvtool/ClientQVTOtherFundsSheets/AddOtherFundsFundAccount': addFund,
  },
}
