import type { Choice } from '@/common/pickers'
import type { Columns, FieldKey, OCRWordBlock } from '../ocr'

/** A heading of the table, by its place. */
interface Heading extends Choice {
  column: number
}

export interface Field {
  key: FieldKey
  /** As the operator knows it. */
  name: string
  /** What papers call it besides; the last one that is there counts. */
  others?: string[]
}

const code: Field = { key: 'Code', name: '货号', others: ['条码', '商品条码', '国际条码'] }
const name: Field = { key: 'Name', name: '品名', others: ['商品', '商品名称', '名称'] }

export const receiptFields: Field[] = [
  code,
  name,
  { key: 'Qty', name: '数量', others: ['商品数量'] },
  { key: 'Price', name: '价格', others: ['进价', '单价'] },
]

export const fileFields: Field[] = [
  code,
  name,
  { key: 'Specification', name: '规格' },
  { key: 'UnitName', name: '单位' },
  { key: 'SalePrice', name: '售价', others: ['档案零售价', '零售价', '特价'] },
  { key: 'PurcPrice', name: '进价', others: ['档案进价', '单价', '进货价'] },
]

const isHeading = ({ rowFlag }: OCRWordBlock) => rowFlag === '0_0'

/** The first row of the first table names the columns of all. */
export const headingsOf = (tables: OCRWordBlock[][]): Heading[] =>
  tables
    .flat()
    .filter((cell) => isHeading(cell) && cell.words)
    .map(({ words, columns: [column = -1] }, index) => ({ Id: index + 1, Name: words, column }))

export function headingFor({ name: own, others = [] }: Field, headings: Heading[]) {
  const called = (text: string) => headings.find(({ Name }) => Name === text)
  return called(own) ?? others.map(called).findLast(Boolean)
}

/** The cells below the headings that the fields are bound to. */
export function columnsOf(
  tables: OCRWordBlock[][],
  places: [FieldKey, column: number | undefined][],
): Columns {
  const cells = tables.flat().filter((cell) => cell.rowFlag && cell.words && !isHeading(cell))
  return Object.fromEntries(
    places
      .filter(([, place]) => place !== undefined)
      .map(([key, place]) => [key, cells.filter(({ columns: [column] }) => column === place)]),
  )
}
