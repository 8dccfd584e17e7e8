/*
 * Mounts the cart screen once with an empty document and once with a stored one, and drives it by
 * scans, keys and taps against a mocked goods lookup. Checks mostly read the totals "共…项…件商品",
 * that is lines and pieces, and the field of the quantity dialog. `session.scanAdd` decides what a
 * scan does: true adds one piece straight away, false opens a dialog for the quantity. The tests
 * share `find`, `save`, `family` and `session`; before each one `find` is reset and the empty cart
 * relaunched. Many hold a lookup back, so that further input arrives while it is pending.
 */
import { h, nextTick } from 'vue'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import type { DocumentLine } from '@/bll/product'
import { session } from '@/common/session'
import { pause, relaunch } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { connectScanner, enter, runScreens, shown, shows } from '@/kit/testing'
import type { GoodsReply } from '@/services/sheetCalls'
import type { CartFamily } from '../family'
import LineMemoInput from './inputs/LineMemoInput.vue'
import PackedQuantity from './inputs/PackedQuantity.vue'
import PurchasePrice from '@/kit/purchase/PurchasePrice.vue'
import { cartLine } from './line'
import SearchCart from './SearchCart.vue'

/**
 * The code follows from the number, so goods 1 are scanned as 6901. At a price of 2, one piece
 * shows as 2.00 in the bar.
 */
const goods = (ItemId: number, more: Partial<DocumentLine> = {}): DocumentLine => ({
  ItemId,
  ItemCode: `690${ItemId}`,
  ItemName: `商品${ItemId}`,
  Qty: 0,
  Price: 2,
  ...more,
})
const stock = [goods(1), goods(2), goods(3)]
const reply = (rows: DocumentLine[]): GoodsReply => ({ Code: 0, Message: '', Data: null, rows })

const find = vi.fn<NonNullable<CartFamily['lines']['search']>['find']>()
const save = vi.fn<CartFamily['saving']['add']>()
const family: CartFamily = {
  routes: {},
  points: {},
  lines: {
    search: {
      find,
      showsCategories: true,
      refusal: ({ ItemName, IsStock }) => (IsStock === 'N' ? `${ItemName}无库存管理` : undefined),
    },
    inputs: () => [PackedQuantity, PurchasePrice, LineMemoInput],
    prices: () => 'shown',
    facts: ({ Memo }) => [Memo],
    countsLines: true,
  },
  saving: { record: ({ lines }) => lines, add: (record) => save(record) },
}

const SCREEN = 'pages/goods/cart'
const STORED = 'pages/goods/stored'
const stored = { Id: 9, ModifiedCount: 1, BranchId: 1, Memo: '' }
const { modal, told } = runScreens({
  [SCREEN]: () =>
    h(SearchCart, {
      family,
      sheet: { header: { BranchId: 1, Memo: '' }, lines: [], stored: [] },
    }),
  // The header is copied for each mount, so `stored` keeps its `ModifiedCount` of 1. The same
  // lines serve as cart and as stored state: nothing has been changed yet.
  [STORED]() {
    const lines = [cartLine(goods(1, { Id: 71, Qty: 5 }))]
    return h(SearchCart, { family, sheet: { header: { ...stored }, lines, stored: lines } })
  },
})
const read = connectScanner()

beforeAll(() => {
  // Nothing is to fly into the cart.
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
})

// The reset also drops answers that an earlier test queued for one call but never used up. The
// session is set before the relaunch, so the screen starts with these values.
beforeEach(async () => {
  await loggedInBackend()
  session.scanAdd = true
  session.hasInPriceGrant = true
  find.mockReset()
  // Any category brings goods 1 alone; otherwise only an exact code finds something. A name such
  // as 商品2 therefore finds nothing unless a test answers for it.
  find.mockImplementation(async ({ Query, CategoryIds }) =>
    reply(
      CategoryIds.length > 0 ? stock.slice(0, 1) : stock.filter((one) => one.ItemCode === Query),
    ),
  )
  relaunch(SCREEN)
  await shown('食品')
})

const rows = () => textsOf('.goods .name')

// Tapping 食品 lists goods 1 without adding a piece. Then 6903 makes a third line and 6901 raises
// the first to 2, hence 3 lines with 1 + 1 + 2 = 4 pieces.
test('looking counts nothing, and what is scanned after it goes in', async () => {
  for (const code of ['6901', '6902']) read(code)
  await shown('共2项2件商品')
  await tap('食品')
  await vi.waitUntil(() => rows().join() === '商品1')
  await tap('日用品')
  read('6903')
  read('6901')
  await shown('共3项4件商品')
})

