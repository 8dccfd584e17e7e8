import { isDalvo, isJN } from '@/common/edition'
import { session } from '@/common/session'
import { useOperatorChoice } from '@/kit/useOperatorChoice'
import { isRecord } from '@/platform/plainCopy'

const initial = {
  settingShowSalePrice: true,
  settingShowPurcPrice: false,
  settingShowVipPrice: false,
  settingShowTradePrice: false,
  settingShowSpecification: false,
  settingShowUnitName: false,
  isSaleShowRed: false,
}

/** What an operator wants to see of each goods. */
export type DisplaySettings = Partial<typeof initial>

export const usualSettings = (): DisplaySettings => ({ ...initial })

export const useDisplaySettings = () =>
  useOperatorChoice<DisplaySettings>('goodsEditDisplaySettings', initial, isRecord)

export interface PriceKind {
  field: 'SalePrice' | 'PurcPrice' | 'VipPrice' | 'TradePrice'
  setting: keyof DisplaySettings
  /** In the list. */
  label: string
  /** Among the settings. */
  name: string
  isOffered: () => boolean
}

// Beside pictures there is room for the main price alone, which in the dalvo edition is wholesale.
const priceKinds: PriceKind[] = [
  {
    field: 'SalePrice',
    setting: 'settingShowSalePrice',
    label: '售价',
    name: '售价',
    isOffered: () => !session.productImageShow || !isDalvo(),
  },
  {
    field: 'PurcPrice',
    setting: 'settingShowPurcPrice',
    label: '进价',
    name: '进价',
    isOffered: () => session.hasInPriceGrant,
  },
  {
    field: 'VipPrice',
    setting: 'settingShowVipPrice',
    label: '会员',
    name: '会员价',
    isOffered: () => true,
  },
  {
    field: 'TradePrice',
    setting: 'settingShowTradePrice',
    label: '批发',
    name: '批发价',
    isOffered: () => !isJN() && (!session.productImageShow || isDalvo()),
  },
]

export const offeredPrices = () => priceKinds.filter(({ isOffered }) => isOffered())

/** The prices of a row, in its order. */
export function shownPrices(settings: DisplaySettings): PriceKind[] {
  const shown = offeredPrices().filter(({ setting }) => settings[setting])
  const [first, second, ...rest] = shown
  // With its margin the purchase price needs the right column, which is the wider one.
  const isNarrow = first?.field === 'PurcPrice' && !session.productImageShow
  return isNarrow && second ? [second, first, ...rest] : shown
}
