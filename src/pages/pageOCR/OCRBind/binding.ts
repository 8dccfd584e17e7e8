import type { Choice } from '@/common/pickers'
import { usualUnits } from '@/bll/recognition/sentences'
import type { Columns, FieldKey, OCRWordBlock } from '../ocr'

/** A column of the table, and what its heading says that it is counted in, or priced for one of. */
interface Column {
  at: number
  unit?: string
}

/** Where each field stands. A further page has its columns where the first one had them. */
export type Places = [FieldKey, Column[]][]

/** A heading of the table, with the columns that belong to it. */
interface Heading extends Choice {
  columns: Column[]
}

export interface Field {
  key: FieldKey
  /** As the operator knows it. */
  name: string
  /** What papers call it besides; the last one that is there counts. */
  others?: string[]
  isOptional?: boolean
}

const namesIn = (text: string) => text.split(' ')

const code: Field = {
  key: 'Code',
  name: '货号',
  others: namesIn(
    '编码 产品编码 产品编号 货品编码 货品编号 商品代码 商品编码 商品编号 商品货号 条形码 商品条形码 条码 商品条码 国际条码',
  ),
}
const name: Field = {
  key: 'Name',
  name: '品名',
  others: namesIn('货名 货品名称 货物名称 产品名称 品名规格 品名及规格 商品 商品名称 名称'),
}
const countedIn: Field = {
  key: 'UnitName',
  name: '单位',
  others: namesIn('包装单位 销售单位 商品单位 计量单位'),
  isOptional: true,
}

export const receiptFields: Field[] = [
  code,
  name,
  {
    key: 'Qty',
    name: '数量',
    others: namesIn('订货数量 销售数量 出库数量 送货数量 发货数量 实发数量 实收数量 商品数量'),
  },
  {
    key: 'Price',
    name: '价格',
    others: namesIn('批发价 供货价 结算价 进货价 含税单价 进价 单价 折后价 折后单价'),
    isOptional: true,
  },
  // "10" may be boxes, and the amount tells whether it was misread.
  countedIn,
  {
    key: 'Amount',
    name: '金额',
    others: namesIn('小计 合计 总价 总额 总金额 合计金额 折后金额 含税金额 价税合计'),
    isOptional: true,
  },
]

export const fileFields: Field[] = [
  code,
  name,
  {
    key: 'Specification',
    name: '规格',
    others: namesIn('商品规格 规格型号'),
    isOptional: true,
  },
  countedIn,
  {
    key: 'SalePrice',
    name: '售价',
    others: namesIn('销售价 建议零售价 档案零售价 零售价 特价'),
    isOptional: true,
  },
  {
    key: 'PurcPrice',
    name: '进价',
    others: namesIn('采购价 档案进价 单价 进货价'),
    isOptional: true,
  },
]

const isUnit = (text: string) => usualUnits.includes(text.toLowerCase())
const isHeading = ({ rowFlag }: OCRWordBlock) => rowFlag === '0_0'

const plain = (words: string) => words.normalize('NFKC').replaceAll(/[\s:*¥]/g, '')
/** "箱数" is a number of boxes. */
const countedBy = (heading: string) => {
  const unit = /^(.+)数$/.exec(plain(heading))?.[1]
  return unit && isUnit(unit) ? unit : undefined
}

/** Papers write "单 位", "金额(元)", "数量【箱】" and "单价/箱". */
const nameIn = (heading: string) =>
  countedBy(heading) ? '数' : plain(heading).replaceAll(/[([【].*?(?:[)\]】]|$)|\/.*/g, '')

function unitIn(heading: string): string | undefined {
  const [, unit = ''] = /[([【/](?:单位|元)?\/?(.*?)(?:[)\]】]|$)/.exec(plain(heading)) ?? []
  return isUnit(unit) ? unit : countedBy(heading)
}

/** The first row of the first table names the columns of all. */
export function headingsOf([cells = []]: OCRWordBlock[][]): Heading[] {
  const headings = cells
    .filter((cell) => isHeading(cell) && cell.words)
    .map((cell, index) => ({ Id: index + 1, Name: cell.words, columns: columnsUnder(cell, cells) }))
  const isCounted = ({ Name, columns }: Heading) =>
    !Name.includes('价') && columns.some(({ unit }) => unit)
  // "数量(箱)" and "数量(瓶)" are one quantity, told in two columns.
  return headings.map((heading) => {
    const parts = headings.filter((other) => nameIn(other.Name) === nameIn(heading.Name))
    return parts.every(isCounted)
      ? { ...heading, columns: parts.flatMap(({ columns }) => columns) }
      : heading
  })
}

/** A heading may stand above several columns, with a row below that says what each of them counts. */
function columnsUnder({ words, rows, columns }: OCRWordBlock, cells: OCRWordBlock[]): Column[] {
  const below = cells.filter(({ rows: [row] }) => row === (rows.at(-1) ?? 0) + 1)
  const isData = below.some((cell) => /\d/.test(cell.words))
  const partAt = (at: number) =>
    isData ? '' : plain(below.find(({ columns: [column] }) => column === at)?.words ?? '')
  const headed = new Set(
    cells.filter((cell) => isHeading(cell) && cell.words).flatMap((cell) => cell.columns),
  )
  const covered = [...columns]
  // Recognition doesn't always see that a heading is as wide as what is below.
  for (let next = Math.max(...columns) + 1; partAt(next) && !headed.has(next); next++) {
    covered.push(next)
  }
  return covered.map((at) => ({
    at,
    unit: (covered.length > 1 && partAt(at)) || unitIn(words),
  }))
}

export function headingFor({ name: own, others = [] }: Field, headings: Heading[]) {
  const called = (text: string) => headings.find(({ Name }) => nameIn(Name) === text)
  return called(own) ?? others.map(called).findLast(Boolean)
}

const TEXTS = new Set<FieldKey>(['Code', 'Name', 'Specification', 'UnitName'])
const PRICES = new Set<FieldKey>(['Price', 'SalePrice', 'PurcPrice'])

/** The cells below the headings that the fields are bound to, each number with its unit. */
export function columnsOf(tables: OCRWordBlock[][], places: Places): Columns {
  const cells = tables.flat().filter((cell) => cell.rowFlag && cell.words && !isHeading(cell))
  const cellsIn = (key: FieldKey, { at, unit }: Column) => {
    const told = unit && !TEXTS.has(key) ? `${PRICES.has(key) ? '/' : ''}${unit}` : ''
    return cells
      .filter(({ columns: [column] }) => column === at)
      .map((cell) => (/\d\s*$/.test(cell.words) ? { ...cell, words: cell.words + told } : cell))
  }
  return Object.fromEntries(
    places.map(([key, columns]) => [key, columns.flatMap((column) => cellsIn(key, column))]),
  )
}
