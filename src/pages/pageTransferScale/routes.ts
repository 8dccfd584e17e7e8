/*
 * Declares the screens of the scale price lists. The list and the selection screen turn on
 * `pullDown`, the selection screen has no fixed title, and the detail sets its own title and
 * colours.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageTransferScale/transferScaleOrder/transferScaleOrder': {
    title: '传秤',
    pullDown: true,
  },
  'pages/pageTransferScale/transferOrderQuery/transferOrderQuery': { title: '传秤' },
  'pages/pageTransferScale/transferOrderAdd/transferOrderAdd': { title: '传秤' },
  // Takes its title from what can be quoted.
  'pages/pageTransferScale/transferSelectOrder/transferSelectOrder': { pullDown: true },
  'pages/pageTransferScale/transferOrderCommit/transferOrderCommit': { title: '传秤' },
  'pages/pageTransferScale/transferOrderDetail/transferOrderDetail': {
    title: '传秤单详情',
    bar: '#895DF7',
    text: '#ffffff',
  },
  'pages/pageTransferScale/transferSuccess/transferSuccess': { title: '传秤' },
}
