import { shallowRef } from 'vue'
import type { DocumentLine } from '@/bll/product'
import { sum } from '@/common/numberFormat'
import { closeScreen, showMessage, topScreen, useOptions, useScreen } from '@/common/wxp'
import type { CartOptions } from '@/kit/sheet/family'
import {
  branchIds,
  queryChainSheetTemplateItem,
  type RequisitionHeader,
} from '@/services/requireSheet'

/**
 * What a new requisition begins with: what its opener gave, and what the tenant has its branches
 * order together. Undefined until that has come.
 */
export function useTemplate() {
  const screen = useScreen()
  const { header, lines: given = [] } = useOptions<CartOptions<RequisitionHeader>>()
  const lines = shallowRef<DocumentLine[]>()

  async function load(of: RequisitionHeader, Id: number | string) {
    // The request layer has told of an exception.
    const reply = await queryChainSheetTemplateItem({ ...branchIds(of), Id }).catch(() => undefined)
    if (reply?.Code === 0 && reply.Data?.length) lines.value = merged(reply.Data, given)
    // Who has left meanwhile needs no word.
    else if (topScreen() === screen) {
      await showMessage('所选模板未添加商品，请添加商品后再使用')
      // Back to the choice of another one.
      closeScreen(screen)
    }
  }

  if (header?.ItemRequiredTemplateId) void load(header, header.ItemRequiredTemplateId)
  else lines.value = given

  return lines
}

/** Lines with others added to what they have of the same goods. */
function merged(lines: DocumentLine[], others: DocumentLine[]): DocumentLine[] {
  const qtyOf = ({ ItemId }: DocumentLine) => others.find((other) => other.ItemId === ItemId)?.Qty
  const known = new Set(lines.map(({ ItemId }) => ItemId))
  return [
    ...lines.map((line) => ({ ...line, Qty: sum(line.Qty, qtyOf(line)) })),
    ...others.filter(({ ItemId }) => !known.has(ItemId)),
  ]
}
