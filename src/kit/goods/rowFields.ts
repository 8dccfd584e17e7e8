import { isDalvo } from '@/common/edition'
import type { RowFields } from '@/components2/qv-order-item/goodsRow'

/** What a `QvOrderItem` shows of a goods file. */
export const goodsFields = (): RowFields => ({
  imgPathKey: 'ImagePath',
  nameKey: 'Name',
  codeKey: 'Code',
  statusKey: 'Status',
  unitNameKey: 'UnitName',
  priceKey: isDalvo() ? 'TradePrice' : 'SalePrice',
})
