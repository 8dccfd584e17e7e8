/*
 * Compares the prices of lines that have a quantity with the floors that the settings switch on,
 * and stops at the first broken one, whose goods a dialog names.
 */
import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { showModal } from '@/common/wxp'
import type { WholesaleSettings } from './settings'

const floors = [
  {
    setting: 'IsWhslePriceNotUnderMinSalePrice',
    field: 'MinPrice',
    title: '批发销售价格禁止小于最低零售价',
  },
  {
    setting: 'IsWhslePriceNotUnderPurcPrice',
    field: 'PurcPrice',
    title: '批发销售价格禁止小于进价',
  },
] as const

/** Whether the lines may be sold at their prices. If not, the operator is told. Gifts are free. */
export function arePricesAllowed(lines: DocumentLine[], settings: WholesaleSettings): boolean {
  const sold = lines.filter(({ Qty }) => toNumber(Qty) !== 0)
  for (const { setting, field, title } of floors) {
    if (settings[setting] !== 'Y') continue
    // A price equal to its floor passes: with a floor of 5, 4.99 is refused and 5 is not.
    const cheap = sold.filter((line) => toNumber(line.Price) < toNumber(line[field]))
    if (cheap.length === 0) continue
    const content = `商品【${cheap.map(({ ItemCode }) => ItemCode).join(',')}】`
    void showModal({ title, content, confirmText: '知道了', showCancel: false })
    return false
  }
  return true
}
