import { call, listCall, withRows, type PageAsk } from '@/bll/call'
import type { Params } from '@/bll/parameter'
import { pictureUpload } from '@/bll/pictureUpload'
import type { Numeric } from '@/common/numberFormat'
import type { ResponseEnvelope } from '@/common/records'
import { formatImage, withImages } from './product/reshape'

const area = 'qvtool/itemstyle/'

/** A colour or a size of the tenant. */
export interface StyleTrait {
  Id: number
  Name: string
}

export interface StyleGroup extends StyleTrait {
  /** 0 for a group that comes with the service, and takes no others. */
  TenantId: number
  members: StyleTrait[]
}

interface StyleTraits {
  all: StyleTrait[]
  groups: StyleGroup[]
}

/** Colours and sizes are kept alike, under names of their own. */
function traitCalls(kind: 'Color' | 'Size', name: string) {
  const key = `GetItemStyle${kind}`
  type Told = Record<string, unknown> & { Groups?: Record<string, unknown>[] | null }

  function named(reply: ResponseEnvelope<StyleTraits>) {
    const { Groups, ...told } = (reply.Data ?? {}) as unknown as Told
    const groups = (Groups ?? []).map(({ Id, Name, TenantId, [`${kind}List`]: members }) => ({
      ...({ Id, Name, TenantId } as StyleGroup),
      members: (members ?? []) as StyleTrait[],
    }))
    return { ...reply, Data: { all: (told[`All${kind}List`] ?? []) as StyleTrait[], groups } }
  }

  return {
    getAll: call<void, StyleTraits>({
      name: `查询${name}`,
      key,
      older: `${area}GetItemStyle${kind}`,
      answer: named,
    }),
    /** In a group, if one is given. */
    create: call<{ Name: string; GroupId?: number }, StyleTrait>({
      name: `创建${name}`,
      key,
      older: `${area}CreateItemStyle${kind}`,
      writes: true,
      ask: ({ Name, ...group }): Params => ({ [`${kind}Name`]: Name, ...group }),
    }),
    createGroup: call<{ GroupName: string; Ids: number[] }, Omit<StyleGroup, 'members'>>({
      name: `创建${name}分组`,
      key,
      older: `${area}CreateItemStyle${kind}Group`,
      writes: true,
      ask: ({ GroupName, Ids }): Params => ({ GroupName, [`${kind}Ids`]: Ids }),
    }),
  }
}

export const {
  getAll: getItemStyleColor,
  create: createItemStyleColor,
  createGroup: createItemStyleColorGroup,
} = traitCalls('Color', '花色')

export const {
  getAll: getItemStyleSize,
  create: createItemStyleSize,
  createGroup: createItemStyleSizeGroup,
} = traitCalls('Size', '尺码')

interface StyleFields {
  Code: string
  Name: string
  CategoryId: number
  BrandId: number
  UnitId: number
  VendorId: number
  PurcPrice: Numeric
  SalePrice: Numeric
  MinPrice: Numeric
  VipPrice: Numeric
  TradePrice: Numeric
  /** On the tag. The rates are the sale and the purchase price in percent of it. */
  LabelPrice: Numeric
  SaleRate: Numeric
  PurcRate: Numeric
  /** Commission: "N" none, "R" a rate, "M" an amount. */
  DeductType: string
  DeductValue: Numeric
  IsScore: boolean
  ScoreValue: Numeric
  SeasonId: number
  YearId: number
  MaterialId: number
  Producer: string
  SafetyStandard: string
  ExecutiveStandard: string
  Fabric: string
  Lining: string
  Description: string
  /** 3 for an eliminated style. */
  Status: number | string
}

/** A clothing style as it is on file. Much may be missing or null. */
export interface StyleDetail extends StyleFields {
  Id: number
  ImagePath: string
  IsDiscount: boolean
  CategoryCode: string
  CategoryName: string
  BrandName: string
  UnitName: string
  VendorName: string
  SeasonName: string
  YearName: string
  MaterialName: string
  ColorList: StyleTrait[]
  SizeList: StyleTrait[]
}

