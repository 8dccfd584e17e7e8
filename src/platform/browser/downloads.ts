import type { Album, Documents } from '../services'

const TIMEOUT = 60_000

/** A browser has no album: pictures go where its downloads go. */
export const browserAlbum: Album = {
  async save(picture) {
    const file = await (await fetch(picture)).blob()
    keep(file, `${Date.now()}.${file.type.replace('image/', '')}`)
  },
}

/** The browser shows its downloads itself. */
export const browserDocuments: Documents = {
  async open(address) {
    const answer = await fetch(address, { signal: AbortSignal.timeout(TIMEOUT) })
    const name = new URL(address, location.href).pathname.split('/').at(-1) ?? ''
    if (answer.status === 200) keep(await answer.blob(), name)
    return answer.status
  },
}

function keep(file: Blob, name: string) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = name
  link.click()
  // The download has to begin first.
  setTimeout(() => URL.revokeObjectURL(link.href), TIMEOUT)
}
