/*
 * Gives the screens for moving goods between warehouses one shared title; the list also turns on
 * `pullDown`, and the detail sets its own bar and text colours.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageSwitch/switchOrder/switchOrder': { title: '转仓单', pullDown: true },
  'pages/pageSwitch/switchOrderAdd/switchOrderAdd': { title: '转仓单' },
  'pages/pageSwitch/switchOrderCommit/switchOrderCommit': { title: '转仓单' },
  'pages/pageSwitch/switchOrderDetail/switchOrderDetail': {
    title: '转仓单',
    bar: '#895DF7',
    text: '#ffffff',
  },
  'pages/pageSwitch/switchOrderQuery/switchOrderQuery': { title: '转仓单' },
  'pages/pageSwitch/switchOrderSuccess/switchOrderSuccess': { title: '转仓单' },
}
