import dayjs from 'dayjs'
import { isQuaden } from '../src/common/edition'
import { money } from './amounts'
import {
  forGoods,
  goodsById,
  goodsOf,
  type Goods,
  type GoodsWorld,
  type OneGoods,
  type Package,
} from './goods'
import { newerPage, olderPage, type Paging } from './paging'
import { ok, refuse, type Area, type Ask } from './server'
import type { Tenant } from './world'

export interface GoodsQuery extends Paging {
  Query?: string
  CategoryIds?: number[]
  BrandIds?: number[]
  /** `Query` is a whole code. The newer back end says `Precise`. */
  IsPreciseQuery?: boolean
  IsCodePreciseQuery?: boolean
  Precise?: boolean
  /** Goods in these states are out of range. */
  LimitStatus?: number[]
  BranchId?: number
  /** The branch that asks for the goods; the older back end says `SelectBranchId`. */
  DBranchId?: number
  SelectBranchId?: number
}

interface Hit {
  goods: Goods
  /** Its code is the one that was asked for. */
  pack?: Package
}

/** Why a search found nothing. */
const NOTHING_ASKED = 0
const OUT_OF_RANGE = 1
const NOT_ON_FILE = 4

const ELIMINATED = 3

/** Every goods search: by text or code first, then by what the searcher may use. */
export function findGoods(
  world: GoodsWorld,
  { Query = '', LimitStatus = [ELIMINATED], ...query }: GoodsQuery,
) {
  const text = Query.trim()
  const isWhole = query.IsPreciseQuery || query.IsCodePreciseQuery || query.Precise
  const onFile = world.goods.flatMap((goods) => match(goods, text, isWhole))
  const categories = categoriesFrom(world, query.CategoryIds)
  const brands = new Set(query.BrandIds)
  const hits = onFile.filter(
    ({ goods }) =>
      (categories.size === 0 || categories.has(goods.CategoryId)) &&
      (brands.size === 0 || brands.has(goods.BrandId)) &&
      // Normal goods are always in range.
      (goods.Status === 0 || !LimitStatus.includes(goods.Status)),
  )
  return { hits, ResultType: hits.length > 0 ? undefined : whyNone(text, onFile) }
}

function whyNone(text: string, onFile: Hit[]) {
  if (!text) return NOTHING_ASKED
  return onFile.length > 0 ? OUT_OF_RANGE : NOT_ON_FILE
}

/** The shops' scales print "21", the code of the goods, what they weighed, and a check digit. */
const SCALE_CODE = /^21(\d{5})(\d{6}|\d{11})$/

function match(goods: Goods, text: string, isWhole = false): Hit[] {
  const pack = goods.Packages.find(({ Code }) => Code === text)
  const codes = [goods.Code, goods.SelfCode, ...goods.Codes]
  const isNamed = isWhole
    ? codes.includes(text)
    : [goods.Name, ...codes].some((name) => name.includes(text))
  const isWeighed = SCALE_CODE.exec(text)?.[1] === goods.Code
  return pack || isNamed || isWeighed ? [{ goods, pack }] : []
}

/** The categories with everything below them, whose codes begin with theirs. */
export function categoriesFrom({ categories }: GoodsWorld, ids: number[] = []): Set<number> {
  const chosen = categories.filter(({ Id }) => ids.includes(Id))
  const below = categories.filter(({ Code }) => chosen.some((top) => Code.startsWith(top.Code)))
  return new Set(below.map(({ Id }) => Id))
}

/** A goods as replies tell of it: with the names behind its ids, its prices and stock in one branch. */
export function tell(world: GoodsWorld, goods: Goods, branchId = 0) {
  const category = world.categories.find(({ Id }) => Id === goods.CategoryId)
  const brand = world.brands.find(({ Id }) => Id === goods.BrandId)
  return {
    MinPrice: money(goods.TradePrice * 0.88),
    CostPrice: goods.PurcPrice,
    IsFresh: goods.MeasureFlag === 'Z',
    ...goods,
    ...goods.OwnPrices[branchId],
    ImagePath: goods.ImagePath || '/images/shanpin/none.png',
    CategoryCode: category?.Code,
    CategoryName: category?.Name,
    BrandCode: brand?.Code,
    BrandName: brand?.Name,
    StockQty: goods.Stock[branchId] ?? 0,
    BranchStockQty: goods.Stock[branchId] ?? 0,
  }
}

