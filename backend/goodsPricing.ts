import dayjs from 'dayjs'
import { goodsById, goodsOf, perTenant, type Goods } from './goods'
import { findGoods } from './goodsSearch'
import { newerPage, olderPage, type Paging } from './paging'
import { onlyWith } from './permission'
import { ok, refuse, type Answer, type Area, type Ask } from './server'
import type { Branch, Tenant } from './world'

/** The prices that can be adjusted, each with its bit in `AdjustType`. */
const prices = [
  { Name: '进货价', Value: 1, field: 'PurcPrice' },
  { Name: '零售价', Value: 2, field: 'SalePrice' },
  { Name: '会员价', Value: 8, field: 'VipPrice' },
  { Name: '批发价', Value: 256, field: 'TradePrice' },
  { Name: '配送价', Value: 8192, field: 'DistributionPrice' },
] as const

const ALL_BRANCHES = -1

interface Line {
  Id: number
  /** 0 removes a stored line. */
  ItemId: number
  /** `SalePrice` is the new price, `OrgSalePrice` the one before. */
  [price: string]: unknown
}

interface Draft {
  BranchIds: number[]
  AdjustType: number
  TakeEffectDate: string | null
  Memo: string
  SheetType: number
  SheetDetails: Line[]
}

interface Sheet extends Draft {
  Id: number
  ModifiedCount: number
  /** 1 is approved. */
  Status: 0 | 1
  SheetNo: string
  SheetNoFormat: string
  OperName: string
  OperDate: string
}

interface Change {
  goods: Goods
  branch: Branch
  OperDate: string
  PriceTypeName: string
  OriginalPurcPrice: number
  NewPurcPrice: number
}

interface Pricing {
  sheets: Sheet[]
  changes: Change[]
}

const today = () => dayjs().format('YYYY-MM-DD')
const now = () => dayjs().format('YYYY-MM-DD HH:mm:ss')

/** A document's number, plain and as it is shown. */
export function sheetNumber(kind: string, id: number) {
  const parts = [kind, dayjs().format('YYMMDD'), String(id).padStart(4, '0')]
  return { SheetNo: parts.join(''), SheetNoFormat: parts.join('-') }
}

/** Begins with this morning's sheet, which made fruit dearer. */
const pricingOf = perTenant((tenant): Pricing => {
  const pricing: Pricing = { sheets: [], changes: [] }
  const weighed = goodsOf(tenant).goods.filter(({ MeasureFlag }) => MeasureFlag === 'Z')
  const sheet = addSheet(pricing, tenant.operators[0]?.name ?? '', {
    BranchIds: [ALL_BRANCHES],
    AdjustType: 2,
    TakeEffectDate: null,
    Memo: '当季水果调价',
    SheetType: 0,
    SheetDetails: weighed.slice(0, 3).map(({ Id: ItemId, SalePrice }) => ({
      Id: 0,
      ItemId,
      OrgSalePrice: Number((SalePrice * 0.9).toFixed(2)),
      SalePrice,
    })),
  })
  approve(tenant, pricing, sheet)
  return pricing
})

function addSheet({ sheets }: Pricing, OperName: string, draft: Draft): Sheet {
  const Id = sheets.length + 1
  const sheet: Sheet = {
    ...asStored(draft),
    ...sheetNumber('AD', Id),
    Id,
    ModifiedCount: 0,
    Status: 0,
    OperName,
    OperDate: now(),
  }
  sheets.unshift(sheet)
  return sheet
}

let lastLine = 0

function asStored({ BranchIds, AdjustType, TakeEffectDate, Memo, SheetType, ...rest }: Draft) {
  const fields = prices.flatMap(({ field }) => [field, `Org${field}`])
  const lines = rest.SheetDetails.filter(({ ItemId }) => ItemId !== 0).map((line) =>
    Object.assign(Object.fromEntries(fields.map((field) => [field, line[field]])), {
      Id: line.Id || ++lastLine,
      ItemId: line.ItemId,
    }),
  )
  return { BranchIds, AdjustType, TakeEffectDate, Memo, SheetType, SheetDetails: lines }
}

