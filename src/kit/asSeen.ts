import { showMessage } from '@/common/wxp'
import { useChanges } from './form/useChanges'

/**
 * For approvals, which may find something else than the operator has agreed to. Begins with the tap,
 * before any question. The function that it returns runs right before the approval goes out: it
 * reads again, and resolves with true while the screen still shows the same. Otherwise the operator
 * hears that it doesn't, and the next tap approves what stands there now.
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
