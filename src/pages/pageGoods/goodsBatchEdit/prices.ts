/*
 * Builds the choices of prices to change and of prices to reckon from. Both lists go through
 * `offered`, which keeps their order, drops what the operator or edition may not use and spreads
 * the rest into levels. The session is read at each call, so the login must come first.
 */
import { isMorvelAndQD, isQuaden, isVarsenSelf } from '@/common/edition'
import type { Choice } from '@/common/pickers'
import { session } from '@/common/session'
import { openPF } from '@/pagebm/modules'
import type { GoodsSettings } from '@/services/product'

const names = {
  SalePrice: '零售价',
  PurcPrice: '进货价',
  DistributionPrice: '配送价',
  VipPrice: '会员价',
  MinPrice: '最低售价',
  TradePrice: '批发价',
}
type Price = keyof typeof names

const changeable: Price[] = [
  'SalePrice',
  'PurcPrice',
  'DistributionPrice',
  'VipPrice',
  'MinPrice',
  'TradePrice',
]
/**
 * Without the minimum price, which can be changed but not reckoned from.
 */
const reckonedFrom: Price[] = [
  'PurcPrice',
  'SalePrice',
  'DistributionPrice',
  'TradePrice',
  'VipPrice',
]

export const taxes: Choice[] = [
  { Id: 'PurchaseTax', Name: '进项税率' },
  { Id: 'SaleTax', Name: '销项税率' },
]

type Levels = Partial<GoodsSettings['BasicSetting']>

/** The prices and tax rates that the operator may change. */
export function changeablePrices(levels?: Levels): Choice[] {
  const hasTaxes = isMorvelAndQD() || isVarsenSelf()
  return [...offered(changeable, levels), ...(hasTaxes ? taxes : [])]
}

/** The prices that a new one can be reckoned from. */
export const basePrices = (levels?: Levels): Choice[] =>
  offered(reckonedFrom, isQuaden() ? undefined : levels)

function offered(prices: Price[], levels: Levels = {}): Choice[] {
  // A price without an entry here counts as shown.
  const isHidden: Partial<Record<Price, boolean>> = {
    PurcPrice: !session.hasInPriceGrant,
    DistributionPrice: !session.hasDeliveryPriceGrant,
    TradePrice: !openPF(),
  }
  // Where levels are allowed but their number is missing, `levelsOf` falls back to 1.
  const counts: Partial<Record<Price, number>> = {
    VipPrice: levels.IsAllowMultiVipPrice === 'Y' ? levels.MultiVipPriceCount : 1,
    TradePrice: levels.IsAllowMultiTradePrice === 'Y' ? levels.MultiTradePriceCount : 1,
  }
  return prices
    .filter((price) => !isHidden[price])
    .flatMap((price) => levelsOf(price, counts[price]))
}

/** The price itself, and its further levels from 2 on. */
const levelsOf = (price: Price, count = 1): Choice[] =>
  Array.from({ length: Math.max(count, 1) }, (_, index) => {
    // A count of 3 gives VipPrice, VipPrice2 and VipPrice3. A count of 0 still leaves the plain
    // price.
    const level = index === 0 ? '' : index + 1
    return { Id: `${price}${level}`, Name: `${names[price]}${level}` }
  })
