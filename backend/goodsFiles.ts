/*
 * Creates, changes, finds and removes a tenant's goods files, and answers with the defaults,
 * settings and library entries that an editor needs. The single, older and batch saves run through
 * store, which settles code and id and leaves the copying to fill; the batch edit works out a
 * change per goods and calls fill directly. Known files are changed in place, so whoever holds the
 * same object sees the change. Lookups by code and by id describe a stored file through tellFile.
 * Pictures are kept apart, in a map in memory that isn't split by tenant.
 */
import dayjs from 'dayjs'
import { isOnlyMorvel, isQuaden } from '../src/common/edition'
import { getFirstLetter } from '../src/common/pinyin'
import { money } from './amounts'
import { forGoods, goodsById, goodsOf, type Goods, type GoodsWorld, type OneGoods } from './goods'
import { findGoods, tell } from './goodsSearch'
import { supplierOf } from './partners'
import { ok, recordIn, refuse, type Area, type Ask } from './server'
import { styleDefaults } from './styleTraits'
import { CLOTHING, type Tenant } from './world'

/** A goods file as an editor sends it: numbers may be texts, and much may be missing. */
type Form = Record<string, unknown>

/**
 * A function rather than a constant, because a new file needs its own OwnPrices, Packages, Codes
 * and Stock; shared objects would carry one goods' stock over to the next. The zeros matter to
 * fill, which turns a value into a number only where the goods already holds one.
 */
export const blank = (): Goods => ({
  Id: 0,
  Code: '',
  SelfCode: '',
  Name: '',
  Specification: '',
  UnitId: 0,
  UnitName: '',
  CategoryId: 0,
  BrandId: 0,
  VendorId: 0,
  ItemType: 'G',
  BusinessWay: 0,
  ProductGroupId: 0,
  MeasureFlag: 'P',
  IsStock: 'Y',
  IsAllowPromotion: 'Y',
  Status: 0,
  ImagePath: '',
  PurcPrice: 0,
  SalePrice: 0,
  VipPrice: 0,
  TradePrice: 0,
  DistributionPrice: 0,
  OwnPrices: {},
  PackFactor: 1,
  ValidityDays: 0,
  Packages: [],
  Codes: [],
  Stock: {},
  CreateDate: dayjs().format('YYYY-MM-DD'),
})

/**
 * Copies every field of the form onto the goods. A SalePrice of '6.5' becomes 6.5 because the
 * field holds a number, while a field that the goods doesn't have yet takes the value as sent.
 */
function fill({ units, groups }: GoodsWorld, goods: Goods, form: Form) {
  for (const [field, value] of Object.entries(form)) {
    const isNumber = typeof goods[field as keyof Goods] === 'number'
    Object.assign(goods, { [field]: isNumber ? Number(value) : value })
  }
  // Follows the copying because it needs the new UnitId, and replaces any UnitName from the form.
  // An unknown unit gives an empty name.
  goods.UnitName = units.find(({ Id }) => Id === goods.UnitId)?.Name ?? ''
  const group = groups.find(({ Id }) => Id === form.ProductGroupId)
  if (group) Object.assign(goods, { ProductGroupCode: group.Code, ProductGroupName: group.Name })
}

function freeCode({ goods }: GoodsWorld): string {
  // Both kinds of code count as taken: with 30001 and 30002 in use the answer is 30003. Nothing is
  // reserved, so until a file is stored the next call gives the same code.
  const taken = new Set(goods.flatMap(({ Code, SelfCode }) => [Code, SelfCode]))
  let code = 30_001
  while (taken.has(String(code))) code++
  return String(code)
}

