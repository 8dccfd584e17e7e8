/*
 * Gives the quick count screens their titles by route; the picking and detail screens also get a
 * purple bar with white text.
 */
import type { ScreenDefinitions } from '@/common/wxp'

const purple = { bar: '#895df7', text: '#ffffff' } as const

export const screens: ScreenDefinitions = {
  'pages/pageQuiklyInventory/inventoryListAdd/inventoryListAdd': { title: '快速盘点' },
  'pages/pageQuiklyInventory/inventoryListCommit/inventoryListCommit': { title: '快速盘点' },
  'pages/pageQuiklyInventory/inventoryListPick/inventoryListPick': { title: '快速盘点', ...purple },
  'pages/pageQuiklyInventory/checkInventoryListDetail/checkInventoryListDetail': {
    title: '盘点单详情',
    ...purple,
  },
}
