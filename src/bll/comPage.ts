import { useScreen } from '@/common/wxp'
import { addPoint } from './usagePoint'

/** Counts one use of this screen under its route. */
export function comPage() {
  addPoint(useScreen().route)
}
