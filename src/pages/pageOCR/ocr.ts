import { GetDecimalPrecision } from '@/bll/product'
import {
  isFilled,
  priceReader,
  readNumber,
  readPrice,
  type Counted,
} from '@/bll/recognition/figures'
import { goodsNamed, unitPriced } from '@/bll/recognition/products'
import { inChinese, readReply } from '@/bll/recognition/reading'
import { toNothing } from '@/common/failures'
import { formatFloatOfNum } from '@/common/numberFormat'
import { pick } from '@/common/pick'
import { succeeded } from '@/common/succeeded'
import { platform, showActionSheet, showLoading, showMessage, topScreen } from '@/common/wxp'
import type { RecognisedRow } from '@/kit/recognition/useRecognisedRows'
import type { PictureSource } from '@/platform/services'
import { judgeIsNewItem, OCRGetPhotoContent } from '@/services/ocr'

/** A cell of a recognised table, with the rows and columns that it covers. */
export interface OCRWordBlock {
  words: string
  rows: number[]
  columns: number[]
  /** The same for all cells of a row, and for no others in the picture. */
  rowFlag: string | null
}

/** What can be read from a table. */
export type FieldKey =
  | 'Code'
  | 'Name'
  | 'Qty'
  | 'Price'
  | 'Amount'
  | 'Specification'
  | 'UnitName'
  | 'SalePrice'
  | 'PurcPrice'

/** Where each field stands: the cells of its columns. */
export type Columns = Partial<Record<FieldKey, OCRWordBlock[]>>

interface Recognised {
  words_region_list?: { type: string; words_block_list: RecognisedCell[] }[]
}

/** An empty cell may come without its text. */
type RecognisedCell = Pick<OCRWordBlock, 'rows' | 'columns'> & { words?: string }

/** One picture, from this source; nothing when the operator thinks better of it. */
export async function OCRchooseImg(source: PictureSource = 'album'): Promise<string | undefined> {
  const [picture] = await platform.pictures.choose(1, source).catch(() => [])
  return picture?.path
}

/**
 * A picture of the operator's, cut to its table. Browsers of before 2023 never tell that none was
 * chosen: no submission may wait for this. What comes once the operator has gone on is left.
 */
export async function takeTable(): Promise<string | undefined> {
  const screen = topScreen()
  const choice = await showActionSheet(['相册选图', '相机拍图'], '选择图片')
  const source = (['album', 'camera'] as const)[choice]
  const path = source && (await OCRchooseImg(source))
  return path && topScreen() === screen ? pick('croppedPicture', { path }) : undefined
}

/** What is recognised in the picture. Where there is nothing, the operator has been told why. */
export async function getOCRUploadImageData(path: string): Promise<Recognised | undefined> {
  const failed = '图片识别失败，请重试'
  const release = showLoading('解析中...')
  const upload = await OCRGetPhotoContent(path)
    .catch(() => ({ statusCode: 0, data: '' }))
    .finally(release)
  if (!upload) return undefined
  if (upload.statusCode !== 200) {
    await showMessage(failed, upload.statusCode ? String(upload.statusCode) : '')
    return undefined
  }
  const reply = readReply(upload.data)
  if (reply.Code === 0) return (reply.Data ?? {}) as Recognised
  await showMessage(inChinese(reply.Message) || failed)
  return undefined
}

/** The tables in a picture; nothing, and a word to the operator, where there are none. */
export function getOCRResultTables(recognised: Recognised): OCRWordBlock[][] | undefined {
  const tables = (recognised.words_region_list ?? []).filter(({ type }) => type === 'table')
  if (tables.length === 0) {
    void showMessage('未识别到表格，请上传正确的单据表格格式图片')
    return undefined
  }
  return tables.map(({ words_block_list: cells }, table) =>
    cells.map((cell) => ({
      ...cell,
      words: cell.words ?? '',
      rowFlag: cell.rows.length > 0 ? `${cell.rows[0]}_${table}` : null,
    })),
  )
}

/** The tables of a picture that the operator takes now. */
export async function readTables(path: string) {
  const recognised = await getOCRUploadImageData(path)
  return recognised && getOCRResultTables(recognised)
}

/** The number in a cell, with the tenant's decimals; nothing where it can't be read. */
export function getFormatNumber(value: unknown, kind: 'Qty' | 'Price'): number | undefined {
  const number = (kind === 'Price' ? readPrice(value) : readNumber(value)).value
  return number === undefined
    ? undefined
    : formatFloatOfNum(number, GetDecimalPrecision(`${kind}Format`))
}

const withoutBlanks = (text: string) => text.replaceAll(/\s/g, '')

