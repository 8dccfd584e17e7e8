import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageDOOrder/DOXYOrderList/DOXYOrderList': { title: '配送出库' },
}