type PriceField = 'PurcPrice' | 'SalePrice' | 'TradePrice' | 'DistributionPrice'

function lineOf(world: GoodsWorld, { goods, pack }: Hit, price: PriceField, query: GoodsQuery) {
  const told = tell(world, goods, query.BranchId)
  return {
    ...told,
    DStockQty: goods.Stock[query.DBranchId ?? query.SelectBranchId ?? 0],
    Price: told[price],
    Qty: 0,
    PackageCode: pack?.Code,
    PackageUnit: pack?.UnitName,
    PackageFactor: pack?.Factor,
  }
}

/**
 * A document's search on the newer back end; `price` is the one that the goods trade at. Those that
 * don't fit the document are out of range.
 */
export const newerSearch =
  (price: PriceField, fits: (goods: Goods) => boolean = () => true) =>
  ({ tenant, params }: Ask<GoodsQuery>) => {
    const world = goodsOf(tenant)
    const found = findGoods(world, params)
    const hits = found.hits.filter(({ goods }) => fits(goods))
    const { Data, TotalCount } = newerPage(hits, params)
    const lines = Data.map((hit) => lineOf(world, hit, price, params))
    const ResultType = hits.length > 0 ? undefined : (found.ResultType ?? OUT_OF_RANGE)
    return ok({ Data: lines, TotalCount, ResultType })
  }

/** `further` is what only this search tells of a goods. */
export const olderSearch =
  (
    price: PriceField,
    isAsked: (goods: Goods, query: GoodsQuery) => boolean = () => true,
    further: (goods: Goods) => object = () => ({}),
  ) =>
  ({ tenant, params }: Ask<GoodsQuery>) => {
    const world = goodsOf(tenant)
    const { hits: found, ResultType } = findGoods(world, params)
    const hits = found.filter(({ goods }) => isAsked(goods, params))
    const lines = olderPage(hits, params).map((hit) => ({
      ...lineOf(world, hit, price, params),
      ...further(hit.goods),
    }))
    return ok(lines.map(withOlderNames), { ResultType })
  }

interface CountQuery extends GoodsQuery {
  VendorId?: number | string
  IsStock?: Goods['IsStock']
  /** Kinds of goods that are counted more often than others. */
  InventoryItemMoreFeature?: number[]
}

/** What counts ask for besides. 0 is any supplier. */
function isCounted(goods: Goods, query: CountQuery): boolean {
  const { IsStock, InventoryItemMoreFeature: kinds } = query
  const VendorId = Number(query.VendorId)
  return (
    (!VendorId || goods.VendorId === VendorId) &&
    (!IsStock || goods.IsStock === IsStock) &&
    (!kinds || kinds.some((kind) => countedKinds[kind]?.(goods)))
  )
}

const countedKinds: Record<number, (goods: Goods) => boolean> = {
  // Sold or thrown away by the evening, dear, and counted with every shift.
  4096: ({ MeasureFlag }) => MeasureFlag === 'Z',
  64: ({ SalePrice }) => SalePrice > 50,
  128: ({ Id }) => Id % 2 === 0,
}

function withOlderNames<Line extends Goods & { StockQty: number }>(line: Line) {
  const { Id: ItemId, Code: ItemCode, Name: ItemName, StockQty: StockRemains } = line
  return { ...line, ItemId, ItemCode, ItemName, StockRemains }
}

interface ListQuery extends Paging, Partial<Pick<Goods, 'IsAllowPromotion'>> {
  BranchId?: number
  querystr?: string
  /** One category; 0 for all. */
  CategoryIds?: number
  IsPreciseQuery?: boolean
}

function queryItem({ tenant, params }: Ask<ListQuery>) {
  const { querystr: Query, CategoryIds = 0, IsPreciseQuery, IsAllowPromotion } = params
  const world = goodsOf(tenant)
  const query = { Query, CategoryIds: [CategoryIds], IsPreciseQuery, LimitStatus: [] }
  const { hits, ResultType } = findGoods(world, query)
  const found = hits
    .map(({ goods }) => goods)
    .filter((goods) => agrees(goods, { IsAllowPromotion }))
  const ItemData = olderPage(found, params).map((goods) => tell(world, goods, params.BranchId))
  return ok(null, { ItemData, ResultType })
}