// Only the first lookup fails. The later scan of 6901 succeeds, so both goods end up with one
// piece, and exactly one message names the code.
test('a code that could not be looked up is named, and the next scans wait for it', async () => {
  find.mockRejectedValueOnce(new Error('offline'))
  for (const code of ['6901', '6902', '6901']) read(code)
  await shown('共2项2件商品')
  expect(told()).toEqual([expect.stringContaining('6901')])
})

test('what was typed goes in before what is scanned after it, whatever the list turns to', async () => {
  let answer: (found: GoodsReply) => void = () => undefined
  find.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)))
  await enter('[type=search]', '商品2')
  await tap('搜索')
  // `answer` is replaced only when `find` runs. Called any earlier, it would be the empty
  // function, and the search would stay pending.
  await vi.waitUntil(() => find.mock.calls.length === 1)
  read('6903')
  await tap('食品')
  answer(reply([goods(2)]))
  await shown('共2项2件商品')
  await tap('.qv-cart-bar button')
  // The order in the dialog shows that the typed goods went in before the scanned ones, although
  // their lookup was held back.
  await vi.waitUntil(() => textsOf('[role=dialog] .name').join() === '商品2,商品3')
})

test('of several found goods none goes in by itself, and an unknown code hides no category', async () => {
  // The refusal leaves one of the two goods in the list. Even so it isn't added, because the
  // lookup itself found several.
  find.mockResolvedValueOnce(reply([goods(1), goods(2, { IsStock: 'N' })]))
  read('6900')
  await vi.waitUntil(() => rows().join() === '商品1')
  expect(shows('共0项0件商品')).toBe(true)

  read('6999')
  await vi.waitUntil(() => find.mock.lastCall?.[0].Query === '6999')
  await vi.waitUntil(() => rows().length === 0)
  await tap('食品')
  await vi.waitUntil(() => rows().join() === '商品1')
  // The category is asked for without the code that found nothing; with 6999 still in the query,
  // its goods would stay hidden.
  expect(find.mock.lastCall?.[0]).toMatchObject({ Query: '' })
})

/** Where the key's name isn't the character. */
const KEYS: Record<string, KeyboardEventInit> = {
  '⏎': { key: 'Enter' },
  '←': { key: 'Backspace' },
  // As Chinese keyboards tell it.
  '。': { key: 'Process', code: 'Period' },
}

/** At a quick pace on a terminal's own keys, which reach whatever has the focus. */
function press(keys: string) {
  for (const key of keys) {
    // Looked up for every key, since a dialog may open or close in between and move the focus.
    const field = document.activeElement as HTMLInputElement
    const options = { key, ...KEYS[key], bubbles: true, cancelable: true }
    const event = new KeyboardEvent('keydown', options)
    // An event's own `timeStamp` is read-only, hence the redefinition. With 0 on each key, no time
    // passes between them, not even between two calls of `press`.
    Object.defineProperty(event, 'timeStamp', { value: 0 })
    // A key whose default was prevented puts no text into the field, as in a browser. Keys other
    // than digits are only dispatched, so their effect is left to the screen's own handlers.
    if (!field.dispatchEvent(event) || !/\d/.test(key)) continue
    // A dispatched `keydown` doesn't type by itself, so the digit and its `input` event are added
    // by hand.
    field.value += key
    field.dispatchEvent(new Event('input'))
  }
}

/** Nothing is found until the returned function is called. */
function holdAnswers() {
  // Makes scans ask for a quantity. One promise serves all lookups: once it is resolved, later
  // ones are answered without delay, so `holdAnswers()()` holds nothing back.
  session.scanAdd = false
  let answer: () => void = () => undefined
  const isAnswered = new Promise<void>((resolve) => (answer = resolve))
  find.mockImplementation(async ({ Query }) => {
    await isAnswered
    return reply(stock.filter((one) => one.ItemCode === Query))
  })
  return answer
}

const quantityField = () => document.querySelector<HTMLInputElement>('.qv-count input')

