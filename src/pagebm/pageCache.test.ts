/*
 * Tests the draft cache through a real screen stack in which only the dialog, the locks and the
 * clock are controlled. useEditor is a small screen with a cart; tests change the cart, leave the
 * screen, then call tapSheet to see whether the list leads to the detail page or to a restored
 * cart. Drafts lie in localStorage under a key made from the session, so a test switches operators
 * by changing session ids. Time moves only through settle and setSystemTime, and pending promises
 * need a settle to finish.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, ref, type App } from 'vue'
import { offerLogout } from '@/bll/account'
import { resetSession, session } from '@/common/session'
import { back, open, relaunch, useOptions } from '@/common/wxp'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { connectLocks } from '@/platform/browser/testing'
import { platform, usePlatform } from '@/platform/platform'
import { registerScreens } from '@/platform/screens/registry'
import ScreenStack from '@/platform/screens/ScreenStack.vue'
import { operatorBack, setAppVisible, topScreen } from '@/platform/screens/stack'
import type { Dialogs } from '@/platform/services'
import { checkCache, clearPageCacheById, usePageCache } from './pageCache'

const LIST = 'pages/list/list'
const DETAIL = 'pages/detail/detail'
const EDITOR = 'pages/editor/editor'

/**
 * Opened without a sheetId it works on document 0, a new one. The cart starts empty, so goods
 * found in it after opening can only have come from a draft.
 */
function useEditor() {
  const cart = ref<string[]>([])
  const { sheetId = 0 } = useOptions<{ sheetId: number }>()
  const cache = usePageCache({
    businessType: 'varsen_inventory',
    cacheId: sheetId,
    read: () => ({ cart: cart.value }),
    write: (draft) => (cart.value = draft.cart),
    isEmpty: (data) => data.cart.length === 0,
  })
  return { cart, ...cache }
}

/**
 * Set by the setup of the newest editor. After back() it still points at the closed one, which is
 * why tapSheet reads it only when the editor is on top.
 */
let editor: ReturnType<typeof useEditor>
let app: App
const modal = vi.fn<Dialogs['modal']>(async () => true)
let claimElsewhere: ReturnType<typeof connectLocks>

beforeEach(async () => {
  vi.useFakeTimers()
  localStorage.clear()
  claimElsewhere = connectLocks()
  // usePageCache reads these ids once, at setup, so they must stand before an editor opens. They
  // give keys that start with page_data_80001_1_2_.
  Object.assign(session, { tenantId: 80001, operatorId: 1, selectBranchId: 2 })
  // Forgets the calls but not the answer: one set with mockResolvedValue lasts until it is
  // replaced.
  modal.mockClear()
  usePlatform({ ...browserPlatform, dialogs: { ...browserPlatform.dialogs, modal } })
  const blank = async () => ({ default: () => null })
  const screen = { setup: () => ((editor = useEditor()), () => null) }
  registerScreens(
    {},
    { [LIST]: blank, [DETAIL]: blank, [EDITOR]: async () => ({ default: screen }) },
    () => undefined,
  )
  app = createApp(ScreenStack)
  app.mount(document.createElement('div'))
  relaunch(LIST)
  await settle()
})

afterEach(() => {
  // Unmounting comes first so that the screens' intervals are cleared by the same fake timers that
  // made them.
  app.unmount()
  vi.useRealTimers()
})

/**
 * Even with 0 milliseconds this lets pending promises run, such as the loading of a screen or the
 * claim on a draft.
 */
const settle = (milliseconds = 0) => vi.advanceTimersByTimeAsync(milliseconds)

async function openEditor(options = {}) {
  open(EDITOR, options)
  await settle()
}

/** Taps a document in the list, and tells which screen opened and what lies in its cart. */
async function tapSheet(sheetId: number, answer: boolean | undefined = true) {
  // An answer of undefined stands for "back", which decides nothing.
  modal.mockResolvedValue(answer)
  void checkCache('varsen_inventory', sheetId, `${DETAIL}?from=list`, EDITOR, { sheetId })
  await settle(1000)
  const route = topScreen()?.route
  return route === EDITOR ? editor.cart.value : route
}

