import { formatFloat, type Numeric } from '@/common/numberFormat'
import type { SupplierChoice } from '@/common/pickers'
import { getFirstLetter } from '@/common/pinyin'
import { session } from '@/common/session'
import { showToast } from '@/common/wxp'
import { keepsNoStock, NO_LIMIT, type GoodsFile } from './file'

const LONGEST_MNEMONIC = 10
const HIGHEST_PRICE = 99_999_999
const MOST_IN_PACK = 99_999.99

/** What the tenant wants to happen to a price above its maximum. */
const WARN = 1
const HOLD_TO = 2

export const mnemonicOf = (name: string) => getFirstLetter(name).slice(0, LONGEST_MNEMONIC)

export const isNumeric = (value: unknown) => Number.isFinite(Number(value ?? ''))

/** In percent of the sale price, as text; nothing when a price is no number. */
export function grossMargin({ SalePrice, PurcPrice }: Pick<GoodsFile, 'SalePrice' | 'PurcPrice'>) {
  const [sale, cost] = [Number(SalePrice), Number(PurcPrice)]
  if (!isNumeric(sale) || !isNumeric(cost)) return ''
  return sale === 0 ? '0' : formatFloat(((sale - cost) / sale) * 100)
}

/** The sale price that leaves this margin; none does at 100 % and above. */
export function priceForMargin(cost: Numeric, margin: number): string | undefined {
  return margin < 100 ? formatFloat(Number(cost) / (1 - margin / 100)) : undefined
}

/** What an entered price becomes: the tenant may have set a maximum, and warn of it or hold to it. */
export function limitPrice(price: Numeric): Numeric {
  if (price === '' || !isNumeric(price)) return price
  const most = Number(session.sysSetting?.ItemPriceMaxValue) || Infinity
  const way = Number(session.sysSetting?.PriceGreaterThanMaxValuePromptWay)
  if ((way === WARN || way === HOLD_TO) && Number(price) > most) {
    showToast(`您的价格已超过系统设置最大值${most}！`)
    return way === HOLD_TO ? String(most) : price
  }
  if (Number(price) <= HIGHEST_PRICE) return price
  showToast(`价格不能超过最大值${HIGHEST_PRICE}`)
  return String(HIGHEST_PRICE)
}

export function limitPackFactor(factor: Numeric): Numeric {
  if (!isNumeric(factor)) return factor
  if (Number(factor) <= 0) {
    showToast('进货规格必须大于0')
    return '1'
  }
  if (Number(factor) <= MOST_IN_PACK) return Number(factor)
  showToast(`进货规格最大值为${MOST_IN_PACK}`, 2000)
  return String(MOST_IN_PACK)
}

/** Kinds that are made of other goods when they are sold. */
const isMadeAtSale = (itemType: string) => ['P', 'W', 'M', 'J'].includes(itemType)

export const mustNotKeepStock = ({ BusinessWay, ItemType }: GoodsFile) =>
  keepsNoStock(BusinessWay) || isMadeAtSale(ItemType)

/** Sets the business way, and the stock limits with it. */
export function changeBusinessWay(file: GoodsFile, way: number) {
  file.BusinessWay = way
  if (keepsNoStock(way)) Object.assign(file, { UpperStock: '', LowerStock: '' })
  else file.UpperStock ||= NO_LIMIT
}

type Supplier = Pick<SupplierChoice, 'Id' | 'Name' | 'JointRate' | 'Type'>

/** How the supplier trades is how its goods do. Once they are on file, nobody can change that. */
export function changeSupplier(file: GoodsFile, { Id, Name, JointRate = '', Type }: Supplier) {
  Object.assign(file, { VendorId: Id, VendorName: Name, JointRate })
  if (Type === undefined) return
  changeBusinessWay(file, Type)
  file.IsStock = mustNotKeepStock(file) ? 'N' : 'Y'
}