// Each row gives what is typed after the scans of 6901, 6902 and so on, the total, and what the
// dialog left open still holds; without a fourth entry no dialog may remain. For example, "2。5⏎"
// and "1,5⏎" make 2.5 + 1.5 = 4 pieces, while the five digits of "10012⏎" are not taken as a
// quantity and stay in the field.
test.each<[string, string[], string, string?]>([
  ['each after its scan', ['12⏎', '3⏎'], '共2项15件商品'],
  ['after all scans', ['', '', '12⏎3⏎5⏎'], '共3项20件商品'],
  ['without Enter before the next scan', ['12', '3⏎'], '共2项15件商品'],
  ['without Enter', ['12'], '共0项0件商品', '12'],
  ['of four digits', ['1200⏎', '34⏎'], '共2项1234件商品'],
  ['as long as a code', ['10012⏎'], '共0项0件商品', '10012'],
  ['with the point of a Chinese keyboard, and a comma', ['2。5⏎', '1,5⏎'], '共2项4件商品'],
  ['that was corrected', ['129←⏎'], '共1项12件商品'],
  ['that is no number', ['1-2⏎'], '共0项0件商品', '1-2'],
])('a quantity waits for its dialog: %s', async (_, quantities, total, open) => {
  const answer = holdAnswers()
  for (const [index, quantity] of quantities.entries()) {
    read(`690${index + 1}`)
    await nextTick()
    press(quantity)
  }
  answer()
  await shown(total)
  // Polled, because a total of 0 already shows before any dialog has opened.
  await expect.poll(() => quantityField()?.value).toBe(open)
})

test('a number that is being typed stays with its scan, also where nothing is found', async () => {
  const answer = holdAnswers()
  find.mockResolvedValueOnce(reply([]))
  for (const code of ['6999', '6902']) read(code)
  await nextTick()
  press('1')
  await vi.waitUntil(() => find.mock.lastCall?.[0].Query === '6902')
  // The 5 completes the 15 begun for 6999, which finds nothing, so that number is dropped. Only
  // the 3 reaches 6902.
  press('5⏎3⏎')
  answer()
  await shown('共1项3件商品')
})

test('after a search by hand, the search takes what is typed there, and no dialog gets the rest', async () => {
  const answer = holdAnswers()
  await enter('[type=search]', '6901')
  await tap('搜索')
  await vi.waitUntil(() => find.mock.lastCall?.[0].Query === '6901')
  const search = document.querySelector<HTMLInputElement>('[type=search]')
  search?.focus()
  press('69')
  expect(search?.value).toMatch(/69$/)
  answer()
  await vi.waitUntil(() => quantityField() && quantityField() === document.activeElement)
  // These keys finish the code 6902 begun in the search field. Taken as a quantity, they would add
  // 2 pieces; instead the dialog stays empty.
  press('02⏎')
  await pause(0)
  expect([quantityField()?.value, shows('共0项0件商品')]).toEqual(['', true])
})

test('after a tap, what is typed is no rest of the number before', async () => {
  holdAnswers()()
  for (const code of ['6901', '6902']) read(code)
  await vi.waitUntil(() => quantityField() === document.activeElement)
  press('1')
  // The keys all bear the same time, so pace can't tell the coming 2 from the 1 before it. The
  // pointer event marks the break.
  dispatchEvent(new Event('pointerdown'))
  await tap('确定')
  await shown('共1项1件商品')
  await vi.waitUntil(() => quantityField() === document.activeElement)
  press('2⏎')
  await shown('共2项3件商品')
})

test('of two searches by hand, each gets its number', async () => {
  const answer = holdAnswers()
  for (const code of ['6901', '6902']) {
    await enter('[type=search]', code)
    await tap('搜索')
  }
  press('5⏎')
  answer()
  let isNext: () => void = () => undefined
  // Queued before anything is awaited, so it meets the second lookup, which starts after the first
  // is done. The 3 is thus typed while 6902 is still being looked up.
  find.mockImplementationOnce(async () => {
    await new Promise<void>((resolve) => (isNext = resolve))
    return reply([goods(2)])
  })
  await shown('共1项5件商品')
  await pause(0)
  press('3⏎')
  isNext()
  await shown('共2项8件商品')
})

test('behind a message about a code, the next scans get their numbers, too', async () => {
  holdAnswers()()
  find.mockRejectedValueOnce(new Error('offline'))
  let isRead: (isSure: boolean) => void = () => undefined
  // The message stays open until `isRead` is called, so both scans and their numbers arrive behind
  // it.
  modal.mockImplementationOnce(() => new Promise((resolve) => (isRead = resolve)))
  read('6901')
  await vi.waitUntil(() => told().length > 0)
  for (const [code, number] of [
    ['6902', '3⏎'],
    ['6903', '5⏎'],
  ] as const) {
    read(code)
    press(number)
  }
  isRead(true)
  await shown('共2项8件商品')
})

