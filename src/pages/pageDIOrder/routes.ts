/*
 * Declares the screens for incoming deliveries by path, with the title, pull-down or bar colours
 * that they set for themselves. A screen with `{}` is listed all the same, just without settings.
 */
import type { ScreenDefinitions } from '@/common/wxp'

/**
 * `as const` keeps the literal colour strings as types instead of widening them to `string`.
 */
const purple = { bar: '#895DF7', text: '#ffffff' } as const

// All screens but the first take their titles from the edition.
export const screens: ScreenDefinitions = {
  'pages/pageDIOrder/DIXYOrderList/DIXYOrderList': { title: '配送入库', pullDown: true },
  'pages/pageDIOrder/DIOrderList/DIOrderList': { pullDown: true },
  'pages/pageDIOrder/DIOrderQuery/DIOrderQuery': {},
  'pages/pageDIOrder/DIOrderAdd/DIOrderAdd': {},
  'pages/pageDIOrder/DIOrderQuote/DIOrderQuote': { pullDown: true },
  'pages/pageDIOrder/DIOrderCommit/DIOrderCommit': {},
  'pages/pageDIOrder/DIXYOrderCommit/DIXYOrderCommit': {},
  'pages/pageDIOrder/DIOrderPick/DIOrderPick': {},
  'pages/pageDIOrder/DIOrderDetail/DIOrderDetail': purple,
  'pages/pageDIOrder/DIOrderSuccess/DIOrderSuccess': {},
}
