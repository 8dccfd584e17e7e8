import type { ResponseEnvelope } from './records'

export interface PageQuery {
  /** Counted from 0, whichever back end answers. */
  PageIndex: number
  /** Infinite for what comes in one piece. */
  PageSize: number
}

export interface Rows<Row> {
  rows: Row[]
  /** So many came, before blank ones and others were left out. */
  rowsTold?: number
  /** The back end hasn't kept to a page of its own: where fewer came than were asked for, none follow. */
  isUncut?: true
}

export type Page<Row> = ResponseEnvelope & Rows<Row>

/** Tells rows apart. Nothing stands for a row that can't be told from others. */
export type KeyOf<Row> = (row: Row) => unknown

/** A list that comes in pages, as far as it has come. */
export interface Pages<Row> {
  rows: Row[]
  /** What was on each page. */
  contents: Set<unknown>[]
  /** The page that the rows end with. */
  last: PageQuery
  /** The page that comes next. After the end of the list there is none. */
  next?: PageQuery
}

export const idOf = (row: object) => ('Id' in row && row.Id) || undefined

/** The row's key, or what it says where it has none. */
export function markOf<Row>(row: Row, keyOf: KeyOf<Row>): unknown {
  const key = keyOf(row)
  return isKey(key) ? key : JSON.stringify(row)
}

const isKey = (key: unknown) => key !== undefined && key !== null && key !== ''

/** So many rows may be a page of the back end's own, which is smaller than what was asked for. */
const mayBeCut = (count: number) => count >= 10 && count % 5 === 0

/**
 * Adds a page to those before. The first one begins the list anew, and all others are as large: by
 * asking for that size, the next page begins where this one has ended, whoever sets the size.
 *
 * The list ends with a page that is short or empty. Some back ends bring all rows each time, or the
 * last page for ever: so it ends, too, before a page that has come already.
 */
export function withPage<Row extends object>(
  before: Pages<Row> | undefined,
  { rows, rowsTold = rows.length, isUncut }: Page<Row>,
  asked: PageQuery,
  keyOf: KeyOf<Row> = idOf,
): Pages<Row> {
  const isFirst = !before || asked.PageIndex === 0
  const content = new Set(rows.map((row) => markOf(row, keyOf)))
  const hasCome = (page: Set<unknown>) => [...page].every((row) => content.has(row))
  if (!isFirst && (rowsTold === 0 || before.contents.some(hasCome)))
    return { ...before, next: undefined }

  const { PageIndex, PageSize } = asked
  const isCut = isFirst && !isUncut && mayBeCut(rowsTold)
  const isLast = PageSize === Infinity || (rowsTold < PageSize && !isCut)
  const contents = isFirst ? [] : before.contents
  return {
    rows: isFirst ? rows : [...before.rows, ...unknownOf(rows, before.rows, keyOf)],
    contents: rows.length > 0 ? [...contents, content] : contents,
    last: asked,
    next: isLast
      ? undefined
      : { PageIndex: PageIndex + 1, PageSize: isFirst ? rowsTold : PageSize },
  }
}

/**
 * What others add between two pages pushes rows onto the next one a second time. Rows without a key
 * all stay: two sales may look alike.
 */
function unknownOf<Row>(rows: Row[], before: Row[], keyOf: KeyOf<Row>) {
  const known = new Set(before.map(keyOf).filter(isKey))
  return rows.filter((row) => !known.has(keyOf(row)))
}
