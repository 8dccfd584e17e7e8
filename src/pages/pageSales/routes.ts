import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageSales/notificationSettings/notificationSettings': { title: '通知设置' },
  'pages/pageSales/payment/payment': { title: '付款方式' },
  'pages/pageSales/posclient/posclient': { title: 'POS登记' },
  'pages/pageSales/posclient/posclientDetail': { title: 'POS登记' },
  'pages/pageSales/saleSettings/saleSettings': { title: '前台销售设置' },
}
