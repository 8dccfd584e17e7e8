/**
 * What the app asks of the phone it runs on. A native shell replaces any of these with
 * `usePlatform({ http: nativeHttp })` before the app starts; nothing above notices.
 */
export interface Platform {
  dialogs: Dialogs
  http: Http
  storage: DeviceStorage
  credentials: CredentialStore
  network: Network
  system: System
  update: AppUpdate
  clipboard: Clipboard
  sharing: Sharing
  album: Album
  pictures: Pictures
  documents: Documents
  miniPrograms: MiniPrograms
  messenger: Messenger
  scanner: Scanner
  camera: Camera
  recorder: Recorder
  ticketPrinter: TicketPrinter
  lowEnergy: LowEnergy
}

/** Shows one thing of a kind at a time; `platform/dialogs.ts` lets the others wait. */
export interface Dialogs {
  /** Resolves with true when the operator confirmed, and with nothing when "back" left a question. */
  modal(modal: Required<ModalContent>): Promise<boolean | undefined>
  /** Resolves with the index of the chosen item, or -1. */
  actionSheet(items: string[], title: string): Promise<number>
  /** Shows the text until the next one; an empty text takes it away. */
  toast(text: string): void
  /**
   * Shows the indicator and blocks taps, but for the way back if the operator `mayLeave`; an empty
   * title takes both away.
   */
  loading(title: string, mayLeave: boolean): void
  /** The operator pressed "back": closes the open modal or sheet, and tells whether there was one. */
  dismiss(): boolean
}

export interface ModalContent {
  title?: string
  content: string
  /** False leaves one button. */
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
}

export interface Http {
  /** Resolves with whatever the server answered; rejects with a `TransportError` otherwise. */
  send(request: HttpMessage): Promise<HttpAnswer>
  upload(request: HttpUpload): UploadTask
}

export interface HttpMessage {
  url: string
  method: 'GET' | 'POST'
  headers: Record<string, string>
  body?: string
  /** Milliseconds. */
  timeout: number
}

export interface HttpAnswer {
  status: number
  body: string
}

export interface HttpUpload extends Omit<HttpMessage, 'method' | 'body'> {
  /** A path of the phone's, as the camera or the album gives it; in a browser a blob address. */
  filePath: string
  /** Name of the file's field in the form. */
  fileField: string
  fields: Record<string, string>
  onProgress?: (percent: number) => void
}

export interface UploadTask {
  /** Never settles once the upload has been aborted. */
  answer: Promise<HttpAnswer>
  abort(): void
}

export class TransportError extends Error {
  override name = 'TransportError'

  constructor(
    message: string,
    readonly timedOut = false,
  ) {
    super(message)
  }
}

/** Texts by key, kept until removed. */
interface DeviceStorage {
  /** Everything goes when the app closes. */
  isPassing?: true
  get(key: string): string | null
  /** False when the storage is full, and the text wasn't kept. */
  set(key: string, text: string): boolean
  remove(key: string): void
  keys(): string[]
  /**
   * Claims a name among all tabs of the app. Resolves with what gives it back, as a crash does too,
   * or with nothing when the name is taken. What gives it back resolves when it can be claimed again.
   */
  claim(name: string): Promise<(() => Promise<unknown>) | undefined>
}

/** Passwords and tokens: encrypted, and readable by this app alone. */
export interface CredentialStore {
  get(name: string): Promise<string | undefined>
  set(name: string, secret: string): Promise<void>
  remove(name: string): Promise<void>
}

export interface Network {
  /** "none" without a connection. */
  type(): string
  onChange(listener: (type: string) => void): void
}

interface System {
  info(): SystemInfo
  /** Opens the phone's own dialer, browser or settings on this address. */
  openUrl(url: string): void
  /** Opens the app's page of the phone's settings; false where an app can't do that. */
  openSettings(): boolean
  /** Keeps the phone from going dark until the returned function is called. */
  keepAwake(): () => void
}

export interface SystemInfo {
  screenWidth: number
  windowWidth: number
  windowHeight: number
  statusBarHeight: number
  model: string
  platform: 'android' | 'ios' | 'browser'
}

export interface AppUpdate {
  /** Fetches and installs this build, and restarts the app. */
  install(version: AppVersion): Promise<void>
}

export interface AppVersion {
  version: string
  url: string
}

export interface Clipboard {
  write(text: string): Promise<void>
}

export interface Sharing {
  /** Also resolves when the operator thinks better of it. */
  share(content: ShareContent): Promise<void>
}

export interface ShareContent {
  title: string
  /** A screen of this app, with its options. */
  path?: string
  imageUrl?: string
}

/** The phone's photo album. */
export interface Album {
  /** Keeps the picture at this address. Rejects when the operator doesn't allow it. */
  save(picture: string): Promise<PictureOutcome>
}

/**
 * An app on the home screen of an iPhone can only share a picture. Nobody knows whether it got into the
 * album then, but the operator may also have thought better of it.
 */
export type PictureOutcome = 'saved' | 'shared' | 'dropped'

/** Pictures that the operator takes with the camera or chooses from the album. */
export interface Pictures {
  /**
   * None when the operator thinks better of it; browsers of before 2023 don't tell, and then it never
   * settles: nothing that holds up others may wait for it. One alone, or as many as they like where
   * the phone can't hold them to the most. Without a source it asks for that too.
   */
  choose(most: number, source?: PictureSource): Promise<Picture[]>
  /**
   * The path of a smaller one, to be sent; the original stays. Unless told how small, it is little
   * more than a thumbnail. Rejects when the picture can't be read.
   */
  compress(path: string, limit?: PictureLimit): Promise<string>
  /** The picture at this address, to be drawn. Rejects where its host doesn't hand it out. */
  read(address: string): Promise<Blob>
}

