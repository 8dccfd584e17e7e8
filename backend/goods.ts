/*
 * Makes up the goods of a tenant, with their categories, brands, units and groups, and offers the
 * lookups that other areas build on. A table of ranges is multiplied out into one goods for each
 * pairing of flavour and size. Many other fields follow by arithmetic from the running id, so that
 * special cases turn up at fixed ids. The result is made on the first request and kept as long as
 * the tenant object lives; callers get the same objects, not copies. Ids depend on the order of
 * the ranges, so a range put in between shifts those after it.
 */
import dayjs from 'dayjs'
import { money } from './amounts'
import { refuse, type Answer, type Ask } from './server'
import { CLOTHING, type Tenant } from './world'

/** Goods groups are such a tree too. */
export interface Category {
  Id: number
  Code: string
  Name: string
  /** 0 for the first of the three levels. */
  ParentId: number
}

export interface Named {
  Id: number
  Code: string
  Name: string
}

export interface Package {
  Code: string
  UnitName: string
  /** Pieces in the package. */
  Factor: number
}

export interface Goods {
  /**
   * Its place in the list as first made, counted from 1.
   */
  Id: number
  /**
   * An EAN-13 barcode, or five digits for goods by weight.
   */
  Code: string
  /** A short one, for typing. */
  SelfCode: string
  Name: string
  Specification: string
  UnitId: number
  UnitName: string
  CategoryId: number
  BrandId: number
  /** 0 without a main supplier. */
  VendorId: number
  /** "G" for plain goods; the other kinds are made of them. */
  ItemType: string
  /** How it is traded with its supplier: 0 购销, 1 代销, 2 联营, 3 扣率代销, 4 自产. */
  BusinessWay: number
  /**
   * Points into `groups` of `GoodsWorld`, not into `categories`.
   */
  ProductGroupId: number
  /** "P" by the piece, "Z" by weight. */
  MeasureFlag: 'P' | 'Z'
  /** Its stock is kept. */
  IsStock: 'Y' | 'N'
  IsAllowPromotion: 'Y' | 'N'
  /** 0 normal, 1 purchase stopped, 2 sale stopped, 3 eliminated. */
  Status: 0 | 1 | 2 | 3
  ImagePath: string
  PurcPrice: number
  SalePrice: number
  VipPrice: number
  TradePrice: number
  DistributionPrice: number
  /** Some goods have further ones, such as `VipPrice2`. */
  [further: `${'Vip' | 'Trade'}Price${number}`]: number
  /** Prices that are others in a branch, by the branch's id. */
  OwnPrices: Record<number, Record<string, number>>
  /** Pieces in a box. */
  PackFactor: number
  ValidityDays: number
  Packages: Package[]
  /** Further barcodes of the same goods. */
  Codes: string[]
  /** By branch. */
  Stock: Record<number, number>
  /** yyyy-mm-dd */
  CreateDate: string
}

export interface GoodsWorld {
  categories: Category[]
  brands: Named[]
  units: Named[]
  /** Goods groups, which have three levels too. */
  groups: Category[]
  goods: Goods[]
}

/**
 * One entry stands for several goods: `flavours` and `sizes` are lists parted by spaces, so 2
 * flavours in 3 sizes make 6 goods.
 */
interface Range {
  /** The three levels, as "食品/饮料/矿泉水". */
  category: string
  brand: string
  name: string
  flavours: string
  sizes: string
  unit: string
  /**
   * For the first size; each further one adds 80 per cent of it.
   */
  price: number
  byWeight?: true
}

const range = (
  category: string,
  brand: string,
  name: string,
  flavours: string,
  sizes: string,
  unit: string,
  price: number,
): Range => ({ category, brand, name, flavours, sizes, unit, price })

