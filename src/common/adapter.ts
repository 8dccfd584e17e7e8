import { isAsking, isOpen, topScreen, type Screen } from './wxp'
import { log } from './log'

const running = new Map<string, Promise<unknown>>()

/** One run at a time for each key; whoever calls meanwhile gets the running call's result. */
export function onlyOnceRun<T>(key: string, step: () => Promise<T>): Promise<T> {
  const current = running.get(key)
  if (current) return current as Promise<T>
  const run = step().finally(() => running.delete(key))
  running.set(key, run)
  return run
}

/** Whether less than this has passed since then. After a clock has been set back, nobody knows. */
export function isSoonAfter(moment: number, milliseconds: number): boolean {
  const passed = Date.now() - moment
  return passed >= 0 && passed < milliseconds
}

const lastRuns = new Map<string, number>()

/** Runs the function unless one of the same key ran within the interval. */
export function throttleRun(key: string, run: () => void, interval: number) {
  if (isSoonAfter(lastRuns.get(key) ?? -Infinity, interval)) {
    log.info('被阻止重复执行', key)
    return
  }
  lastRuns.set(key, Date.now())
  run()
}

/** Lets the function through once per interval, for the first time one interval from now. */
export function throttle<Values extends unknown[], T>(
  run: (...values: Values) => T,
  interval: number,
) {
  let last = Date.now()
  return (...values: Values): T | undefined => {
    if (isSoonAfter(last, interval)) return undefined
    last = Date.now()
    return run(...values)
  }
}

let lastTap = -Infinity

/** True when the last tap that was let through is less than this many milliseconds ago. */
export function isfastclick(milliseconds: number): boolean {
  if (isSoonAfter(lastTap, milliseconds)) return true
  lastTap = Date.now()
  return false
}

const submissions = new Set<{ screen?: Screen }>()

/**
 * One submission at a time in the whole app: while one runs, further ones do nothing. A question
 * to the operator doesn't hold the guard, so that the answer to it may submit, and neither does a
 * screen that they have left.
 */
export async function onlyApply(submit: () => Promise<unknown>): Promise<void> {
  const isRunning = [...submissions].some(({ screen }) => !screen || isOpen(screen))
  if (isRunning && !isAsking.value) return
  const submission = { screen: topScreen() }
  submissions.add(submission)
  try {
    await submit()
  } finally {
    submissions.delete(submission)
  }
}