test('an unfinished document is offered again, and declining deletes it', async () => {
  await openEditor({ sheetId: 5 })
  editor.cart.value = ['苹果', '梨']
  back()
  // Document 6 has no draft, so no question is asked. The single call expected below comes from
  // document 5.
  expect(await tapSheet(6)).toBe(DETAIL)
  expect(await tapSheet(5)).toEqual(['苹果', '梨'])
  expect(modal.mock.calls).toMatchObject([
    [{ title: '检测到未保存的数据', content: '点击确定恢复编辑' }],
  ])
  expect(topScreen()?.options).toEqual({ sheetId: 5, flag: 'pageCache' })
  editor.cart.value.push('桃')
  back()
  await settle(1000)
  expect(await tapSheet(5)).toEqual(['苹果', '梨', '桃'])

  relaunch(LIST)
  expect(await tapSheet(5, false)).toBe(DETAIL)
  expect(topScreen()?.options).toEqual({ sheetId: 5, from: 'list' })
  // The draft was deleted by declining, so this tap asks nothing. The three calls are the two
  // restores and the refusal.
  await tapSheet(5)
  expect(modal).toHaveBeenCalledTimes(3)
})

test('"back" at the question leaves the draft, and opens nothing', async () => {
  await openEditor({ sheetId: 5 })
  editor.cart.value = ['苹果']
  back()
  await settle(1000)
  // The real dialog is needed here, since operatorBack has to close it. checkCache isn't awaited
  // because it stays pending until then.
  modal.mockImplementation(browserPlatform.dialogs.modal)
  void checkCache('varsen_inventory', 5, DETAIL, EDITOR)
  await settle()
  operatorBack()
  await settle()
  expect(topScreen()?.route).toBe(LIST)
  expect(await tapSheet(5)).toEqual(['苹果'])
})

test('a cart that was cleared is not offered again', async () => {
  await openEditor({ sheetId: 5 })
  editor.cart.value = ['苹果']
  // Lets the timer store the apple first, so that emptying the cart has a draft to remove.
  await settle(10_000)
  editor.cart.value = []
  back()
  await settle(1000)
  expect(await tapSheet(5)).toBe(DETAIL)
})

test('a draft that another tab has open stays its own, and whoever opens it here is told', async () => {
  await openEditor({ sheetId: 5 })
  editor.cart.value = ['苹果']
  back()
  await settle(1000)
  // The key spells out tenant 80001, operator 1, branch 2, the business type and document 5. It
  // must match what keyOf builds, or the claim would block nothing.
  const giveBack = claimElsewhere('page_data_80001_1_2_varsen_inventory_5')
  expect(await tapSheet(5)).toBe(DETAIL)
  expect(modal).not.toHaveBeenCalled()
  await openEditor({ sheetId: 5 })
  editor.cart.value = ['梨']
  // Three saving intervals pass without a write, because this editor never got the claim. The one
  // dialog is the notice that nothing is kept.
  await settle(30_000)
  expect(modal.mock.calls).toMatchObject([[{ content: expect.stringContaining('不会暂存') }]])
  back()
  giveBack()
  expect(await tapSheet(5)).toEqual(['苹果'])
})

test('drafts are stored every 10 seconds while the screen shows, and when it hides', async () => {
  await openEditor()
  // Wraps the real set, so drafts are still stored while the calls are counted.
  const write = vi.fn(platform.storage.set)
  usePlatform({ storage: { ...platform.storage, set: write } })
  await settle(10_000)
  expect(write).not.toHaveBeenCalled()
  editor.cart.value = ['苹果']
  await settle(9999)
  expect(write).not.toHaveBeenCalled()
  // The save falls due after 1 more millisecond. The next tick, at 10 001, finds the same text and
  // writes nothing.
  await settle(20_000)
  expect(write).toHaveBeenCalledTimes(1)
  editor.cart.value.push('梨')
  // Hiding saves at once and stops the timer, so the minute that follows adds no third write.
  setAppVisible(false)
  expect(write).toHaveBeenCalledTimes(2)
  editor.cart.value.push('桃')
  await settle(60_000)
  expect(write).toHaveBeenCalledTimes(2)
  setAppVisible(true)
})