const ranges: Range[] = [
  range('食品/饮料/矿泉水', '清源', '天然矿泉水', '原味 柠檬味', '350ml 550ml 1.5L', '瓶', 2),
  range('食品/饮料/茶饮料', '山野', '茶饮料', '绿茶 红茶 乌龙 茉莉 普洱', '500ml 1L', '瓶', 3.5),
  range(
    '食品/饮料/果汁',
    '果然',
    '果汁',
    '橙汁 苹果汁 葡萄汁 桃汁 梨汁 芒果汁',
    '330ml 1L',
    '瓶',
    4.5,
  ),
  range('食品/饮料/碳酸饮料', '乐泡', '汽水', '可乐味 柠檬味 橙味 无糖', '330ml 500ml 2L', '瓶', 3),
  range('食品/饮料/咖啡', '醒醒', '即饮咖啡', '拿铁 美式 摩卡 燕麦', '268ml 1L', '瓶', 6.8),
  range('食品/乳品/纯牛奶', '牧歌', '纯牛奶', '全脂 低脂 高钙', '200ml 250ml 1L', '盒', 4),
  range('食品/乳品/酸奶', '牧歌', '风味酸奶', '原味 草莓 黄桃 蓝莓 红枣', '100g 200g', '杯', 3.8),
  range(
    '食品/休闲食品/饼干',
    '麦田',
    '饼干',
    '苏打 曲奇 夹心 消化 威化 奶盐',
    '100g 200g 400g',
    '袋',
    5.5,
  ),
  range(
    '食品/休闲食品/薯片',
    '脆脆',
    '薯片',
    '原味 番茄 烧烤 黄瓜 海苔 香辣',
    '45g 75g 104g',
    '袋',
    6,
  ),
  range(
    '食品/休闲食品/坚果',
    '林间',
    '坚果',
    '腰果 巴旦木 核桃 开心果 夏威夷果',
    '120g 250g',
    '罐',
    29.9,
  ),
  range('食品/休闲食品/糖果', '甜心', '糖果', '奶糖 水果糖 薄荷糖 巧克力', '60g 150g', '袋', 8),
  range(
    '食品/方便食品/方便面',
    '一碗香',
    '方便面',
    '红烧牛肉 老坛酸菜 香菇鸡 海鲜 番茄',
    '袋装 桶装 5连包',
    '份',
    4.5,
  ),
  range('食品/方便食品/火腿肠', '一碗香', '火腿肠', '原味 玉米 香辣', '40g 320g', '袋', 3),
  range('食品/粮油/大米', '金穗', '大米', '东北长粒香 五常稻花香 泰国香米', '5kg 10kg', '袋', 45),
  range(
    '食品/粮油/食用油',
    '金穗',
    '食用油',
    '花生油 葵花籽油 玉米油 菜籽油',
    '900ml 1.8L 5L',
    '桶',
    38,
  ),
  range('食品/粮油/面条', '麦田', '挂面', '鸡蛋 龙须 荞麦 原味', '500g 1kg', '袋', 7.5),
  range('食品/调味品/酱油', '老酱坊', '酱油', '生抽 老抽 蒸鱼豉油 味极鲜', '500ml 1L', '瓶', 9.9),
  range('日用品/纸品/抽纸', '柔净', '抽纸', '原木 婴儿 无香', '3包装 6包装 10包装', '提', 12.9),
  range(
    '日用品/洗护/洗发水',
    '丝语',
    '洗发水',
    '去屑 滋养 控油 修护',
    '200ml 400ml 750ml',
    '瓶',
    32,
  ),
  range('日用品/洗护/牙膏', '亮白', '牙膏', '薄荷 茶洁 盐白 儿童草莓', '90g 140g', '支', 11.5),
  range(
    '日用品/清洁/洗衣液',
    '净家',
    '洗衣液',
    '薰衣草 除菌 婴儿 深层洁净',
    '1kg 2kg 3kg',
    '瓶',
    25,
  ),
  range('日用品/清洁/洗洁精', '净家', '洗洁精', '柠檬 生姜 茶籽', '500g 1.1kg', '瓶', 9),
  range('日用品/家居/垃圾袋', '净家', '垃圾袋', '平口 抽绳 加厚', '30只 100只', '卷', 6.9),
  range('日用品/家居/收纳盒', '净家', '收纳盒', '透明 带盖 抽屉式', '小号 中号 大号', '个', 15),
  range('日用品/文具/笔', '书友', '中性笔', '黑色 红色 蓝色', '0.5mm 0.38mm', '支', 2.5),
  {
    ...range(
      '生鲜/水果/当季水果',
      '鲜到',
      '水果',
      '红富士苹果 香蕉 砂糖橘 阳光玫瑰葡萄',
      '散装',
      'kg',
      12.8,
    ),
    byWeight: true,
  },
  {
    ...range('生鲜/蔬菜/叶菜', '鲜到', '蔬菜', '上海青 菠菜 生菜 空心菜 娃娃菜', '散装', 'kg', 6.6),
    byWeight: true,
  },
  range('生鲜/水果/果切', '鲜到', '水果拼盘', '双拼 三拼', '小份 大份', '份', 12.8),
  range('酒水/白酒/浓香型', '陈窖', '白酒', '珍藏 原浆', '500ml', '瓶', 88),
  range('母婴/奶粉/婴儿奶粉', '初乳', '奶粉', '一段 二段 三段', '800g', '罐', 198),
  range('宠物/猫粮/成猫粮', '喵食', '猫粮', '鸡肉 三文鱼', '1.5kg', '袋', 59),
  range('玩具/积木/拼插积木', '小匠', '积木', '城市 太空', '300粒', '盒', 69),
  range('五金/照明/灯泡', '亮堂', '灯泡', '暖光 白光', '9W', '个', 8.8),
  range('小家电/厨房/电水壶', '沸点', '电水壶', '不锈钢 玻璃', '1.7L', '台', 99),
  range('服饰/袜子/棉袜', '足适', '棉袜', '男款 女款', '3双', '包', 19.9),
  range('图书/儿童/绘本', '童趣社', '绘本', '森林 海洋', '精装', '本', 32),
]

