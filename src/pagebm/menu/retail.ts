/*
 * Describes the payment, POS and front-desk sales settings as menu data, pairing a KeyId and an
 * apiName with a label, an icon and a page path.
 */
import type { MenuRecords } from './record'

/**
 * satisfies checks the entries yet keeps their literal keys for typed lookups.
 */
export const retail = {
  payment: {
    KeyId: 74,
    apiName: 'Payment',
    name: '付款方式设置',
    icon: 'CreditCard',
    path: '/pages/pageSales/payment/payment',
  },
  branchPaymentList: {
    KeyId: 75,
    apiName: 'PaySetting',
    name: '支付设置',
    icon: 'QrCode',
    path: '/pages/pagePayment/branchPaymentList/branchPaymentList',
  },
  posclient: {
    KeyId: 76,
    apiName: 'PosClient',
    name: 'POS登记',
    icon: 'Computer',
    path: '/pages/pageSales/posclient/posclient',
  },
  saleSettings: {
    KeyId: 77,
    apiName: 'SaleSetting',
    name: '前台销售设置',
    icon: 'SlidersHorizontal',
    path: '/pages/pageSales/saleSettings/saleSettings',
  },
} satisfies MenuRecords
