/*
 * Drives `usePagedList` through a fake loader whose requests stay open until a test answers them
 * by number, so that answers can come late, out of order or as failures. Requests are numbered
 * from 0 across a whole test, retries included, and `asked` notes their conditions and page, such
 * as A1. Calls to the list aren't awaited, since they would end only after an answer that is given
 * further down. Awaiting `answer` instead gives the list time to take the reply in.
 */
import { createApp } from 'vue'
import { expect, test, vi } from 'vitest'
import { HttpRequest } from './http'
import type { Screen } from '@/platform/screens/screen'
import { screenKey } from '@/platform/screens/useScreen'
import { usePagedList, type PageQuery } from './usePagedList'

type Query = { Status: string } & PageQuery

/** A list of two rows a page, and a function that answers its requests in any order. */
function createList() {
  const asked: string[] = []
  /** Which requests hold the screen on top, or that of the list. */
  const holding: (boolean | 'list' | undefined)[] = []
  const answers: ((ids: string | Error) => Promise<void>)[] = []
  const scrollTo = vi.fn<() => void>()
  const animate = vi.fn<() => void>()
  const screen = { body: { scrollTo, animate } } as unknown as Screen
  const load = ({ Status, PageIndex }: Query) => {
    // A fresh request shows whether this call was made within `behindScreen` or `holding`.
    const { showLoading, reader } = new HttpRequest()
    holding.push(reader === screen ? 'list' : showLoading)
    asked.push(`${Status}${PageIndex}`)
    return new Promise<{ Code: number; Data: null; rows: { Id: string }[] }>((resolve, reject) => {
      answers.push(async (ids) => {
        if (ids instanceof Error) reject(ids)
        else resolve({ Code: 0, Data: null, rows: [...ids].map((Id) => ({ Id })) })
        // A timer fires only after the queued promise callbacks have run, so the list has taken
        // the reply in, or asked for a further page, before the test goes on.
        await new Promise((done) => setTimeout(done))
      })
    })
  }
  // Lets `usePagedList` inject the screen without a component being mounted.
  const list = createApp({})
    .provide(screenKey, screen)
    .runWithContext(() => usePagedList<{ Id: string }, { Status: string }>(load, { pageSize: 2 }))
  return {
    ...list,
    asked,
    holding,
    shown: () => list.rows.value.map(({ Id }) => Id).join(''),
    tops: () => scrollTo.mock.calls.length,
    /** How often taps were held off. */
    holds: () => animate.mock.calls.length,
    answer: (request: number, ids: string | Error) => answers[request]?.(ids),
  }
}

const offline = new Error('offline')

test('pages follow one another, one at a time, until one is short', async () => {
  const { shown, isFinished, asked, answer, reload, loadMore } = createList()
  // Does nothing, since no page one has come yet. The one after `reload` does nothing either, as
  // that is still loading.
  void loadMore()
  void reload({ Status: 'A' })
  void loadMore()
  await answer(0, 'ab')
  void loadMore()
  void loadMore()
  await answer(1, 'c')
  void loadMore()
  expect(shown()).toBe('abc')
  expect(isFinished.value).toBe(true)
  expect(asked).toEqual(['A0', 'A1'])
})

test('a row that others have pushed onto the next page stands once', async () => {
  const { shown, isFinished, answer, reload, loadMore } = createList()
  void reload({ Status: 'A' })
  await answer(0, 'ab')
  void loadMore()
  // Two rows make a full page, so the list isn't finished, though only c is new.
  await answer(1, 'bc')
  expect(shown()).toBe('abc')
  expect(isFinished.value).toBe(false)
})

test('an answer that a newer search has overtaken is dropped', async () => {
  const { shown, isLoading, answer, reload } = createList()
  void reload({ Status: 'A' })
  void reload({ Status: 'B' })
  await answer(1, 'b')
  // Request 0 is no longer the latest, so its rows are dropped and `isLoading` stays as request 1
  // left it.
  await answer(0, 'ac')
  expect(shown()).toBe('b')
  expect(isLoading.value).toBe(false)
})

test('new conditions begin at the top, the same ones keep the place', async () => {
  const { shown, tops, answer, reload } = createList()
  void reload({ Status: 'A' })
  await answer(0, 'ab')
  void reload({ Status: 'A' })
  expect(shown()).toBe('ab')
  await answer(1, 'cd')
  // The list scrolls up only when page one meets an empty list: for the first rows, not for cd,
  // and again for B, which has cleared the list.
  expect([shown(), tops()]).toEqual(['cd', 1])
  void reload({ Status: 'B' })
  expect(shown()).toBe('')
  await answer(2, 'e')
  expect([shown(), tops()]).toEqual(['e', 2])
})

