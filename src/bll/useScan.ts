import {
  computed,
  onScopeDispose,
  onWatcherCleanup,
  ref,
  shallowReactive,
  watch,
  type Ref,
} from 'vue'
import { isAsking, onHide, onShow, topScreen, useScreen, type Screen } from '@/common/wxp'
import { closeAppScan, initAppScan, type ScanEvent } from './scan'

/** The open dialogs, each with its screen. */
const dialogs = shallowReactive(new Map<symbol, Screen>())

/** The codes that wait, by their screen. */
const waiting = new WeakMap<Screen, Ref<string[]>>()

/** What was scanned on a screen and hasn't been booked yet. */
export const unbooked = (screen: Screen) => waiting.get(screen)?.value ?? []

/** For a dialog: the codes for its screen wait while it is open. */
export function holdScans(isOpen: Ref<boolean>) {
  const dialog = Symbol('dialog')
  const screen = useScreen()
  watch(
    isOpen,
    (opens) => {
      if (opens) dialogs.set(dialog, screen)
      onWatcherCleanup(() => dialogs.delete(dialog))
    },
    { immediate: true },
  )
}

/**
 * Brings the codes of all scanners to one function, which books them one after another. The next
 * code waits until its promise has settled, no question or dialog is open and the screen is on top,
 * and ready.
 *
 * The terminal's scanner is heard by itself; scan buttons and the in-page camera hand their
 * events to `scan`.
 */
export function useScan(book: (code: string) => unknown, isReady = () => true) {
  const screen = useScreen()
  const codes = ref<string[]>([])
  waiting.set(screen, codes)
  const isBooking = ref(false)
  const isBusy = computed(() => isBooking.value || codes.value.length > 0)
  const hasDialog = computed(() => [...dialogs.values()].includes(screen))
  const isFree = computed(
    () =>
      !isBooking.value &&
      !isAsking.value &&
      !hasDialog.value &&
      topScreen() === screen &&
      isReady(),
  )

  function scan({ detail, repeats }: ScanEvent) {
    if (repeats && (!isFree.value || codes.value.length > 0)) return
    codes.value.push(detail.ScanResultData)
  }

  watch([isFree, () => codes.value.length], async () => {
    const code = isFree.value ? codes.value.shift() : undefined
    if (code === undefined) return
    isBooking.value = true
    try {
      await book(code)
    } finally {
      isBooking.value = false
    }
  })

  /** Resolves when no code waits any more, and tells whether any did. */
  async function booked(): Promise<boolean> {
    if (!isBusy.value) return false
    await new Promise<void>((resolve) => {
      watch(isBusy, () => resolve(), { once: true })
    })
    return true
  }

  const start = () => initAppScan(scan)
  const stop = () => closeAppScan(scan)
  onShow(start)
  onHide(stop)
  onScopeDispose(stop)
  // A widget may join a screen that shows already.
  if (screen.isReady && topScreen() === screen) start()

  return { scan, booked }
}
