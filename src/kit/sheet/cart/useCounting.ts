import type { Ref } from 'vue'
import { sumQty, type DocumentLine } from '@/bll/product'
import { toPx } from '@/common/screenSize'
import type { Tap } from '@/components2/qv-counter/tap'
import type { SheetCart } from './useSheetCart'

/** From here a scanned goods flies into the cart, in the design's units. */
const SCAN_POINT = { x: 690, y: 210 }

/** Counts goods by taps and scans. Those that go into the cart are seen to fly there. */
export function useCounting(
  { cart, change: put, countedQty }: Pick<SheetCart, 'cart' | 'change' | 'countedQty'>,
  flyIn: Readonly<Ref<{ touchOnGoods(tap: Tap): void } | null>>,
) {
  /** Plus and minus hand over the line with its new quantity. */
  function change(changed: DocumentLine, tap?: Tap) {
    if (put(changed) && tap && !cart.showCartDetail) flyIn.value?.touchOnGoods(tap)
  }

  /** Adds the pieces that a scanned code stands for. */
  function add(row: DocumentLine, pieces: number) {
    const touches = [{ clientX: toPx(SCAN_POINT.x), clientY: toPx(SCAN_POINT.y) }]
    change({ ...row, Qty: sumQty(countedQty(row), pieces) }, { touches })
  }

  return { change, add }
}
