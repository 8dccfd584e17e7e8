import { onScopeDispose, ref } from 'vue'
import { handleAIAdviser, handleAIRoute } from '@/bll/aiEntries'
import { platform } from '@/common/wxp'
import type { Recording } from '@/platform/services'
import { explainTrouble } from './recorderTrouble'

/** What becomes of the recording when the finger is lifted. */
export type Aim = 'send' | 'cancel' | 'edit'

const LONG_PRESS = 350

/**
 * The AI button: a tap opens the adviser, a hold records a spoken command.
 *
 *     resting ── held ──▶ speaking ── lifted, or ended by itself ──▶ resting
 *                            └─ lifted over "edit" ──▶ typing ── sent or closed ──▶ resting
 */
export function useHoldToTalk() {
  const phase = ref<'resting' | 'speaking' | 'typing'>('resting')
  const aim = ref<Aim>('send')
  let recording: Recording | undefined
  let longPress: ReturnType<typeof setTimeout> | undefined
  let wasHeld = false

  function press() {
    if (phase.value !== 'resting') return
    wasHeld = false
    longPress = setTimeout(speak, LONG_PRESS)
  }

  async function speak() {
    wasHeld = true
    phase.value = 'speaking'
    aim.value = 'send'
    const own = platform.recorder.record()
    recording = own
    const file = await own.file.catch(explainTrouble)
    // Unless the finger was lifted, it ended by itself.
    if (recording === own) rest()
    if (file) await handleAIRoute(file)
  }

  function lift() {
    clearTimeout(longPress)
    if (phase.value !== 'speaking') return
    if (aim.value === 'send') recording?.stop()
    else recording?.cancel()
    recording = undefined
    phase.value = aim.value === 'edit' ? 'typing' : 'resting'
  }

  function rest() {
    recording = undefined
    phase.value = 'resting'
  }

  onScopeDispose(() => {
    clearTimeout(longPress)
    recording?.cancel()
  })

  return {
    phase,
    aim,
    press,
    lift,
    rest,
    /** Browsers also report a tap at the end of a hold. */
    tap: () => wasHeld || handleAIAdviser(),
    send(command: string) {
      rest()
      return handleAIRoute(command, true)
    },
  }
}
