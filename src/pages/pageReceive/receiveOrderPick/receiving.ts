/*
 * Turns `receipt` into the variant for goods that were ordered. `receiving` derives two limits
 * from the edition and the purchase settings, spreads the receipt and replaces what differs:
 * search, inputs, checks and the way of counting. `head` is declared below it, so `receiving` can
 * be called only once the module has loaded.
 */
import type { DocumentLine } from '@/bll/product'
import { getSessionConfig } from '@/bll/scan'
import { hasMultiPackagesGrant, isOnlyQuaden, isRt, isSolvane } from '@/common/edition'
import { money } from '@/common/numberFormat'
import { session } from '@/common/session'
import PurchasePrice from '@/kit/purchase/PurchasePrice.vue'
import type { PurchaseSettings } from '@/kit/purchase/purchaseSettings'
import GiftInput from '@/kit/sheet/cart/inputs/GiftInput.vue'
import PickedQuantity from '@/kit/sheet/cart/inputs/PickedQuantity.vue'
import ProductionDateInput from '@/kit/sheet/cart/inputs/ProductionDateInput.vue'
import type { PickingFamily } from '@/kit/sheet/family'
import { queryPIItems, type ReceiptHeader } from '@/services/piSheet'
import { receipt } from '../receipt'

/** A receipt whose goods were ordered, as these settings allow it. */
export function receiving(settings: PurchaseSettings): PickingFamily<ReceiptHeader> {
  // Either limit turns off the scanning of goods, but only this one also caps the quantity.
  const isCapped = isSolvane() && settings.IsWhenQuotePreOrderQtyNotExceed === 'Y'
  const isRestricted = isOnlyQuaden() && settings.IsItemRestrictedToOrder === 'Y'
  return {
    ...receipt,
    lines: {
      ...receipt.lines,
      search: {
        ...receipt.lines.search,
        // Unlike the search of the receipt, this one doesn't pass `isPrecise` on as `IsPureQuery`.
        find: (query, { BranchId, VendorId }) => queryPIItems({ ...query, BranchId, VendorId }),
      },
      head,
      inputs: () => [PickedQuantity, PurchasePrice, GiftInput, ProductionDateInput],
      // The receipt itself tells how the goods are packed.
      entered: undefined,
      // The asked quantity itself is allowed: of 12 asked, 12 pass and 13 don't. Goods nobody
      // asked for count as 0, so under the cap any positive quantity is refused.
      objection: ({ Qty, AskedQty = 0 }) =>
        isCapped && Qty > AskedQty ? `商品数量不能高于${AskedQty}` : undefined,
    },
    // The lines of an order don't tell the price on file.
    saving: { ...receipt.saving, check: undefined, words: undefined },
    picking: {
      point: '收货单拣货页',
      beginsFull: () => isRt() || getSessionConfig('isReadQty'),
      scans: isCapped || isRestricted ? undefined : 'goods',
    },
  }
}

/**
 * Two rows; the second stays empty without the grant or a package unit.
 */
const head = (line: DocumentLine) => [
  [
    { label: '档案售价：', value: money(line.SalePrice) },
    { label: '金额：', value: money(session.hasInPriceGrant ? line.subTotalPrice : '**') },
  ],
  hasMultiPackagesGrant() && line.PackageUnit
    ? [{ label: '包装比例：', value: line.PackageFactor }]
    : [],
]
