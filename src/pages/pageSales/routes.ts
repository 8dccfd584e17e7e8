/*
 * Gives the sales screens their titles. All but the sales settings share one white bar with black
 * text, so a change to white alters four screens at once.
 */
import type { ScreenDefinitions } from '@/common/wxp'

const white = { bar: '#ffffff', text: '#000000' } as const

export const screens: ScreenDefinitions = {
  'pages/pageSales/notificationSettings/notificationSettings': { title: '通知设置', ...white },
  'pages/pageSales/payment/payment': { title: '付款方式', ...white },
  'pages/pageSales/posclient/posclient': { title: 'POS登记', ...white },
  'pages/pageSales/posclient/posclientDetail': { title: 'POS登记', ...white },
  'pages/pageSales/saleSettings/saleSettings': { title: '前台销售设置' },
}
