/*
 * Checks the purchase settings screen against a test back end. Each test stores its own starting
 * values through showSettings, works a switch or the prefix input, and then compares the requests
 * sent, the settings stored and what the screen shows. The failure cases replace the answer to the
 * save request alone.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { loggedInBackend } from '../../../../backend/testing'
import { platform } from '@/common/wxp'
import { showScreen } from '@/kit/home/testing'
import { loadPurchaseSettings } from '@/kit/purchase/purchaseSettings'
import { dialogState } from '@/platform/browser/dialogs'
import { getPurchaseSet, savePurchaseSet, type PurchaseSet } from '@/services/setting'
import PurchaseSetScreen from './purchaseSet.vue'

const REPEAT = '采购收/退货：允许商品重复录入'

/** The screen over settings of which these are stored already. */
async function showSettings(stored: Partial<PurchaseSet> = {}, operator = '1001') {
  const backend = await loggedInBackend('varsen', operator)
  const settings = (await getPurchaseSet())?.Data
  if (!settings) throw new Error('There are no settings')
  const before = { ...settings, ...stored }
  await savePurchaseSet(before)
  showScreen(PurchaseSetScreen)
  await vi.waitUntil(() => document.querySelector('.qv-form-row'))
  // Forgets the requests of the preparation, so that saves() holds just what the screen itself
  // sends.
  backend.received.length = 0
  const saves = () => backend.received.filter(({ path }) => path.endsWith('save'))
  return { backend, before, saves }
}

/**
 * Without a matching row this is undefined: a click then does nothing, and isOn says false.
 */
const switchOf = (label: string) => {
  const row = [...document.querySelectorAll('.qv-form-row')].find((one) =>
    one.textContent.includes(label),
  )
  return row?.querySelector<HTMLElement>('[role=switch]')
}
const isOn = (label: string) => switchOf(label)?.getAttribute('aria-checked') === 'true'

// Answers a dialog that an earlier test left open, so that its message isn't taken for the next
// one's.
beforeEach(() => {
  dialogState.modal?.answer(false)
})

// The length 8 and the step 20 are outside the lists on offer, 4 to 6 and 1 to 9, and must survive
// a change to another setting.
test('a change saves what it does not touch as it was loaded, even a code of unknown length', async () => {
  const { before, saves } = await showSettings({
    VendorAutoCodeLength: '8',
    VendorAutoCodeStep: '20',
    IsMustQuotePreOrder: 'Y',
    IsBanChangeQty: 'Y',
  })
  switchOf(REPEAT)?.click()
  await vi.waitUntil(() => saves().length)
  const changed = { ...before, PurchaseSheetDetailRepeat: 'Y' }
  expect(saves()[0]?.params).toMatchObject(changed)

  // Read once before the change: if this first answer were kept, the wait below would fail.
  expect(await loadPurchaseSettings()).toMatchObject({ IsMustQuotePreOrder: 'Y' })
  switchOf('收货必须引用采购订单')?.click()
  await vi.waitUntil(() => saves().length === 2)
  await vi.waitFor(async () =>
    expect(await loadPurchaseSettings()).toMatchObject({ IsMustQuotePreOrder: 'N' }),
  )
  // Giving up the mandatory order also takes back IsBanChangeQty, which was 'Y'.
  const unquoted = { IsMustQuotePreOrder: 'N', IsBanChangeQty: 'N' }
  expect((await getPurchaseSet())?.Data).toEqual({ ...changed, ...unquoted })
})

// A refusal puts back the last saved settings. After a 404 the outcome is unknown, so the settings
// are loaded anew.
test.each([
  [{ status: 200, body: '{"Code":1,"Message":"没有权限"}' }, '没有权限'],
  [{ status: 404, body: '' }, '提交结果未知，请先查看是否已生效，避免重复提交'],
])('a save that ends with %j shows again what is stored', async (answer, message) => {
  await showSettings({ PurchaseSheetDetailRepeat: 'N' })
  // Taken before the spy is set, so that the other requests still reach the test back end.
  const { send } = platform.http
  vi.spyOn(platform.http, 'send').mockImplementation(async (sent) =>
    sent.url.endsWith('save') ? answer : send(sent),
  )
  switchOf(REPEAT)?.click()
  await nextTick()
  // The switch turns at once, before the save is answered.
  expect(isOn(REPEAT)).toBe(true)
  expect(await vi.waitUntil(() => dialogState.modal?.content)).toBe(message)
  await vi.waitUntil(() => !isOn(REPEAT))
})

// 'A-1' is refused and the input falls back to 'G' without a request; emptying the prefix is a
// change like any other and is saved.
test.each([
  ['A-1', 'G', 0],
  ['A1', 'A1', 1],
  ['', '', 1],
])('the prefix %j becomes %j, after %i saves', async (typed, kept, count) => {
  const { saves } = await showSettings({ VendorAutoCodePrefix: 'G' })
  const input = document.querySelector('input')
  if (!input) throw new Error('The prefix has no input')
  input.value = typed
  input.dispatchEvent(new Event('input'))
  await nextTick()
  input.dispatchEvent(new Event('blur'))
  await vi.waitUntil(() => saves().length === count)
  expect((await getPurchaseSet())?.Data.VendorAutoCodePrefix ?? '').toBe(kept)
  expect(input.value).toBe(kept)
  // Checked again after the round trip above, since a count of 0 is met at once and would miss a
  // late save.
  expect(saves()).toHaveLength(count)
})

test('a branch sees the settings, but changes none', async () => {
  const { saves } = await showSettings({}, '1002')
  switchOf(REPEAT)?.click()
  // A round trip that gives an unwanted save time to show up.
  await getPurchaseSet()
  expect(saves()).toHaveLength(0)
})
