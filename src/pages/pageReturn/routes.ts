/*
 * Gives each return screen its title, and the detail screen its bar colours. Both lists, of
 * returns and of receipts to quote, can be pulled down. The keys must equal the paths that
 * purchaseReturn.ts builds from its area.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageReturn/checkReturnDetail/checkReturnDetail': {
    title: '退货单详情',
    bar: '#895df7',
    text: '#ffffff',
  },
  'pages/pageReturn/quoteReceiveOrder/quoteReceiveOrder': { title: '退货', pullDown: true },
  'pages/pageReturn/returnGoodsAdd/returnGoodsAdd': { title: '退货' },
  'pages/pageReturn/returnGoodsCommit/returnGoodsCommit': { title: '退货' },
  'pages/pageReturn/returnGoodsQuery/returnGoodsQuery': { title: '退货' },
  'pages/pageReturn/returnOrderList/returnOrderList': { title: '退货', pullDown: true },
  'pages/pageReturn/returnSuccess/returnSuccess': { title: '退货' },
}
