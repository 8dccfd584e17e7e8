/*
 * Sets title and look of the wholesale order screens; the paths repeat those in order.ts, so a
 * renamed screen has to be changed in both places.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pagePfOrder/checkPfOrderDetail/checkPfOrderDetail': {
    title: '批发订单',
    bar: '#895df7',
    text: '#ffffff',
  },
  'pages/pagePfOrder/pfOrder/pfOrder': { title: '批发订单', pullDown: true },
  'pages/pagePfOrder/pfOrderAdd/pfOrderAdd': { title: '批发订单' },
  'pages/pagePfOrder/pfOrderCommit/pfOrderCommit': { title: '批发订单' },
  'pages/pagePfOrder/pforderQuery/pforderQuery': { title: '查询' },
  'pages/pagePfOrder/pforderSuccess/pforderSuccess': { title: '批发订单' },
}
