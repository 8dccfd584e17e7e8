/*
 * Keeps price sheets for the branches of a tenant and answers the calls that list, show, save,
 * approve and delete them. A sheet starts as a draft from begin, is filled by save, and is locked
 * against saving and deleting once approved. The handlers share the tenant's array from listsOf
 * and change it in place. The import calls store nothing: they work out price adjustments and
 * promotions from the tenant's goods, and tellLine words their lines as it does those of stored
 * sheets.
 */
import dayjs from 'dayjs'
import { TenantType } from '../src/common/enums'
import type { TransferScaleSheetRecord } from '../src/services/transferScale'
import { money } from './amounts'
import { goodsById, goodsOf, perTenant, type Goods } from './goods'
import { sheetNumber } from './priceSheets'
import { olderSearch, tell } from './goodsSearch'
import { olderPage, type Paging } from './paging'
import { mayDo } from './permission'
import { ok, refuse, type Area, type Ask } from './server'
import type { Branch, Operator, Tenant } from './world'

interface Line {
  DetailSheetId: number
  ItemId: number
  Price: number
}

interface PriceList extends Pick<TransferScaleSheetRecord, 'SheetType' | 'IsClearingScale'> {
  Id: number
  SheetNoFormat: string
  BranchId: number
  /** With the time. */
  EffectiveDate: string
  /** 1 is approved. */
  Status: 0 | 1
  OperName: string
  OperDate: string
  lines: Line[]
}

/**
 * Sheets and lines of all tenants draw from this one counter, so it never hands out a number
 * twice; the first is 30001.
 */
let lastId = 30_000

const ELIMINATED = 3
const isFresh = ({ MeasureFlag, Status }: Goods) => MeasureFlag === 'Z' && Status !== ELIMINATED
const freshGoods = (tenant: Tenant) => goodsOf(tenant).goods.filter(isFresh)
const timeOf = (moment = dayjs()) => moment.format('YYYY-MM-DD HH:mm:ss')

const lineOf = ({ Id: ItemId, SalePrice: Price }: Goods): Line => ({
  DetailSheetId: ++lastId,
  ItemId,
  Price,
})

function begin({ branch, name }: Pick<Operator, 'branch' | 'name'>): PriceList {
  const Id = ++lastId
  return {
    Id,
    SheetNoFormat: sheetNumber('TS', Id).SheetNoFormat,
    BranchId: branch.Id,
    SheetType: '3',
    IsClearingScale: false,
    EffectiveDate: '',
    Status: 0,
    OperName: name,
    OperDate: timeOf(),
    lines: [],
  }
}

/** Each branch begins with an approved one, one whose moment has passed, and one for tomorrow. */
const listsOf = perTenant((tenant) =>
  tenant.branches.flatMap((branch) =>
    [-60, -5, 24 * 60].map((minutes, n): PriceList => {
      // n picks the maker, the status and the goods: slice(n, n * 2 + 3) takes up to 3, 4 and 5
      // goods for n = 0, 1 and 2. The cast needs a tenant with at least three operators.
      const maker = tenant.operators[n] as Operator
      return {
        ...begin({ ...maker, branch }),
        EffectiveDate: timeOf(dayjs().add(minutes, 'minute')),
        Status: n === 0 ? 1 : 0,
        lines: freshGoods(tenant)
          .slice(n, n * 2 + 3)
          .map(lineOf),
      }
    }),
  ),
)

const find = (tenant: Tenant, id: unknown) => listsOf(tenant).find(({ Id }) => Id === Number(id))

/**
 * The cast hides undefined, so the id must be that of a branch of this tenant: callers read a
 * field of the result at once.
 */
const branchOf = ({ branches }: Tenant, id: unknown) =>
  branches.find(({ Id }) => Id === Number(id)) as Branch

interface ListQuery extends Paging {
  BranchId: number
  SheetNo: string
  /** -1 for all. */
  Status: number
  StartDate: string
  EndDate: string
}

function list({ tenant, params }: Ask<ListQuery>) {
  const { BranchId, SheetNo, Status, StartDate, EndDate } = params
  // A BranchId of 0 skips its test. Dates compare as text, both ends included, so an EndDate
  // without a time would sort before the moments of its day and drop that day.
  const found = listsOf(tenant).filter(
    (sheet) =>
      (!BranchId || sheet.BranchId === BranchId) &&
      sheet.SheetNoFormat.includes(SheetNo) &&
      (Status === -1 || sheet.Status === Status) &&
      StartDate <= sheet.OperDate &&
      sheet.OperDate <= EndDate,
  )
  // save appends, so reversing puts the newest sheets first. The lines stay out of the rows;
  // detail tells them.
  const rows = found.toReversed().map(({ lines: _lines, ...sheet }) => ({
    ...sheet,
    BranchName: branchOf(tenant, sheet.BranchId).Name,
  }))
  return ok(olderPage(rows, params))
}

type OneSheet = Ask<{ SheetId: number }>

function detail({ tenant, params }: OneSheet) {
  const sheet = find(tenant, params.SheetId)
  if (!sheet) return refuse('单据不存在或已被删除')
  const { lines, ...QVTransferScaleSheet } = sheet
  return ok({
    QVTransferScaleSheet,
    QVTransferScaleSheetDetail: lines.map((line) => tellLine(tenant, line)),
  })
}

