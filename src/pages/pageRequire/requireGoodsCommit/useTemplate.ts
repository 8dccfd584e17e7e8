import { sumQty, type DocumentLine } from '@/bll/product'
import { succeeded } from '@/common/succeeded'
import { closeScreen, showMessage, topScreen, useOptions, useScreen } from '@/common/wxp'
import { cartLine } from '@/kit/sheet/cart/line'
import type { OpenedSheet } from '@/kit/sheet/cart/useOpenedSheet'
import type { CartOptions } from '@/kit/sheet/family'
import { useLoaded } from '@/kit/useLoaded'
import {
  branchIds,
  queryChainSheetTemplateItem,
  type RequisitionHeader,
} from '@/services/requireSheet'

/**
 * A new requisition with the goods that the tenant has its branches order together, besides what its
 * opener gave. It is a draft only where a template was chosen.
 */
export function useTemplate() {
  const screen = useScreen()
  const { header, lines } = useOptions<CartOptions<RequisitionHeader>>()

  async function begin(): Promise<{ draft?: OpenedSheet<RequisitionHeader> } | undefined> {
    const Id = header?.ItemRequiredTemplateId
    if (!header || !Id) return {}
    const reply = await queryChainSheetTemplateItem({ ...branchIds(header), Id })
    if (!succeeded(reply)) return undefined
    if (!reply.Data?.length) return leave()
    const shown = merged(reply.Data, lines).map((line) => cartLine(line))
    return { draft: { header, lines: shown.filter(({ Qty }) => Qty !== 0), stored: [], shown } }
  }

  async function leave(): Promise<undefined> {
    if (topScreen() !== screen) return
    await showMessage('所选模板未添加商品，请添加商品后再使用')
    // Back to the choice of another one.
    closeScreen(screen)
  }

  return useLoaded(begin)
}

/** Lines with others added to what they have of the same goods. */
function merged(lines: DocumentLine[], others: DocumentLine[] = []): DocumentLine[] {
  const qtyOf = ({ ItemId }: DocumentLine) => others.find((other) => other.ItemId === ItemId)?.Qty
  const known = new Set(lines.map(({ ItemId }) => ItemId))
  return [
    ...lines.map((line) => ({ ...line, Qty: sumQty(line.Qty, qtyOf(line)) })),
    ...others.filter(({ ItemId }) => !known.has(ItemId)),
  ]
}
