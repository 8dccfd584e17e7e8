/*
 * Gives the label and ticket printing screens their titles, keyed by page path, and spreads one
 * shared pair of bar and text colours into each.
 */
import type { ScreenDefinitions } from '@/common/wxp'

const bar = { bar: '#895df7', text: '#ffffff' } as const

export const screens: ScreenDefinitions = {
  'pages/pageLabelPrint/labelSet/labelSet': { title: '标签 打印', ...bar },
  'pages/pageLabelPrint/printSet/printSet': { title: '标签打印', ...bar },
  'pages/pageLabelPrint/tempList/tempList': { title: '标签模板', ...bar },
  'pages/pageLabelPrint/templateSet/templateSet': { title: '模板设置', ...bar },
  'pages/pageLabelPrint/ticketPrint/printSetting': { title: '打印设置', ...bar },
}
