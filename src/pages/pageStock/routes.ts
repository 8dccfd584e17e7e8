import type { ScreenDefinitions } from '@/common/wxp'

// The screens of stock in and stock out take their titles from the direction.
export const screens: ScreenDefinitions = {
  'pages/pageStock/shelfLife/shelfLife': { title: '保质期预警', pullDown: true },
  'pages/pageStock/stockDetail/stockDetail': { title: '库存' },
  'pages/pageStock/stockOrder/stockOrder': { pullDown: true },
  'pages/pageStock/stockOrderAdd/stockOrderAdd': {},
  'pages/pageStock/stockOrderCommit/stockOrderCommit': {},
  'pages/pageStock/stockOrderDetail/stockOrderDetail': { bar: '#895DF7', text: '#ffffff' },
  'pages/pageStock/stockOrderQuery/stockOrderQuery': {},
  'pages/pageStock/stockOrderSuccess/stockOrderSuccess': {},
  'pages/pageStock/stockQuery/stockQuery': { title: '库存' },
}
