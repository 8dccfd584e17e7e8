/*
 * Takes a return from the choice of a sale through form and cart to the stored sheet, with the
 * real screens against a test backend. Each test goes through quote, and tapping the number it
 * answers with brings that sale into the form. From there the quoted lines travel to the cart as
 * route options.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { alterAnswers, loggedInBackend } from '../../../backend/testing'
import type { DocumentLine } from '@/bll/product'
import { eventEmit } from '@/common/broadcast'
import { session } from '@/common/session'
import { back, pause, relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { connectScanner, enter, isOn, runScreens, sentTo, shown, shows } from '@/kit/testing'
import CheckPfReturnOrderDetail from './checkPfReturnOrderDetail/checkPfReturnOrderDetail.vue'
import PfReturnOrderAdd from './pfReturnOrderAdd/pfReturnOrderAdd.vue'
import PfReturnOrderCommit from './pfReturnOrderCommit/pfReturnOrderCommit.vue'
import { quoteRoute, wholesaleReturn } from './returnSheet'
import ShOrder from './shOrder/shOrder.vue'

const { routes } = wholesaleReturn
const { told } = runScreens({
  [routes.form]: PfReturnOrderAdd,
  [routes.cart]: PfReturnOrderCommit,
  [routes.detail]: CheckPfReturnOrderDetail,
  [quoteRoute]: ShOrder,
})

const read = connectScanner()

/** Opens the list of sales from a new return, and answers with the first one's number. */
async function quote() {
  relaunch(routes.form)
  await nextTick()
  await shown('批发销售单号')
  await tap('批发销售单号')
  await isOn(quoteRoute)
  await shown('已审核')
  // Picks the number out of the first sale's text: SW, two dashes further on, then five digits.
  // Without a match the answer is empty.
  return document.querySelector('.sheet-quote')?.textContent.match(/SW\S+?-\S+?-\d{5}/)?.[0] ?? ''
}

test('a quoted sale tells what its customer owes', async () => {
  await loggedInBackend('dalvo')
  await tap(await quote())
  await isOn(routes.form)
  // Waits for a digit after the currency sign, so a label without its amount does not pass.
  await vi.waitUntil(() => /累计欠款￥\d/.test(document.querySelector('main')?.textContent ?? ''))
})

test('the lines of a sale come back whole, and the sale only once', async () => {
  const backend = await loggedInBackend()
  const number = await quote()
  await tap(number)
  await isOn(routes.form)
  await shown(number)
  await tap('批发客户')
  expect(told()).toContain('引用单据时不可更改批发客户')
  await pause(0)
  await tap('下一步')
  await shown('保存单据')
  await tap('保存单据')
  await isOn(routes.detail)
  const sent = backend.received.find(({ path }) => path.endsWith('sr/create'))?.params
  // The number is shown with dashes but sent without them.
  expect(sent?.VoucherNo).toBe(number.replaceAll('-', ''))
  expect(sent?.BranchId).toBe(session.branchId)

  // Another memo goes alone.
  await vi.waitUntil(() => document.querySelector('.qv-cart-bar [aria-disabled=false]'))
  // Counted before the memo is saved, so that lines lost by saving it would be noticed below.
  const lines = document.querySelectorAll('.qv-order-item').length
  await tap('.qv-memo button, .qv-memo')
  await vi.waitUntil(() => document.querySelector('.qv-detail-memo-popover textarea, textarea'))
  await tap('确定')
  await vi.waitUntil(() => told().includes('保存成功!'))
  const memo = backend.received.find(({ path }) => path.endsWith('sr/edit'))?.params
  expect(memo).not.toHaveProperty('WhslesaleSheetDetails')
  await vi.waitUntil(() => document.querySelectorAll('.qv-order-item').length === lines)

  // On the way back waits the form, which no longer quotes the sale.
  back()
  await isOn(routes.form)
  await shown('批发销售单号')
  expect(shows(number)).toBe(false)
  // The sale that has come back must no longer head the list of sales to choose from.
  expect(await quote()).not.toBe(number)
  expect(shows(number)).toBe(false)
})

interface Quoted {
  Data: { WhslesaleSheetDetails: { OtherQty?: number }[] }
}

/**
 * Here a scan opens the count, and the 2 is typed into it.
 */
async function scanTwo({ ItemCode = '' }: DocumentLine) {
  read(ItemCode)
  await enter('.qv-count input:focus', '2')
  await tap('确定')
}

/**
 * With scanAdd on, a scan counts one piece without asking, so reading the code twice makes two.
 */
async function scanTwice({ ItemCode = '' }: DocumentLine) {
  // Nothing is to fly into the cart.
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  session.scanAdd = true
  read(ItemCode)
  read(ItemCode)
  await pause(100)
  // The session outlives this case, so the setting is put back for the next one.
  session.scanAdd = false
}

/**
 * Sends the broadcast by which recognised goods reach the cart.
 */
async function speakOfTwo(line: DocumentLine) {
  eventEmit('updateAIGoods', [{ ...line, Qty: 2 }])
}

// The first count replaces the quantity of the quoted sale instead of adding to it, so 2.000 is
// sent whatever had been sold. Typing leaves the one gift of the line alone, hence 1.000; scanning
// and recognition start the line afresh, hence 0.
test.each([
  ['typed after a scan', scanTwo, '1.000'],
  ['scanned', scanTwice, 0],
  ['recognised', speakOfTwo, 0],
])('what is %s of a quoted sale is how much comes back', async (_, count, gifts) => {
  const backend = await loggedInBackend()
  // Gives the quoted lines one gift each, so that it shows whether counting keeps or drops it.
  alterAnswers<Quoted>('queryrefsheetdetail', ({ Data }) => {
    for (const line of Data.WhslesaleSheetDetails) line.OtherQty = 1
  })
  await tap(await quote())
  await isOn(routes.form)
  await tap('下一步')
  await shown('保存单据')
  const [line] = (topScreen()?.options.lines ?? []) as DocumentLine[]
  if (line) await count(line)
  await pause(0)
  await tap('保存单据')
  await isOn(routes.detail)
  expect(sentTo(backend, 'sr/create')[0]?.WhslesaleSheetDetails).toContainEqual(
    expect.objectContaining({ Qty: '2.000', OtherQty: gifts }),
  )
})
