import { ref, shallowRef } from 'vue'
import { succeeded } from '@/common/succeeded'
import { useOptions } from '@/common/wxp'
import type { SheetDetail } from '@/services/sheetCalls'
import type { CartOptions, SheetFamily } from '../family'
import type { SheetDraft } from '../save'
import { cartLine } from './line'

/** A document as it was opened. Its total is up to the cart. */
export type OpenedSheet = Omit<SheetDraft, 'Amount'>

/** What a cart was opened with: a new document, or a stored one as soon as it has loaded. */
export function useOpenedSheet(family: SheetFamily) {
  const options = useOptions<CartOptions>()
  const sheet = shallowRef<OpenedSheet>()
  const hasFailed = ref(false)

  async function load() {
    hasFailed.value = false
    const ask = { SheetId: Number(options.sheetId) }
    // The request layer has told of an exception.
    const reply = await family.calls.detail(ask).catch(() => undefined)
    if (succeeded(reply, '请求订单数据失败')) sheet.value = storedSheet(reply)
    else hasFailed.value = true
  }

  if (options.sheetId) void load()
  else sheet.value = { ...family.begin(options), ModifiedCount: 0, lines: [], loaded: [] }

  return { sheet, hasFailed, load }
}

function storedSheet({ QvToolStockSheetModel, StockSheetDetailList }: SheetDetail): OpenedSheet {
  const { Id, ModifiedCount, BranchId, VendorId, ...header } = QvToolStockSheetModel
  const lines = StockSheetDetailList.map(cartLine)
  return {
    Id,
    ModifiedCount,
    BranchId,
    VendorId,
    WarehouseId: header.WarehouseId ?? 0,
    WorkerId: header.WorkerId ?? 0,
    Memo: header.Memo ?? '',
    lines,
    loaded: lines,
  }
}
