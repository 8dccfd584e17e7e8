import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pagePOSheet/buyOrder/buyOrder': { title: '订货单', pullDown: true },
  'pages/pagePOSheet/buyorderQuery/buyorderQuery': { title: '订货单' },
}
