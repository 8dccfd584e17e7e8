/*
 * Keeps each tenant's clothing styles and answers the style editor's calls on them. A style holds
 * ids of colours and sizes, and each pair of these is filed as a goods through the store of
 * goodsFiles, whose id the style remembers under "colour-size". Creating and editing both change
 * the tenant's array of styles first and file the goods afterwards, so that stock entry and label
 * facts can go from a pair to its goods. Colours and sizes come from styleTraits and get the same
 * three calls from one factory.
 */
import { goodsById, goodsOf, perTenant } from './goods'
import { keepPicture, store } from './goodsFiles'
import { categoriesFrom } from './goodsSearch'
import { olderPage, type Paging } from './paging'
import { partnersOf } from './partners'
import { ok, refuse, type Area, type Ask } from './server'
import {
  colorsOf,
  dictionariesOf,
  named,
  sizesOf,
  type Trait,
  type TraitGroup,
  type Traits,
} from './styleTraits'
import type { Tenant } from './world'

/** A style as the editor sends it. */
interface Form {
  Id: number
  Code: string
  Name: string
  CategoryId: number
  BrandId: number
  UnitId: number
  VendorId: number
  PurcPrice: number
  SalePrice: number
  VipPrice: number
  TradePrice: number
  LabelPrice: number | null
  ImagePath: string | null
  Status: number | string
  SeasonId: number
  YearId: number
  MaterialId: number
  AllowDiscount: boolean
  /**
   * Fields not listed here pass through untouched: they are stored with the style and told again
   * by detailOf.
   */
  [field: string]: unknown
}

interface Style extends Form {
  /**
   * Ids into the tenant's colour dictionary. An id without an entry there yields no goods and is
   * missing from ColorList.
   */
  colors: number[]
  sizes: number[]
  /** The goods of each colour and size, as "colour-size". */
  goods: Record<string, number>
}

/**
 * The seeded styles with Id 11, 22, 33 and 44 get this status, as far as the tenant has that many;
 * the others get 0.
 */
const ELIMINATED = 3
const LONG_NAME = '法式复古碎花泡泡袖收腰显瘦中长款连衣裙（加大码孕妇可穿）'

/**
 * Seeds a tenant with nine styles for each clothing category that it has. Create pushes into this
 * same array, so what it holds is also the live data.
 */
const stylesOf = perTenant((tenant) => {
  const { categories, brands, units } = goodsOf(tenant)
  // Categories are picked by name, so a tenant that has none of these five starts without styles.
  const kinds = categories.filter(({ Name }) =>
    ['连衣裙', '针织衫', '衬衫', '牛仔裤', '羽绒服'].includes(Name),
  )
  const cuts = ['法式', '复古', '宽松', '修身', '短款', '长款', '通勤', '运动', '加厚']
  return kinds.flatMap((category, kind) =>
    cuts.map((cut, index): Style => {
      // Ids run from 1 without gaps: the second kind (1) with the fourth cut (3) gives 1 * 9 + 3 +
      // 1 = 13, hence code KS1013 and a sale price of 259. Create relies on this when it takes the
      // length plus one as the next Id.
      const Id = kind * cuts.length + index + 1
      const SalePrice = 129 + Id * 10
      const style: Style = {
        Id,
        Code: `KS${1000 + Id}`,
        Name: Id === 4 ? LONG_NAME : `${cut}${category.Name}`,
        CategoryId: category.Id,
        BrandId: brands[0]?.Id ?? 0,
        UnitId: units[0]?.Id ?? 0,
        VendorId: index % 2,
        PurcPrice: SalePrice / 2,
        SalePrice,
        MinPrice: 0,
        VipPrice: SalePrice - 10,
        TradePrice: SalePrice - 40,
        LabelPrice: Id % 3 === 0 ? null : SalePrice * 2,
        SaleRate: Id % 3 === 0 ? null : 50,
        PurcRate: Id % 3 === 0 ? null : 25,
        ScoreValue: null,
        DeductType: 'R',
        DeductValue: 0.05,
        IsScore: true,
        AllowDiscount: true,
        SeasonId: (Id % 4) + 1,
        YearId: 0,
        MaterialId: 0,
        ImagePath: Id % 2 === 0 ? null : `/backend/files/goods/${Id}.svg`,
        Status: Id % 11 === 0 ? ELIMINATED : 0,
        colors: [1, 2, 3],
        sizes: [2, 3, 4, 5],
        goods: {},
      }
      // Has to follow the building of the style, because the ids of the filed goods are written
      // into its goods record.
      fileGoods(tenant, style, 0)
      return style
    }),
  )
})

