import { CacheType } from '@/common/enums'
import { isVarsen } from '@/common/edition'
import { toNothing } from '@/common/failures'
import { getCacheSycn, setCacheSycn } from '@/common/newCache'
import { session } from '@/common/session'
import { getCreateCode, getUnite, type GoodsSettings } from '@/services/product'
import { priceFields, type GoodsFile, type StoredGoods } from './file'

/** What the tenant allows in its goods files. */
interface FileSettings {
  mayEditCode: boolean
  /** Of goods on file; new ones take any. */
  maySetPrices: boolean
  /** The member price goes with the sale price. */
  isVipPriceFollowing: boolean
  /** How many member and wholesale prices a goods has. */
  vipPrices: number
  tradePrices: number
  /** The self code is made of so many last digits of the code; of the whole code for 0. */
  selfCodeDigits?: number
}

/** Until the tenant's own are known, or where the edition has none. */
export const noSettings = (): FileSettings => ({
  mayEditCode: false,
  maySetPrices: !isVarsen(),
  isVipPriceFollowing: false,
  vipPrices: 1,
  tradePrices: 1,
})

export function settingsFrom({ BasicSetting, AdjustPriceSetting }: GoodsSettings): FileSettings {
  const basic = BasicSetting
  return {
    mayEditCode: basic.IsAllowItemCodeEdit === 'Y',
    maySetPrices: AdjustPriceSetting?.IsDirectAdjustPrice === 'Y',
    isVipPriceFollowing: basic.IsVipPriceChangeBySalePrice === 'Y',
    vipPrices: basic.IsAllowMultiVipPrice === 'Y' ? (basic.MultiVipPriceCount ?? 1) : 1,
    tradePrices: basic.IsAllowMultiTradePrice === 'Y' ? (basic.MultiTradePriceCount ?? 1) : 1,
    selfCodeDigits: basic.IsUseLastItemCode === 'Y' ? (basic.LastItemCodeMumber ?? 0) : undefined,
  }
}

export const withoutPrices = (stored: StoredGoods): StoredGoods => ({
  ...stored,
  ...Object.fromEntries(priceFields.map((field) => [field, 0])),
})

type Unit = Pick<GoodsFile, 'UnitId' | 'UnitName'>

/** The unit of new goods, where the tenant's settings name none. */
export async function defaultUnit(): Promise<Unit | undefined> {
  const place = { id: `${session.tenantId}_defalutUnitId`, type: CacheType.system }
  const known = getCacheSycn<{ Id: number; Name: string }>(place.id, place.type)
  if (known) return { UnitId: known.Id, UnitName: known.Name }
  const reply = await getUnite(undefined, true).catch(toNothing)
  const units = reply?.Code === 0 ? reply.rows : []
  const unit = units.find(({ Name, Code }) => Name === '未指定' && Code === '000') ?? units[0]
  if (!unit) return undefined
  const { Id, Name } = unit
  setCacheSycn({ ...place, value: { Id, Name } })
  return { UnitId: Id, UnitName: Name }
}

/** A code that no other goods has. */
export const freeCode = (file: GoodsFile) =>
  generated(file, { CodeData: { cId: 143, mFlag: 'P', type: 'SelfCode' } })

export const freeSelfCode = (file: GoodsFile) => generated(file, { Type: 'SelfCode' })

async function generated(
  { CategoryCode, MeasureFlag }: GoodsFile,
  kind: Partial<Parameters<typeof getCreateCode>[0]>,
): Promise<string | undefined> {
  const reply = await getCreateCode({ CategoryCode, MeasureFlag, ...kind }).catch(toNothing)
  return reply?.Code === 0 ? reply.ItemCode : undefined
}

export const lastDigits = (code: string, digits: number) => (digits ? code.slice(-digits) : code)
