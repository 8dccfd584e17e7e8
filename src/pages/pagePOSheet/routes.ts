/*
 * Gives each screen of this area its title, and some a coloured bar or pulling down to refresh.
 * The order screens' keys repeat the paths built in orderRoutes.ts, so a path must change in both
 * places.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pagePOSheet/buyOrder/buyOrder': { title: '订货单', pullDown: true },
  'pages/pagePOSheet/buyOrderAdd/buyOrderAdd': { title: '订货单' },
  'pages/pagePOSheet/buyOrderCommit/buyOrderCommit': { title: '订货单' },
  'pages/pagePOSheet/buyorderQuery/buyorderQuery': { title: '订货单' },
  'pages/pagePOSheet/checkOrderDetail/checkOrderDetail': {
    title: '订货单详情',
    bar: '#895df7',
    text: '#ffffff',
  },
  'pages/pagePOSheet/historyPurchasePrice/detail': { title: '历史采购价查询', pullDown: true },
  'pages/pagePOSheet/historyPurchasePrice/list': { title: '历史采购价查询' },
  'pages/pagePOSheet/orderSuccess/orderSuccess': { title: '订货单' },
}
