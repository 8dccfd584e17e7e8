import { expect, test } from 'vitest'
import { usePagedList, type PageQuery } from './usePagedList'

type Query = { Status: string } & PageQuery
type Answer = (rowCount: number | 'fail') => Promise<void>

/** A list of two rows a page, and a function that answers its requests in any order. */
function createList() {
  const asked: string[] = []
  const answers: Answer[] = []
  const list = usePagedList<string, { Status: string }>(({ Status, PageIndex }: Query) => {
    const page = `${Status}${PageIndex}`
    asked.push(page)
    return new Promise((resolve, reject) => {
      answers.push(async (count) => {
        if (count === 'fail') reject(new Error('offline'))
        else resolve({ Code: 0, Data: null, rows: Array.from({ length: count }, () => page) })
        await new Promise((done) => setTimeout(done))
      })
    })
  }, 2)
  return {
    ...list,
    asked,
    answer: (request: number, count: number | 'fail') => answers[request]?.(count),
  }
}

test('pages follow one another, one at a time, until one is short', async () => {
  const { rows, isFinished, asked, answer, reload, loadMore } = createList()
  void loadMore()
  void reload({ Status: 'A' })
  void loadMore()
  await answer(0, 2)
  void loadMore()
  void loadMore()
  await answer(1, 1)
  void loadMore()
  expect(rows.value).toEqual(['A0', 'A0', 'A1'])
  expect(isFinished.value).toBe(true)
  expect(asked).toEqual(['A0', 'A1'])
})

test('an answer that a newer search has overtaken is dropped', async () => {
  const { rows, isLoading, answer, reload } = createList()
  void reload({ Status: 'A' })
  void reload({ Status: 'B' })
  await answer(1, 1)
  await answer(0, 2)
  expect(rows.value).toEqual(['B0'])
  expect(isLoading.value).toBe(false)
})

test('after a failure the rows go on as they are, or the failed page is asked for again', async () => {
  const { rows, hasFailed, asked, answer, reload, loadMore, retry } = createList()
  void reload({ Status: 'A' })
  await answer(0, 2)
  void reload({ Status: 'B' })
  await answer(1, 'fail')
  expect([hasFailed.value, rows.value]).toEqual([true, ['A0', 'A0']])
  void loadMore()
  await answer(2, 'fail')
  void retry()
  await answer(3, 2)
  expect(rows.value).toEqual(['A0', 'A0', 'A1', 'A1'])

  void reload({ Status: 'B' })
  await answer(4, 'fail')
  void retry()
  await answer(5, 1)
  expect([hasFailed.value, rows.value]).toEqual([false, ['B0']])
  expect(asked).toEqual(['A0', 'B0', 'A1', 'A1', 'B0', 'B0'])
})
