/*
 * Records speech from the microphone and gives it out as the address of an mp3. Recording begins
 * with record() itself; stop and cancel both abort one signal, and cancel also sets a flag that
 * makes the file resolve with undefined. The signal travels down to the MediaRecorder, which also
 * stops by itself after a minute.
 */
import type { Recorder } from '../services'
import { stopStream } from './backCamera'
import { toMp3 } from './mp3'

const LONGEST = 60_000
const SPEECH = { channelCount: 1, sampleRate: 16_000 }

export const browserRecorder: Recorder = {
  record() {
    const end = new AbortController()
    let isCancelled = false

    async function save(): Promise<string | undefined> {
      try {
        const recorded = await recordUntil(end.signal)
        const sound = recorded && !isCancelled ? await toMp3(recorded) : undefined
        // Asked again, because cancel may come while the sound is being converted.
        return sound && !isCancelled ? URL.createObjectURL(sound) : undefined
      } catch (error) {
        // Whoever has cancelled needs no news of a refused microphone or a failed conversion.
        if (isCancelled) return undefined
        throw error
      }
    }

    return {
      file: save(),
      stop: () => end.abort(),
      cancel() {
        isCancelled = true
        end.abort()
      },
    }
  },
}

async function recordUntil(end: AbortSignal): Promise<Blob | undefined> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: SPEECH })
  try {
    // The question for the microphone can't be withdrawn, so an end that came meanwhile is noticed
    // only here, and the stream is released unused.
    return end.aborted ? undefined : await soundOf(stream, end)
  } finally {
    stopStream(stream)
  }
}

function soundOf(stream: MediaStream, end: AbortSignal): Promise<Blob> {
  const recorder = new MediaRecorder(stream)
  return new Promise((resolve, reject) => {
    // Both the time limit and the operator may ask for the end, and only a running recorder is
    // stopped.
    const stop = () => recorder.state === 'recording' && recorder.stop()
    const limit = setTimeout(stop, LONGEST)
    end.addEventListener('abort', stop)
    // The whole recording comes in one piece, after its end.
    recorder.addEventListener('dataavailable', ({ data }) => {
      clearTimeout(limit)
      resolve(data)
    })
    recorder.addEventListener('error', ({ error }) => reject(error))
    recorder.start()
  })
}
