import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageReceive/purchaseSet/purchaseSet': { title: '采购设置' },
}
