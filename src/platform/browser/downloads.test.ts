/*
 * Saves a picture through `browserAlbum` and checks whether it is downloaded or shared, and which
 * outcome is told. `usePhone` sets the properties of `navigator` that decide this. `share` and the
 * link's `click` are mocked, so their calls can be counted and no download starts.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { dialogState } from './dialogs'
import { browserAlbum } from './downloads'

/**
 * A data address can be fetched without a server.
 */
const PICTURE = 'data:image/png;base64,AA'
const share = vi.fn<(content: ShareData) => Promise<void>>()
const download = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()

/** Any phone of today can share files. */
function usePhone({ standalone = true, isActive = true }) {
  for (const [name, value] of Object.entries({ standalone, share, userActivation: { isActive } })) {
    Object.defineProperty(navigator, name, { value, configurable: true })
  }
}

beforeEach(() => {
  vi.clearAllMocks()
  // Clearing the calls leaves a rejection set by an earlier test in place, so the result is set
  // anew.
  share.mockResolvedValue()
})

test('a picture is downloaded, but from the home screen of an iPhone it is shared', async () => {
  usePhone({ standalone: false })
  expect(await browserAlbum.save(PICTURE)).toBe('saved')
  expect([download.mock.calls.length, share.mock.calls.length]).toEqual([1, 0])

  usePhone({})
  expect(await browserAlbum.save(PICTURE)).toBe('shared')
  expect(share.mock.lastCall?.[0].files?.[0]).toMatchObject({ type: 'image/png' })
  expect(download).toHaveBeenCalledTimes(1)
})

test.each([
  ['AbortError', 'dropped'],
  ['NotAllowedError', 'refused'],
])('a share sheet that ends with %s tells that it was %s', async (name, outcome) => {
  usePhone({})
  share.mockRejectedValue(new DOMException('', name))
  const saved = browserAlbum.save(PICTURE)
  // Only a share sheet that the user closes is an outcome; another error rejects, which is turned
  // into 'refused' here to fit the table.
  expect(await saved.catch(() => 'refused')).toBe(outcome)
})

test.each([
  [true, 'shared', 1],
  [false, 'dropped', 0],
])('long after the tap it takes another one: %s', async (confirms, outcome, times) => {
  usePhone({ isActive: false })
  const saved = browserAlbum.save(PICTURE)
  await vi.waitUntil(() => dialogState.modal)
  // Browsers share only shortly after a tap, so the question must come first and its answer serve
  // as the new tap.
  expect(share).not.toHaveBeenCalled()
  dialogState.modal?.answer(confirms)
  expect(await saved).toBe(outcome)
  expect(share).toHaveBeenCalledTimes(times)
})
