import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import type { SheetDraft } from '@/kit/sheet/save'
import type { RequisitionHeader } from '@/services/requireSheet'

/** Goods of a template are ordered in no small numbers. Some may be left out, but not all. */
export function tooFew(
  { Qty, IsMustItem, LeastQty }: DocumentLine,
  { ItemRequiredTemplateId }: RequisitionHeader,
  isPlus: boolean,
) {
  if (isPlus || !ItemRequiredTemplateId) return undefined
  if (IsMustItem === undefined || LeastQty === undefined) return undefined
  const qty = toNumber(Qty)
  const mayGo = !IsMustItem && qty === 0
  return qty < LeastQty && !mayGo ? `商品数量必须大于或等于起订货数量【${LeastQty}】` : undefined
}

/** Once stored, a requisition may be filled anew. */
export const isCompulsory = (
  { IsMustItem }: DocumentLine,
  { Id }: SheetDraft<RequisitionHeader>['header'],
) => !Id && Boolean(IsMustItem)