function approve(tenant: Tenant, { changes }: Pricing, sheet: Sheet) {
  sheet.Status = 1
  sheet.ModifiedCount++
  // No run of this back end lives to see a later day.
  if (sheet.TakeEffectDate && sheet.TakeEffectDate.slice(0, 10) > today()) return
  const adjusted = prices.filter(({ Value }) => sheet.AdjustType & Value)
  for (const line of sheet.SheetDetails) {
    const goods = goodsById(tenant, line.ItemId)
    if (!goods) continue
    for (const { Name: PriceTypeName, field } of adjusted) {
      goods[field] = Number(line[field]) || 0
      const OriginalPurcPrice = Number(line[`Org${field}`]) || 0
      const change = { goods, OperDate: now(), PriceTypeName, OriginalPurcPrice }
      for (const branch of branchesOf(tenant, sheet)) {
        changes.unshift({ ...change, branch, NewPurcPrice: goods[field] })
      }
    }
  }
}

const isForAll = ({ BranchIds }: Draft) => BranchIds.includes(ALL_BRANCHES)

const branchesOf = ({ branches }: Tenant, sheet: Draft) =>
  isForAll(sheet) ? branches : branches.filter(({ Id }) => sheet.BranchIds.includes(Id))

/** Why a sheet can't be saved. */
function refusalOf({ branches }: Tenant, { BranchIds, SheetDetails, TakeEffectDate }: Draft) {
  if (SheetDetails.every(({ ItemId }) => ItemId === 0)) return refuse('单据没有商品')
  if (TakeEffectDate && TakeEffectDate.slice(0, 10) < today()) {
    return refuse('生效日期不能小于今天')
  }
  // Franchise stores set their own prices.
  const own = branches.filter(({ Id, Type }) => Type === 'J' && BranchIds.includes(Id))
  if (own.length === 0) return undefined
  const names = own.map(({ Name }) => Name).join('、')
  return {
    ...refuse(`${names}不允许总部调价，请从已选门店中移除`),
    Data: { RemoveBranchIds: own.map(({ Id }) => Id) },
  }
}

/** Changes a sheet that isn't approved yet, as its caller last saw it. */
function changeSheet(
  tenant: Tenant,
  { Id: id, ModifiedCount }: { Id: number; ModifiedCount?: number },
  change: (sheet: Sheet, pricing: Pricing) => Answer,
): Answer {
  const pricing = pricingOf(tenant)
  const sheet = pricing.sheets.find(({ Id }) => Id === Number(id))
  if (!sheet) return refuse('单据不存在')
  if (sheet.Status !== 0) return refuse('单据已审核')
  const isStale = ModifiedCount !== undefined && ModifiedCount !== sheet.ModifiedCount
  return isStale ? refuse('单据已被他人修改，请刷新后重试') : change(sheet, pricing)
}

function create({ tenant, operator, params }: Ask<Draft>) {
  const refusal = refusalOf(tenant, params)
  if (refusal) return refusal
  const { Id, SheetNo } = addSheet(pricingOf(tenant), operator.name, params)
  return ok({ Id, SheetNo })
}

const edit = ({ tenant, params }: Ask<Sheet>) =>
  changeSheet(tenant, params, (sheet) => {
    const refusal = refusalOf(tenant, params)
    if (refusal) return refusal
    Object.assign(sheet, asStored(params))
    sheet.ModifiedCount++
    return ok({ Id: sheet.Id, SheetNo: sheet.SheetNo })
  })

function entryOf(tenant: Tenant, sheet: Sheet) {
  const { SheetDetails: _, ...header } = sheet
  const BranchNames = branchesOf(tenant, sheet).map(({ Name }) => Name)
  return { ...header, BranchRang: isForAll(sheet) ? 1 : 0, BranchNames: BranchNames.join('、') }
}

interface SheetQuery extends Paging {
  SheetNo?: string
  Status?: number
  BeginDate?: string
  EndDate?: string
  BranchId?: number
}

function listSheets({ tenant, params }: Ask<SheetQuery>) {
  const { SheetNo = '', Status = -1, BeginDate = '', EndDate = today(), BranchId } = params
  const at = tenant.branches.find(({ Id }) => Id === BranchId)
  const found = pricingOf(tenant).sheets.filter((sheet) => {
    const date = sheet.OperDate.slice(0, 10)
    return (
      `${sheet.SheetNo} ${sheet.SheetNoFormat}`.includes(SheetNo) &&
      (Status === -1 || sheet.Status === Status) &&
      date >= BeginDate.slice(0, 10) &&
      date <= EndDate.slice(0, 10) &&
      // The head office sees the sheets of all branches.
      (!at || at.Type === 'Z' || branchesOf(tenant, sheet).includes(at))
    )
  })
  const entries = found.map((sheet) => entryOf(tenant, sheet))
  return ok(newerPage(entries, params))
}

