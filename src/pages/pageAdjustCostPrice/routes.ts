/*
 * Gives the cost price screens their common title; only costAdjustOrder takes a pull-down. The
 * keys are the paths that route builds in family.ts, so a renamed screen has to change in both
 * places.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageAdjustCostPrice/costAdjustOrder/costAdjustOrder': {
    title: '成本调价',
    pullDown: true,
  },
  'pages/pageAdjustCostPrice/costOrderQuery/costOrderQuery': { title: '成本调价' },
  'pages/pageAdjustCostPrice/costOrderAdd/costOrderAdd': { title: '成本调价' },
  'pages/pageAdjustCostPrice/costAddProduct/costAddProduct': { title: '成本调价' },
  'pages/pageAdjustCostPrice/costAdjustSuccess/costAdjustSuccess': { title: '成本调价' },
  'pages/pageAdjustCostPrice/costAdjustPriceList/costAdjustPriceList': { title: '成本调价' },
}
