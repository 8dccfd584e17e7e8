import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { isRt, isVarsen } from '@/common/edition'
import { money } from '@/common/numberFormat'
import { session } from '@/common/session'
import LineMemoInput from '@/kit/sheet/cart/inputs/LineMemoInput.vue'
import PlainQuantity from '@/kit/sheet/cart/inputs/PlainQuantity.vue'
import type { SheetSearch, SheetTrade } from '@/kit/sheet/family'
import { costPrices } from '@/kit/sheet/prices'
import { goodsFields } from '@/kit/sheet/save'
import { getStockItem, type GoodsQuery } from '@/services/product'
import type { GoodsReply } from '@/services/sheetCalls'

/** How goods move within the shop: at cost, with nothing to enter but quantity and memo. */
export const shopTrade = {
  prices: costPrices,
  facts: ({ Specification, subTotalPrice = 0 }) => [
    Specification && `【规格】${Specification}`,
    session.hasInPriceGrant && `【小计】${money(subTotalPrice)}`,
  ],
  inputs: () => (isRt() ? [PlainQuantity] : [PlainQuantity, LineMemoInput]),
} satisfies SheetTrade

/** The goods as this call finds them, with the stock and costs of the document's shop. */
export const findBy = (search: (query: GoodsQuery) => Promise<GoodsReply | undefined>) =>
  ({
    find: ({ isPrecise, ...query }, { BranchId }) =>
      search({ ...query, BranchId, IsPreciseQuery: isPrecise }),
    searchesAll: true,
    filesGoods: true,
  }) satisfies SheetSearch

/** Goods whose stock nobody keeps, unless they are packages of others. */
const keepsNoStock = ({ IsStock, ItemType }: DocumentLine) =>
  isVarsen() && IsStock === 'N' && ItemType !== 'P'

export const refuseWithoutStock = (goods: DocumentLine) =>
  keepsNoStock(goods) ? `该商品【${goods.ItemCode}】为不管理库存商品，不支持出入库` : undefined

/** How goods move into stock and out of it. */
export const stockTrade = {
  ...shopTrade,
  search: { ...findBy(findStock), refusal: refuseWithoutStock },
}

async function findStock(query: GoodsQuery) {
  const reply = await getStockItem(query)
  // Only these editions leave the purchase price to the app.
  return reply && isRt()
    ? {
        ...reply,
        rows: reply.rows.map((goods) => ({ ...goods, Price: toNumber(goods.PurcPrice) })),
      }
    : reply
}

/** What the newer back end is told of a line. */
export const writeStockLine = (line: DocumentLine) => ({
  ...goodsFields(line),
  ProductionDate: line.ProductionDate ?? '',
  PurchaseTax: line.PurchaseTax ?? 0,
  Memo: line.Memo ?? '',
})
