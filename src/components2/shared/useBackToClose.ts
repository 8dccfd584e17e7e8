import { onScopeDispose, watch, type Ref } from 'vue'
import { useScreen } from '@/common/wxp'

/** While something is open over a screen, the operator's "back" is about it, and not the screen. */
export function useBackToClose(isOpen: Ref<boolean>, close: () => void) {
  const { back } = useScreen().hooks

  function takeBack() {
    close()
    return true
  }

  // Only while it is open, so that of several the one on top is asked first.
  watch(isOpen, (opens) => (opens ? back.add(takeBack) : back.delete(takeBack)), {
    immediate: true,
  })
  onScopeDispose(() => back.delete(takeBack))
}
