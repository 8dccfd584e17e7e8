/*
 * Declares the supplier screen: title, white bar and black text.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/supplierType/supplierType': { title: '供应商', bar: '#ffffff', text: '#000000' },
}
