import { onScopeDispose, ref } from 'vue'
import { onHide, platform, showToast } from '@/common/wxp'
import { explainTrouble } from '@/kit/home/recorderTrouble'
import type { Recording } from '@/platform/services'

/** Milliseconds. */
const SHORTEST = 500
/** How far up the finger cancels, and how far back it thinks better of it. */
const CANCELS = 50
const GOES_ON = 30

/**
 * Records while the button is held. A finger that slides up cancels.
 *
 *     resting ── held ──▶ speaking ◀── slid ──▶ cancelling ── lifted ──▶ resting
 *                            └── lifted ──▶ ending ── recorded ──▶ resting
 */
export function useSpeech(hear: (file: string) => Promise<unknown>) {
  const phase = ref<'resting' | 'speaking' | 'cancelling' | 'ending'>('resting')
  let recording: Recording | undefined
  let from = 0
  let start = 0

  async function press(y: number) {
    if (phase.value !== 'resting') return
    phase.value = 'speaking'
    from = y
    start = Date.now()
    const own = platform.recorder.record()
    recording = own
    const file = await own.file.catch(explainTrouble)
    if (recording !== own) return
    phase.value = 'resting'
    if (file) await hear(file)
  }

  function move(y: number) {
    const distance = from - y
    if (phase.value === 'speaking' && distance > CANCELS) phase.value = 'cancelling'
    else if (phase.value === 'cancelling' && distance < GOES_ON) phase.value = 'speaking'
  }

  function lift() {
    if (phase.value === 'cancelling') cancel()
    else if (phase.value === 'speaking' && Date.now() - start < SHORTEST) cancel('录音时间过短')
    else if (phase.value === 'speaking') {
      phase.value = 'ending'
      recording?.stop()
    }
  }

  function cancel(reason = '已取消录音') {
    if (phase.value !== 'speaking' && phase.value !== 'cancelling') return
    drop()
    showToast(reason)
  }

  function drop() {
    recording?.cancel()
    recording = undefined
    phase.value = 'resting'
  }
  onHide(drop)
  onScopeDispose(drop)

  return { phase, press, move, lift, cancel: () => cancel() }
}
