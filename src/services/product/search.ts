import { call, listCall, ofTenant, type PageAsk, type Sort } from '@/bll/call'
import type { Params } from '@/bll/parameter'
import type { DocumentLine } from '@/bll/product/line'
import { hasMultiPackagesGrant, isRt, isSolvane, isVarsen } from '@/common/edition'
import type { GoodsChoice } from '@/common/pickers'
import { session } from '@/common/session'
import type { PriceAdjustLine } from './pricing'
import { formatItem, formatPrice, withImages } from './reshape'

export interface GoodsFilter extends PageAsk {
  CategoryIds?: number[]
  BrandIds?: number[]
  /** After a scan: the text is a whole code. */
  IsPreciseQuery?: boolean
}

export interface GoodsQuery extends GoodsFilter {
  /** A part of the name or of a code. */
  Query?: string
  BranchId?: number
}

const askNewer = ({ IsPreciseQuery = false, ...query }: GoodsQuery): Params => ({
  ...query,
  Precise: IsPreciseQuery,
  Sort: [{ Name: 'Code', Direction: true }],
})

/** Goods of every kind, whether their stock is kept or not. */
const ofAnyKind = { BusinessWay: -1, IsStock: '', ItemType: '' }

function withItems<Reply extends { rows: unknown[] }>(reply: Reply) {
  formatItem(reply.rows)
  return reply
}

function asLines<Reply extends { rows: unknown[] }>(reply: Reply, isNewer: boolean) {
  if (!isNewer) return withImages(reply)
  formatPrice(reply.rows)
  return withImages(withItems(reply))
}

interface CountQuery extends GoodsQuery {
  /** The kind of document that the goods are for. */
  TransNo?: string
  VendorId?: number | string
  CustomerId?: number
  IsStock?: 'Y' | 'N'
  InventoryItemMoreFeature?: unknown
  /** The lines come without their category, which marks them as new to the count. */
  deleteCategoryId?: boolean
}

const searchGoods = listCall<CountQuery, DocumentLine>({
  name: '搜索商品',
  key: 'getProductSelectItem',
  older: 'qvtool/ClientQVTool/GetProductSelectItem',
  cacheTime: 3,
  ask: ofTenant,
  answer: withImages,
})

export async function getProductSelectItem(query: CountQuery, useCache?: boolean) {
  const reply = await searchGoods(query, useCache)
  if (query.deleteCategoryId) for (const line of reply?.rows ?? []) line.CategoryId = null
  return reply
}

/** The search of a document that may hold goods of any kind. */
export const stockSearch = (row: { name: string; key: string; newer: string }) =>
  listCall<GoodsQuery, DocumentLine>({
    ...row,
    cacheTime: 3,
    ask: (query) => ({ ...askNewer(query), ...ofAnyKind }),
    answer: asLines,
  })

const searchStock = stockSearch({
  name: '出入库搜索商品',
  key: 'queryStockAdjustSheetProduct',
  newer: 'api/v1/stockadjust/sheet/sa/queryselectitem',
})

/** For stock in, stock out and losses. */
export const getStockItem = (query: GoodsQuery, useCache?: boolean) =>
  isVarsen() ? searchStock(query, useCache) : searchGoods(query, useCache)

export const getSwitchProduct = listCall<GoodsQuery, DocumentLine>({
  name: '用于转仓单搜索商品',
  key: 'getSwitchProduct',
  newer: 'api/v1/switchSheet/sheet/sw/queryselectitem',
  cacheTime: 5,
  ask: (query) => ({ ...askNewer(query), ...ofAnyKind, BranchId: session.branchId }),
  answer: asLines,
})

interface DeliveryQuery extends GoodsQuery {
  /** Receives the goods. */
  SelectBranchId: number
  /** Ships them. */
  DCBranchId: number
}

/** For requisitions. */
export const getQueryeChainSheetItem = listCall<DeliveryQuery, DocumentLine>({
  name: '用于要货单搜索商品',
  key: 'getProductSelectItem',
  newer: 'api/v1/chain/sheet/yh/queryselectitem',
  older: 'qvtool/ClientQVTool/QueryeChainSheetItem',
  cacheTime: 5,
  ask(query, isNewer) {
    if (!isNewer) return ofTenant(query)
    const { SelectBranchId: DBranchId, DCBranchId: BranchId, ...rest } = query
    // Eliminated goods stay out.
    return { ...askNewer(rest), LimitStatus: [3], DBranchId, BranchId }
  },
  answer: asLines,
})

/** For transfers between branches. */
export const getDBSearchProduct = listCall<DeliveryQuery, DocumentLine>({
  name: '用于调拨单搜索商品',
  key: 'getDBSearchProduct',
  newer: 'qvtool/ClientQVToolTransferOrder/QueryeChainSheetItem',
  older: 'qvtool/ClientQVTChainSheet/QueryeChainSheetItem',
  isNewer: () => !isRt(),
  cacheTime: 5,
  ask: (query, isNewer) => ({
    ...ofTenant(query),
    ...(isNewer && { isAllowPackageCodeQuery: hasMultiPackagesGrant() }),
  }),
  answer: withImages,
})

/** For distribution applications: the goods of the brand tenant. */
export const getQueryeDeliverySheetTenantItem = listCall<
  GoodsQuery & { SelectTenantId: number | ''; SelectBranchId: number | '' },
  DocumentLine
>({
  name: '用于配送申请搜索商品',
  key: 'getQueryeDeliverySheetTenantItem',
  older: 'qvtool/ClientQVTool/QueryeDeliverySheetTenantItem',
  cacheTime: 5,
  ask: ofTenant,
  answer: withImages,
})

