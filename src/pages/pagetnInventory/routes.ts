/*
 * Gives the count screens their titles and, where they need them, bar colours and pull-down.
 */
import type { ScreenDefinitions } from '@/common/wxp'

/**
 * Five of these paths are also built in countSheet.ts, which repeats a screen's name as folder and
 * file, so renaming one means changing both.
 */
export const screens: ScreenDefinitions = {
  'pages/pagetnInventory/inventoryType/inventoryType': { title: '盘点' },
  'pages/pagetnInventory/inventoryCode/inventoryCode': { title: '新增盘点批号' },
  'pages/pagetnInventory/inventoryList/inventoryList': { title: '盘点', pullDown: true },
  'pages/pagetnInventory/inventoryListQuery/inventoryListQuery': { title: '盘点' },
  'pages/pagetnInventory/inventoryListAdd/inventoryListAdd': { title: '盘点' },
  'pages/pagetnInventory/inOrder/inOrder': { title: '盘点' },
  'pages/pagetnInventory/inventoryListCommit/inventoryListCommit': { title: '盘点' },
  'pages/pagetnInventory/checkInventoryListDetail/checkInventoryListDetail': {
    title: '盘点单详情',
    bar: '#895df7',
    text: '#ffffff',
  },
  'pages/pagetnInventory/differenceList/differenceList': { title: '盘点差异', pullDown: true },
  'pages/pagetnInventory/differenceDetail/differenceDetail': { title: '盘点差异详情' },
}