/** Stores a goods file, new or not, and returns its id; 0 when another goods has its code. */
export function store(tenant: Tenant, form: Form, branchId: number): number {
  const world = goodsOf(tenant)
  const known = goodsById(tenant, form.Id)
  // An empty Code counts as missing: a known file then keeps its code, and a new one gets the
  // first free number.
  const Code = form.Code || known?.Code || freeCode(world)
  // The file being edited is left out, so it can be saved with its code unchanged. The check
  // stands before any change, so a refused form leaves the goods as they were.
  if (world.goods.some((goods) => goods !== known && goods.Code === Code)) return 0
  // StockQty goes before InitialStock, even when it is 0. The number becomes the branch's stock in
  // a new file and isn't used for a known one.
  const stock = Number(form.StockQty ?? form.InitialStock ?? 0)
  const goods = known ?? { ...blank(), Stock: { [branchId]: stock } }
  // Ids start at 1, which leaves 0 free to mean a refusal.
  const Id = known?.Id ?? Math.max(0, ...world.goods.map((other) => other.Id)) + 1
  // Id and Code come last to replace what the form says, for example an Id that belongs to no
  // goods.
  fill(world, goods, { ...form, Id, Code })
  if (!known) world.goods.push(goods)
  return Id
}

export const codeTaken = () => refuse('货号已存在，请重新输入')

/**
 * Serves creating and editing alike: store edits when the form's Id finds a goods and adds a file
 * otherwise.
 */
function save({ tenant, params }: Ask<Form & { BranchId: number }>) {
  const ItemId = store(tenant, recordIn(params), params.BranchId)
  return ItemId ? ok({ ItemId }) : codeTaken()
}

function saveOlder({ tenant, params }: Ask<{ Item: Form; BranchId: number }>) {
  const { Item, ...rest } = params
  // The older form spells the field vendorId, and fill copies names as they are; this puts the
  // value where goods files keep it.
  const supplier = 'vendorId' in Item ? { VendorId: Item.vendorId } : {}
  // What stands beside Item is spread last and wins over a field of the same name inside it.
  const id = store(tenant, { ...Item, ...supplier, ...recordIn(rest) }, params.BranchId)
  // Looked up only for forms without an Id, by the code of the new goods: '6970000000012' brings
  // up the package with a Qty of 12.
  const info = Item.Id ? undefined : twins[String(Item.Code)]
  return id ? ok(id, { info: info ?? { ItemType: 0, IsExist: false } }) : codeTaken()
}

/** Other packages of goods that the older back end knows of, by the code of the new goods. */
const twins: Record<string, Form> = {
  '6970000000012': {
    ItemType: 1,
    Code: '16970000000019',
    Name: '山野蜂蜜柚子茶480g整箱',
    UnitId: 4,
    UnitName: '袋',
    Qty: 12,
    IsExist: false,
  },
}

function saveAll({ tenant, params }: Ask<{ Items: Form[]; BranchId: number }>) {
  // The filter does the saving as it goes. Forms around a refused one stay stored, and of two new
  // forms with the same code the second is refused because the first already holds it.
  const refused = params.Items.filter((form) => !store(tenant, form, params.BranchId))
  if (refused.length === 0) return ok()
  return refuse(`货号已存在：${refused.map(({ Code }) => Code).join('、')}`)
}

/** A goods file as an editor shows it. What nobody has entered yet follows from the rest. */
export function tellFile(tenant: Tenant, goods: Goods, branchId: number) {
  const world = goodsOf(tenant)
  const group = world.groups.find(({ Id }) => Id === goods.ProductGroupId)
  const { Code: VendorCode, Name: VendorName } = supplierOf(tenant, goods) ?? {}
  // Order matters: VendorCode and Mnemonic give way to fields of the same name from tell, while
  // the names and group fields after it replace what tell says.
  return {
    VendorCode,
    Mnemonic: getFirstLetter(goods.Name).slice(0, 10),
    ...tell(world, goods, branchId),
    UnitName: world.units.find(({ Id }) => Id === goods.UnitId)?.Name,
    VendorName,
    ProductGroupCode: group?.Code,
    ProductGroupName: group?.Name,
  }
}