export const queryItemPriceAdjustSheetProduct = listCall<
  GoodsQuery & { IsBranchManage?: 'Y'; IsBranchChangePrice?: 'Y' },
  PriceAdjustLine
>({
  name: '商品调价单选择商品',
  key: 'queryItemPriceAdjustSheetProduct',
  newer: 'api/v1/ItemPriceAdjustSheet/queryselectitem',
  answer: withItems,
})

/** For labels. */
export const GetProductSelectSpecialItem = listCall<
  GoodsQuery & { IsCodePreciseQuery?: boolean; LimitStatus?: number[] },
  DocumentLine
>({
  name: '标签查询商品',
  key: 'GetProductSelectSpecialItem',
  older: 'qvtool/ClientQVTool/GetProductSelectSpecialItem',
  cacheTime: 3,
  ask: (query) => ({
    ...ofTenant(query),
    ...(isSolvane() && { SpecialPriceMemberCategoryId: -1 }),
  }),
  answer(reply) {
    for (const line of reply.rows) Object.assign(line, { Discount: '', Price: line.SalePrice })
    return withImages(reply)
  },
})

/** For the components of combination goods. */
export const queryItemPackageProduct = listCall<
  GoodsQuery & {
    ItemTypes?: string[]
    LimitStatus?: number[]
    IsStock?: 'Y' | 'N'
    BusinessWay?: number
    FormBusinessWay?: number
    ParentCode?: string
    ParentType?: number
    Precise?: boolean
    Sort?: Sort
  },
  DocumentLine
>({
  name: '组合商品查询',
  key: 'queryItemPackageProduct',
  newer: 'api/v1/itempackagesplit/queryselectitem',
  answer: withItems,
})

/** A goods as the goods lists show it. */
export interface GoodsRow extends GoodsChoice {
  CategoryId: number
  /** 0 normal, 1 purchase stopped, 2 sale stopped, 3 eliminated. */
  Status: number
}

/** The back ends know a goods by `Id`, and its unit by one of two names. */
function withRowNames<Row extends GoodsRow, Reply extends { rows: Row[] }>(reply: Reply): Reply {
  type Told = Row & { Id: number; Unit?: string }
  const rows = (reply.rows as Told[]).map(({ Id, Unit = '', ...row }) => ({
    ...row,
    ItemId: Id,
    UnitName: row.UnitName || Unit,
  }))
  return withImages({ ...reply, rows })
}

export const getQueryItem = listCall<
  PageAsk & {
    querystr?: string
    /** One category; 0 for all. */
    CategoryIds?: number
    IsPreciseQuery?: boolean
    IsAllowPromotion?: 'Y'
  },
  GoodsRow
>({
  name: '商品查询',
  key: 'getQueryItem',
  older: 'qvtool/ClientQVTool/QueryItem',
  cacheTime: 10,
  pageField: 'pageIndex',
  rowsField: 'ItemData',
  ask: ofTenant,
  answer: withRowNames,
})

/** A goods as the goods browser shows it. */
export interface BrowsedGoods extends GoodsRow {
  Specification: string
  PurcPrice: number
  VipPrice: number
  /** Margins, as "28.00%". */
  GrossRate: string
  TradeGrossRate: string
  VipGrossRate: string
}

export interface BrowserQuery {
  Query?: string
  /** A category is asked for by 0, 3 and its code, and brings everything below it. */
  CategoryId?: 0
  ParentType?: 3
  ParentCode?: string
  BrandId?: number
  VendorId?: number
  IsShowEliminated?: true
  /** Only this week's goods. */
  IsShowNew?: true
  IsAllowPromotion?: 'Y'
  ItemType?: string
  BusinessWay?: number
  MeasureFlag?: string
  IsStock?: string
  /** Which price lies in the range. */
  PriceType?: string
  PriceRangBegin?: number
  PriceRangEnd?: number
  /** Created within so many days. */
  CreateRang?: number
  /** Only goods without a picture. */
  IsUploadImage?: false
}

export const getQueryItemNew = listCall<
  PageAsk & BrowserQuery,
  BrowsedGoods,
  { ResultType?: number }
>({
  name: '商品查询',
  key: 'getQueryItemNew',
  newer: 'api/v1/item/index',
  cacheTime: 180,
  ask: (query) => ({ ...query, Sort: [{ Name: 'Code', Direction: true }] }),
  answer: withRowNames,
})

interface ReferenceAsk {
  ItemCode: string
  BranchId?: number
  DCBranchId?: number
  SelectTenantId?: number
  SelectBranchId?: number
}

/** Sales and stock of one goods, by the names that `ItemReference` shows. */
type Figures = Record<string, number | string | null>

export const getItemDetails = call<
  ReferenceAsk & { Type?: unknown; WarehouseId?: number },
  unknown,
  { ItemData: Figures }
>({
  name: '获取商品参考信息',
  key: 'GetItemDetails',
  older: 'qvtool/ClientQVTool/GetItemDetails',
  cacheTime: 600,
  showLoading: false,
})

export const getDeliverySheetItem = call<ReferenceAsk, unknown, { ItemData: Figures }>({
  name: '获取配送申请单的商品参考信息',
  key: 'GetDeliverySheetItem',
  older: 'qvtool/ClientQVTool/GetDeliverySheetItem',
  cacheTime: 600,
  showLoading: false,
})

/** The same figures on the newer back end, where each kind of document has a path of its own. */
export async function queryItemInfo(params: object, path: string) {
  if (!path) return undefined
  return call<object, { result: Figures; saleResult: Figures }>({
    name: '获取商品参考信息',
    key: 'queryItemInfo',
    newer: path,
    showLoading: false,
    has: { Data: {} },
  })(params)
}