/**
 * Matches whole sizes only: 10kg, 5kg and 2L are large, 1.5kg and 1.8L are not. Large ones go 4 to
 * a box instead of 12.
 */
const isLarge = (size: string) => /^(\d{2,}kg|[2-9]kg|[25]L)$/.test(size)

/** What an area remembers of each tenant; made when first asked for. */
export function perTenant<T extends object>(create: (tenant: Tenant) => T) {
  // The keys are held weakly, so a tenant that is dropped takes its memory along.
  const known = new WeakMap<Tenant, T>()
  return (tenant: Tenant): T => {
    // `create` runs before its result is stored, so it must not ask for its own memory of the same
    // tenant; that would never end. Asking for another memory, as the certificates do with the
    // goods, is fine.
    const memory = known.get(tenant) ?? create(tenant)
    known.set(tenant, memory)
    return memory
  }
}

/** The goods that a tenant keeps. */
export const goodsOf = perTenant(createGoods)

/** Ids may arrive as texts. */
export const goodsById = (tenant: Tenant, id: unknown) =>
  goodsOf(tenant).goods.find(({ Id }) => Id === Number(id))

export interface OneGoods {
  ItemId: number | string
}

/** A call about one goods, which may no longer exist. */
export const forGoods =
  <Own extends OneGoods>(answer: (goods: Goods, ask: Ask<Own>) => Answer) =>
  (ask: Ask<Own>) => {
    // Looked up before `answer` runs, so a wrapped call can count on goods that exist.
    const goods = goodsById(ask.tenant, ask.params.ItemId)
    return goods ? answer(goods, ask) : refuse('商品不存在')
  }

/** Styles stand in categories of their own. */
const clothes = ['女装/连衣裙', '女装/针织衫', '男装/衬衫', '男装/牛仔裤', '童装/羽绒服']

/**
 * Has to run on a request, not while the module loads, as it needs `furtherPrices` and `kindOf`,
 * constants that are set further down.
 */
