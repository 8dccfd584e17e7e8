import { showMessage } from '@/common/wxp'
import { useChanges } from './form/useChanges'

/**
 * Keeps an approval to what the operator has agreed to: some name only an id, and approve whatever
 * stands there by then. Call this at the tap, before any question, and the function that it returns
 * right before the approval goes out. That one reads again, and resolves with true if the screen
 * still shows the same. Otherwise the operator hears of it, and the next tap is about what shows now.
 */
export function asSeen(
  /** What the screen shows, as far as the approval is about it. */
  shown: () => unknown,
  /** Shows it as the back end has it now. Resolves with false when that failed, which was told. */
  read: () => Promise<boolean>,
) {
  const { hasChanges } = useChanges(shown)
  return async (): Promise<boolean> => {
    if (!(await read())) return false
    if (!hasChanges()) return true
    tellOfChange()
    return false
  }
}

export const tellOfChange = () => void showMessage('内容已有变化，请核对后再审核')
