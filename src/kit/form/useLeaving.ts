import { ref } from 'vue'
import { onLeave } from '@/common/wxp'

/** For the question: nobody has to wait for an answer that they leave behind. */
export const aboveLoading = { zIndex: 'var(--layer-question)' }

/**
 * Holds an operator who leaves, by whatever way, while `asks` says that something may be lost. A
 * question shows while `isOpen`; `goOn` leaves all the same.
 */
export function useLeaving(asks: () => boolean) {
  const isOpen = ref(false)
  let goOn: () => void = () => undefined

  onLeave((leave) => {
    const holds = asks()
    if (leave) {
      goOn = leave
      isOpen.value = holds
    }
    return holds
  })

  return { isOpen, goOn: () => goOn() }
}