/** A clothing style as it is saved. */
export interface ItemStyle extends StyleFields {
  ImagePath: string | null
  AllowDiscount: boolean
  Season: string
  Year: string
  Material: string
}

/** Nothing in `Data` when no style has the code. */
export const getItemStyleByCode = call<{ ItemStyleCode: string }, StyleDetail | null>({
  name: '通过款号获取详情',
  key: 'GetItemStyleByCode',
  older: `${area}GetItemStyleByCode`,
  answer(reply) {
    formatImage([reply.Data ?? {}])
    return reply
  },
})

export interface StyleRow {
  /** The style's own id. */
  ItemId: number
  Code: string
  Name: string
  ImagePath: string
  SalePrice: number
  VipPrice: number
  PurcPrice: number
  TradePrice: number
  GrossProfitRate: string
  Status: number
}

export const getItemStyleList = listCall<
  PageAsk & {
    Query: string
    /** 0 for all. */
    CategoryId: number
    /** The text is a whole code. */
    IsPreciseQuery: boolean
  },
  StyleRow
>({
  name: '商品查询',
  key: 'GetItemStyleList',
  older: `${area}GetItemStyleList`,
  cacheTime: 10,
  pageField: 'pageIndex',
  answer(reply) {
    const rows = (reply.rows as (StyleRow & { Id: number })[]).map(({ Id, ...row }) => ({
      ...row,
      ItemId: Id,
    }))
    return withImages({ ...reply, rows })
  },
})

export const createItemStyle = call<
  ItemStyle & { ItemStyleColorSizes: { ColorId: number; SizeId: number; Qty: 0 }[] }
>({
  name: '款式新增保存',
  key: 'createItemStyle',
  newer: 'api/v1/ItemStyle/create',
  writes: true,
})

export const editItemStyle = call<
  ItemStyle & { Id: number; ItemStyleColors: number[]; ItemStyleSizes: number[] }
>({
  name: '款式编辑保存',
  key: 'editItemStyle',
  newer: 'api/v1/ItemStyle/edit',
  writes: true,
})

/** What describes a style in one word. Each kind has a dictionary. */
export const dictionaryTypes = { Season: 15, Year: 13, Mater: 14 } as const
type DictionaryType = (typeof dictionaryTypes)[keyof typeof dictionaryTypes]

interface StyleDictionaryEntry extends StyleTrait {
  Code: string
}

export const getItemStyleDictionary = call<
  { DictionaryTypeId: DictionaryType },
  unknown,
  { rows: StyleDictionaryEntry[] }
>({
  name: '获取字典列表数据',
  key: 'GetItemStyleDictionary',
  older: `${area}GetItemStyleDictionary`,
  cacheTime: 180,
  answer: withRows(),
})

export const createItemStyleDictionary = call<{ Name: string; Type: DictionaryType }>({
  name: '新增字典',
  key: 'CreateItemStyleDictionary',
  older: `${area}CreateItemStyleDictionary`,
  writes: true,
})

/** A free code for a new style. */
export const createItemStyleCodeNew = call<{ CategoryCode: string }, string>({
  name: '生成款号',
  key: 'createItemStyleCodeNew',
  newer: 'api/v1/itemstyle/createcodev2',
})

export const saveClothesStock = call<{
  ItemStyleId: number
  qVCreateStockDtoList: { ItemColorId: number; ItemSizeId: number; ItemStock: number }[]
}>({
  name: '款式初始化库存',
  key: 'saveClothesStock',
  older: `${area}CreateStock`,
  writes: true,
  adds: true,
})

/** Sends a picture of a style or a goods. `Data` is where the back end keeps it. */
export const uploadItemStyleImg = pictureUpload<{ Data: string }>({
  name: '上传图片',
  key: 'uploadItemStyleImg',
  url: 'api/v1/ItemStyle/uploadimage',
  isUseCommomApi: true,
})
