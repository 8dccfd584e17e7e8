import { browserPictures } from '../browser/pictures'
import { offerSettings } from '../dialogs'
import type { Picture, Pictures } from '../services'
import { ask } from './bridge'

const TIMEOUT = 20_000

export const androidPictures: Pictures = {
  ...browserPictures,

  async choose(most, source) {
    const withCamera = source !== 'album'
    const chosen = await new Promise<Picture[]>((resolve, reject) => {
      const open = () => void browserPictures.choose(most, source).then(resolve)
      // Older web views don't tell the page that nothing was chosen.
      ask('expectChooser', { withCamera }, open).then((isChosen) => isChosen || resolve([]), reject)
    })
    const lacksCamera = withCamera && chosen.length === 0 && !(await ask('holdsCamera', {}))
    if (lacksCamera) await offerSettings('需要相机权限才能拍照')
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
