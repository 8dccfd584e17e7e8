/*
 * Asks for the camera, scans a single code or opens a live view. A single scan runs through
 * `scannerState`: `scanCode` leaves a function there, and calling it clears the state and settles
 * the promise.
 */
import { shallowReactive } from 'vue'
import type { Camera } from '../services'
import { stopStream } from './backCamera'
import { openView } from './cameraView'
import { GOODS_KINDS } from './codeReader'

/** What `CodeScanner.vue` draws. */
export const scannerState = shallowReactive({
  answer: null as ((code?: string) => void) | null,
})

export const browserCamera: Camera = {
  async askPermission() {
    const known = await knownPermission()
    if (known !== 'prompt') return known === 'granted'
    try {
      // Opening the camera is what brings up the browser's question; the stream itself isn't
      // needed.
      stopStream(await navigator.mediaDevices.getUserMedia({ video: true }))
      return true
    } catch (error) {
      // Other errors, such as a missing camera, say nothing about permission and go to the caller.
      if (isRefusal(error)) return false
      throw error
    }
  },

  scanCode() {
    // A scan that still waits is answered without a code, or its promise would never settle.
    scannerState.answer?.()
    return new Promise((resolve) => {
      scannerState.answer = (code) => {
        scannerState.answer = null
        resolve(code)
      }
    })
  },

  open: (area, events) => openView(area, events, GOODS_KINDS),
}

async function knownPermission(): Promise<PermissionState> {
  try {
    return (await navigator.permissions.query({ name: 'camera' })).state
  } catch {
    // Not every browser answers this for the camera.
    return 'prompt'
  }
}

export function isRefusal(error: unknown): boolean {
  return error instanceof DOMException && error.name === 'NotAllowedError'
}
