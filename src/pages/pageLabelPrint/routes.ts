import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageLabelPrint/ticketPrint/printSetting': {
    title: '打印设置',
    bar: '#895df7',
    text: '#ffffff',
  },
}
