/*
 * Builds the services that the Android app uses in place of the browser's. connectPhone must
 * resolve first: it yields the model, which the scanner and system.info need, and until then the
 * bridge has no port, so a question would be dropped and never settle. After that the services
 * mostly put questions to the phone, while miniPrograms and messenger only throw a message for the
 * operator.
 */
import { browserPlatform } from '../browser/browserPlatform'
import { showMessage } from '../dialogs'
import { remembered } from '../remembered'
import { operatorBack } from '../screens/stack'
import type { Platform } from '../services'
import { ask, connectPhone } from './bridge'
import { androidCamera } from './camera'
import { androidAlbum, androidDocuments, androidUpdate } from './files'
import { androidHttp } from './http'
import { androidLowEnergy } from './lowEnergy'
import { androidPictures } from './pictures'
import { androidScanner } from './scanner'
import { androidTicketPrinter } from './ticketPrinter'

/**
 * What the web view can't do, or mustn't. The web edition has the address from which links to
 * screens are made: those of the app in the package lead nowhere else.
 */
export async function androidPlatform(webEdition: string): Promise<Partial<Platform>> {
  const model = await connectPhone()
  // This question stays open as long as the page does. For each "back", operatorBack gets the
  // first chance, and the phone is asked to leave only if it returns false.
  void ask('hearBack', {}, () => operatorBack() || ask('leave', {}))
  return {
    http: androidHttp,
    album: androidAlbum,
    pictures: androidPictures,
    documents: androidDocuments,
    update: androidUpdate,
    scanner: androidScanner(model),
    ticketPrinter: androidTicketPrinter,
    lowEnergy: androidLowEnergy,

    credentials: remembered({
      // The phone answers null where it has no secret, while callers of get expect undefined.
      get: async (name) => (await ask('readSecret', { name })) ?? undefined,
      async set(name, secret) {
        await ask('keepSecret', { name, secret })
      },
      async remove(name) {
        await ask('forgetSecret', { name })
      },
    }),

    system: {
      info: () => ({ ...browserPlatform.system.info(), model, platform: 'android' }),
      async openUrl(url) {
        if (!(await ask('openUrl', { url }))) await showMessage('手机上没有可以打开此链接的应用')
      },
      openSettings() {
        void ask('openSettings', {})
        return true
      },
      keepAwake() {
        const end = new AbortController()
        // No answer ever comes, so the signal is the only way to end this: the abort makes the
        // bridge post the bare id, on which the phone stops.
        void ask('keepAwake', {}, undefined, end.signal)
        return () => end.abort()
      },
    },

    clipboard: {
      async write(text) {
        await ask('writeClipboard', { text })
      },
    },

    sharing: {
      async share({ title, path }) {
        // A leading slash is dropped, so '/pages/a' and 'pages/a' both give '#/pages/a'. Without a
        // path, the link leads to the screen that is open now.
        const screen = path ? `#/${path.replace(/^\//, '')}` : location.hash
        await ask('share', { text: `${title} ${webEdition}${screen}` })
      },
    },

    camera: androidCamera,

    miniPrograms: {
      open: async () => {
        throw new Error('此应用无法打开小程序，请在微信中打开')
      },
    },

    messenger: {
      loginCode: async () => {
        throw new Error('此应用无法在线付款，请在微信中打开链接')
      },
      pay: async () => {
        throw new Error('此应用无法在线付款')
      },
    },
  }
}
