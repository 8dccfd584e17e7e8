/*
 * Supplies the colours, sizes and dictionaries that styles of clothes are made from. Each is a
 * line of words split at the spaces, where a word's position gives its Id. The exported lookups
 * take a tenant, and styleDefaults picks a new style's first values from them.
 */
import { perTenant, type Named } from './goods'
import type { Tenant } from './world'

/** A colour or a size. */
export interface Trait {
  Id: number
  Name: string
}

export interface TraitGroup extends Trait {
  /** 0 for a group that comes with the service. */
  TenantId: number
  /**
   * The first few entries of Traits.all, as the same objects and not copies.
   */
  members: Trait[]
}

export interface Traits {
  all: Trait[]
  groups: TraitGroup[]
}

/**
 * Order matters: the groups take the first 5 and 12 names and a new style the first one. A name
 * put in the middle would shift the Ids after it.
 */
const colors =
  '黑色 白色 米白 灰色 深灰 银灰 藏青 宝蓝 天蓝 湖蓝 牛仔蓝 雾霾蓝 薄荷绿 墨绿 军绿 橄榄绿 果绿 姜黄 鹅黄 柠檬黄 橙色 橘红 大红 酒红 枣红 粉红 玫红 藕粉 豆沙 紫色 香芋紫 驼色 卡其 咖啡 焦糖 杏色 裸色 金色 银色 奶茶色（微瑕）'
/**
 * A new style takes the third size, M.
 */
const sizes = 'XS S M L XL XXL 3XL 4XL 110 120 130 均码'

/** The dictionaries of styles, by the type that the back end gives each. */
const dictionaries: Record<number, string> = {
  13: '2024 2025 2026 2027',
  14: '棉 麻 真丝 羊毛 涤纶 聚酯纤维',
  15: '春季 夏季 秋季 冬季',
}

/**
 * The first group gets TenantId 0, the second the tenant's own id.
 */
function createTraits(names: string, usual: [string, number], own: [string, number], id: number) {
  const all = names.split(' ').map((Name, index): Trait => ({ Id: index + 1, Name }))
  const groupOf = ([Name, count]: [string, number], Id: number, TenantId: number) => ({
    Id,
    Name,
    TenantId,
    members: all.slice(0, count),
  })
  return { all, groups: [groupOf(usual, 1, 0), groupOf(own, 2, id)] }
}

export const colorsOf = perTenant(({ id }): Traits =>
  createTraits(colors, ['基础色', 5], ['本店常用', 12], id),
)
export const sizesOf = perTenant(({ id }): Traits =>
  createTraits(sizes, ['成人', 8], ['女装', 5], id),
)

export const dictionariesOf = perTenant((): Record<number, Named[]> =>
  Object.fromEntries(
    Object.entries(dictionaries).map(([type, names]) => [
      type,
      names.split(' ').map((Name, index) => named(index + 1, Name)),
    ]),
  ),
)

/**
 * Pads the Code to two digits: 3 becomes 03, while 12 stays as it is.
 */
export const named = (Id: number, Name: string): Named => ({
  Id,
  Name,
  Code: String(Id).padStart(2, '0'),
})

/** What a new style begins with. */
export function styleDefaults(tenant: Tenant) {
  const [color] = colorsOf(tenant).all
  const [, , size] = sizesOf(tenant).all
  const season = dictionariesOf(tenant)[15]?.[0]
  return {
    // The last one has been deleted since.
    ItemStyleColors: [
      { ItemColorId: color?.Id, Name: color?.Name },
      { ItemColorId: null, Name: '荧光绿' },
    ],
    ItemStyleSizes: [{ ItemSizeId: size?.Id, Name: size?.Name }],
    SeasonId: season?.Id,
    SeasonName: season?.Name,
    SafetyStandard: 'GB 18401-2010 B类',
  }
}