/** Codes reach the goods file itself here, whatever its state. */
function byCode({ tenant, params }: Ask<{ Code: string; BranchId: number }>) {
  const world = goodsOf(tenant)
  const query = { Query: params.Code, IsPreciseQuery: true, LimitStatus: [] }
  const [hit] = findGoods(world, query).hits
  // Without a hit ItemData is undefined but the answer is still ok, so the caller has to look at
  // ItemData.
  return ok(null, { ItemData: hit && tellFile(tenant, hit.goods, params.BranchId) })
}

function byId({ tenant, params }: Ask<{ Id: string; BranchId: number }>) {
  const goods = goodsById(tenant, params.Id)
  if (!goods) return refuse('商品不存在')
  return ok({ ...tellFile(tenant, goods, params.BranchId), ImagePath: goods.ImagePath })
}

function remove({ tenant, params }: Ask<{ ItemIds: string[] }>) {
  const world = goodsOf(tenant)
  // The ids come as text, so the number is turned into text for the comparison. The array is
  // replaced, not shortened, so world.goods must be read afresh after a removal.
  world.goods = world.goods.filter(({ Id }) => !params.ItemIds.includes(String(Id)))
  return ok()
}

const changeStatus = forGoods<OneGoods & { Status: Goods['Status'] }>((goods, { params }) => {
  goods.Status = params.Status
  return ok()
})

/**
 * Qty replaces the branch's stock and isn't added to it: '12' makes it 12 whatever it was. Other
 * branches keep theirs.
 */
const setStock = forGoods<OneGoods & { Qty: unknown; BranchId: number }>((goods, { params }) => {
  goods.Stock[params.BranchId] = Number(params.Qty)
  return ok()
})

type PriceField = 'PurcPrice' | 'SalePrice' | 'VipPrice' | 'TradePrice' | 'DistributionPrice'

interface PriceRule {
  Price: PriceField
  PriceValue: number
  /** Without one, `PriceValue` is the new price. */
  BasePrice?: PriceField
  /** By percent or by yuan. */
  PriceType?: 'P' | 'M'
  /** 0 raises, 1 lowers. */
  PriceWay?: 0 | 1
  /**
   * A place in `tails`; left out, it counts as 0.
   */
  PricePrecision?: number
}

/** By `PricePrecision`: as it is, without fen, without jiao, to the yuan, to the jiao. */
const tails = [
  (price: number) => money(price),
  (price: number) => Math.floor(price * 10) / 10,
  Math.floor,
  Math.round,
  (price: number) => Math.round(price * 10) / 10,
]

function priceBy({ BasePrice, PriceValue, PricePrecision = 0, ...rule }: PriceRule, goods: Goods) {
  // A fixed price goes out as sent, past the rounding in `tails`.
  if (!BasePrice) return PriceValue
  // Further levels of a price may not be set yet.
  const base = Number(goods[BasePrice] ?? 0)
  // With a base of 19.9, PriceType 'P', PriceValue 10 and PriceWay 1, the step is 1.99 and the
  // price 17.91; tails[1] makes that 17.9 and tails[3] makes it 18. Without a PriceType the value
  // counts as yuan, and without a PriceWay it raises.
  const step = rule.PriceType === 'P' ? (base * PriceValue) / 100 : PriceValue
  return tails[PricePrecision]?.(rule.PriceWay === 1 ? base - step : base + step)
}

/** What goods files call the flags of a batch edit, where that isn't the same with "Is" before it. */
const flagFields: Record<string, string> = {
  MemberDiscount: 'AllowMemberDiscount',
  ChangePrice: 'AllowChangePrice',
  Discount: 'AllowDiscount',
  Promotion: 'AllowPromotion',
  Give: 'AllowGive',
}

/**
 * Flags come as 'Y' or 'N' and leave as true or false, under their name in flagFields or with "Is"
 * before it. Promotion goes out twice: 'Y' gives IsAllowPromotion 'Y' and AllowPromotion true.
 * BatchFlag and ScoreValue pass unchanged when they are sent.
 */
