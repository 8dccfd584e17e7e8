/*
 * Runs the goods search of a cart against queued replies, and checks both what it asks the source
 * for and what it then shows or resolves with. Each test gets its own search from setUp, whose
 * replies are used up one per request, in the order given. The session is reset before each test,
 * while the mocks of dialog and pick are shared, and that dialog agrees to whatever it asks.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { DocumentLine } from '@/bll/product'
import type { SheetSearch } from '../family'
import { pick } from '@/common/pick'
import { TenantType } from '@/common/enums'
import { resetSession, session } from '@/common/session'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { usePlatform } from '@/platform/platform'
import { useGoodsSearch } from './useGoodsSearch'

type Ask = SheetSearch['find']

const goods = (ItemId: number): DocumentLine => ({
  ItemId,
  ItemCode: `690${ItemId}`,
  ItemName: `商品${ItemId}`,
  Qty: 0,
  Price: 2,
})
const from = (first: number, count: number) =>
  Array.from({ length: count }, (_, index) => goods(first + index))
const found = (rows: DocumentLine[]) => ({ Code: 0, Data: null, rows })

vi.mock('@/common/pick', () => ({ pick: vi.fn() }))

const modal = vi.fn(async () => true)
usePlatform({ dialogs: { ...browserPlatform.dialogs, modal } })
beforeEach(resetSession)

function setUp(...answers: Awaited<ReturnType<Ask>>[]) {
  const ask = vi.fn<Ask>(async () => answers.shift())
  const source: SheetSearch = { find: ask, filesGoods: true }
  const search = useGoodsSearch(source, { BranchId: 1, Memo: '' })
  const shown = () => search.rows.value.map(({ ItemId }) => ItemId)
  return { source, ask, search, shown }
}

test('further pages add what is not shown yet', async () => {
  const refusal = { Code: 1, Message: '', Data: null, rows: [] }
  // Goods 20 ends the first page and begins the next, but is shown once: 39 rows, not 40.
  const { ask, search, shown } = setUp(found(from(1, 20)), refusal, found(from(20, 20)))
  // Before any search the rows are a given empty list, which has no further page.
  await search.loadMore()
  expect(ask).not.toHaveBeenCalled()

  search.text.value = '商品'
  await search.find()
  // Typed but not searched, so the later pages still ask for the text of the last search.
  search.text.value = '还没有搜索'
  await search.loadMore()
  expect(shown()).toHaveLength(20)
  // The refused page added no rows, so the same PageIndex 1 is asked for again.
  await search.retry()
  expect(shown()).toHaveLength(39)
  expect(ask.mock.calls.map(([{ Query, PageIndex }]) => [Query, PageIndex])).toEqual([
    ['商品', 0],
    ['商品', 1],
    ['商品', 1],
  ])
})

test('a scan looks among all goods', async () => {
  const { ask, search, shown } = setUp(found([{ ...goods(7), PackageFactor: 12 }]))
  search.filter.value = { CategoryIds: [1], BrandIds: [2] }
  expect(await search.lookUp('6907')).toMatchObject({ ItemId: 7, PackageFactor: 12 })
  expect(ask.mock.lastCall).toMatchObject([
    { Query: '6907', isPrecise: true, CategoryIds: [], BrandIds: [] },
    {},
  ])
  expect([shown(), search.text.value]).toEqual([[7], ''])
})

test('text narrows a filter, or where all goods are searched, ends it', async () => {
  const { source, ask, search } = setUp(found([]), found([]), found([]))
  await search.narrow({ CategoryIds: [1], BrandIds: [] })
  await search.lookUp('可乐', true)
  // Read at each lookup, so the search that kept its filter a moment ago now drops it before
  // asking.
  source.searchesAll = true
  await search.lookUp('可乐', true)
  expect(ask.mock.calls.map(([{ CategoryIds }]) => CategoryIds)).toEqual([[1], [1], []])
})

test('what was scanned is found whatever the list turns to meanwhile', async () => {
  const { ask, search, shown } = setUp()
  let answer: (value: ReturnType<typeof found>) => void = () => undefined
  ask.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)))
  const scanned = search.lookUp('6905')
  // Answers the narrowing, which overtakes the scan that is still waiting.
  ask.mockResolvedValueOnce(found([goods(1), goods(2)]))
  await search.narrow({ CategoryIds: [1], BrandIds: [] })
  // The late reply still resolves the scan, but may not replace the rows of the newer request.
  answer(found([goods(5)]))
  expect(await scanned).toMatchObject({ ItemId: 5 })
  expect(shown()).toEqual([1, 2])
})

test('a goods that is not on file can be filed on the way', async () => {
  modal.mockClear()
  const filed = { ItemId: 9, ItemCode: '6909', ItemName: '手工麻花', SalePrice: 9, PurcPrice: 6 }
  vi.mocked(pick<'newGoods'>).mockResolvedValue(filed)
  // Three typed searches find nothing, and the fourth reply belongs to the lookup that follows the
  // filing.
  const { ask, search } = setUp(found([]), found([]), found([]), found([goods(9)]))
  await search.lookUp('手工麻花', true)
  expect(modal).not.toHaveBeenCalled()

  session.goodAddUse = true
  // Its stores get their goods from the head office.
  session.tenantType = TenantType.quaden
  await search.lookUp('手工麻花', true)
  expect(modal).not.toHaveBeenCalled()

  session.branchType = 'Z'
  expect(await search.lookUp('手工麻花', true)).toMatchObject({ ItemId: 9 })
  expect(pick).toHaveBeenCalledWith('newGoods', { search: '手工麻花' })
  // The filed goods is looked up by its code like a scan, so the document gets it as the source
  // tells it, not as pick returned it.
  expect(ask).toHaveBeenLastCalledWith(
    expect.objectContaining({ Query: '6909', isPrecise: true }),
    expect.anything(),
  )
})