function showSheet({ tenant, params }: Ask<{ Id: string }>) {
  const sheet = pricingOf(tenant).sheets.find(({ Id }) => Id === Number(params.Id))
  if (!sheet) return refuse('单据不存在')
  const branches = isForAll(sheet) ? [] : branchesOf(tenant, sheet)
  return ok({
    ...entryOf(tenant, sheet),
    IsBranchSetItem: false,
    SheetBranchDetails: [],
    ItemPriceAdjustBranch: branches.map(({ Id, Code, Name }) => ({
      BranchId: Id,
      BranchCode: Code,
      BranchName: Name,
    })),
    SheetDetails: sheet.SheetDetails.map((line) => {
      const { Code, Name, SelfCode, UnitName } = goodsById(tenant, line.ItemId) ?? {}
      return Object.assign({ Code, Name, SelfCode, UnitName }, line)
    }),
  })
}

/** Only an approved sheet with weighed goods has something for the scales. */
function sendToScales({ tenant, params }: Ask<{ Id: number }>) {
  const sheet = pricingOf(tenant).sheets.find(({ Id }) => Id === Number(params.Id))
  const isWeighed = ({ ItemId }: Line) => goodsById(tenant, ItemId)?.MeasureFlag === 'Z'
  const isReady = sheet?.Status === 1 && sheet.SheetDetails.some(isWeighed)
  return isReady ? ok() : refuse('没有可传秤的生鲜商品')
}

export interface GoodsFilter extends Paging {
  OperDateBegin: string
  OperDateEnd: string
  BranchId?: number
  ItemId?: number
  /** A part of a name or a code. */
  ItemQuery?: string
  Query?: string
  CategoryCode?: string
  BrandId?: number
}

/** Tells what concerns the branch and the goods that were asked for. */
export function concerns(tenant: Tenant, params: GoodsFilter) {
  const { BranchId, ItemId, ItemQuery, Query = ItemQuery, CategoryCode = '', BrandId } = params
  const world = goodsOf(tenant)
  const within = world.categories.filter(({ Code }) => Code.startsWith(CategoryCode))
  const categories = new Set(within.map(({ Id }) => Id))
  const query = { Query, BrandIds: BrandId ? [BrandId] : [], LimitStatus: [] }
  const found = new Set(findGoods(world, query).hits.map(({ goods }) => goods))
  return ({ goods, branch }: { goods: Goods; branch: Branch }) =>
    (!BranchId || branch.Id === BranchId) &&
    (!ItemId || goods.Id === Number(ItemId)) &&
    categories.has(goods.CategoryId) &&
    found.has(goods)
}

function listChanges({ tenant, params }: Ask<GoodsFilter>) {
  const { OperDateBegin, OperDateEnd } = params
  const found = pricingOf(tenant)
    .changes.filter(concerns(tenant, params))
    .filter(({ OperDate }) => OperDate >= OperDateBegin && OperDate.slice(0, 10) <= OperDateEnd)
  return ok(
    olderPage(found, params).map(({ goods, branch, ...change }) =>
      Object.assign(change, {
        ItemName: goods.Name,
        ItemCode: goods.Code,
        SelfCode: goods.SelfCode,
        UnitName: goods.UnitName,
        BranchName: branch.Name,
        BranchCode: branch.Code,
      }),
    ),
  )
}

const SHEETS = 'api/v1/ItemPriceAdjustSheet'

export const goodsPricing: Area = {
  calls: {
    [`${SHEETS}/Index`]: listSheets,
    [`${SHEETS}/(?<Id>\\d+)`]: showSheet,
    ...onlyWith('priceAdjust', {
      [`${SHEETS}/create`]: create,
      [`${SHEETS}/edit`]: edit,
      [`${SHEETS}/approve`]: ({ tenant, params }: Ask<Sheet>) =>
        changeSheet(tenant, params, (sheet, pricing) => {
          approve(tenant, pricing, sheet)
          return ok()
        }),
      [`${SHEETS}/delete`]: ({ tenant, params }: Ask<{ Id: number }>) =>
        changeSheet(tenant, params, (sheet, { sheets }) => {
          sheets.splice(sheets.indexOf(sheet), 1)
          return ok()
        }),
    }),
    'qvtool/ClientQVTool/GetPriceAdjustType': () =>
      ok(prices.map(({ Name, Value }) => ({ Name, Value }))),
    'qvtool/ClientQVTool/PriceAdjustSheetValidateScare': sendToScales,
    'qvtool/ClientQVTool/ItemPriceAdjustGenerateScaleSheet': sendToScales,
    'qvtool/ClientQVTool/ItemPriceAdjustLogQuery': listChanges,
  },
}