const flagsIn = ({ BatchFlag, ScoreValue, ...flags }: Form): Form => ({
  ...(BatchFlag !== undefined && { BatchFlag }),
  ...(ScoreValue !== undefined && { ScoreValue }),
  ...(flags.Promotion !== undefined && { IsAllowPromotion: flags.Promotion }),
  ...Object.fromEntries(
    Object.entries(flags).map(([flag, value]) => [flagFields[flag] ?? `Is${flag}`, value === 'Y']),
  ),
})

/**
 * Code tells how Data is to be read: as flags, as a price rule or as fields to copy.
 */
interface BatchEdit {
  ItemIds: number[]
  Code: string
  Data: Form
}

function editAll({ tenant, params: { ItemIds, Code, Data } }: Ask<BatchEdit>) {
  const world = goodsOf(tenant)
  for (const goods of world.goods.filter(({ Id }) => ItemIds.includes(Id))) {
    // Worked out for each goods, since a price rule may start from the goods' own price: ten
    // percent up makes 11 of 10 and 22 of 20.
    fill(world, goods, changeOf(goods, Code, Data))
  }
  return ok()
}

function changeOf(goods: Goods, code: string, data: Form): Form {
  if (code === 'FlagInfo') return flagsIn(data)
  if (code !== 'PriceInfo') return data
  // The cast checks nothing at run time, so with the code 'PriceInfo' Data must have the shape of
  // a PriceRule.
  const rule = data as unknown as PriceRule
  return { [rule.Price]: priceBy(rule, goods) }
}

/** What a new goods file begins with. */
function defaults(tenant: Tenant) {
  const { categories, brands, units, groups } = goodsOf(tenant)
  // The last category for clothing, the third for other trades. If there is none at that place,
  // the category fields below are undefined.
  const category = tenant.industry === CLOTHING ? categories.at(-1) : categories[2]
  const [brand, unit, group] = [brands[0], units[0], groups[0]]
  return {
    CategoryId: category?.Id,
    CategoryCode: category?.Code,
    CategoryName: category?.Name,
    BrandId: brand?.Id,
    BrandName: brand?.Name,
    UnitId: unit?.Id,
    UnitName: unit?.Name,
    ProductGroupId: group?.Id,
    ProductGroupCode: group?.Code,
    ProductGroupName: group?.Name,
    ItemType: 'G',
    MeasureFlag: 'P',
    BusinessWay: 0,
    IsStock: 'Y',
    PackFactor: 1,
    AllowPromotion: true,
    AllowDiscount: true,
    AllowChangePrice: true,
    ...(tenant.industry === CLOTHING && {
      PurcPrice: 66,
      SalePrice: 199,
      DeductType: 'R',
      DeductValue: 0.125,
    }),
  }
}

/**
 * Two tests of the edition decide the flags that differ: isStrict for codes, further price levels,
 * deletion and direct adjustment, isQuaden for the final category and the supplier.
 */
const settings = ({ tenant }: Ask) =>
  ok({
    DefaultValue: defaults(tenant),
    ItemStyleDefaultValue: styleDefaults(tenant),
    BasicSetting: {
      IsVipPriceChangeBySalePrice: 'Y',
      IsAllowMultiVipPrice: isStrict(tenant) ? 'N' : 'Y',
      MultiVipPriceCount: 3,
      IsAllowMultiTradePrice: isStrict(tenant) ? 'Y' : 'N',
      MultiTradePriceCount: 4,
      IsUseLastItemCode: isStrict(tenant) ? 'Y' : 'N',
      LastItemCodeMumber: 5,
      IsAllowItemCodeEdit: isStrict(tenant) ? 'N' : 'Y',
      AllowDeleteBusinessItem: isStrict(tenant) ? 'Y' : 'N',
      MustFinalCategory: isQuaden(tenant.edition) ? 'Y' : 'N',
      IsItemVerdorRequired: isQuaden(tenant.edition) ? 'Y' : 'N',
      IsItemSelfCodeNullable: isStrict(tenant) ? 'N' : 'Y',
      IsItemSalePriceGreaterThanInPrice: 'Y',
    },
    AdjustPriceSetting: { AdjustType: 2, IsDirectAdjustPrice: isStrict(tenant) ? 'N' : 'Y' },
  })

