/*
 * Gives the loss sheet screens one title. BSOrder alone takes a pull-down, and BSOrderDetail alone
 * sets its own colours for bar and text.
 */
import type { ScreenDefinitions } from '@/common/wxp'

const title = '报损单'

export const screens: ScreenDefinitions = {
  'pages/pageBS/BSOrder/BSOrder': { title, pullDown: true },
  'pages/pageBS/BSOrderAdd/BSOrderAdd': { title },
  'pages/pageBS/BSOrderCommit/BSOrderCommit': { title },
  'pages/pageBS/BSOrderDetail/BSOrderDetail': { title, bar: '#895DF7', text: '#ffffff' },
  'pages/pageBS/BSOrderQuery/BSOrderQuery': { title },
  'pages/pageBS/BSOrderSuccess/BSOrderSuccess': { title },
}
