/*
 * Gives the four payment settings screens their titles, keyed by the path that opens them.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pagePayment/branchPaymentList/branchPaymentList': { title: '支付设置' },
  'pages/pagePayment/hnPaymentList/hnPaymentList': { title: 'HarlunePay设置' },
  'pages/pagePayment/posPaymentList/posPaymentList': { title: 'Pos机设置' },
  'pages/pagePayment/unionPaymentList/unionPaymentList': { title: '银联设置' },
}
