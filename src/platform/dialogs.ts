import { platform } from './platform'
import { inTurn } from './questions'
import type { Screen } from './screens/screen'
import { ALLOW_IN_SETTINGS, type ModalContent } from './services'

export { isAsking } from './questions'

/** Resolves with true when the operator confirmed. */
export const showModal = async (modal: ModalContent) => Boolean(await showChoice(modal))

/** For a question whose "no" does something too: "back" decides nothing, and resolves with nothing. */
export function showChoice(modal: ModalContent): Promise<boolean | undefined> {
  return inTurn(() =>
    platform.dialogs.modal({
      title: '',
      showCancel: true,
      confirmText: '确定',
      cancelText: '取消',
      ...modal,
    }),
  )
}

/** A message with one button; resolves once the operator has read it. */
export async function showMessage(content: string, title = '') {
  await showModal({ title, content, showCancel: false })
}

/**
 * What the operator has refused for good can be allowed only in the phone's settings. Resolves with
 * true when they went there.
 */
export async function offerSettings(content: string, title = '提示'): Promise<boolean> {
  const goes = await showModal({ title, content, confirmText: '去设置' })
  if (goes && !platform.system.openSettings()) await showMessage('请在浏览器的网站设置中允许')
  return goes
}

/** Tells why the phone can't do something, and what helps. */
export async function showReason(reason: string, title = '') {
  if (reason.endsWith(ALLOW_IN_SETTINGS)) await offerSettings(reason, title)
  else await showMessage(reason, title)
}

/** Resolves with the index of the chosen item, or -1. */
export function showActionSheet(items: string[], title = ''): Promise<number> {
  return inTurn(() => platform.dialogs.actionSheet(items, title))
}

const SHORTEST_TOAST = 1000
const toasts: { text: string; milliseconds: number }[] = []
let isToasting = false
let toastArrived: () => void = () => undefined

/** A short note that goes by itself. With others waiting it makes room after a second. */
export function showToast(text: string, milliseconds = 1500) {
  toasts.push({ text, milliseconds })
  toastArrived()
  if (!isToasting) void playToasts()
}

async function playToasts() {
  isToasting = true
  for (let toast = toasts.shift(); toast; toast = toasts.shift()) {
    platform.dialogs.toast(toast.text)
    const another = new Promise<void>((resolve) => {
      toastArrived = resolve
      if (toasts.length > 0) resolve()
    })
    await Promise.race([
      pause(toast.milliseconds),
      Promise.all([pause(Math.min(SHORTEST_TOAST, toast.milliseconds)), another]),
    ])
  }
  isToasting = false
  platform.dialogs.toast('')
}

const HIDE_DELAY = 50

interface Waiting {
  title: string
  /** The screen that only reads something: whoever leaves it waits for that no longer. */
  reader?: Screen
  /** Told when that has happened. */
  left?: () => void
  /** Works without a login, and so for the login screen too. */
  needsNoLogin?: boolean
}

const holders = new Set<Waiting>()
let isLoggingIn = false

/**
 * Holds the loading indicator, which blocks every tap, and returns the function that lets go.
 * It stays for as long as anybody holds it, so a finished request never lifts a screen's mask.
 */
export function showLoading(title = '加载中..', how: Omit<Waiting, 'title'> = {}): () => void {
  const holder = { title, ...how }
  holders.add(holder)
  drawLoading()
  return () => {
    // Requests often follow one another; the delay keeps the indicator from flickering.
    if (holders.delete(holder)) setTimeout(drawLoading, HIDE_DELAY)
  }
}

function drawLoading() {
  const shown = [...holders].filter(({ needsNoLogin }) => needsNoLogin || !isLoggingIn)
  const mayLeave = shown.every(({ reader }) => reader)
  platform.dialogs.loading(shown.at(-1)?.title ?? '', mayLeave)
}

/** Resolves when nobody holds the loading indicator. */
export async function untilFree() {
  while (holders.size > 0) await pause(HIDE_DELAY)
}

/** The operator leaves these screens, and with them whatever they were only reading. */
export function stopWaiting(isLeft: (reader: Screen) => boolean) {
  for (const holder of holders) {
    if (!holder.reader || !isLeft(holder.reader)) continue
    holders.delete(holder)
    holder.left?.()
  }
  drawLoading()
}

/**
 * Asks for a login on a screen of its own. Whoever waits for that leaves the screen free, also who
 * joins them while it is open.
 */
export async function whileLoggingIn<T>(ask: () => Promise<T>): Promise<T> {
  isLoggingIn = true
  drawLoading()
  try {
    return await ask()
  } finally {
    isLoggingIn = false
    drawLoading()
  }
}

export function pause(milliseconds: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, milliseconds))
}

/** Resolves when the operator sees what has been drawn. */
export function painted(): Promise<void> {
  return new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
}
