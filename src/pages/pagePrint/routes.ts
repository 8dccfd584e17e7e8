/*
 * Gives the cloud printer screen its title and colours.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pagePrint/xpyun/cloudPrint/cloudPrint': {
    title: '云打印机',
    bar: '#895df7',
    text: '#ffffff',
  },
}