/**
 * Made for filter: keeps the entries whose Id is among the given ids, in the order of the entries
 * and not of the ids.
 */
const isIn =
  (ids: number[]) =>
  ({ Id }: Trait) =>
    ids.includes(Id)

const colorsIn = (tenant: Tenant, { colors }: Style) => colorsOf(tenant).all.filter(isIn(colors))
const sizesIn = (tenant: Tenant, { sizes }: Style) => sizesOf(tenant).all.filter(isIn(sizes))

const twoDigits = (id: number) => String(id).padStart(2, '0')

/** Every colour in every size is a goods of its own. */
function fileGoods(tenant: Tenant, style: Style, branchId: number) {
  // Only these fields go down to every goods alike. Code, name and picture are added for each
  // pair, and other fields of the style, such as LabelPrice, stay with the style.
  const { CategoryId, BrandId, UnitId, VendorId, PurcPrice, SalePrice, VipPrice, TradePrice } =
    style
  const shared = {
    CategoryId,
    BrandId,
    UnitId,
    VendorId,
    PurcPrice,
    SalePrice,
    VipPrice,
    TradePrice,
  }
  for (const color of colorsIn(tenant, style)) {
    for (const size of sizesIn(tenant, style)) {
      const pair = `${color.Id}-${size.Id}`
      // Style KS1001 in colour 1 and size 2 becomes goods KS10010102. The Id is undefined for a
      // pair not filed before; when an edit files the style again, the pair's known id is handed
      // over.
      const form = {
        ...shared,
        Id: style.goods[pair],
        Code: style.Code + twoDigits(color.Id) + twoDigits(size.Id),
        Name: `${style.Name} ${color.Name} ${size.Name}`,
        ImagePath: style.ImagePath ?? '',
      }
      style.goods[pair] = store(tenant, form, branchId)
    }
  }
}

/**
 * Undefined both for a missing dictionary and for an id without an entry; callers that want null
 * add it themselves.
 */
const nameIn = (entries: Trait[] | undefined, id: number) =>
  entries?.find(({ Id }) => Id === id)?.Name

function detailOf(tenant: Tenant, style: Style) {
  // Takes the bookkeeping fields out of the answer. Colours and sizes return below as full
  // entries, and AllowDiscount returns under the name IsDiscount.
  const { colors: _colors, sizes: _sizes, goods: _goods, AllowDiscount, ...told } = style
  const { categories, brands, units } = goodsOf(tenant)
  const words = dictionariesOf(tenant)
  const category = categories.find(({ Id }) => Id === style.CategoryId)
  return {
    ...told,
    ImagePath: style.ImagePath || '/images/shanpin/none.png',
    IsDiscount: AllowDiscount,
    CategoryCode: category?.Code,
    CategoryName: category?.Name,
    BrandName: nameIn(brands, style.BrandId),
    UnitName: nameIn(units, style.UnitId),
    VendorName: nameIn(partnersOf(tenant).suppliers, style.VendorId) ?? null,
    SeasonName: nameIn(words[15], style.SeasonId) ?? null,
    YearName: nameIn(words[13], style.YearId) ?? null,
    MaterialName: nameIn(words[14], style.MaterialId) ?? null,
    ColorList: colorsIn(tenant, style),
    SizeList: sizesIn(tenant, style),
  }
}

/** What labels say of the goods of styles. */
export function styleFacts(tenant: Tenant): (goods: { Id: number }) => object {
  // The facts of all styles are gathered once into a map by goods id, so each later lookup is
  // cheap. The returned function doesn't see styles that are changed after this point.
  const facts = new Map(
    stylesOf(tenant).flatMap((style) =>
      Object.entries(style.goods).map(([pair, id]) => {
        // Undoes the key made in fileGoods: "1-2" becomes colour 1 and size 2.
        const [color, size] = pair.split('-').map(Number)
        const told = {
          StyleCode: style.Code,
          StyleName: style.Name,
          ColorName: nameIn(colorsOf(tenant).all, color ?? 0),
          SizeName: nameIn(sizesOf(tenant).all, size ?? 0),
          LabelPrice: style.LabelPrice,
          Material: '棉 65% 聚酯纤维 35%',
          Lining: '聚酯纤维 100%',
          Fabric: '府绸',
          SafetyStandard: 'GB 18401-2010 B类',
          ExecutiveStandard: 'FZ/T 81004-2022',
          Description: '30℃ 以下轻柔手洗，不可漂白',
        }
        return [id, told] as const
      }),
    ),
  )
  // Goods that belong to no style get an empty object, which callers can spread without a check.
  return ({ Id }) => facts.get(Id) ?? {}
}