test('a screen that is left takes along what was typed for its dialog', async () => {
  // The lookup is never answered, so the 12 is still waiting for its dialog when the screen is
  // left.
  holdAnswers()
  read('6901')
  await vi.waitUntil(() => find.mock.lastCall?.[0].Query === '6901')
  press('12⏎')
  relaunch(STORED)
  await shown('商品1')
  await tap('商品1')
  await vi.waitUntil(() => quantityField() === document.activeElement)
  await pause(0)
  expect([quantityField()?.value, shows('共1项5件商品')]).toEqual(['', true])
})

test('where scans only count, the search keeps what is typed into it', async () => {
  const answer = holdAnswers()
  // Undoes what `holdAnswers` has set. No dialog will open, so the 12 belongs to the search field
  // and the scan counts one piece.
  session.scanAdd = true
  const search = document.querySelector<HTMLInputElement>('[type=search]')
  search?.focus()
  read('6901')
  await nextTick()
  press('12')
  expect(search?.value).toMatch(/12$/)
  answer()
  await shown('共1项1件商品')
})

test('a line that has left takes along what was entered, also when its code is scanned again', async () => {
  read('6901')
  await shown('共1项1件商品')
  await tap('商品1')
  await enter('[aria-label=进价]', '1.03')
  await enter('[aria-label=备注]', '外箱破损')
  await tap('确定')
  await shown('1.03')
  read('6902')
  await shown('共2项2件商品')
  // A box of what is in the cart leaves the line as it was entered.
  session.scanAdd = false
  find.mockResolvedValueOnce(
    reply([goods(1, { PackageCode: '6909', PackageUnit: '箱', PackageFactor: 12 })]),
  )
  read('6909')
  await vi.waitUntil(() => textsOf('h2').includes('商品1'))
  expect(document.querySelector<HTMLInputElement>('[aria-label=进价]')?.value).toBe('1.03')
  // Confirmed without a quantity: the box adds nothing, and the next scan of 6901 brings the total
  // from 2 to 3.
  await tap('确定')
  await vi.waitUntil(() => !document.querySelector('.qv-count'))
  session.scanAdd = true
  read('6901')
  await shown('共2项3件商品')
  expect(shows('外箱破损')).toBe(true)

  await tap('.qv-cart-bar button')
  await tap('清空')
  await shown('共0项0件商品')
  expect(rows()).toEqual(['商品1'])
  expect(shows('外箱破损')).toBe(false)
  read('6901')
  await shown('共1项1件商品')
  // The entered price of 1.03 went with the cleared line, so one piece costs 2.00 again.
  expect(textsOf('.qv-cart-bar').join()).toContain('2.00')
})

test('a line that somebody else has changed goes back to what they have stored', async () => {
  const lines = [goods(1, { Id: 71, Qty: 5, Price: 2.5 })]
  // The colleague's version has a higher `ModifiedCount` and a price of 2.5. The screen began with
  // 2 and the operator enters 1.03, so 2.50 at the end can only come from what was loaded.
  const now = {
    ...reply([]),
    header: { ...stored, ModifiedCount: 2, Status: 0, SheetNo: '' },
    lines,
  }
  family.saving.load = async () => now
  family.saving.edit = async () => ({
    Code: 1,
    Message: '单据已被修改',
    Data: { SheetId: 9, SheetNo: '' },
  })
  relaunch(STORED)
  await shown('商品1')
  await tap('商品1')
  await enter('[aria-label=进价]', '1.03')
  await tap('确定')
  await shown('1.03')
  await tap('保存单据')
  await vi.waitUntil(() => told().length === 1)
  await pause(0)
  await tap('.qv-cart-bar button')
  await tap('清空')
  await shown('共0项0件商品')
  await tap('.goods [aria-label=增加]')
  await shown('共1项1件商品')
  expect(textsOf('.qv-cart-bar').join()).toContain('2.50')
})

test('what is scanned while the document is being saved is named afterwards', async () => {
  let answer: () => void = () => undefined
  const saved = { Code: 0, Message: '', Data: { SheetId: 1, SheetNo: 'A1' } }
  save.mockImplementationOnce(() => new Promise((resolve) => (answer = () => resolve(saved))))
  read('6901')
  await shown('共1项1件商品')
  await tap('保存单据')
  await vi.waitUntil(() => save.mock.calls.length > 0)
  for (const code of ['6902', '6903']) read(code)
  await nextTick()
  answer()
  await vi.waitUntil(() => told().length > 0)
  // Both codes stand in a single message, in the order of their scans.
  expect(told()).toEqual([expect.stringContaining('6902、6903')])
})