/** Facts that a goods must have; what isn't given doesn't matter. */
type Facts = Partial<
  Pick<
    Goods,
    'VendorId' | 'ItemType' | 'BusinessWay' | 'MeasureFlag' | 'IsStock' | 'IsAllowPromotion'
  >
>

interface BrowserQuery extends Paging, Facts {
  BranchId?: number
  Query?: string
  ParentCode?: string
  BrandId?: number
  IsShowEliminated?: boolean
  IsShowNew?: boolean
  /** Which price lies in the range. */
  PriceType?: string
  PriceRangBegin?: number
  PriceRangEnd?: number
  /** Created within so many days. */
  CreateRang?: number
  /** False for goods without a picture. */
  IsUploadImage?: boolean
}

function browse({ tenant, params }: Ask<BrowserQuery>) {
  const { Query, ParentCode, BrandId, IsShowEliminated } = params
  const world = goodsOf(tenant)
  const query = {
    Query,
    CategoryIds: world.categories.filter(({ Code }) => Code === ParentCode).map(({ Id }) => Id),
    BrandIds: BrandId ? [BrandId] : [],
    LimitStatus: IsShowEliminated ? [] : undefined,
  }
  const { hits, ResultType } = findGoods(world, query)
  const shown = hits.filter(({ goods }) => isAskedFor(goods, params))
  const { Data, TotalCount } = newerPage(shown, params)
  const rows = Data.map(({ goods }) => tellMargins(tell(world, goods, params.BranchId)))
  return ok({ Data: rows, TotalCount, ResultType })
}

function isAskedFor(goods: Goods, query: BrowserQuery): boolean {
  const { VendorId, ItemType, BusinessWay, MeasureFlag, IsStock, IsAllowPromotion } = query
  const { IsShowNew, CreateRang = IsShowNew ? 6 : Infinity, IsUploadImage = true } = query
  return (
    agrees(goods, { VendorId, ItemType, BusinessWay, MeasureFlag, IsStock, IsAllowPromotion }) &&
    dayjs().diff(goods.CreateDate, 'day') <= CreateRang &&
    (IsUploadImage || !goods.ImagePath) &&
    hasPriceInRange(goods, query)
  )
}

const agrees = (goods: Goods, facts: Facts) =>
  Object.entries(facts).every(
    ([name, value]) => value === undefined || goods[name as keyof Facts] === value,
  )

/** By `PriceType`. Goods have no lowest price and no rate here. */
const priceFields: Record<string, keyof Goods> = {
  0: 'PurcPrice',
  1: 'SalePrice',
  3: 'TradePrice',
  4: 'DistributionPrice',
  5: 'VipPrice',
}

function hasPriceInRange(goods: Goods, query: BrowserQuery): boolean {
  const { PriceType = '', PriceRangBegin = -Infinity, PriceRangEnd = Infinity } = query
  if (!PriceType) return true
  const prices: Goods = { ...goods, ...goods.OwnPrices[query.BranchId ?? 0] }
  const price = Number(prices[priceFields[PriceType] ?? 'SalePrice'])
  return price >= PriceRangBegin && price <= PriceRangEnd
}

const tellMargins = <Told extends Goods>(goods: Told) => ({
  ...goods,
  GrossRate: margin(goods.SalePrice, goods),
  TradeGrossRate: margin(goods.TradePrice, goods),
  VipGrossRate: margin(goods.VipPrice, goods),
})

const margin = (price: number, { PurcPrice }: Goods) =>
  price ? `${(((price - PurcPrice) / price) * 100).toFixed(2)}%` : '0%'

/** What a goods has sold lately. */
function salesOf({ Id }: Goods) {
  const MonthSaleQty = (Id * 13) % 120
  return {
    MonthSaleQty,
    MonthSaleQtyDaily: money(MonthSaleQty / 30),
    BiweekSaleQty: Math.round(MonthSaleQty / 2),
    BiweekSaleQtyDaily: money(MonthSaleQty / 28),
    WeekSaleQty: Math.round(MonthSaleQty / 4),
  }
}

