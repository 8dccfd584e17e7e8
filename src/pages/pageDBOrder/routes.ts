/*
 * Gives the transfer routes their titles, bar colours and pull-down setting.
 */
import type { ScreenDefinitions } from '@/common/wxp'

/**
 * Several screens share one title, so the route and not the title tells them apart. Only the two
 * lists can be pulled down; picking and detail have a coloured bar.
 */
export const screens: ScreenDefinitions = {
  'pages/pageDBOrder/dbOrderList/dbOrderList': { title: '调拨单', pullDown: true },
  'pages/pageDBOrder/dbShOrderList/dbShOrderList': { title: '调拨收货', pullDown: true },
  'pages/pageDBOrder/dbOrderQuery/dbOrderQuery': { title: '查询' },
  'pages/pageDBOrder/dbOrderAdd/dbOrderAdd': { title: '调拨单' },
  'pages/pageDBOrder/dbOrderCommit/dbOrderCommit': { title: '调拨单' },
  'pages/pageDBOrder/dbOrderPick/dbOrderPick': {
    title: '调拨单',
    bar: '#895DF7',
    text: '#ffffff',
  },
  'pages/pageDBOrder/dbOrderDetail/dbOrderDetail': {
    title: '调拨单',
    bar: '#895DF7',
    text: '#ffffff',
  },
  'pages/pageDBOrder/dbOrderSuccess/dbOrderSuccess': { title: '调拨单' },
}