interface ListQuery extends Paging {
  Query: string
  /** 0 for all. */
  CategoryId: number
  /**
   * When true, Query must equal the whole code. Otherwise it may occur anywhere in the code
   * followed by the name.
   */
  IsPreciseQuery: boolean
}

function list({ tenant, params }: Ask<ListQuery>) {
  const { Query, CategoryId, IsPreciseQuery } = params
  const categories = categoriesFrom(goodsOf(tenant), [CategoryId])
  const found = stylesOf(tenant).filter(
    (style) =>
      (IsPreciseQuery ? style.Code === Query : (style.Code + style.Name).includes(Query)) &&
      (CategoryId === 0 || categories.has(style.CategoryId)),
  )
  // Margin as a share of the sale price: 139 sold and 69.5 paid gives 50.00%. A sale price of 0 is
  // divided by as 1, which keeps NaN and Infinity out of the text.
  const rateOf = ({ SalePrice, PurcPrice }: Style) =>
    `${(((SalePrice - PurcPrice) / (SalePrice || 1)) * 100).toFixed(2)}%`
  return ok(
    olderPage(found, params).map((style) => ({
      ...detailOf(tenant, style),
      GrossProfitRate: rateOf(style),
    })),
  )
}

const codeTaken = () => refuse('款号已存在，请重新输入')

interface Pair {
  ColorId: number
  SizeId: number
}

/**
 * Each id once, in order of first appearance: the pairs 1-2, 1-3 and 2-2 give colours 1 and 2, and
 * sizes 2 and 3.
 */
const idsIn = (pairs: Pair[], field: keyof Pair) => [...new Set(pairs.map((pair) => pair[field]))]

function create({ tenant, params }: Ask<Form & { ItemStyleColorSizes: Pair[]; BranchId: number }>) {
  const { ItemStyleColorSizes: pairs, BranchId, ...form } = params
  const styles = stylesOf(tenant)
  if (styles.some(({ Code }) => Code === form.Code)) return codeTaken()
  const colors = idsIn(pairs, 'ColorId')
  const sizes = idsIn(pairs, 'SizeId')
  // Id stands after the spread so that it wins over the one in the form. The length plus one is
  // free because styles are never taken out of the array.
  const style: Style = { ...form, Id: styles.length + 1, colors, sizes, goods: {} }
  styles.push(style)
  fileGoods(tenant, style, BranchId)
  return ok()
}

type Edited = Form & { ItemStyleColors: number[]; ItemStyleSizes: number[]; BranchId: number }

function edit({ tenant, params }: Ask<Edited>) {
  const { ItemStyleColors: colors, ItemStyleSizes: sizes, BranchId, ...form } = params
  const style = stylesOf(tenant).find(({ Id }) => Id === form.Id)
  if (!style) return refuse('款式不存在')
  // The style itself is left out of the comparison, or saving it with its code unchanged would be
  // refused.
  if (stylesOf(tenant).some((other) => other !== style && other.Code === form.Code)) {
    return codeTaken()
  }
  // Changes the style in place and leaves its goods record as it is, so that fileGoods finds the
  // ids of pairs filed earlier.
  Object.assign(style, form, { colors, sizes })
  fileGoods(tenant, style, BranchId)
  return ok()
}

interface Stock {
  ItemStyleId: number
  BranchId: number
  qVCreateStockDtoList: { ItemColorId: number; ItemSizeId: number; ItemStock: number }[]
}

