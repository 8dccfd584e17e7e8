/*
 * Checks the guards against doing things twice: `onlyApply` for submissions, `onlyOnceRun` for
 * shared work and the throttles that go by the clock.
 */
import { expect, test, vi } from 'vitest'
import { dialogState } from '@/platform/browser/dialogs'
import { isfastclick, onlyApply, onlyOnceRun, throttle, throttleRun } from './adapter'
import { open, pause, relaunch, showModal } from './wxp'
import { operatorBack } from '@/platform/screens/stack'

test('submissions run one at a time, but the answer to a question may submit', async () => {
  const done: string[] = []
  const submit = (name: string) => onlyApply(async () => void (await pause(5), done.push(name)))
  // The second call finds the first running and is dropped, not queued.
  await Promise.all([submit('first'), submit('second tap')])
  const asking = onlyApply(async () => {
    if (await showModal({ content: '立即审核？' })) await pause(5)
  })
  await vi.waitUntil(() => dialogState.modal)
  await submit('answer')
  dialogState.modal?.answer(true)
  // Lets the answered question's run go on into its own pause. From then on nothing is being
  // asked, so the guard holds again.
  await pause(0)
  await submit('while it goes on')
  await asking
  await expect(onlyApply(() => Promise.reject(new Error('offline')))).rejects.toThrow('offline')
  await submit('after a failure')
  expect(done).toEqual(['first', 'answer', 'after a failure'])
})

test('what still runs on a screen that was left keeps nobody from submitting', async () => {
  relaunch('pages/home/home')
  open('pages/goods/list')
  // Keeps the first submission running until `end` is called, long after its screen was left.
  let end: () => void = () => undefined
  const asking = onlyApply(() => new Promise<void>((resolve) => (end = resolve)))
  operatorBack()
  const submit = vi.fn(async () => undefined)
  await onlyApply(submit)
  expect(submit).toHaveBeenCalledOnce()
  end()
  await asking
})

test('callers of running work share its outcome, later ones begin anew', async () => {
  let runs = 0
  const run = () => onlyOnceRun('work', async () => (await pause(1), ++runs))
  expect(await Promise.all([run(), run()])).toEqual([1, 1])
  expect(await run()).toBe(2)
})

test('buttons and scans go on when the clock is set back', () => {
  // Only `Date` is faked. With the clock set back, the time passed is negative, which counts as
  // long enough, so `run` is called by the first `throttleRun`, by `tap` and by the second
  // `throttleRun`.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2030-01-01') })
  const run = vi.fn()
  const tap = throttle(run, 1500)
  throttleRun('scan', run, 1500)
  expect(isfastclick(600)).toBe(false)
  vi.setSystemTime(new Date('2027-01-01'))
  tap()
  throttleRun('scan', run, 1500)
  expect(isfastclick(600)).toBe(false)
  expect(run).toHaveBeenCalledTimes(3)
  vi.useRealTimers()
})