function createGoods({ branches, industry }: Tenant): GoodsWorld {
  const categories: Category[] = []
  const brands: Named[] = []
  const units: Named[] = []
  const groups: Category[] = []
  const goods: Goods[] = []
  // Returns the id of the entry with this name and adds it if it is new, so that ranges of one
  // brand or unit share it. The first entry gets id 1 and code 001.
  const named = (list: Named[], Name: string) => {
    const known = list.find((entry) => entry.Name === Name)
    if (known) return known.Id
    const Id = list.length + 1
    list.push({ Id, Code: String(Id).padStart(3, '0'), Name })
    return Id
  }

  for (const { category, brand, name, flavours, sizes, unit, price, byWeight } of ranges) {
    const levels = category.split('/')
    const CategoryId = addCategory(categories, levels)
    const BrandId = named(brands, brand)
    const UnitId = named(units, unit)
    // Groups mirror the categories, with one character added by depth: 食品/饮料/矿泉水 becomes
    // 食品课/饮料组/矿泉水柜. A fourth level would find no character.
    const ProductGroupId = addCategory(
      groups,
      levels.map((level, depth) => `${level}${'课组柜'[depth]}`),
    )
    for (const flavour of flavours.split(' ')) {
      for (const [step, size] of sizes.split(' ').entries()) {
        const Id = goods.length + 1
        // At a price of 2, three sizes cost 2, 3.6 and 5.2.
        const SalePrice = money(price * (1 + step * 0.8))
        // Goods 1 passes the ten digits 6901000001 to `ean13`. The second barcode below starts
        // with 691, so it can't equal a main one.
        const Code = byWeight ? String(20_000 + Id) : ean13(`690${String(1_000_000 + Id)}`)
        const PackFactor = byWeight ? 1 : isLarge(size) ? 4 : 12
        // Goods 37 is of kind P, 74 of kind C, and so on; ids that 37 doesn't divide are plain.
        const ItemType = Id % 37 === 0 ? kindOf(Id / 37) : 'G'
        // Remainders of the id spread the special cases: 41 is eliminated, 29 has its purchase
        // stopped, every third has no picture and every tenth a second barcode. Goods 1 has (1 * 7
        // + 1 * 13) % 90 = 20 pieces in the second branch, and no stock starts above 89. Only a
        // third branch gets `OwnPrices`, for ids that end in 5.
        goods.push({
          Id,
          Code,
          SelfCode: String(10_000 + Id),
          Name: byWeight ? flavour : `${brand}${name}${flavour}${size}`,
          Specification: size,
          UnitId,
          UnitName: unit,
          CategoryId,
          BrandId,
          VendorId: BrandId + 1,
          ItemType,
          BusinessWay: byWeight ? 1 : 0,
          ProductGroupId,
          MeasureFlag: byWeight ? 'Z' : 'P',
          IsStock: 'PWMJ'.includes(ItemType) ? 'N' : 'Y',
          IsAllowPromotion: Id % 17 === 0 ? 'N' : 'Y',
          Status: Id % 41 === 0 ? 3 : Id % 29 === 0 ? 1 : 0,
          ImagePath: Id % 3 === 0 ? '' : `/backend/files/goods/${Id}.svg`,
          PurcPrice: money(SalePrice * 0.72),
          SalePrice,
          VipPrice: money(SalePrice * 0.95),
          TradePrice: money(SalePrice * 0.85),
          DistributionPrice: money(SalePrice * 0.78),
          ...(Id % 4 === 0 ? {} : furtherPrices(SalePrice)),
          // The large store is dearer.
          OwnPrices:
            Id % 10 === 5 && branches[2]
              ? { [branches[2].Id]: { SalePrice: money(SalePrice * 1.1) } }
              : {},
          PackFactor,
          ValidityDays: category.startsWith('食品') ? 270 : 0,
          Packages: byWeight ? [] : [{ Code: `1${Code}`, UnitName: '箱', Factor: PackFactor }],
          Codes: Id % 10 === 0 ? [ean13(`691${String(1_000_000 + Id)}`)] : [],
          Stock: Object.fromEntries(branches.map(({ Id: at }, n) => [at, (Id * 7 + n * 13) % 90])),
          CreateDate: dayjs()
            .subtract(Id % 60, 'day')
            .format('YYYY-MM-DD'),
        })
      }
    }
  }
  // Added last, so that the ids of the other categories are the same in every industry.
  if (industry === CLOTHING) {
    for (const path of clothes) addCategory(categories, path.split('/'))
  }
  return { categories, brands, units, groups, goods }
}

/**
 * Level 2 equals the plain price and later ones fall by a point each: `VipPrice2` is 95 per cent
 * of the sale price and `VipPrice5` 92, `TradePrice2` is 85 and `TradePrice5` 82.
 */
const furtherPrices = (SalePrice: number) =>
  Object.fromEntries(
    [2, 3, 4, 5].flatMap((level) => [
      [`VipPrice${level}`, money(SalePrice * (0.97 - level / 100))],
      [`TradePrice${level}`, money(SalePrice * (0.87 - level / 100))],
    ]),
  )

/** Bundles and the other goods that are made of plain ones, each kind in turn. */
const kindOf = (number: number) => 'PCUZWMJ'.charAt((number - 1) % 7)

/** Adds what is missing of the path, and returns the id of its last level. */
function addCategory(categories: Category[], path: string[]): number {
  // 0 is the parent of the first level. The id found at each step becomes the parent for the next,
  // so equal names under different parents stay apart.
  let ParentId = 0
  let code = ''
  for (const Name of path) {
    const siblings = categories.filter((category) => category.ParentId === ParentId)
    let category = siblings.find((sibling) => sibling.Name === Name)
    // Two digits for each level, from the position among the siblings. 食品/饮料/矿泉水 gets 010101, and
    // 茶饮料 beside it 010102.
    code += String(category ? siblings.indexOf(category) + 1 : siblings.length + 1).padStart(2, '0')
    if (!category) {
      category = { Id: categories.length + 1, Code: code, Name, ParentId }
      categories.push(category)
    }
    ParentId = category.Id
  }
  return ParentId
}

/** The code with its check digit. */
function ean13(digits: string): string {
  // Expects twelve digits at the most; ten are filled up with two zeros.
  const twelve = digits.padEnd(12, '0')
  // From the left, digits count once and three times in turn. 690100000100 gives 6 + 27 + 3 + 3 =
  // 39, so the check digit is 1, which makes 40.
  const weighted = [...twelve].reduce(
    (sum, digit, index) => sum + Number(digit) * (index % 2 ? 3 : 1),
    0,
  )
  // The outer remainder turns 10 into 0 when the sum is a multiple of ten already.
  return `${twelve}${(10 - (weighted % 10)) % 10}`
}