function createStock({ tenant, params }: Ask<Stock>) {
  const { ItemStyleId, BranchId, qVCreateStockDtoList: lines } = params
  const style = stylesOf(tenant).find(({ Id }) => Id === ItemStyleId)
  // All lines are looked up before any stock changes, so one unknown pair refuses the whole
  // request and leaves nothing half booked.
  const stocks = lines.map(({ ItemColorId, ItemSizeId, ItemStock }) => ({
    goods: goodsById(tenant, style?.goods[`${ItemColorId}-${ItemSizeId}`]),
    ItemStock,
  }))
  if (stocks.some(({ goods }) => !goods)) return refuse('款式没有这种花色和尺码')
  for (const { goods, ItemStock } of stocks) {
    // Adds to the branch's stock and doesn't replace it: 5 in stock and lines of 3 and 2 for the
    // same pair make 10. A branch without an entry starts from 0.
    if (goods) goods.Stock[BranchId] = (goods.Stock[BranchId] ?? 0) + ItemStock
  }
  return ok()
}

/**
 * The 0 makes an empty list give 0, so its first entry gets Id 1; without it Math.max would return
 * -Infinity.
 */
const lastId = (entries: Trait[]) => Math.max(0, ...entries.map(({ Id }) => Id))

/** Colours and sizes are kept alike, under names of their own. */
function traitCalls(kind: 'Color' | 'Size', traitsOf: (tenant: Tenant) => Traits) {
  // Renames members to ColorList or SizeList and keeps the group's other fields.
  const tell = ({ members, ...group }: TraitGroup) => ({ ...group, [`${kind}List`]: members })

  function add({ tenant, params }: Ask<Record<string, unknown>>) {
    const { all, groups } = traitsOf(tenant)
    const Name = String(params[`${kind}Name`])
    if (all.some((trait) => trait.Name === Name)) return refuse(`${Name}已存在`)
    const trait = { Id: lastId(all) + 1, Name }
    all.push(trait)
    // The group receives the same object as the full list. With an unknown GroupId the trait is
    // kept in the full list alone.
    groups.find(({ Id }) => Id === params.GroupId)?.members.push(trait)
    return ok(trait)
  }

  function addGroup({ tenant, params }: Ask<Record<string, unknown>>) {
    const { all, groups } = traitsOf(tenant)
    // Members are the entries of the full list itself, in its order; ids that it doesn't know are
    // dropped.
    const members = all.filter(isIn(params[`${kind}Ids`] as number[]))
    const group = { Id: lastId(groups) + 1, Name: String(params.GroupName), TenantId: tenant.id }
    groups.push({ ...group, members })
    // Answers the group without its members, which the Get call tells.
    return ok(group)
  }

  return {
    [`qvtool/itemstyle/GetItemStyle${kind}`]: ({ tenant }: Ask) => {
      const { all, groups } = traitsOf(tenant)
      return ok({ [`All${kind}List`]: all, Groups: groups.map(tell) })
    },
    [`qvtool/itemstyle/CreateItemStyle${kind}`]: add,
    [`qvtool/itemstyle/CreateItemStyle${kind}Group`]: addGroup,
  }
}

export const itemStyle: Area = {
  calls: {
    ...traitCalls('Color', colorsOf),
    ...traitCalls('Size', sizesOf),
    'qvtool/itemstyle/GetItemStyleDictionary': ({
      tenant,
      params,
    }: Ask<{ DictionaryTypeId: number }>) => ok(dictionariesOf(tenant)[params.DictionaryTypeId]),
    'qvtool/itemstyle/CreateItemStyleDictionary': ({
      tenant,
      params,
    }: Ask<{ Name: string; Type: number }>) => {
      const entries = dictionariesOf(tenant)[params.Type]
      // For an unknown Type nothing is added, and the arguments aren't evaluated either, so lastId
      // never meets undefined.
      entries?.push(named(lastId(entries) + 1, params.Name))
      return ok()
    },
    'qvtool/itemstyle/GetItemStyleByCode': ({ tenant, params }: Ask<{ ItemStyleCode: string }>) => {
      const style = stylesOf(tenant).find(({ Code }) => Code === params.ItemStyleCode)
      // An unknown code isn't refused: the answer is a success without data.
      return ok(style && detailOf(tenant, style))
    },
    'qvtool/itemstyle/GetItemStyleList': list,
    'qvtool/itemstyle/CreateStock': createStock,
    'api/v1/itemstyle/createcodev2': ({ tenant, params }: Ask<{ CategoryCode: string }>) =>
      ok(`KS${params.CategoryCode}${1001 + stylesOf(tenant).length}`),
    'api/v1/ItemStyle/create': create,
    'api/v1/ItemStyle/edit': edit,
    'api/v1/ItemStyle/uploadimage': ({ params }: Ask<{ file: File }>) =>
      ok(keepPicture(params.file)),
  },
}
