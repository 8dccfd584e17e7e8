/*
 * Describes the wholesale menu as data: orders, sales, returns, customers and the money collected
 * from them. Customer collection alone carries an id, a route type and a list of editions.
 */
import type { MenuRecords } from './record'

/**
 * flagsOf looks up the keys wholesaleCustomer and customerCollection, so renaming them affects it
 * too.
 */
export const wholesale = {
  wholesaleOrder: {
    name: '批发订单',
    icon: 'FileText',
    path: '/pages/pagePfOrder/pfOrder/pfOrder',
  },
  wholesaleSaleOrder: {
    name: '批发销售',
    icon: 'Boxes',
    path: '/pages/pagePfSaleOrder/pfSaleOrder/pfSaleOrder',
  },
  wholesaleReturnOrder: {
    name: '批发退货',
    icon: 'Undo2',
    path: '/pages/pagePfReturnOrder/pfReturnOrder/pfReturnOrder',
  },
  wholesaleCustomer: {
    name: '客户',
    icon: 'Contact',
    path: '/pages/pageCustomer/customerList/customerList',
  },
  customerCollection: {
    id: 17179869184,
    name: '客户收款',
    icon: 'HandCoins',
    routeType: 75,
    path: '/pages/pageReports/customerCollection/collectionList/collectionList',
    useType: ['varsen', 'morvel', 'dalvo', 'quaden'],
  },
} satisfies MenuRecords
