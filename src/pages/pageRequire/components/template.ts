import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { closeScreen, showMessage, topScreen, useScreen } from '@/common/wxp'
import type { SheetTemplate } from '@/kit/sheet/family'
import {
  branchIds,
  queryChainSheetTemplateItem,
  type RequisitionHeader,
} from '@/services/requireSheet'

/** What the tenant has its branches order together: some goods always, and none in small numbers. */
export const template: SheetTemplate<RequisitionHeader> = {
  lines: (header) => (header.ItemRequiredTemplateId ? load(header) : undefined),

  refusal(line, { ItemRequiredTemplateId }) {
    const { IsMustItem, LeastQty } = line
    if (!ItemRequiredTemplateId || IsMustItem === undefined || LeastQty === undefined)
      return undefined
    const qty = toNumber(line.Qty) + toNumber(line.ExtraCount)
    const mayGo = !IsMustItem && qty === 0
    return qty < LeastQty && !mayGo ? `商品数量必须大于或等于起订货数量【${LeastQty}】` : undefined
  },

  // Once stored, a requisition may be filled anew.
  isCompulsory: ({ IsMustItem }, { Id }) => !Id && Boolean(IsMustItem),
}

/** Without goods the operator goes back, to choose another template. */
async function load(header: RequisitionHeader): Promise<DocumentLine[] | undefined> {
  const screen = useScreen()
  const Id = header.ItemRequiredTemplateId ?? ''
  // The request layer has told of an exception.
  const reply = await queryChainSheetTemplateItem({ ...branchIds(header), Id }).catch(
    () => undefined,
  )
  if (reply?.Code === 0 && reply.Data?.length) return reply.Data
  // Who has left meanwhile needs no word.
  if (topScreen() !== screen) return undefined
  await showMessage('所选模板未添加商品，请添加商品后再使用')
  closeScreen(screen)
  return undefined
}
