import { GetDecimalPrecision, type DocumentLine } from '@/bll/product'
import { formatFloatOfNum, times } from '@/common/numberFormat'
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
    const Qty = formatFloatOfNum(times(RecipeQty, made), GetDecimalPrecision('QtyFormat'))
    all.set(ItemId, { ...line, CostPrice, Qty })
  }
  return [...all.values()]
}

/** What one of the finished goods cost. */
export const unitCost = (cost: number, made: number) => (made ? formatFloatOfNum(cost / made) : 0)
