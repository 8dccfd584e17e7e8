/*
 * Describes the stock menu as data: counting, stock queries, goods in and out, transfers, losses,
 * cost changes and shelf locations. Entries meant for particular tenants carry an open predicate.
 * It gets the edition checks and the session as one argument, so this module needs no import but a
 * type.
 */
import type { MenuRecords } from './record'

/**
 * Ids such as 281474976710656 (2 to the 48th) don't fit in 32 bits, so JavaScript's bitwise
 * operators would cut them off. They stay below 2 to the 53rd and are exact as plain numbers.
 */
export const stock = {
  stockCountOrder: {
    id: 4096,
    name: '盘点单',
    icon: 'ClipboardCheck',
    path: '/pages/pagetnInventory/inventoryList/inventoryList',
  },
  inventoryBatch: {
    id: 536870912,
    name: '盘点批号',
    icon: 'Hash',
    path: '/pages/pagetnInventory/inventoryCode/inventoryCode',
  },
  inventoryVariance: {
    id: 16777216,
    name: '盘点差异',
    icon: 'Diff',
    path: '/pages/pagetnInventory/differenceList/differenceList',
  },
  quicklyInventoryQuery: {
    id: 281474976710656,
    name: '快速盘点',
    icon: 'Zap',
    path: '/pages/pageQuiklyInventory/inventoryListAdd/inventoryListAdd',
  },
  stockQuery: {
    id: 65536,
    name: '门店库存查询',
    icon: 'PackageSearch',
    routeType: 31,
    path: '/pages/pageStock/stockQuery/stockQuery',
  },
  stockInOrder: {
    name: '入库',
    icon: 'PackagePlus',
    routeType: 32,
    path: '/pages/pageStock/stockOrder/stockOrder?stockType=1',
  },
  stockOutOrder: {
    name: '出库',
    icon: 'PackageMinus',
    routeType: 33,
    path: '/pages/pageStock/stockOrder/stockOrder?stockType=2',
  },
  switchOrder: {
    name: '转仓单',
    icon: 'Warehouse',
    routeType: 34,
    path: '/pages/pageSwitch/switchOrder/switchOrder',
    // Elsewhere a shop has no second warehouse.
    open: ({ isQuaden, session }) => isQuaden() && session.selectBranchId === session.branchId,
  },
  JGOrder: {
    id: 1048576,
    name: '加工',
    icon: 'Combine',
    routeType: 35,
    path: '/pages/pageJG/JGOrder/JGOrder',
    // Both conditions must hold. includes compares strictly, so an IndustryId held as the string
    // '94' wouldn't match.
    open: ({ isVarsenSelf, session }) => isVarsenSelf() && [94, 10217].includes(session.IndustryId),
  },
  BSOrder: {
    id: 67,
    KeyId: 67,
    name: '报损单',
    icon: 'PackageX',
    routeType: 36,
    path: '/pages/pageBS/BSOrder/BSOrder',
    // One matching edition is enough, and the checks run when open is called, not on import.
    open: ({ isVarsenSelf, isMorvel, isDalvo }) => isVarsenSelf() || isMorvel() || isDalvo(),
  },
  costPriceAdjust: {
    id: 562949953421312,
    name: '成本调价单',
    icon: 'Calculator',
    routeType: 37,
    path: '/pages/pageAdjustCostPrice/costAdjustOrder/costAdjustOrder',
  },
  LSOrder: {
    name: '领用单',
    icon: 'HandHelping',
    path: '/pages/pageLSOrder/LSOrderList/LSOrderList',
    // Asks isVarsen, a different check from the isVarsenSelf used above.
    open: ({ isVarsen }) => isVarsen(),
  },
  locationManage: {
    KeyId: 83,
    name: '库位管理',
    icon: 'ShelvingUnit',
    path: '/pages/pageLocationManage/locationList/locationList',
  },
  productLocation: {
    KeyId: 84,
    name: '商品库位',
    icon: 'MapPin',
    path: '/pages/pageProductLocation/productLocationAdd/productLocationAdd',
  },
} satisfies MenuRecords
