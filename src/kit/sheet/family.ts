import type { OrderQueryProps } from '@/components/com-order-query/conditions'
import type { OrderType } from '@/common/enums'
import type { sheetCalls } from '@/services/sheetCalls'
import type { SheetSaving } from './save'

/**
 * What sets one family of documents apart from the others. The screens of `kit/sheet` take a
 * family and never ask which one it is.
 */
export interface SheetFamily {
  code: OrderType
  /** As the operator calls it: "订货单". */
  name: string
  routes: Record<'query' | 'header' | 'cart' | 'detail' | 'success', string>
  /** Under which names the uses of its screens are counted. */
  points: Record<'list' | 'query' | 'cart' | 'detail' | 'success', string>
  calls: ReturnType<typeof sheetCalls>
  saving: SheetSaving
  /** The rows of its query form, which may depend on the edition. */
  query: () => OrderQueryProps
}
