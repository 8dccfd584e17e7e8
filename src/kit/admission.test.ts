import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../backend/testing'
import { session } from '@/common/session'
import { currentRoute, open, relaunch, type Options } from '@/common/wxp'
import { confirmMessage, showScreens } from '@/components2/shared/testing'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { dialogState } from '@/platform/browser/dialogs'
import { usePlatform } from '@/platform/platform'
import { registerScreens } from '@/platform/screens/registry'
import { admitOperator } from './admission'

const HOME = 'pages/home/home'
const ORDERS = 'pages/pagePOSheet/buyOrder/buyOrder'
const FORM = 'pages/pagePOSheet/buyOrderAdd/buyOrderAdd'
const CART = 'pages/pagePOSheet/buyOrderCommit/buyOrderCommit'
const STOCK_FORM = 'pages/pageStock/stockOrderAdd/stockOrderAdd'
const PRICES = 'pages/pageAdjust/addProduct/addProduct'

const empty = () => null
showScreens(Object.fromEntries([ORDERS, FORM, CART, STOCK_FORM, PRICES].map((at) => [at, empty])))
registerScreens({}, {}, undefined, admitOperator)
usePlatform({ dialogs: browserPlatform.dialogs })

async function logIn(edition: 'varsen' | 'rt') {
  await loggedInBackend(edition, '1003')
  // An absent answer becomes null, which `admitOperator` takes as rights unknown, not as rights
  // denied.
  session.operatorGrant = (await getOperatorGrant()) ?? null
}

const isRefused = () => vi.waitUntil(() => dialogState.modal?.content === '您暂无权限访问此页面！')

test('a refusal leads back to where the tap was made, and an address alone home', async () => {
  await logIn('varsen')
  relaunch(ORDERS)
  // Opened on top of the orders, so there is a screen below to go back to. `relaunch` further down
  // leaves none, and the refusal ends at home.
  open(FORM)
  await isRefused()
  await confirmMessage()
  expect(currentRoute()).toBe(ORDERS)

  relaunch(FORM)
  await isRefused()
  // Another address: nothing is left of the refusal.
  relaunch(ORDERS)
  // The message goes without an answer, and the refusal that was waiting for it must not lead home
  // from the new screen.
  await vi.waitUntil(() => !dialogState.modal)
  expect(currentRoute()).toBe(ORDERS)

  relaunch(FORM)
  await isRefused()
  await confirmMessage()
  expect(currentRoute()).toBe(HOME)
})

test('nobody is refused while their rights are unknown', async () => {
  await logIn('varsen')
  // Without a grant the check rejects instead of resolving with false, so a failed request doesn't
  // read as a refusal.
  session.operatorGrant = null
  await expect(admitOperator({ route: ORDERS, options: {} })).rejects.toThrow()
})

// The same route can go either way by its options: the cart is refused for a new document, but
// opens for a stored one, known by `sheetId` or by the `Id` of its header.
test.each<['varsen' | 'rt', string, Options, isOpen: boolean]>([
  ['varsen', FORM, { id: 7 }, false],
  ['varsen', CART, { header: { BranchId: 1 }, lines: [] }, false],
  ['varsen', CART, { sheetId: 7 }, true],
  ['varsen', CART, { header: { Id: 7 }, isLent: true }, true],
  ['varsen', STOCK_FORM, {}, true],
  ['varsen', PRICES, {}, false],
  ['varsen', PRICES, { isOffered: true }, true],
  ['rt', FORM, {}, true],
])('on %s, %s with %o opens to a clerk: %s', async (edition, route, options, isOpen) => {
  await logIn(edition)
  relaunch(HOME)
  // This object is not the screen on top, so a refusal only resolves with false: no message
  // appears that would have to be confirmed first.
  const admitted = admitOperator({ route, options })
  expect(await admitted).toBe(isOpen)
})
