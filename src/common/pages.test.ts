import { expect, test } from 'vitest'
import { withPage, type Page, type PageQuery, type Pages } from './pages'

interface Row {
  Id?: number
  Name?: string
}

/** Answers the rows of one page, or how many of them came. */
type Backend = (page: PageQuery) => Row[] | Partial<Page<Row>>

const rows = (count: number): Row[] =>
  Array.from({ length: count }, (_, index) => ({ Id: index + 1 }))
const named = (count: number): Row[] => rows(count).map(({ Id }) => ({ Name: `商品${Id}` }))

/** A back end with these rows, whose pages have no more than `most`. */
const inPages =
  (all: Row[], most = Infinity): Backend =>
  ({ PageIndex, PageSize }) => {
    const size = Math.min(PageSize, most)
    return all.slice(PageIndex * size, (PageIndex + 1) * size)
  }

/** Likewise, but the next page begins where one of the size that was asked for would end. */
const cutShort =
  (all: Row[], most: number): Backend =>
  ({ PageIndex, PageSize }) =>
    all.slice(PageIndex * PageSize, PageIndex * PageSize + Math.min(PageSize, most))

/** Of so many rows on a page, the second is blank or isn't for the screen. */
const withGaps =
  (all: Row[]): Backend =>
  (page) => {
    const told = inPages(all)(page) as Row[]
    return { rows: told.filter((_, index) => index !== 1), rowsTold: told.length }
  }

/** Others add a row before each next page. */
const growing =
  (all: Row[]): Backend =>
  (page) =>
    inPages([...rows(page.PageIndex).map(({ Id = 0 }) => ({ Id: -Id })), ...all])(page)

const sales = [...named(19), { Name: '购物袋' }, { Name: '购物袋' }]

/** What is asked for, and how many rows there are in the end, after how many requests. */
test.each<[name: string, Backend, size: number, count: number, requests: number]>([
  ['nothing', inPages([]), 20, 0, 1],
  ['a short list', inPages(rows(13)), 20, 13, 1],
  ['a list that ends with a short page', inPages(rows(33)), 20, 33, 2],
  ['a list that ends with a full page', inPages(rows(40)), 20, 40, 3],
  ['what may be a page of the back end’s own, and is none', inPages(rows(15)), 20, 15, 2],
  ['pages of the back end’s own', inPages(rows(55), 25), 999_999, 55, 3],
  ['the same, where the asked size tells the place', cutShort(rows(55), 25), 100, 55, 3],
  [
    'larger pages than were asked for',
    ({ PageIndex }) => inPages(rows(70))({ PageIndex, PageSize: 50 }),
    20,
    70,
    2,
  ],
  ['pages with gaps', withGaps(rows(50)), 20, 47, 3],
  [
    'a page of nothing but gaps',
    ({ PageIndex }) => (PageIndex ? rows(3) : { rows: [], rowsTold: 20 }),
    20,
    3,
    2,
  ],
  ['all rows each time', () => rows(30), 20, 30, 2],
  ['all rows each time, without ids', () => named(30), 20, 30, 2],
  [
    'the last page for ever',
    ({ PageIndex }) => inPages(rows(40))({ PageIndex: Math.min(PageIndex, 1), PageSize: 20 }),
    20,
    40,
    3,
  ],
  [
    'the first page after the last',
    ({ PageIndex }) => inPages(named(40))({ PageIndex: PageIndex % 2, PageSize: 20 }),
    20,
    40,
    3,
  ],
  ['rows that others push onto the next page', growing(rows(45)), 20, 45, 3],
  ['two sales that look alike', inPages(sales), 20, 21, 2],
  ['what comes in one piece', () => rows(20), Infinity, 20, 1],
  ['what the back end says is all', () => ({ rows: rows(20), isUncut: true }), 100, 20, 1],
])('%s', (_, ask, PageSize, count, requests) => {
  let list: Pages<Row> | undefined
  let next: PageQuery | undefined = { PageIndex: 0, PageSize }
  let asked = 0
  while (next && asked < 9) {
    const told = ask(next)
    const page = Array.isArray(told) ? { rows: told } : told
    list = withPage(list, { Code: 0, Data: null, rows: [], ...page }, next)
    next = list.next
    asked++
  }
  expect([list?.rows.length, asked]).toEqual([count, requests])
})
