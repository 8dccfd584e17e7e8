/*
 * Runs the screens that assign payment accounts to branches and tills, from the button on a card
 * through the list of accounts to the request sent. Screens are registered once for all tests,
 * while each test logs in to a back end of its own. Results are read from the cards as well as
 * from the requests.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { alterAnswers, loggedInBackend } from '../../../backend/testing'
import { TenantType } from '@/common/enums'
import { session } from '@/common/session'
import { topScreen } from '@/common/wxp'
import { showScreens, tap, textsOf } from '@/components2/shared/testing'
import { confirmed, enter, openScreen, sentTo, shown } from '@/kit/testing'
import { dialogState } from '@/platform/browser/dialogs'
import BranchPaymentList from './branchPaymentList/branchPaymentList.vue'
import HnPaymentList from './hnPaymentList/hnPaymentList.vue'
import PosPaymentList from './posPaymentList/posPaymentList.vue'
import UnionPaymentList from './unionPaymentList/unionPaymentList.vue'

const BRANCHES = 'pages/pagePayment/branchPaymentList/branchPaymentList'
const TILLS = 'pages/pagePayment/posPaymentList/posPaymentList'

beforeAll(() =>
  showScreens({
    [BRANCHES]: BranchPaymentList,
    [TILLS]: PosPaymentList,
    'pages/pagePayment/hnPaymentList/hnPaymentList': HnPaymentList,
    'pages/pagePayment/unionPaymentList/unionPaymentList': UnionPaymentList,
  }),
)

/** What each card says of a service. */
const codes = (service: 'HarlunePay' | '银联账号') =>
  textsOf('.pay-card p').flatMap((line) =>
    line.startsWith(service) ? line.slice(service.length).trim() : [],
  )

test('branches without an account of their own go with that of the head office', async () => {
  const backend = await loggedInBackend()
  await openScreen(BRANCHES, {}, '【003】')
  // The first, third and fourth cards show the same account and the second its own. When the first
  // changes below, the third and fourth change with it and the second stays.
  expect(codes('HarlunePay')).toEqual(['HN800011', 'HN800012', 'HN800011', 'HN800011'])
  expect(document.querySelectorAll('[aria-label=设置HarlunePay]')).toHaveLength(2)

  await tap('[aria-label=设置HarlunePay]')
  await shown('HN800013')
  await tap('.screen:last-child section:last-of-type .qv-button')
  expect(await confirmed()).toBe('应用成功')
  await vi.waitUntil(() => codes('HarlunePay')[3] === 'HN800013')
  expect(codes('HarlunePay')).toEqual(['HN800013', 'HN800012', 'HN800013', 'HN800013'])

  // The change is made, but nobody hears of it.
  backend.trouble = { path: 'updateunionpay', terse: true }
  // Clearing asks for confirmation but shows no message on success, so the dash on the card is
  // what to wait for.
  await tap('[aria-label=清除银联账号]')
  expect(await confirmed()).toBe('确定清除该支付账号吗？')
  await vi.waitUntil(() => codes('银联账号')[3] === '-')
  // Taking an account away sends an empty code. PosclientId 0 stands for the branch itself; a till
  // sends its own number, as in the last test.
  expect(sentTo(backend, 'updateunionpay')).toMatchObject([{ PosclientId: 0, UnionPayCode: '' }])
})

test('tills are found by their code, also beside one without a name', async () => {
  await loggedInBackend()
  // Removes the last till's name in the answer, so that the search has to get past a missing name
  // to find '02'.
  alterAnswers<{ Data: object[] }>('getclientpaysetting', ({ Data }) =>
    Object.assign(Data.at(-1) ?? {}, { PosclientName: null }),
  )
  await openScreen(TILLS, { branchId: 800011 }, '【02】')
  await enter('[type=search]', '02')
  await vi.waitUntil(() => document.querySelectorAll('.pay-card').length === 1)
})

test('a till gets an account of its own, but not from everybody in every edition', async () => {
  const backend = await loggedInBackend('varsen', '1002')
  await openScreen(TILLS, { branchId: 800011 }, '【02】')
  // In this edition mayChange lets only operator 1001 through, and the login here is 1002. The tap
  // must therefore leave the list of tills on top.
  session.tenantType = TenantType.jn
  await tap('[aria-label=设置银联账号]')
  expect(topScreen()?.route).toBe(TILLS)

  // The same operator and the same button now reach the list of accounts, so the edition alone
  // makes the difference.
  session.tenantType = TenantType.varsen
  await tap('[aria-label=设置银联账号]')
  await shown('8983301800012')
  await tap('.screen:last-child section:first-of-type .qv-button')
  expect(await confirmed()).toBe('应用成功')
  await vi.waitUntil(() => codes('银联账号')[0] === '8983301800011')
  // The request names both the branch and till 2, and takes UnionPayType from the chosen account.
  expect(sentTo(backend, 'updateunionpay')).toMatchObject([
    { BranchId: 800011, PosclientId: 2, UnionPayType: 1 },
  ])
  expect(dialogState.modal).toBeFalsy()
})
