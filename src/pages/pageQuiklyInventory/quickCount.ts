/*
 * Describes the quick count to the shared sheet code: its routes, texts, line rules and the way it
 * is loaded and saved. Saving first turns a draft into a record and then sends it with add or
 * edit. The record's shape depends on the header's Id, so a new count has to go through add and a
 * stored one through edit. The count of designated goods spreads this object and replaces parts of
 * it.
 */
import type { Cart, DocumentLine } from '@/bll/product'
import { showModal } from '@/common/wxp'
import { countReading } from '@/kit/count/reading'
import { countFields, countRecord, countWords, tellBundles } from '@/kit/count/record'
import { countTrade } from '@/kit/count/trade'
import type { SheetFamily } from '@/kit/sheet/family'
import type { SheetDraft } from '@/kit/sheet/save'
import {
  getQuerySheet,
  saveSheetSubmit,
  saveSheetSubmitQuickly,
  type CountHeader,
} from '@/services/inventoryBatch'

const route = (screen: string) => `pages/pageQuiklyInventory/${screen}/${screen}`

export const pickRoute = route('inventoryListPick')

/** A whole count in one request, without a batch. Once stored, it is corrected like any other. */
export const quickCount = {
  code: 'CR',
  name: '盘点单',
  routes: {
    // All count sheets are listed together.
    list: 'pages/pagetnInventory/inventoryList/inventoryList',
    form: route('inventoryListAdd'),
    cart: route('inventoryListCommit'),
    detail: route('checkInventoryListDetail'),
  },
  points: { cart: '快速盘点-选择商品', detail: '快速盘点单据详情' },
  lines: { ...countTrade, admits: hasRoom },
  saving: {
    load: getQuerySheet,
    unpacksBundles: true,
    // A missing Id and an Id of 0 both mean that the count is new.
    record: (draft) => (draft.header.Id ? countRecord(draft) : quickRecord(draft)),
    add: (record) => tellBundles(saveSheetSubmitQuickly(record)),
    edit: (record) => tellBundles(saveSheetSubmit(record)),
    words: { ...countWords, save: '保存单据' },
  },
  detail: countReading,
} satisfies Omit<SheetFamily<CountHeader>, 'success' | 'list'>

/**
 * A WarehouseId of 0 is sent as '0', while a missing one stays undefined instead of becoming the
 * text 'undefined'.
 */
function quickRecord({ header, lines }: SheetDraft<CountHeader>) {
  const { BranchId, WarehouseId, Memo } = header
  return {
    Items: lines.map((line) => ({ ...countFields(line), PurcPrice: line.PurcPrice })),
    BranchId,
    WarehouseId: WarehouseId === undefined ? undefined : String(WarehouseId),
    Memo,
  }
}

function hasRoom(line: DocumentLine, cart: Cart): boolean {
  const isFull = cart.jugeMoreThanLimitBeforeAddCarts(line)
  if (isFull) {
    // The dialog isn't awaited, because the caller needs a plain boolean at once.
    void showModal({
      title: '商品品类太多',
      content: '请保存单据后另建新单进行盘点',
      confirmText: '知道了',
      showCancel: false,
    })
  }
  return !isFull
}
