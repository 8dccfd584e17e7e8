/*
 * Words the advice on a hot seller as an array with texts at even and figures at odd places, so
 * that a page can set them apart. Goods without a stock figure are recommended for taking up; for
 * the others the weekly sales are followed by an ending that depends on the stock.
 */
import type { Numeric } from '@/common/numberFormat'
import type { HotSaleItem } from '@/services/report'

/** Whether to take the goods up or to restock them: texts and figures in turn. */
export function adviceOn(seller: HotSaleItem): string[] {
  const { TenantCount, Stock, UnitName, SaleQtyAge, SaleAmtAge, MonthGrossProfit } = seller
  if (Stock == null) {
    return inTurn`此商品已为周边约${TenantCount}个商户，每月带来销量约${SaleQtyAge}${UnitName || '（单位）'}，增加月销售额约${SaleAmtAge}元，带来月毛利约${MonthGrossProfit}元，建议加快引进此商品。`
  }
  const ending =
    Stock > 0 ? '，当前库存已不满足未来7天销量，建议补货！' : '，当前库存已清空了，加紧补货吧！'
  // Its last text is empty and has an empty figure after it, so the ending lands at index 8, an
  // even place.
  const sales = inTurn`此商品已为周边约${TenantCount}个商户，每周带来销量约${seller.WeekSaleQty}${UnitName || '单位'}`
  return [...sales, ending]
}

/**
 * A template has one text more than figures, so the last text is paired with ''. For example,
 * a${1}b gives 'a', '1', 'b', ''.
 */
const inTurn = (texts: TemplateStringsArray, ...figures: (Numeric | undefined)[]) =>
  texts.flatMap((text, index) => [text, String(figures[index] ?? '')])
