import { ref } from 'vue'
import { closeScreen, onShow, open, topScreen, useScreen, type Options } from '@/common/wxp'

/**
 * The way from recognised goods to what is made of them. Once that is stored, nobody gets back to them:
 * they would be booked twice.
 */
export function useWayOn() {
  const screen = useScreen()
  const isStored = ref(false)

  function finish() {
    screen.answer = true
    closeScreen(screen)
  }
  onShow(() => void (isStored.value && finish()))

  async function goOn(route: string, options: Options) {
    const isDone = await open(route, options).closed
    if (isDone) finish()
    // A cart makes way for the document that it has stored.
    else isStored.value = topScreen() !== screen
  }

  return { isStored, goOn: (route: string, options: Options) => void goOn(route, options) }
}
