/*
 * Describes the purchasing entries, from orders to suppliers, unlocked through
 * OperatorPurchaseList. The id of 收货 is also read by the AI group, so changing it affects 拍照收货 as
 * well.
 */
import type { MenuRecords } from './record'

export const purchase = {
  purchaseOrder: {
    id: 32,
    apiName: 'OrderItem',
    name: '订货',
    icon: 'ShoppingCart',
    routeType: 16,
    path: '/pages/pagePOSheet/buyOrder/buyOrder',
  },
  receiveOrder: {
    id: 64,
    name: '收货',
    icon: 'PackageCheck',
    routeType: 17,
    path: '/pages/pageReceive/receiveGoods/receiveGoods',
  },
  returnOrder: {
    id: 128,
    name: '退货',
    icon: 'Undo2',
    routeType: 19,
    path: '/pages/pageReturn/returnOrderList/returnOrderList',
  },
  historyPurchasePrice: {
    id: 68719476736,
    apiName: 'PurchasePrice',
    name: '历史采购价',
    icon: 'ChartLine',
    path: '/pages/pagePOSheet/historyPurchasePrice/list',
    // Its id is 2 to the power of 36, so ids must be compared as whole numbers; bitwise operators
    // would cut them to 32 bits.
    open: ({ isVarsen }) => isVarsen(),
  },
  purchaseSet: {
    name: '采购设置',
    icon: 'SlidersHorizontal',
    path: '/pages/pageReceive/purchaseSet/purchaseSet',
  },
  supplierList: {
    apiName: 'Supplier',
    name: '供应商',
    icon: 'Factory',
    path: '/pages/pageSupplier/supplierList/supplierList',
  },
} satisfies MenuRecords