test('a draft outlives a clock that is put right, but looking at a document makes none', async () => {
  const DAY = 24 * 3_600_000
  await openEditor({ sheetId: 5 })
  editor.cart.value = ['苹果']
  await settle(10_000)
  // The clock jumps a day without firing timers. At the next tick the draft is older than
  // REFRESH_AGE, so it is stored anew although its text is the same; otherwise its 24 hours would
  // be over.
  vi.setSystemTime(Date.now() + DAY)
  await settle(10_000)
  back()
  expect(await tapSheet(5)).toEqual(['苹果'])
  vi.setSystemTime(Date.now() + DAY)
  back()
  expect(await tapSheet(5)).toEqual(['苹果'])

  await openEditor({ sheetId: 6 })
  editor.cart.value = ['梨']
  // Marks the pear as unchanged. Nothing was stored before, so keptAt is undefined and even a
  // day's jump causes no save.
  editor.updatePageOldValue()
  vi.setSystemTime(Date.now() + DAY)
  back()
  expect(await tapSheet(6)).toBe(DETAIL)
})

test('a saved document leaves no draft, until it changes again', async () => {
  await openEditor()
  editor.cart.value = ['苹果']
  await settle(10_000)
  editor.clearPageCache()
  // From here on drafts go under document 9. The old draft had to be removed before this, while
  // the id was still 0.
  editor.updatePageCacheId(9)
  editor.updatePageOldValue()
  await settle(10_000)
  expect(localStorage).toHaveLength(0)
  editor.cart.value = ['梨']
  back()
  expect(await tapSheet(0)).toBe(DETAIL)
  expect(await tapSheet(9)).toEqual(['梨'])

  // Restoring leaves the stored draft in place, so it is deleted here before the storage can be
  // expected empty.
  clearPageCacheById('varsen_inventory', 9)
  editor.closeCache()
  editor.cart.value = ['桃']
  back()
  expect(localStorage).toHaveLength(0)
})

test('a draft stays with the operator who made it, also when logging out closes the screen', async () => {
  await openEditor()
  editor.cart.value = ['苹果']
  // The session changes while the editor is still open. relaunch then closes it, and its last save
  // must use the owner noted at setup, operator 1, not operator 3.
  resetSession()
  Object.assign(session, { tenantId: 80001, operatorId: 3, selectBranchId: 2 })
  relaunch(LIST)
  expect(await tapSheet(0)).toBe(DETAIL)
  session.operatorId = 1
  expect(await tapSheet(0)).toEqual(['苹果'])
  vi.setSystemTime(Date.now() + 25 * 3_600_000)
  expect(await tapSheet(0)).toBe(DETAIL)
})

test('logging out warns of the drafts that it drops, and keeps those of others', async () => {
  const draft = async (operatorId: number, goods: string) => {
    session.operatorId = operatorId
    await openEditor()
    editor.cart.value = [goods]
    back()
  }
  const kept = () => ['苹果', '梨'].filter((goods) => JSON.stringify(localStorage).includes(goods))
  await draft(3, '梨')
  // Drafted last so that operator 1 is the one logging out.
  await draft(1, '苹果')
  // Refuses the first logout only; the second gets the lasting answer, which is yes.
  modal.mockResolvedValueOnce(false)
  await offerLogout()
  expect(modal).toHaveBeenCalledWith(
    expect.objectContaining({ content: expect.stringContaining('未保存的盘点数据将会丢失') }),
  )
  expect(kept()).toEqual(['苹果', '梨'])
  void offerLogout()
  await settle(5000)
  expect(kept()).toEqual(['梨'])
})
