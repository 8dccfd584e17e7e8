import { ref, shallowRef } from 'vue'
import type { DocumentLine } from '@/bll/product'
import { sum } from '@/common/numberFormat'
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
  /** The goods that its cart shows first, besides its lines those without a quantity. */
  shown?: DocumentLine[]
}

/** What a cart was opened with: a new document, or a stored one as soon as it has loaded. */
export function useOpenedSheet<Header extends SheetHeader>({
  lines: { keepsAmounts, staysWith, template },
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
      sheet.value = { header: reply.header, lines, stored: lines, shown: lines }
    } else hasFailed.value = true
  }

  function begin(header: Header, shown?: DocumentLine[]) {
    // Recognised goods may come without a quantity, and those of a template too.
    const lines = asLines(shown ?? []).filter(({ Qty }) => staysWith || Qty !== 0)
    sheet.value = { header, lines, stored: [], shown }
  }

  const retry = () => load(Number(options.sheetId))
  const { header, lines } = options
  const demanded = header && template?.lines(header)
  if (options.sheetId) void retry()
  else if (demanded) void demanded.then((given) => given && begin(header, merged(given, lines)))
  else if (header) begin(header, lines)
  else hasFailed.value = true

  return { sheet, hasFailed, retry }
}

/** Lines with others added to what they have of the same goods. */
function merged(lines: DocumentLine[], others: DocumentLine[] = []): DocumentLine[] {
  const qtyOf = ({ ItemId }: DocumentLine) => others.find((other) => other.ItemId === ItemId)?.Qty
  const known = new Set(lines.map(({ ItemId }) => ItemId))
  return [
    ...lines.map((line) => ({ ...line, Qty: sum(line.Qty, qtyOf(line)) })),
    ...others.filter(({ ItemId }) => !known.has(ItemId)),
  ]
}
