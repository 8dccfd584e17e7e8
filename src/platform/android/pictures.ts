import { browserPictures } from '../browser/pictures'
import { offerSettings } from '../dialogs'
import type { Pictures } from '../services'
import { ask } from './bridge'

const TIMEOUT = 20_000

export const androidPictures: Pictures = {
  ...browserPictures,

  async choose(most, source) {
    const chosen = await browserPictures.choose(most, source)
    const wantsCamera = source !== 'album' && chosen.length === 0
    if (wantsCamera && !(await ask('holdsCamera', {}))) await offerSettings('需要相机权限才能拍照')
    return chosen
  },

  /** The page may show the pictures of other hosts, but not read them. */
  async read(address) {
    const { protocol, origin } = new URL(address, location.href)
    const isOurs = !protocol.startsWith('http') || origin === location.origin
    if (isOurs) return browserPictures.read(address)
    const { type, bytes } = await ask('fetchPicture', { url: address, timeout: TIMEOUT })
    return browserPictures.read(`data:${type};base64,${bytes}`)
  },
}