interface ReferenceAsk {
  ItemCode: string
  BranchId: number
  DCBranchId?: number
}

function reference({ tenant, params }: Ask<ReferenceAsk>) {
  const { ItemCode, BranchId, DCBranchId = 0 } = params
  const goods = goodsOf(tenant).goods.find(({ Code }) => Code === ItemCode)
  if (!goods) return refuse('商品不存在')
  const ItemData = {
    ...salesOf(goods),
    QuantityStock: goods.Stock[BranchId],
    DCBranchQuantityStock: shipperOf(tenant, goods, DCBranchId).Stock[DCBranchId],
    DCBranchType: typeOf(tenant, DCBranchId),
    ProcurementZTNum: goods.Id % 12,
  }
  return ok(null, { ItemData })
}

/** The goods as the branch's own tenant keeps it, which may be the brand tenant. */
const shipperOf = ({ brand }: Tenant, goods: Goods, branchId: number) =>
  (brand?.branches.some(({ Id }) => Id === branchId) && goodsById(brand, goods.Id)) || goods

/** `BranchId` ships the goods to `DBranchId`. */
interface Route {
  BranchId: number
  DBranchId: number
}

/** What both branches have. On the quaden family `StockQty` is that of the branch that asks, too. */
export function stockForRequisition(
  { edition }: Tenant,
  { Stock }: Goods,
  { BranchId, DBranchId }: Route,
) {
  return { StockQty: Stock[isQuaden(edition) ? DBranchId : BranchId], DStockQty: Stock[DBranchId] }
}

function searchForRequisition(ask: Ask<GoodsQuery & Route>) {
  const reply = newerSearch('DistributionPrice')(ask)
  const found = reply.Data as { Data: Goods[] }
  const Data = found.Data.map((goods) => ({
    ...goods,
    ...stockForRequisition(ask.tenant, goods, ask.params),
  }))
  return { ...reply, Data: { ...found, Data } }
}

const requisitionReference = forGoods<OneGoods & Route>((goods, { tenant, params }) => {
  const result = {
    ...stockForRequisition(tenant, goods, params),
    BranchType: typeOf(tenant, params.BranchId),
    Caigoustock: goods.Id % 12,
  }
  return ok({ result, saleResult: salesOf(goods) })
})

const typeOf = ({ branches }: Tenant, branchId: number) =>
  branches.find(({ Id }) => Id === branchId)?.Type

export const goodsSearch: Area = {
  calls: {
    'qvtool/ClientQVTool/GetProductSelectItem': olderSearch('PurcPrice', isCounted),
    'qvtool/ClientQVTool/QueryeChainSheetItem': olderSearch('DistributionPrice'),
    'qvtool/ClientQVTChainSheet/QueryeChainSheetItem': olderSearch('DistributionPrice'),
    'qvtool/ClientQVToolTransferOrder/QueryeChainSheetItem': olderSearch('DistributionPrice'),
    'qvtool/ClientQVTool/QueryeDeliverySheetTenantItem': ({ tenant, ...ask }: Ask<GoodsQuery>) =>
      olderSearch('DistributionPrice')({ ...ask, tenant: tenant.brand ?? tenant }),
    'api/v1/stockadjust/sheet/sa/queryselectitem': newerSearch('PurcPrice'),
    'api/v1/switchSheet/sheet/sw/queryselectitem': newerSearch('PurcPrice'),
    'api/v1/chain/sheet/yh/queryselectitem': searchForRequisition,
    'api/v1/ItemPriceAdjustSheet/queryselectitem': newerSearch('SalePrice'),
    'api/v1/itempackagesplit/queryselectitem': newerSearch('SalePrice'),
    'qvtool/ClientQVTool/QueryItem': queryItem,
    'api/v1/item/index': browse,
    'qvtool/ClientQVTool/GetItemDetails': reference,
    'qvtool/ClientQVTool/GetDeliverySheetItem': reference,
    'api/v1/chain/sheet/yh/queryiteminfo': requisitionReference,
  },
}
