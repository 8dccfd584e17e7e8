import { h } from 'vue'
import type { Count, DocumentLine } from '@/bll/product'
import { stored } from '@/bll/product/arithmetic'
import { toNumber } from '@/bll/product/sheetFormat'
import { hasMultiPackagesGrant } from '@/common/edition'
import { money } from '@/common/numberFormat'
import PickedQuantity from '@/kit/sheet/cart/inputs/PickedQuantity.vue'
import ProductionDay from '@/kit/sheet/cart/inputs/ProductionDay.vue'
import type { SheetPicking, SheetTrade } from '@/kit/sheet/family'
import DeliveryPrice from './DeliveryPrice.vue'
import { amountFacts } from './lines'
import { deliveryPrices } from './prices'

/** How goods trade that go from one branch to another. */
export const deliveryTrade = {
  prices: deliveryPrices,
  facts: amountFacts,
  head: ({ SalePrice, PackageUnit, PackageFactor }: DocumentLine) => [
    [
      { label: '零售价：', value: money(SalePrice) },
      ...(hasMultiPackagesGrant() && PackageUnit
        ? [{ label: '包装比例：', value: PackageFactor }]
        : []),
    ],
  ],
  inputs: () => [PickedQuantity, DeliveryPrice, ProductionDay],
} satisfies Partial<SheetTrade>

interface Entering {
  // Some documents must say what another one says.
  keepsQuantities?: boolean
  keepsPrices?: boolean
  /** Whoever takes goods from a shelf counts them anew. */
  countsAnew?: boolean
}

export function deliveryInputs({ keepsQuantities, keepsPrices, countsAnew }: Entering) {
  type Props = { count: Count }
  return [
    (props: Props) => h(PickedQuantity, { ...props, disabled: keepsQuantities, countsAnew }),
    (props: Props) => h(DeliveryPrice, { ...props, disabled: keepsPrices }),
  ] as const
}

/** Whoever takes goods from a shelf counts them anew, and however many were asked for, all may go. */
export const shelfTrade = (rules?: Entering) =>
  ({
    admits: () => true,
    inputs: () => [...deliveryInputs({ ...rules, countsAnew: true }), ProductionDay],
  }) satisfies Partial<SheetTrade>

/** How they are gone through, at either end. */
export const deliveryPicking = {
  beginsFull: () => true,
  /** Whoever saves what has been picked so far goes on with that. Without a requisition nothing tells. */
  counted(lines, { Id, ModifiedCount }) {
    const wasAsked = lines.some(({ OriginalQty }) => toNumber(OriginalQty) > 0)
    return Id && ModifiedCount && wasAsked
      ? lines.filter(({ Qty, OriginalQty }) => Qty !== stored('QtyFormat', OriginalQty))
      : []
  },
  words: { unit: '种', confirm: '验收' },
  facts({ UnitName, OriginalQty }) {
    const asked = Number(OriginalQty)
    return [`${String(UnitName || '未指定')}${asked > 0 ? ` 订\u00A0${asked}` : ''}`]
  },
} satisfies SheetPicking
