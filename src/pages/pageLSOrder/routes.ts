/*
 * Gives each screen of this document its title bar. The paths have to equal those in
 * `usageSheet.routes` and of the quote screen, or navigation leads to a screen not declared here.
 */
import type { ScreenDefinitions } from '@/common/wxp'

const title = '领用单'

export const screens: ScreenDefinitions = {
  'pages/pageLSOrder/LSOrderAdd/LSOrderAdd': { title },
  'pages/pageLSOrder/LSOrderCommit/LSOrderCommit': { title },
  'pages/pageLSOrder/LSOrderDetail/LSOrderDetail': { title, bar: '#895DF7', text: '#ffffff' },
  'pages/pageLSOrder/LSOrderList/LSOrderList': { title, pullDown: true },
  'pages/pageLSOrder/LSOrderQuery/LSOrderQuery': { title },
  'pages/pageLSOrder/LSOrderSuccess/LSOrderSuccess': { title },
  'pages/pageLSOrder/lsQuoteReceiveOrder/lsQuoteReceiveOrder': { title: '引用采购收货' },
}
