import type { ScreenDefinitions } from '@/common/wxp'

// The screens of income and expenses take their titles from the kind.
export const screens: ScreenDefinitions = {
  'pages/pageMoney/moneyOrder/moneyOrder': { pullDown: true },
  'pages/pageMoney/moneyOrderCommit/moneyOrderCommit': {},
  'pages/pageMoney/moneyOrderDetail/moneyOrderDetail': { bar: '#895DF7', text: '#ffffff' },
  'pages/pageMoney/moneyOrderQuery/moneyOrderQuery': {},
  'pages/pageMoney/moneyOrderSuccess/moneyOrderSuccess': {},
  'pages/pageMoney/moneyUserType/moneyUserType': { pullDown: true },
}
