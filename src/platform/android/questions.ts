import type { BluetoothPrinter, LowEnergyDevice, LowEnergyService } from '../services'

/**
 * Everything that the page asks of the phone: what about, the answer, and news that may come before
 * it. The other end is `android/java/velmo/manager/Phone.java`.
 */
export interface Questions {
  send: Question<Message, { status: number; body: string }, number>
  /** In base64. */
  fetchPicture: Question<{ url: string; timeout: number }, { type: string; bytes: string }>
  /** Keeps the file for other programs if the status is 200. */
  download: Question<{ url: string; name: string; timeout: number }, number>
  /** Opens a file that has been fetched; false when no program can. */
  show: Question<{ name: string }, boolean>
  savePicture: Question<{ name: string; type: string; bytes: string }>

  readSecret: Question<{ name: string }, string | null>
  keepSecret: Question<{ name: string; secret: string }>
  forgetSecret: Question<{ name: string }>

  writeClipboard: Question<{ text: string }>
  share: Question<{ text: string }>
  /** False when no program opens such addresses. */
  openUrl: Question<{ url: string }, boolean>
  openSettings: Question
  /** Never answered: the phone doesn't go dark until the page gives it up. */
  keepAwake: Question<NothingMore, never>
  /**
   * What the page's next file chooser offers besides the album. The news is that the phone is ready for
   * it, the answer whether something was chosen.
   */
  expectChooser: Question<{ withCamera: boolean }, boolean, true>
  /** Asks the operator, unless the answer is known. */
  allowCamera: Question<NothingMore, boolean>
  holdsCamera: Question<NothingMore, boolean>

  /** Never answered: each "back" of the operator is news. */
  hearBack: Question<NothingMore, never, true>
  leave: Question
  /** Never answered: the texts of each broadcast are news, with the milliseconds when it came. */
  hearBroadcasts: Question<
    { action: string },
    never,
    { data?: string; result?: string; time: string }
  >

  pairedPrinters: Question<NothingMore, BluetoothPrinter[]>
  /** Each printer is news, some of them more than once. */
  searchPrinters: Question<NothingMore, null, BluetoothPrinter>
  connectPrinter: Question<{ btAddress: string }>
  /** Its address. */
  connectedPrinter: Question<NothingMore, string | null>
  disconnectPrinter: Question
  print: Question<{ bytes: string }>
  turnOnBluetooth: Question<NothingMore, boolean>

  /** Never answered: each device is news. */
  searchDevices: Question<NothingMore, never, LowEnergyDevice>
  connectDevice: Question<{ deviceId: string }, LowEnergyService[]>
  writeToDevice: Question<{ service: string; characteristic: string; bytes: string }>
  closeDevice: Question
}

interface Question<About = NothingMore, Answer = null, News = never> {
  about: About
  answer: Answer
  news: News
}

type NothingMore = Record<never, never>

interface Message {
  url: string
  method: string
  headers: Record<string, string>
  /** A text, or bytes in base64. */
  body?: string
  bytes?: string
  timeout: number
}
