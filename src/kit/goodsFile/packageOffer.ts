import type { Numeric } from '@/common/numberFormat'
import type { Choice } from '@/common/pickers'

/** A goods and its other package, a larger or a smaller one, as far as that is known. */
export interface PackageOffer {
  smallCode?: string
  largeCode?: string
  /** The given goods; the other of the two is missing. */
  smallItemId?: number
  largeId?: number
  /** What follows describes the other package. */
  name?: string
  salePrice?: Numeric
  selectedUnitObj?: Choice
  /** Small packages in a large one. */
  qty?: Numeric
  VendorId?: number | string
  IsCreate?: boolean
  /** It is on file already, and can't be changed here. */
  IsExist?: boolean
}