function tellLine(tenant: Tenant, { ItemId, ...line }: Pick<Line, 'ItemId' | 'Price'>) {
  const goods = goodsById(tenant, ItemId)
  if (!goods) return { ...line, ItemId }
  const { Code: ItemCode, Name: ItemName } = goods
  const { ImagePath } = tell(goodsOf(tenant), goods)
  return { ...line, ItemId, ItemCode, ItemName, ImagePath }
}

function save({ tenant, operator, params }: Ask<TransferScaleSheetRecord>) {
  const { Id, BranchId, EffectiveDate, EffectiveTime, SheetType, IsClearingScale } = params
  const known = find(tenant, Id)
  // No Id, or 0, means a new sheet. An Id that finds nothing is refused rather than stored as new.
  if (Id && !known) return refuse('单据不存在或已被删除')
  if (known?.Status === 1) return refuse('单据已审核，不能修改')
  const moment = dayjs(`${EffectiveDate} ${EffectiveTime}`)
  // The negation also catches an unreadable date, whose value is NaN and fails the comparison.
  // Counting from the start of the minute lets the current one pass: at 10:15:40, 10:15 is
  // accepted and 10:14 refused.
  if (!(moment.valueOf() >= dayjs().startOf('minute').valueOf())) {
    return refuse('生效日期不能小于当前时间')
  }
  const sheet = known ?? begin({ ...operator, branch: branchOf(tenant, BranchId) })
  if (!known) listsOf(tenant).push(sheet)
  // The lines are replaced as a whole: one left out of the call is gone, one with an Id keeps it,
  // one without gets a new one. The branch, the maker and OperDate of a known sheet stay.
  Object.assign(sheet, {
    SheetType,
    IsClearingScale,
    EffectiveDate: timeOf(moment),
    lines: params.QVTransferScaleSheetDetail.map((line) => ({
      DetailSheetId: line.Id || ++lastId,
      ItemId: line.TransferScaleItemId,
      Price: Number(line.SpecialPrice),
    })),
  })
  return ok({ Id: sheet.Id })
}

function approve({ tenant, operator, params }: OneSheet) {
  const sheet = find(tenant, params.SheetId)
  if (!sheet) return refuse('单据不存在或已被删除')
  if (!mayDo(operator, 'Approve')) return refuse('您没有审核单据的权限')
  if (sheet.Status === 1) return refuse('单据已被其他人审核')
  sheet.Status = 1
  return ok()
}

function remove({ tenant, params }: OneSheet) {
  const sheet = find(tenant, params.SheetId)
  if (sheet?.Status !== 0) return refuse('单据不存在或已被审核')
  listsOf(tenant).splice(listsOf(tenant).indexOf(sheet), 1)
  return ok()
}

/** What can be quoted, by its type: price adjustments, and promotions that are cheaper. */
const quotable = { 1: { code: 'AD', rate: 1.1 }, 2: { code: 'PS', rate: 0.8 } }
const QUOTABLE = 24

interface QuoteQuery extends Paging {
  SheetType: keyof typeof quotable
  SheetNo: string
  BranchId: number
}

function listQuotable({ tenant, params }: Ask<QuoteQuery>) {
  const { SheetType, SheetNo, BranchId } = params
  // The rows are made anew on each call, with ids from 1 to 24. Status alternates between 1 and 2,
  // and each row is an hour older than the one before.
  const rows = Array.from({ length: QUOTABLE }, (_, n) => ({
    Id: n + 1,
    ...sheetNumber(quotable[SheetType].code, n + 1),
    // Both are approved.
    Status: 1 + (n % 2),
    OperName: tenant.operators[n % 3]?.name,
    OperDate: timeOf(dayjs().subtract(n, 'hour')),
    BeginDate: timeOf(dayjs().startOf('day')),
    BranchName: branchOf(tenant, BranchId).Name,
  }))
  const found = rows.filter((row) => row.SheetNoFormat.includes(SheetNo))
  return ok(olderPage(found, params))
}

function quote({ tenant, params }: Ask<{ SheetId: number; SheetType: keyof typeof quotable }>) {
  const { SheetId, SheetType } = params
  // The id decides how many goods are quoted, from 2 to 5: 7 % 4 is 3, so sheet 7 has 5 if the
  // tenant has that many. A sale price of 10 becomes 11 as an adjustment and 8 as a promotion.
  const goods = freshGoods(tenant).slice(0, 2 + (SheetId % 4))
  const lines = goods.map(({ Id: ItemId, SalePrice }) =>
    tellLine(tenant, {
      ItemId,
      Price: money(SalePrice * quotable[SheetType].rate),
    }),
  )
  return ok(lines)
}

const path = (verb: string) => `qvtool/transferscale/${verb}`

export const transferScale: Area = {
  calls: {
    [path('QueryTransferScaleSheet')]: list,
    [path('DeleteTransferScaleSheet')]: remove,
    [path('QueryImportSheetList')]: listQuotable,
    [path('QueryImportSheetDetail')]: quote,
    [path('QueryTransferScaleItem')]: olderSearch('SalePrice', isFresh),
    [path('QueryTransferScaleSheetDetail')]: detail,
    [path('SaveTransferScaleSheet')]: save,
    [path('ApproveTransferScaleSheet')]: approve,
    // The older shops' tills know no such setting.
    [path('IsSupportSpecialPriceDownstream')]: ({ tenant }: Ask) =>
      ok(tenant.edition === TenantType.rt ? 'N' : 'Y'),
    [path('GetAllTransferScaleFreshItem')]: ({ tenant }: Ask) =>
      ok(freshGoods(tenant).map(({ Id: ItemId, SalePrice: Price }) => ({ ItemId, Price }))),
  },
}
