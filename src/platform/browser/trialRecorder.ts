import type { Recorder } from '../services'
import { browserRecorder } from './recorder'

/** Stands between the sound and what was said. */
const SAID = '\nsaid:'

/**
 * The local back end understands no speech. Beside it, whoever has spoken is asked what it was, and the
 * file carries the answer. Without a microphone the answer is all that there is.
 */
export const trialRecorder: Recorder = {
  record() {
    const recording = browserRecorder.record()
    let end: (isSent: boolean) => void = () => undefined
    const ended = new Promise<boolean>((resolve) => (end = resolve))

    async function save(): Promise<string | undefined> {
      const path = await recording.file.catch((error: Error) => {
        if (error.name !== 'NotFoundError' && error.name !== 'TypeError') throw error
        return ended.then((isSent) => (isSent ? 'data:audio/mp3,' : undefined))
      })
      // eslint-disable-next-line no-alert -- a dialog of the app would have to know of trials
      const said = path && window.prompt('刚才说了什么？')
      if (!path || !said) return undefined
      const sound = await (await fetch(path)).blob()
      return URL.createObjectURL(new Blob([sound, SAID, said], { type: 'audio/mp3' }))
    }

    return {
      file: save(),
      stop() {
        end(true)
        recording.stop()
      },
      cancel() {
        end(false)
        recording.cancel()
      },
    }
  },
}