export type PictureSource = 'camera' | 'album'

export interface PictureLimit {
  /** The widest that it may be, in pixels. */
  width: number
  /** From 0 to 1. */
  quality: number
}

export interface Picture {
  path: string
  /** Such as "image/png". */
  type: string
  /** The same each time that this picture is chosen. */
  mark: string
}

/** Spreadsheets and the like, which the phone has viewers for. */
export interface Documents {
  /**
   * Fetches the file, keeps it and shows it, or leaves that to the operator. Resolves with the
   * server's HTTP status: nothing was kept unless that is 200. Rejects when the file couldn't be
   * fetched or kept.
   */
  open(address: string): Promise<number>
}

/** Other makers' programs, which run inside the phone's messaging app. */
interface MiniPrograms {
  /**
   * With launch data it opens over the lower half of this app, and the promise resolves when the
   * operator is back. Rejects, with a reason for the operator, where the phone can't open it.
   */
  open(appId: string, path: string, launchData?: Record<string, unknown>): Promise<void>
}

/** The messaging app in which customers open links: it knows who they are, and takes their money. */
export interface Messenger {
  /** Tells the back end, once, who holds the phone. Rejects, with a reason for them, outside that app. */
  loginCode(): Promise<string>
  /** Rejects when the payment failed or was cancelled. */
  pay(order: PaymentOrder): Promise<void>
}

/** As the back end has prepared and signed it. */
interface PaymentOrder {
  timeStamp: string
  nonceStr: string
  package: string
  signType: string
  paySign: string
}

/** The barcode scanner of a handheld terminal. */
export interface Scanner {
  /**
   * Hands on each code as the scanner reports it, until the returned function is called. One that may
   * report the same scan twice also says when it did, in milliseconds.
   */
  listen(heard: (code: string, time?: number) => void): () => void
}

/** The camera as a reader of barcodes and QR codes. EAN-13 codes always have 13 digits. */
export interface Camera {
  /** Asks the operator unless the answer is known. Rejects where there is no camera to ask for. */
  askPermission(): Promise<boolean>
  /** Fills the screen until it has read a code; resolves with nothing when the operator leaves. */
  scanCode(): Promise<string | undefined>
  /** Shows the camera in this part of the screen and reads on, at most one code a second. */
  open(area: HTMLElement, events: CameraEvents): CameraView
}

export interface CameraEvents {
  heard(code: string): void
  failed(error: unknown): void
}

export interface CameraView {
  /** Rejects where the camera has no light. */
  setTorch(isOn: boolean): Promise<void>
  close(): void
}

/** The microphone, for speech: one channel at 16 kHz, a minute at most. */
export interface Recorder {
  /** Asks the operator for the microphone unless the answer is known, and records. */
  record(): Recording
}

/** Each has an outcome of its own, however late it comes. */
export interface Recording {
  /**
   * The file's path, once the recording has ended: stopped, by the time limit, or because the
   * phone rang. Nothing when it was cancelled, or stopped before it had begun; then it never
   * begins. Rejects when the operator refuses the microphone, or the phone can't record.
   */
  file: Promise<string | undefined>
  stop(): void
  cancel(): void
}

/**
 * Receipt printers, by Bluetooth. Every call ends, if need be by a time limit of the phone's, and
 * rejects with a reason for the operator. Two reasons are questions too.
 */
export interface TicketPrinter {
  /** Those that the phone knows. */
  paired(): Promise<BluetoothPrinter[]>
  /** Tells again and again what has been found so far, until the search ends or is stopped. */
  search(found: (printers: BluetoothPrinter[]) => void, stop: AbortSignal): Promise<void>
  connect(printer: BluetoothPrinter): Promise<void>
  isConnected(printer: BluetoothPrinter): Promise<boolean>
  disconnect(): Promise<void>
  /** Encodes a whole ticket, and hands it to the printer that is connected. */
  print(text: string): Promise<void>
  /** Asks the operator to switch Bluetooth on. */
  turnOn(): Promise<void>
}

export const BLUETOOTH_OFF = '蓝牙未打开'
export const NOT_CONNECTED = '尚未连接设备'
/** Ends each reason that is a permission which the operator has refused. */
export const ALLOW_IN_SETTINGS = '请在手机的应用设置中允许'

export interface BluetoothPrinter {
  btAddress: string
  btName: string
}

/**
 * Devices that take bytes by Bluetooth Low Energy, as label printers do. One is connected at a time.
 * Every call ends, if need be by a time limit of the phone's, and rejects with a reason for the
 * operator.
 */
export interface LowEnergy {
  /** Tells of each device that has a name, perhaps more than once, until the search is stopped. */
  search(found: (device: LowEnergyDevice) => void, stop: AbortSignal): Promise<void>
  /** Lets go of the device before, and resolves with what this one offers. */
  connect(deviceId: string): Promise<LowEnergyService[]>
  /** Resolves once the device that is connected has taken the bytes, which are 20 at most. */
  write(service: string, characteristic: string, bytes: Uint8Array): Promise<void>
  close(): Promise<void>
}

export interface LowEnergyDevice {
  deviceId: string
  name: string
}

export interface LowEnergyService {
  uuid: string
  characteristics: { uuid: string; reads: boolean; writes: boolean }[]
}
