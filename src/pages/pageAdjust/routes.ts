/*
 * Maps the path of each price adjustment screen to its title. Only adjustOrder also takes a
 * pull-down, and only adjustToday has a title of its own.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageAdjust/adjustOrder/adjustOrder': { title: '调价', pullDown: true },
  'pages/pageAdjust/orderQuery/orderQuery': { title: '调价' },
  'pages/pageAdjust/orderAdd/orderAdd': { title: '调价' },
  'pages/pageAdjust/addProduct/addProduct': { title: '调价' },
  'pages/pageAdjust/adjustSuccess/adjustSuccess': { title: '调价' },
  'pages/pageAdjust/adjustPriceList/adjustPriceList': { title: '调价' },
  'pages/pageAdjust/adjustToday/adjustToday': { title: '今日调价' },
}
