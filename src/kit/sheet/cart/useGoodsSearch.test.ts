import { beforeEach, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { Cart, List, type DocumentLine } from '@/bll/product'
import type { SheetSearch } from '../family'
import { pick } from '@/common/pick'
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
  const cart = reactive(new Cart())
  const ask = vi.fn<Ask>(async () => answers.shift())
  const take = vi.fn()
  const source: SheetSearch = { find: ask, filesGoods: true }
  const search = useGoodsSearch(
    { cart, list: reactive(new List()) },
    source,
    { BranchId: 1, Memo: '' },
    take,
  )
  const shown = () =>
    search.list.searchGoods.map(({ ItemId, Qty }) => (Qty ? [ItemId, Qty] : ItemId))
  return { cart, source, ask, take, search, shown }
}

test('further pages add what is not shown yet, with the quantities of the cart', async () => {
  const refusal = { Code: 1, Message: '', Data: null, rows: [] }
  const { cart, ask, search, shown } = setUp(found(from(1, 20)), refusal, found(from(20, 20)))
  cart.updateCartItem({ ...goods(21), Qty: 3 })
  await search.loadMore()
  expect(ask).not.toHaveBeenCalled()

  search.text.value = '商品'
  await search.find()
  search.text.value = '还没有搜索'
  await search.loadMore()
  expect(shown()).toHaveLength(20)
  await search.retry()
  expect(shown()).toHaveLength(39)
  expect(shown()[20]).toEqual([21, 3])
  expect(ask.mock.calls.map(([{ Query, PageIndex }]) => [Query, PageIndex])).toEqual([
    ['商品', 0],
    ['商品', 1],
    ['商品', 1],
  ])
})

test('a scan looks among all goods, but not for a code that the cart knows', async () => {
  const { cart, ask, take, search, shown } = setUp(found([{ ...goods(7), PackageFactor: 12 }]))
  cart.updateCartItem({ ...goods(5), Qty: 2, PackageFactor: 6 })
  search.filter.value = { CategoryIds: [1], BrandIds: [2] }
  await search.scan('6905')
  await search.scan('6907')
  expect(take.mock.calls).toMatchObject([
    [{ ItemId: 5, Qty: 2 }, 1, true],
    [{ ItemId: 7 }, 12, false],
  ])
  const searches = ask.mock.calls.map(([query]) => query)
  expect(searches).toMatchObject([
    { Query: '6907', isPrecise: true, CategoryIds: [], BrandIds: [] },
  ])
  expect([shown(), search.text.value]).toEqual([[7], ''])
})

test('text narrows a filter, or where all goods are searched, ends it', async () => {
  const { source, ask, search } = setUp(found([]), found([]), found([]))
  await search.narrow({ CategoryIds: [1], BrandIds: [] })
  await search.findTyped()
  source.searchesAll = true
  await search.findTyped()
  expect(ask.mock.calls.map(([{ CategoryIds }]) => CategoryIds)).toEqual([[1], [1], []])
})

test('an answer that comes too late changes nothing', async () => {
  const { cart, ask, take, search, shown } = setUp()
  cart.updateCartItem({ ...goods(5), Qty: 2 })
  let answer: (value: ReturnType<typeof found>) => void = () => undefined
  ask.mockImplementation(() => new Promise((resolve) => (answer = resolve)))
  const slow = search.find()
  await search.scan('6905')
  answer(found([goods(1)]))
  await slow
  expect(shown()).toEqual([[5, 2]])
  expect(take).toHaveBeenCalledOnce()
})

test('a goods that is not on file can be filed on the way', async () => {
  modal.mockClear()
  const filed = { ItemId: 9, ItemCode: '6909', ItemName: '手工麻花', SalePrice: 9, PurcPrice: 6 }
  vi.mocked(pick<'newGoods'>).mockResolvedValue(filed)
  const { ask, take, search } = setUp(found([]), found([]), found([goods(9)]))
  search.text.value = '手工麻花'
  await search.find()
  expect(modal).not.toHaveBeenCalled()

  session.goodAddUse = true
  await search.find()
  expect(pick).toHaveBeenCalledWith('newGoods', { search: '手工麻花' })
  expect(ask).toHaveBeenLastCalledWith(
    expect.objectContaining({ Query: '6909', isPrecise: true }),
    expect.anything(),
  )
  expect(take).toHaveBeenCalledOnce()
})
