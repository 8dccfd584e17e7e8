/*
 * Gives the customer routes their titles, bar colours and pull-down setting.
 */
import type { ScreenDefinitions } from '@/common/wxp'

/**
 * Shared by the detail, agreed price and mall code screens; the two without it set no colours of
 * their own.
 */
const purple = { bar: '#895df7', text: '#ffffff' } as const

export const screens: ScreenDefinitions = {
  'pages/pageCustomer/customerList/customerList': { title: '客户', pullDown: true },
  'pages/pageCustomer/customerDetail/customerDetail': {
    title: '客户详情',
    ...purple,
    pullDown: true,
  },
  'pages/pageCustomer/customerType/customerType': { title: '客户' },
  'pages/pageCustomer/customerAppointPrice/customerAppointPrice': {
    title: '客户约定价',
    ...purple,
    pullDown: true,
  },
  'pages/pageCustomer/orderingMallCode/orderingMallCode': { title: '订货商城码', ...purple },
}
