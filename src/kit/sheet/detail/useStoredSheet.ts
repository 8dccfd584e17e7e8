import { computed, ref } from 'vue'
import { cartTotals } from '@/bll/product'
import { isRt } from '@/common/edition'
import { succeeded } from '@/common/succeeded'
import { onShow, showMessage, useOptions } from '@/common/wxp'
import type { SheetFamily, StoredSheet } from '../family'
import { saveRecord, withoutDashes } from '../save'

/**
 * The document that a detail screen was opened with, loaded whenever the screen shows. Until it
 * has loaded, and after a load that failed, nothing of it is saved or approved.
 */
export function useStoredSheet(family: SheetFamily) {
  const options = useOptions<{ sheetId: number; orderCode: string }>()
  const Id = Number(options.sheetId)
  let orderCode = options.orderCode ?? ''
  const sheet = ref<StoredSheet>()
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  const canChange = computed(() => state.value === 'loaded' && sheet.value?.header.Status === 0)
  let latest = 0

  async function load() {
    if (!Id) return
    const own = ++latest
    state.value = 'loading'
    // The request layer has told of an exception.
    const reply = await family.calls.detail({ SheetId: Id }).catch(() => undefined)
    if (own !== latest) return
    if (succeeded(reply, '请求订单数据失败')) {
      const header = { ...reply.QvToolStockSheetModel, Id }
      sheet.value = { orderCode, header, lines: reply.StockSheetDetailList }
      state.value = 'loaded'
    } else state.value = 'failed'
  }
  onShow(load)

  /** Sends the whole document again, with another memo. Tells whether that was saved. */
  async function saveMemo(Memo: string): Promise<boolean> {
    if (!sheet.value || !canChange.value) return false
    const { header, lines } = sheet.value
    if (lines.length === 0) {
      await showMessage('暂无商品，请先添加！')
      return false
    }
    const draft = {
      ...header,
      WarehouseId: header.WarehouseId ?? 0,
      WorkerId: header.WorkerId ?? 0,
      Memo,
      Amount: cartTotals({ carts: lines }).totalPrice,
      lines,
      loaded: lines,
    }
    const reply = await family.calls.edit(saveRecord(draft, family.saving)).catch(() => undefined)
    if (!succeeded(reply)) return false
    if (!isRt()) orderCode = withoutDashes(reply.Data.SheetNo)
    return true
  }

  async function approve(): Promise<boolean> {
    if (!sheet.value || !canChange.value) return false
    const { header } = sheet.value
    const { ModifiedCount, BranchId } = header
    const reply = await family.calls.approve({ Id, ModifiedCount, BranchId }).catch(() => undefined)
    if (!succeeded(reply)) return false
    // Even if it can't be loaded again.
    header.Status = 1
    await load()
    return true
  }

  return { sheet, state, canChange, load, saveMemo, approve }
}
