import { computed, shallowRef } from 'vue'
import type { DocumentLine } from '@/bll/product'
import { sum } from '@/common/numberFormat'
import { closeScreen, showMessage, topScreen, useOptions, useScreen } from '@/common/wxp'
import { cartLine } from '@/kit/sheet/cart/line'
import type { OpenedSheet } from '@/kit/sheet/cart/useOpenedSheet'
import type { CartOptions } from '@/kit/sheet/family'
import {
  branchIds,
  queryChainSheetTemplateItem,
  type RequisitionHeader,
} from '@/services/requireSheet'

/**
 * A new requisition with the goods that the tenant has its branches order together, besides what its
 * opener gave. It is a draft only where a template was chosen, and ready once that has come.
 */
export function useTemplate() {
  const screen = useScreen()
  const { header, lines } = useOptions<CartOptions<RequisitionHeader>>()
  const Id = header?.ItemRequiredTemplateId
  const draft = shallowRef<OpenedSheet<RequisitionHeader>>()
  const isReady = computed(() => !Id || draft.value !== undefined)

  async function load(of: RequisitionHeader) {
    const ask = { ...branchIds(of), Id: Id ?? '' }
    const reply = await queryChainSheetTemplateItem(ask).catch(() => undefined)
    if (reply?.Code === 0 && reply.Data?.length) {
      const shown = merged(reply.Data, lines).map((line) => cartLine(line))
      draft.value = { header: of, lines: shown.filter(({ Qty }) => Qty !== 0), stored: [], shown }
    } else if (topScreen() === screen) {
      await showMessage('所选模板未添加商品，请添加商品后再使用')
      // Back to the choice of another one.
      closeScreen(screen)
    }
  }
  if (header && Id) void load(header)

  return { draft, isReady }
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
