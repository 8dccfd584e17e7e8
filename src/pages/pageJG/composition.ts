import { GetDecimalPrecision, type DocumentLine } from '@/bll/product'
import { formatFloatOfNum } from '@/common/numberFormat'
import type { Component } from '@/services/packageSplitSheet'

/**
 * The components of so many finished goods. Lines that are there keep their price and memo; those
 * whose goods has left the composition stay as they are.
 */
export function componentsFor(
  composition: Component[],
  lines: DocumentLine[],
  made: number,
): DocumentLine[] {
  const all = new Map(lines.map((line) => [line.ItemId, line]))
  for (const component of composition) {
    const { ItemId, CostPrice, RecipeQty } = component
    const line = all.get(ItemId) ?? { ...component, Price: CostPrice, Memo: '' }
    all.set(ItemId, { ...line, CostPrice, Qty: times(RecipeQty, made) })
  }
  return [...all.values()]
}

function times(quantity: number, made: number) {
  // 0.15 × 3 is a little less than 0.45, which would round down.
  const exact = Number((quantity * made).toPrecision(12))
  return formatFloatOfNum(exact, GetDecimalPrecision('QtyFormat'))
}

/** What one of the finished goods cost. */
export const unitCost = (cost: number, made: number) => (made ? formatFloatOfNum(cost / made) : 0)