/** Cells that hold a code, one in each row. Recognition tears some codes apart by blanks. */
const codeCells = ({ Code = [] }: Columns) =>
  Code.filter(({ words }) => /^[\w-]+$/.test(withoutBlanks(words))).filter(
    ({ rowFlag }, index, coded) => coded.findIndex((cell) => cell.rowFlag === rowFlag) === index,
  )

const flagsOf = (cells: OCRWordBlock[]) => new Set(cells.map(({ rowFlag }) => rowFlag))

/** Rows that hold numbers, as headings don't, but no code. Totals are no goods. */
export function rowsWithoutCode(
  { Amount: _totals, ...columns }: Columns,
  tables: OCRWordBlock[][],
): number {
  const isTotal = ({ words }: OCRWordBlock) =>
    /^(?:本[页单])?(?:合计|小计|总计|共计)/.test(withoutBlanks(words))
  const known = flagsOf([...codeCells(columns), ...tables.flat().filter(isTotal)])
  const numbers = Object.values(columns)
    .flat()
    .filter(({ words }) => /\d/.test(words))
  return [...flagsOf(numbers)].filter((flag) => !known.has(flag)).length
}

const PRICES = ['Price', 'SalePrice', 'PurcPrice'] as const

/** The rows of a table that have a code, as lines. */
export function readRows(columns: Columns): RecognisedRow[] {
  const codes = codeCells(columns)
  const cellsOf = ({ rowFlag }: OCRWordBlock, field: FieldKey) =>
    columns[field]?.filter((cell) => cell.rowFlag === rowFlag) ?? []
  const text = (code: OCRWordBlock, field: FieldKey) => cellsOf(code, field)[0]?.words
  /** Boxes and bottles may have a column each. What a number in both comes to has to be asked. */
  const number = (code: OCRWordBlock, field: FieldKey) => {
    const cells = cellsOf(code, field)
    const told = cells.filter(({ words }) => isFilled(words) && readNumber(words).value !== 0)
    return told.length > 1 ? undefined : (told[0] ?? cells[0])?.words
  }
  const numbers = (field: FieldKey) => codes.map((code) => number(code, field))
  const pricesIn = (field: FieldKey, amounts?: unknown[]) => {
    const read = priceReader(numbers(field), amounts)
    return (code: OCRWordBlock, line: Counted) => read(number(code, field), line)
  }
  const priceOf = pricesIn('Price', numbers('Amount'))
  const salePriceOf = pricesIn('SalePrice')
  const costOf = pricesIn('PurcPrice')
  return codes.map((code) => {
    const counted = number(code, 'Qty')
    const Qty = getFormatNumber(counted, 'Qty')
    const Amount = getFormatNumber(number(code, 'Amount'), 'Price')
    const UnitName =
      readNumber(counted).unit ||
      text(code, 'UnitName') ||
      unitPriced(
        PRICES.map((field) => number(code, field)),
        { qty: Qty, amount: Amount },
      )
    const price = priceOf(code, { qty: Qty, unit: UnitName, amount: Amount })
    const sale = salePriceOf(code, { unit: UnitName })
    const cost = costOf(code, { unit: UnitName })
    return {
      ItemId: 0,
      ItemCode: withoutBlanks(code.words),
      ItemName: text(code, 'Name') ?? '',
      Qty,
      Price: getFormatNumber(price.price, 'Price'),
      Amount,
      Specification: text(code, 'Specification'),
      UnitName,
      SalePrice: getFormatNumber(sale.price, 'Price'),
      PurcPrice: getFormatNumber(cost.price, 'Price'),
      Doubts: {
        // Where neither is bound, the operator has been asked.
        Price: (columns.Price ?? columns.Amount) && price.doubt,
        SalePrice: sale.doubt,
        PurcPrice: cost.doubt,
      },
    }
  })
}

/** The same, each with the goods that its code has on file. Nothing when that can't be found out. */
export async function getItemListByOCRTables(
  columns: Columns,
): Promise<RecognisedRow[] | undefined> {
  const rows = readRows(columns)
  const reply = await judgeIsNewItem({ Codes: rows.map(({ ItemCode }) => ItemCode) }).catch(
    toNothing,
  )
  if (!succeeded(reply)) return undefined
  return rows.map((row) => {
    const goods = goodsNamed({ code: row.ItemCode }, reply.Data)
    if (!goods) return row
    const { ItemName: ReadName } = row
    return {
      ...row,
      ItemId: goods.Id,
      ItemCode: goods.Code,
      ItemName: goods.Name || ReadName,
      ReadName,
    }
  })
}
