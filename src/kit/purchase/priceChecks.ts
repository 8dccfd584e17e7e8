/*
 * Decides whether lines dearer than their goods' file may be saved. `arePricesAllowed` loads the
 * tenant's settings, has `priceObjection` find the first rule that objects, and shows its text. A
 * ban ends there, while a question leaves it to the operator.
 */
import type { DocumentLine } from '@/bll/product'
import { handleSheetFormat } from '@/bll/product'
import { showModal } from '@/common/wxp'
import { loadPurchaseSettings, type PurchaseSettings } from './purchaseSettings'

interface Objection {
  text: string
  /** The operator may go on all the same. */
  isQuestion: boolean
}

/**
 * Both prices go through the tenant's price format before they are compared, so a difference that
 * the format drops doesn't count.
 */
const priceOf = (value: unknown) => Number(handleSheetFormat({ type: 'PriceFormat', value }))

const isOverpriced = ({ Price, PurcPrice }: DocumentLine) => priceOf(Price) > priceOf(PurcPrice)

/** The first three goods by name and code. */
const listOf = (lines: DocumentLine[]) =>
  lines
    .slice(0, 3)
    .map(({ ItemName, ItemCode }) => `${ItemName}${ItemCode}`)
    .join('，') + (lines.length > 3 ? ' ......' : '')

/** What the tenant has against lines that cost more than their goods' file says. */
export function priceObjection(
  lines: DocumentLine[],
  settings: PurchaseSettings,
): Objection | undefined {
  const freshRule = settings.FreshAllowInPriceHigherThanItemPrice
  const overpriced = lines.filter(isOverpriced)
  const fresh = overpriced.filter(({ IsFresh }) => IsFresh)
  const others = overpriced.filter(({ IsFresh }) => !IsFresh)
  // Fresh goods are named only when they are the only dear ones and aren't exempt. With 'Y' and
  // nothing but fresh goods this is empty, and neither the general ban nor the question applies.
  const named = others.length === 0 && freshRule !== 'Y' ? fresh : others

  const forbidden = '的当前价格高于档案进价，不允许入库。'
  if (settings.IsPriceGreaterThanItemPrice === 'Y' && named.length > 0) {
    return { text: `商品${listOf(named)}${forbidden}`, isQuestion: false }
  }
  // Has to come before the question, or the operator could wave through fresh goods that are
  // forbidden.
  if (freshRule === 'N' && fresh.length > 0) {
    return { text: `生鲜商品${listOf(fresh)}${forbidden}`, isQuestion: false }
  }
  if (settings.IsPromptPriceGreaterThanItemPrice === 'Y' && named.length > 0) {
    return { text: `商品${listOf(named)}的当前价格高于档案进价，是否允许入库？`, isQuestion: true }
  }
  return undefined
}

/** Whether the lines may be saved at their prices. */
export async function arePricesAllowed(lines: DocumentLine[]): Promise<boolean> {
  const settings = await loadPurchaseSettings()
  // Without settings no rule can be checked, so the lines count as not allowed.
  if (!settings) return false
  const objection = priceObjection(lines, settings)
  if (!objection) return true
  const { text: content, isQuestion: showCancel } = objection
  // A ban has no cancel button, and confirming it still gives false because `showCancel` is false;
  // only a confirmed question gives true.
  return (await showModal({ title: '提示', content, showCancel })) && showCancel
}
