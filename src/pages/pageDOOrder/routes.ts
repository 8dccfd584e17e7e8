/*
 * Declares the screens for outgoing shipments by path, with the title, pull-down or bar colours
 * that they set for themselves.
 */
import type { ScreenDefinitions } from '@/common/wxp'

/**
 * Shared by picking and detail, so that both bars change together.
 */
const purple = { bar: '#895DF7', text: '#ffffff' } as const

// All screens but the first take their titles from the edition.
export const screens: ScreenDefinitions = {
  'pages/pageDOOrder/DOXYOrderList/DOXYOrderList': { title: '配送出库' },
  'pages/pageDOOrder/DOOrderList/DOOrderList': { pullDown: true },
  'pages/pageDOOrder/DOOrderQuery/DOOrderQuery': {},
  'pages/pageDOOrder/DOOrderAdd/DOOrderAdd': {},
  'pages/pageDOOrder/DOOrderQuote/DOOrderQuote': { pullDown: true },
  'pages/pageDOOrder/DOOrderCommit/DOOrderCommit': {},
  'pages/pageDOOrder/DOOrderPick/DOOrderPick': purple,
  'pages/pageDOOrder/DOOrderDetail/DOOrderDetail': purple,
  'pages/pageDOOrder/DOOrderSuccess/DOOrderSuccess': {},
}
