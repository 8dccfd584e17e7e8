import { goToCart } from '@/bll/scan'
import { countReading } from '@/kit/count/reading'
import { countRecord, countWords, tellBundles } from '@/kit/count/record'
import { countTrade } from '@/kit/count/trade'
import type { SheetFamily } from '@/kit/sheet/family'
import { open } from '@/common/wxp'
import { checkCache } from '@/pagebm/pageCache'
import {
  getDeleteSheet,
  getQueryAllSheet,
  getQuerySheet,
  saveSheetSubmit,
  type CountHeader,
} from '@/services/inventoryBatch'

const route = (screen: string) => `pages/pagetnInventory/${screen}/${screen}`

const routes = {
  list: route('inventoryList'),
  query: route('inventoryListQuery'),
  form: route('inventoryListAdd'),
  cart: route('inventoryListCommit'),
  detail: route('checkInventoryListDetail'),
}

/** What hasn't been saved belongs to its sheet, or while that is new, to the batch. */
export const draftId = (sheetId?: number, header?: CountHeader) =>
  sheetId || `batch_${header?.batch?.Id}`

export const batchName = ({ batch }: CountHeader) => batch && `盘点批号${batch.SheetNo}`

/** Another memo leaves what has been counted since: only the cart knows when that is stored. */
const save = (record: object) => tellBundles(saveSheetSubmit(record))

/** A sheet that counts for a batch. */
export const countSheet = {
  code: 'CR',
  name: '盘点单',
  routes,
  points: {
    list: 'Varsen盘点单单据列表',
    query: 'Varsen盘点单单据查询条件',
    cart: 'Varsen盘点单-选择商品',
    detail: 'Varsen盘点单单据详情',
  },
  list: {
    load: getQueryAllSheet,
    remove: getDeleteSheet,
    open(screen, options) {
      const id = Number(options?.sheetId)
      // Before a new sheet, the batch is chosen.
      if (id) void goToCart(() => checkCache('varsen_inventory', id, screen, routes.cart, options))
      else open(screen, options)
    },
  },
  lines: {
    ...countTrade,
    search: { ...countTrade.search, entries: ['scan', 'voice', 'photo'] },
  },
  saving: {
    load: getQuerySheet,
    unpacksBundles: true,
    record: countRecord,
    add: save,
    edit: save,
    words: countWords,
  },
  detail: countReading,
} satisfies Omit<SheetFamily<CountHeader>, 'success'>
