import {
  computed,
  onScopeDispose,
  onWatcherCleanup,
  ref,
  shallowReactive,
  watch,
  type Ref,
} from 'vue'
import {
  bringTyped,
  forgetTyped,
  isAsking,
  onHide,
  onShow,
  topScreen,
  typeAhead,
  useScreen,
  type Screen,
  type TypedAhead,
} from '@/common/wxp'
import { closeAppScan, expectHearer, initAppScan, type ScanEvent } from './scan'

/** The open dialogs, each with its screen. */
const dialogs = shallowReactive(new Map<symbol, Screen>())

interface Waiting {
  asked: [text: string, isTyped?: true]
  /** The quantity that follows. */
  ahead: TypedAhead
}

interface ScanOptions {
  isReady?: () => boolean
  /** Booking opens a dialog with a number. What is typed before waits for it, even in the search. */
  asksNumber?: () => boolean
}

const queues = new WeakMap<Screen, Waiting[]>()

/** What was scanned or typed on a screen and still waits to be booked. */
export const unbooked = (screen: Screen) =>
  queues.get(screen)?.map(({ asked: [text] }) => text) ?? []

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
 * For a screen on which something has to load before codes can be booked: what is scanned meanwhile
 * waits for that.
 */
export function expectScans(isLoading: () => boolean) {
  const screen = useScreen()
  watch(
    isLoading,
    (loads) => {
      if (loads) onWatcherCleanup(expectHearer(screen))
    },
    // What has loaded hears codes by then.
    { immediate: true, flush: 'post' },
  )
}

/**
 * Brings the codes of all scanners to one function, which books them one after another. The next
 * code waits until its promise has settled, no question or dialog is open and the screen is on top,
 * and ready.
 *
 * The terminal's scanner is heard by itself; scan buttons and the in-page camera hand their
 * events to `scan`. What is typed in place of a scan waits for its turn too, by `type`.
 */
export function useScan(
  book: (text: string, isTyped?: true) => unknown,
  { isReady = () => true, asksNumber = () => false }: ScanOptions = {},
) {
  const screen = useScreen()
  const waiting = shallowReactive<Waiting[]>([])
  queues.set(screen, waiting)
  const isBooking = ref(false)
  const isBusy = computed(() => isBooking.value || waiting.length > 0)
  const hasDialog = computed(() => [...dialogs.values()].includes(screen))
  const isOnTop = () => !hasDialog.value && topScreen() === screen
  const isFree = computed(() => !isBooking.value && !isAsking.value && isOnTop() && isReady())

  /** Nothing that could take what is typed has opened yet. A question takes none. */
  const isExpected = () => isBusy.value && asksNumber() && isOnTop()
  function wait(asked: Waiting['asked'], ahead: TypedAhead) {
    ahead.isExpected = isExpected
    waiting.push({ asked, ahead })
  }
  const type = (text: string) => wait([text, true], typeAhead(isExpected, true))
  function scan({ detail, repeats, ahead }: ScanEvent) {
    if (repeats && (!isFree.value || waiting.length > 0)) return
    wait([detail.ScanResultData], ahead ?? typeAhead(isExpected))
  }

  watch([isFree, () => waiting.length], async () => {
    const next = isFree.value ? waiting.shift() : undefined
    if (!next) return
    isBooking.value = true
    bringTyped(next.ahead)
    try {
      await book(...next.asked)
    } finally {
      forgetTyped(next.ahead)
      isBooking.value = false
    }
  })

  /** Resolves when nothing waits any more, and tells whether anything did. */
  async function booked(): Promise<boolean> {
    if (!isBusy.value) return false
    await new Promise<void>((resolve) => {
      watch(isBusy, () => resolve(), { once: true })
    })
    return true
  }

  onScopeDispose(() => waiting.forEach(({ ahead }) => forgetTyped(ahead)))

  const start = () => initAppScan(scan)
  const stop = () => closeAppScan(scan)
  onShow(start)
  onHide(stop)
  onScopeDispose(stop)
  // A widget may join a screen that shows already.
  if (screen.isReady && topScreen() === screen) start()

  return { scan, type, booked }
}
