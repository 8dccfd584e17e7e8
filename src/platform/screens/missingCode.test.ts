/*
 * Plays failed loads through offerRetry and loadMissing, with load, fetch and reload mocked and
 * the modal answered through dialogState.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { dialogState } from '../browser/dialogs'
import { loadCode } from '../code'
import { loadMissing, offerRetry } from './missingCode'

const load = vi.fn<() => Promise<string>>()
const begin = vi.spyOn(location, 'reload').mockImplementation(() => undefined)
const reach = vi.spyOn(globalThis, 'fetch')

/** What its first load fails with. */
async function failure() {
  load.mockRejectedValueOnce(new Error('offline'))
  return loadCode(load).catch((error: unknown) => error)
}

async function answer(confirmed: boolean) {
  await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal?.content).toBe('扫码功能加载失败，请检查网络')
  dialogState.modal?.answer(confirmed)
}

// mockReset drops the answers left in load; mockClear forgets only the calls, so reload still does
// nothing.
afterEach(() => {
  load.mockReset()
  begin.mockClear()
})

test('code that did not come is loaded again once the operator wants it', async () => {
  const missing = await failure()
  const hasCome = offerRetry(missing, '扫码功能')
  // The first retry fails and so does the HEAD request, so beginAnew resolves with false and the
  // question comes again; the second retry loads.
  load.mockRejectedValueOnce(new Error('offline')).mockResolvedValue('code')
  reach.mockRejectedValueOnce(new Error('offline'))
  await answer(true)
  await answer(true)
  expect(await hasCome).toBe(true)
  await loadMissing(missing)
  expect(begin).not.toHaveBeenCalled()

  const declined = offerRetry(missing, '扫码功能')
  await answer(false)
  expect(await declined).toBe(false)
})

test('the app begins anew where a server that can be reached does not help', async () => {
  const missing = await failure()
  load.mockRejectedValue(new Error('remembered'))
  // An ok response makes beginAnew reload and resolve with true, which ends offerRetry's loop with
  // false after one question.
  reach.mockImplementation(async () => new Response())
  const hasCome = offerRetry(missing, '扫码功能')
  await answer(true)
  expect(await hasCome).toBe(false)
  expect(begin).toHaveBeenCalledTimes(1)
  await expect(loadMissing(missing)).rejects.toBe(missing)
  expect(begin).toHaveBeenCalledTimes(2)
})
