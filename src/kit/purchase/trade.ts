/*
 * Describes how lines of supplier documents look, are edited and are sent, for the sheet code that
 * works through a `SheetTrade`. `goodsFacts` builds the texts of a row, and absent facts stay in
 * the list as falsy entries, so whoever shows them has to skip those. Without `hasInPriceGrant`,
 * the subtotal is masked before it is formatted. `writePurchaseLine` turns the finished line into
 * the fields to send, with blanks or 0 for what wasn't entered.
 */
import { stockOf } from '@/kit/sheet/cart/line'
import GiftInput from '@/kit/sheet/cart/inputs/GiftInput.vue'
import LineMemoInput from '@/kit/sheet/cart/inputs/LineMemoInput.vue'
import PackedQuantity from '@/kit/sheet/cart/inputs/PackedQuantity.vue'
import { getSessionConfig } from '@/bll/scan'
import { handleSheetFormat, type DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { isVarsen } from '@/common/edition'
import { money } from '@/common/numberFormat'
import { session } from '@/common/session'
import type { SheetTrade } from '@/kit/sheet/family'
import { costPrices } from '@/kit/sheet/prices'
import { goodsFields } from '@/kit/sheet/save'
import PurchaseAmount from './PurchaseAmount.vue'
import PurchasePrice from './PurchasePrice.vue'
import { storePackFactor } from './storePackFactor'

/** What a row says of its goods, with the stock where the operator goes by it. */
export const goodsFacts = (goods: DocumentLine, showsStock = true) => [
  goods.Specification && `【规格】${goods.Specification}`,
  showsStock && `【库存】${stockOf(goods)}`,
  toNumber(goods.OtherQty) > 0 && `【赠送】${goods.OtherQty} ${goods.UnitName ?? ''}`,
  `【小计】${money(session.hasInPriceGrant ? goods.subTotalPrice : '***')}`,
]

/** How goods trade that come from a supplier. */
export const purchaseTrade = {
  prices: costPrices,
  keepsAmounts: true,
  showsSalePrice: () => getSessionConfig('isShowSalePrice'),
  countsLines: true,
  // Wrapped so that a further argument from a caller, such as an index, can't land in
  // `showsStock`.
  facts: (goods: DocumentLine) => goodsFacts(goods),
  head(line: DocumentLine) {
    // `||` also turns 0 and an empty text into "--", not just a missing value.
    const cell = (label: string, value: unknown) => ({ label, value: String(value || '--') })
    return [
      [{ label: String(line.Code ?? line.ItemCode) }, cell('库位：', line.LocationName)],
      [cell('规格：', line.Specification), { label: '零售价：', value: money(line.SalePrice) }],
      [cell('单位：', line.UnitName), { label: '库存：', value: stockOf(line) }],
    ]
  },
  // A function, so that the edition is asked when the inputs are needed and not when the module
  // loads.
  inputs: () => [
    PackedQuantity,
    PurchasePrice,
    PurchaseAmount,
    GiftInput,
    ...(isVarsen() ? [LineMemoInput] : []),
  ],
  entered: storePackFactor,
} satisfies Partial<SheetTrade>

/** What documents with a supplier say of a line, in both generations. */
export const writePurchaseLine = (line: DocumentLine, RowNo: number) => ({
  ...goodsFields(line),
  Amount: line.subTotalPrice,
  ItemPackType: line.ItemPackType ?? '',
  OtherQty: handleSheetFormat({ type: 'QtyFormat', value: line.OtherQty ?? 0 }),
  ProductionDate: line.ProductionDate ?? '',
  RowNo,
})