/** Changes codes and prices by documents alone, and has several wholesale prices. */
const isStrict = ({ edition }: Tenant) => isOnlyMorvel(edition)

/** Goods that no tenant here keeps, but that the library which all tenants share knows. */
const library: Form[] = [
  {
    Code: '6970000000012',
    Name: '山野蜂蜜柚子茶480g',
    Mnemonic: 'SYFMYZC',
    CategoryId: 4,
    CategoryCode: '010102',
    CategoryName: '茶饮料',
    BrandId: 2,
    BrandName: '山野',
    UnitId: 5,
    UnitName: '罐',
    SalePrice: 18.8,
    PurcPrice: 12.5,
    MinPrice: 15,
    VipPrice: 17.9,
    Specification: '480g',
    PackFactor: 12,
    ValidityDays: 540,
    Producer: '浙江衢州',
  },
  {
    Code: '6970000000029',
    Name: '金穗黑芝麻糊600g',
    Mnemonic: 'JSHZMH',
    CategoryId: 1,
    CategoryName: '未分类',
    BrandId: 1,
    BrandName: '无品牌',
    VendorId: 1,
    VendorName: '自采供应商',
    SalePrice: 25.9,
  },
]

function inLibrary({ params }: Ask<{ ItemCode: string }>) {
  // The code must match in full. An unknown one gives an undefined Item within an ok answer.
  const Item = library.find(({ Code }) => Code === params.ItemCode)
  return ok(null, { ItemData: { Item } })
}

/** Pictures that phones have sent, by the name under which they can be fetched. */
const pictures = new Map<string, File>()

/** Answers where it can be fetched from. */
export function keepPicture(file: File): string {
  // A random name keeps two pictures with the same file name apart. The map lives in memory, so
  // the paths stop working when the process ends.
  const name = crypto.randomUUID()
  pictures.set(name, file)
  // The end of this path has to fit the key in openCalls below, whose Name is looked up in the
  // same map.
  return `/backend/files/goods/pictures/${name}`
}

export const goodsFiles: Area = {
  calls: {
    'qvtool/ClientQVTool/QueryItemDetailByItemCode': byCode,
    // Other calls begin the same way, but go on with a word.
    'api/v1/item/(?<Id>\\d+)': byId,
    'qvtool/ClientQVTool/clouditemquery': inLibrary,
    'qvtool/ClientQVTool/DefaultValues': ({ tenant }) =>
      ok(null, { Item: defaults(tenant), IsDirectAdjustPrice: true }),
    'qvtool/ClientQVTool/SaveItemInfo': saveOlder,
    'api/v1/item/createv2': save,
    'api/v1/item/editv2': save,
    'api/v1/item/batchcreate': saveAll,
    'api/v1/item/batchedit': editAll,
    'api/v1/item/delete': remove,
    'qvtool/ClientQVTool/SaveItemStatus': changeStatus,
    'api/v1/item/stockadjust': setStock,
    'qvtool/ClientQVTool/CreateAutoItemCode': ({ tenant }) =>
      ok(null, { ItemCode: freeCode(goodsOf(tenant)) }),
    'qvtool/ClientQVTool/GetItemSettings': settings,
    'api/v1/item/setting': settings,
    'qvtool/ClientQVTool/UpLoadFile': ({ params }: Ask<{ file: File }>) =>
      ok(null, { Path: keepPicture(params.file) }),
  },
  openCalls: {
    'goods/pictures/{Name}': ({ params }: Ask<{ Name: string }>) =>
      new Response(pictures.get(params.Name)),
  },
}
