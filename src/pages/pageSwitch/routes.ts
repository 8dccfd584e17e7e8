import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageSwitch/switchOrder/switchOrder': { pullDown: true },
  'pages/pageSwitch/switchOrderAdd/switchOrderAdd': {},
  'pages/pageSwitch/switchOrderCommit/switchOrderCommit': {},
  'pages/pageSwitch/switchOrderDetail/switchOrderDetail': { bar: '#895DF7', text: '#ffffff' },
  'pages/pageSwitch/switchOrderQuery/switchOrderQuery': {},
  'pages/pageSwitch/switchOrderSuccess/switchOrderSuccess': {},
}
