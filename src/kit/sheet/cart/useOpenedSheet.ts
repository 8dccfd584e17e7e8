import { ref, shallowRef } from 'vue'
import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { expectScans } from '@/bll/useScan'
import { toNothing } from '@/common/failures'
import { succeeded } from '@/common/succeeded'
import { exposeOperations, open, useOptions } from '@/common/wxp'
import type { SheetHeader } from '@/services/sheetCalls'
import type { CartFamily, CartOptions } from '../family'
import type { SheetDraft } from '../save'
import { cartLine } from './line'

/** A document, with the lines that a cart begins with when it is stored like this. */
export type CartState<Header extends SheetHeader = SheetHeader> = Pick<
  SheetDraft<Header>,
  'header' | 'lines'
>

/** A document as its cart begins with it. */
export interface OpenedSheet<Header extends SheetHeader = SheetHeader> extends Omit<
  SheetDraft<Header>,
  'amount'
> {
  lines: DocumentLine[]
  /** What a draft has made of them, and what it knows of the document. */
  entered?: DocumentLine[]
  known?: CartState<Header>[]
  /**
   * With which lines the cart begins where these are stored, if not with all of them as they are. Asked
   * whenever the document is read.
   */
  begins?(stored: CartState<Header>): DocumentLine[]
  /** The goods that its cart shows first, where some of them are no lines yet. */
  shown?: DocumentLine[]
  /** What its cart looks for at once. */
  sought?: string
}

/**
 * What a cart was opened with: a new document, or a stored one as soon as it has loaded. A draft takes
 * the place of both.
 */
export function useOpenedSheet<Header extends SheetHeader>(
  { routes, lines: { keepsAmounts, staysWith }, saving }: CartFamily<Header>,
  draft?: OpenedSheet<Header>,
) {
  const options = useOptions<CartOptions<Header>>()
  const { sheetId } = options
  // Lists begin with the documents of today, among which a stored one may be missing.
  const results = sheetId ? routes.detail : routes.list
  if (results) exposeOperations({ showResults: () => open(results, { sheetId }) })
  const sheet = shallowRef(draft)
  const hasFailed = ref(false)
  expectScans(() => !sheet.value)
  const asLines = (told: DocumentLine[]) => told.map((line) => cartLine(line, keepsAmounts))

  async function load(SheetId: number) {
    hasFailed.value = false
    const reply = await saving.load?.({ SheetId }).catch(toNothing)
    if (succeeded(reply, '请求订单数据失败')) {
      const lines = asLines(reply.lines)
      sheet.value = { header: reply.header, lines, stored: lines }
    } else hasFailed.value = true
  }

  const header = options.header ?? saving.begin?.()
  const retry = () => load(Number(sheetId))
  if (draft) return { sheet, hasFailed, retry }
  if (sheetId) void retry()
  else if (header) {
    // Recognised goods may come without a quantity. Where 0 is a count, that would be one.
    const isRecognised = options.inputType === 'voice' || options.inputType === 'photo'
    const staysEmpty = staysWith === 'zero' || (staysWith === 'anything' && !isRecognised)
    const hasAny = ({ Qty, OtherQty }: DocumentLine) =>
      Qty !== 0 || staysEmpty || (staysWith === 'gifts' && toNumber(OtherQty) !== 0)
    const shown = options.lines && asLines(options.lines)
    sheet.value = { header, lines: shown?.filter(hasAny) ?? [], stored: [], shown }
  } else hasFailed.value = true

  return { sheet, hasFailed, retry }
}
