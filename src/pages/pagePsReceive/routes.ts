/*
 * Gives the delivery receipt screens their titles by route; the commit and detail screens also
 * share a purple bar, and two others set pullDown. quoteShipment opens the shOrder route by the
 * same path, so the two must stay equal.
 */
import type { ScreenDefinitions } from '@/common/wxp'

const purple = { bar: '#895DF7', text: '#ffffff' } as const

export const screens: ScreenDefinitions = {
  'pages/pagePsReceive/psReceiveGoods/psReceiveGoods': { title: '配送收货', pullDown: true },
  'pages/pagePsReceive/psReceiveGoodsQuery/psReceiveGoodsQuery': { title: '配送收货' },
  'pages/pagePsReceive/psReceiveGoodsAdd/psReceiveGoodsAdd': { title: '配送收货' },
  'pages/pagePsReceive/shOrder/shOrder': { title: '引用配送单', pullDown: true },
  'pages/pagePsReceive/psReceiveGoodsCommit/psReceiveGoodsCommit': { title: '配送收货', ...purple },
  'pages/pagePsReceive/checkPsReceiveDetail/checkPsReceiveDetail': {
    title: '配送收货单详情',
    ...purple,
  },
  'pages/pagePsReceive/psReceiveSuccess/psReceiveSuccess': { title: '配送收货' },
}
