import { isRt } from '@/common/edition'
import type { CloudPrint } from '@/common/enums'
import { CacheType, PrintPaper } from '@/common/enums'
import { getCacheSycn, setCacheSycn } from '@/common/newCache'
import { session, type PrinterChoice } from '@/common/session'
import { platform, type BluetoothPrinter } from '@/common/wxp'
import { encodeGb18030 } from '@/platform/gb18030'

/**
 * How many columns of a ticket a text takes. Punctuation as wide as a character counts for one,
 * though printers give it two.
 */
function widthOf(text: string): number {
  return text.length + (text.match(/[\u4E00-\u9FA5]/g)?.length ?? 0)
}

const blanks = (count: number) => ' '.repeat(Math.max(0, count))

export const AlignCenter = (text: string, width: number) =>
  blanks(Math.floor((width - widthOf(text)) / 2)) + text

/** Blanks as wide as the text. */
export const ComputeSpaceByStr = (text: string) => blanks(widthOf(text))

/** The blanks that fill the value up to this width. */
export const ExceptionSpaceByStr = (value: string | number, width: number) =>
  blanks(width - widthOf(String(value)))

/** What printers give a sign, which would break a line once more where it is wider than was reckoned. */
const printedWidth = (sign: string) => Math.max(widthOf(sign), encodeGb18030(sign).length)

/** The text in lines of at most so many columns. */
export function getMultLineStr(text: string | null | undefined, width: number): string {
  if (!text || width <= 0) return ''
  let column = 0
  return [...text]
    .map((sign) => {
      const own = printedWidth(sign)
      const isBroken = column > 0 && column + own > width
      column = isBroken ? own : column + own
      return isBroken ? `\r\n${sign}` : sign
    })
    .join('')
}

const kept = <T>(id: string) => getCacheSycn<T>(id, CacheType.system)
const keep = (id: string, value: unknown) => setCacheSycn({ id, value, type: CacheType.system })

/** All tenants on the phone print on the same paper. */
export function getPaperConfig() {
  const width = Number(session.paperSize || kept('printSize'))
  return width === PrintPaper.size80.width ? PrintPaper.size80 : PrintPaper.size58
}

export function setPaperSize(width: number) {
  session.paperSize = width
  keep('printSize', width)
}

/** Whether tickets end with the tenant's own lines. */
export const getPrintSystemSetting = () =>
  Boolean(session.getPrintSystemSetting || kept('getPrintSystemSetting'))

export function setPrintSystemSetting(isOn: boolean) {
  session.getPrintSystemSetting = isOn
  keep('getPrintSystemSetting', isOn)
}

/** Whether wholesale tickets say what the customer owes. */
export const getIsShowSumNoPayAmount = () => kept<boolean>('getIsShowSumNoPayAmount') ?? !isRt()

export const setIsShowSumNoPayAmount = (isOn: boolean) => keep('getIsShowSumNoPayAmount', isOn)

const printTypeKey = () => `${session.tenantId}_printType`

/** One of `PrintPaper.printType`. */
export const getPrintType = () =>
  Number(platform.storage.get(printTypeKey()) ?? PrintPaper.printType.NotType)

export const setPrintType = (type: number) => platform.storage.set(printTypeKey(), String(type))

type MakerCode = (typeof CloudPrint)[keyof typeof CloudPrint]['Code']

/** The maker's printers that the operator has chosen. */
export const getCloudPrintDevice = (code: MakerCode = 'cloudPrintDevice'): PrinterChoice[] =>
  session[code] ?? kept(`${session.tenantId}_${code}`) ?? []

export function setCloudPrintDevice(
  printers: PrinterChoice[],
  code: MakerCode = 'cloudPrintDevice',
) {
  session[code] = printers
  keep(`${session.tenantId}_${code}`, printers)
}

/** The Bluetooth printer that was connected last, until the operator disconnects it. */
export const getBlueToothDevice = () => kept<BluetoothPrinter | null>('blueToothDevice')

export const setBlueToothDevice = (printer: BluetoothPrinter | null) =>
  keep('blueToothDevice', printer)
