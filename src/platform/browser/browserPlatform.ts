/*
 * Gathers the browser's services into the one `Platform` object. Larger ones come from their own
 * modules, while small ones such as network, system and clipboard are written here directly on
 * browser calls. Mini programs, login codes and payment can't be had here, so they reject with a
 * message that says so.
 */
import { isIphone } from '../iphone'
import type { Platform } from '../services'
import { browserLowEnergy, browserTicketPrinter } from './bluetooth'
import { browserCamera } from './camera'
import { browserCredentials } from './credentials'
import { browserDialogs } from './dialogs'
import { browserAlbum, browserDocuments } from './downloads'
import { browserHttp } from './http'
import { browserPictures } from './pictures'
import { browserRecorder } from './recorder'
import { keyboardScanner } from './scanner'
import { browserSharing } from './sharing'
import { browserStorage } from './storage'

/**
 * Both the connection and its `type` are optional, as not every browser has them.
 */
interface BrowserConnection extends EventTarget {
  type?: string
}

function connection(): BrowserConnection | undefined {
  return (navigator as Navigator & { connection?: BrowserConnection }).connection
}

function networkType(): string {
  // Only a plain `false` counts as offline. Otherwise the connection's own type is told, as in
  // 'wifi', or 'unknown' where the browser gives none.
  return navigator.onLine === false ? 'none' : (connection()?.type ?? 'unknown')
}

export const browserPlatform: Platform = {
  dialogs: browserDialogs,
  http: browserHttp,
  credentials: browserCredentials,
  scanner: keyboardScanner,
  camera: browserCamera,
  recorder: browserRecorder,
  sharing: browserSharing,
  album: browserAlbum,
  pictures: browserPictures,
  documents: browserDocuments,
  ticketPrinter: browserTicketPrinter,
  lowEnergy: browserLowEnergy,

  storage: browserStorage,

  network: {
    type: networkType,
    // A switch from one network to another may come without 'online' or 'offline', hence the third
    // event. One change can therefore call the listener more than once, and it stays registered as
    // long as the page lives.
    onChange(listener) {
      // The type is read anew at each event, as the events themselves don't carry it.
      const tell = () => listener(networkType())
      addEventListener('online', tell)
      addEventListener('offline', tell)
      connection()?.addEventListener('change', tell)
    },
  },

  system: {
    info: () => ({
      screenWidth: document.body.clientWidth,
      windowWidth: document.body.clientWidth,
      windowHeight: innerHeight,
      statusBarHeight: 0,
      model: '',
      platform: 'browser',
    }),
    openUrl(url) {
      // On iPhones, a call would leave an empty window behind.
      if (isIphone() && url.startsWith('tel:')) location.assign(url)
      else window.open(url, '_blank', 'noopener')
    },
    openSettings: () => false,
    // Nothing takes that long here.
    keepAwake: () => () => undefined,
  },

  update: {
    // The server hands out the newest build by itself.
    install: async () => location.reload(),
  },

  clipboard: {
    write: (text) => navigator.clipboard.writeText(text),
  },

  miniPrograms: {
    open: async () => {
      throw new Error('浏览器无法打开小程序，请在微信中打开')
    },
  },

  messenger: {
    loginCode: async () => {
      throw new Error('浏览器无法在线付款，请在微信中打开链接')
    },
    pay: async () => {
      throw new Error('浏览器无法在线付款')
    },
  },
}
