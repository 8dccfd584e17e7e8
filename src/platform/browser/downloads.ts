import type { Album, Documents, PictureOutcome } from '../services'
import { shareFile } from './sharing'

const TIMEOUT = 60_000

/** A browser has no album: pictures go where its downloads go. */
export const browserAlbum: Album = {
  async save(picture) {
    const file = await (await fetch(picture)).blob()
    return keep(file, `${Date.now()}.${file.type.replace('image/', '')}`)
  },
}

/** The browser shows its downloads itself. */
export const browserDocuments: Documents = {
  async open(address) {
    const answer = await fetch(address, { signal: AbortSignal.timeout(TIMEOUT) })
    const name = new URL(address, location.href).pathname.split('/').at(-1) ?? ''
    if (answer.status === 200) await keep(await answer.blob(), name)
    return answer.status
  },
}

async function keep(file: Blob, name: string): Promise<PictureOutcome> {
  if (isOnHomeScreen()) {
    const isShared = await shareFile(new File([file], name, { type: file.type }))
    return isShared ? 'shared' : 'dropped'
  }
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = name
  link.click()
  // The download has to begin first.
  setTimeout(() => URL.revokeObjectURL(link.href), TIMEOUT)
  return 'saved'
}

/**
 * On iPhones, a download from there is lost, or covers the app for good. Browsers that could share a
 * file too don't know this flag, and download.
 */
const isOnHomeScreen = () => (navigator as Navigator & { standalone?: boolean }).standalone === true
