/*
 * Maps the page paths of the count screens to their titles and bar colours; the paths have to
 * equal those that olderCount builds for its routes.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageInventory/inventoryOrderList/inventoryOrderList': { title: '盘点', pullDown: true },
  'pages/pageInventory/inventoryGoodsQuery/inventoryGoodsQuery': { title: '盘点' },
  'pages/pageInventory/inventoryGoodsCommit/inventoryGoodsCommit': { title: '盘点' },
  'pages/pageInventory/checkInventoryDetail/checkInventoryDetail': {
    title: '盘点详情',
    bar: '#895df7',
    text: '#ffffff',
  },
  'pages/pageInventory/inventorySuccess/inventorySuccess': { title: '盘点' },
}