test('whoever comes back finds as many rows as before, none of them moved from under the finger', async () => {
  const { shown, isFinished, asked, answer, reload, refresh, loadMore, holds } = createList()
  void reload({ Status: 'A' })
  await answer(0, 'ab')
  void loadMore()
  await answer(1, 'cd')
  dispatchEvent(new Event('pointerdown'))
  void refresh()
  // Page two comes before page one, and the rows wait for both. They turn out the same as before,
  // so the finger holds nothing up.
  await answer(3, 'cd')
  await answer(2, 'ab')
  expect(holds()).toBe(0)
  void refresh()
  // What others have added pushes a row onto the next page, after the first one was told.
  await answer(4, 'xa')
  // Together the pages read x, a, a, b. Since a no longer stands first, the list waits until the
  // finger is lifted, and then shows a once.
  await answer(5, 'ab')
  expect(shown()).toBe('abcd')
  dispatchEvent(new Event('pointerup'))
  await vi.waitUntil(() => shown() === 'xab')
  expect(holds()).toBe(1)
  void loadMore()
  await answer(6, 'c')
  expect([shown(), isFinished.value]).toEqual(['xabc', true])
  expect(asked.join(' ')).toBe('A0 A1 A0 A1 A0 A1 A2')
})

test('many pages come a few at a time, and a failed one changes nothing', async () => {
  const { shown, hasFailed, asked, answer, reload, refresh, loadMore, retry } = createList()
  const pages = ['ab', 'cd', 'ef', 'gh', 'ij', 'kl']
  void reload({ Status: 'A' })
  for (const [page, ids] of pages.entries()) {
    await answer(page, ids)
    void loadMore()
  }
  await answer(6, '')
  // Only the log is emptied; the request numbers go on. The refresh wants six pages: it asks for
  // four as 7 to 10, and for the fifth as 11 once 8 is answered. After 7 has failed, no sixth is
  // asked for, and the retry begins at 12.
  asked.length = 0
  void refresh()
  expect(asked).toHaveLength(4)
  await answer(8, 'xx')
  expect(asked).toHaveLength(5)
  await answer(7, offline)
  for (const page of [9, 10, 11]) await answer(page, 'xx')
  expect([asked.length, hasFailed.value, shown()]).toEqual([5, true, pages.join('')])
  void retry()
  for (const [page, ids] of pages.entries()) await answer(12 + page, ids.toUpperCase())
  expect([hasFailed.value, shown()]).toEqual([false, 'ABCDEFGHIJKL'])
})

test('rows can be used while others come, but not after a change to one of them', async () => {
  const { holding, answer, reload, loadMore, refresh, renew } = createList()
  void reload({ Status: 'A' })
  for (let page = 0; page < 5; page++) {
    await answer(page, `${page}${page + 5}`)
    void loadMore()
  }
  await answer(5, '')
  holding.length = 0
  void refresh()
  // Makes room for the fifth page, whose request is made later than the other four and has to be
  // held in the same way. So `refresh` accounts for requests 6 to 10, and `renew` for 11 to 15.
  await answer(6, '05')
  void renew()
  await answer(11, '05')
  expect(holding).toEqual([...Array(5).fill(false), ...Array(5).fill('list')])
})

test('after a failure the rows go on as they are, or the failed page is asked for again', async () => {
  const { shown, hasFailed, asked, answer, reload, loadMore, retry } = createList()
  void reload({ Status: 'A' })
  await answer(0, 'ab')
  void reload()
  await answer(1, offline)
  expect([hasFailed.value, shown()]).toEqual([true, 'ab'])
  // The failed reload has left the rows and the next page as they were, so this asks for A1.
  void loadMore()
  await answer(2, offline)
  void retry()
  await answer(3, 'cd')
  expect(shown()).toBe('abcd')

  void reload({ Status: 'B' })
  await answer(4, offline)
  // Repeats B0, the query that was pending last; the rows of A went when the conditions changed.
  void retry()
  await answer(5, 'e')
  expect([hasFailed.value, shown()]).toEqual([false, 'e'])
  expect(asked).toEqual(['A0', 'A0', 'A1', 'A1', 'B0', 'B0'])
})
