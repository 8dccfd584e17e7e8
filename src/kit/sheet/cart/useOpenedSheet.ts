import { ref, shallowRef } from 'vue'
import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { succeeded } from '@/common/succeeded'
import { useOptions } from '@/common/wxp'
import type { SheetHeader } from '@/services/sheetCalls'
import type { CartOptions, SheetFamily } from '../family'
import type { SheetDraft } from '../save'
import { cartLine } from './line'

/** A document as its cart begins with it. */
export interface OpenedSheet<Header extends SheetHeader = SheetHeader> extends Omit<
  SheetDraft<Header>,
  'amount'
> {
  lines: DocumentLine[]
}

/** What a cart was opened with: a new document, or a stored one as soon as it has loaded. */
export function useOpenedSheet<Header extends SheetHeader>({
  lines: { keepsAmounts, staysWith },
  saving,
}: Pick<SheetFamily<Header>, 'lines' | 'saving'>) {
  const options = useOptions<CartOptions<Header>>()
  const sheet = shallowRef<OpenedSheet<Header>>()
  const hasFailed = ref(false)
  const asLines = (told: DocumentLine[]) => told.map((line) => cartLine(line, keepsAmounts))

  async function load(SheetId: number) {
    hasFailed.value = false
    // The request layer has told of an exception.
    const reply = await saving.load({ SheetId }).catch(() => undefined)
    if (succeeded(reply, '请求订单数据失败')) {
      const lines = asLines(reply.lines)
      sheet.value = { header: reply.header, lines, stored: lines }
    } else hasFailed.value = true
  }

  const retry = () => load(Number(options.sheetId))
  if (options.sheetId) void retry()
  else if (options.header) {
    // Recognised goods may come without a quantity.
    const hasAny = ({ Qty, OtherQty }: DocumentLine) =>
      Qty !== 0 || (staysWith === 'gifts' ? toNumber(OtherQty) !== 0 : Boolean(staysWith))
    const lines = asLines(options.lines ?? []).filter(hasAny)
    sheet.value = { header: options.header, lines, stored: [] }
  } else hasFailed.value = true

  return { sheet, hasFailed, retry }
}
