/*
 * Gives the receiving screens their titles, bar colours and pull-down, keyed by the full path
 * under which receipt.ts opens many of them.
 */
import type { ScreenDefinitions } from '@/common/wxp'

/**
 * Spread into the screens with a coloured bar, so that bar and text change together.
 */
const purple = { bar: '#895df7', text: '#ffffff' } as const

export const screens: ScreenDefinitions = {
  'pages/pageReceive/checkReceiveDetail/checkReceiveDetail': {
    title: '采购收货单详情',
    ...purple,
  },
  'pages/pageReceive/purchaseSet/purchaseSet': { title: '采购设置' },
  'pages/pageReceive/receiveGoods/receiveGoods': { title: '采购收货', pullDown: true },
  'pages/pageReceive/receiveGoodsAdd/receiveGoodsAdd': { title: '采购收货' },
  'pages/pageReceive/receiveGoodsCommit/receiveGoodsCommit': { title: '采购收货' },
  'pages/pageReceive/receiveGoodsQuery/receiveGoodsQuery': { title: '采购收货' },
  'pages/pageReceive/receiveOrderPick/receiveOrderPick': { title: '采购收货', ...purple },
  'pages/pageReceive/receiveSuccess/receiveSuccess': { title: '采购收货' },
  'pages/pageReceive/shOrder/shOrder': { title: '引用采购订单', pullDown: true },
}
