import type { Numeric } from '@/common/numberFormat'

/** What the saved page tells of a new style. */
export interface SavedStyle {
  code: string
  name: string
  typeName: string
  /** As it was typed. */
  saleprice: Numeric
  supplierName: string
}
