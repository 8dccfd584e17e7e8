import { computed, ref } from 'vue'
import { log } from '@/common/log'
import { platform } from '@/common/wxp'
import { isRecord } from '@/platform/plainCopy'

const STORE = 'floating_window_position'
/** Pixels that a finger may slip, and milliseconds that it may stay, in a tap. */
const TAP_SLIP = 10
const TAP_TIME = 200

interface Press {
  clientX: number
  clientY: number
  time: number
  /** The button's corner, as it was. */
  left: number
  top: number
}

/** Lets a button be dragged about the phone. Released, it docks at the nearer side and stays. */
export function useFloating(width: () => number) {
  const { y: lastY, isLeft: wasLeft } = readPlace()
  const isLeft = ref(wasLeft === true)
  const x = ref<number>()
  const y = ref(lastY)
  /** In full view, and no longer about to tuck itself into the side. */
  const isAwake = ref(false)
  let pressed: Press | undefined
  let isTap = true

  const farRight = () => document.body.clientWidth - width()

  function press(event: PointerEvent) {
    const button = event.currentTarget as HTMLElement
    button.setPointerCapture(event.pointerId)
    isAwake.value = true
    isTap = true
    pressed = {
      clientX: event.clientX,
      clientY: event.clientY,
      time: Date.now(),
      left: isLeft.value ? 0 : farRight(),
      top: button.getBoundingClientRect().top,
    }
  }

  function move({ clientX, clientY }: PointerEvent) {
    if (!pressed) return
    const [right, down] = [clientX - pressed.clientX, clientY - pressed.clientY]
    if (Math.abs(right) + Math.abs(down) > TAP_SLIP) isTap = false
    x.value = pressed.left + right
    y.value = pressed.top + down
  }

  function release({ currentTarget }: PointerEvent) {
    if (!pressed) return
    if (Date.now() - pressed.time >= TAP_TIME) isTap = false
    pressed = undefined
    if (!isTap) dock((currentTarget as HTMLElement).getBoundingClientRect().top)
    x.value = undefined
  }

  function dock(top: number) {
    if (x.value !== undefined) isLeft.value = x.value <= farRight() / 2
    y.value = top
    isAwake.value = false
    keepPlace({ x: isLeft.value ? 0 : farRight(), y: top, isLeft: isLeft.value })
  }

  return {
    isLeft,
    isAwake,
    isDragging: computed(() => x.value !== undefined),
    x,
    y,
    press,
    move,
    release,
    /** Whether the click that follows a release was meant as one. */
    isTap: () => isTap,
  }
}

function readPlace(): { y?: number; isLeft?: unknown } {
  try {
    const place: unknown = JSON.parse(platform.storage.get(STORE) ?? 'null')
    if (isRecord(place) && typeof place.x === 'number' && typeof place.y === 'number')
      return { y: place.y, isLeft: place.isLeft }
  } catch (error) {
    log.warn('读取悬浮窗位置失败:', error)
  }
  return {}
}

function keepPlace(place: { x: number; y: number; isLeft: boolean }) {
  try {
    platform.storage.set(STORE, JSON.stringify({ ...place, timestamp: Date.now() }))
  } catch (error) {
    log.warn('保存悬浮窗位置失败:', error)
  }
}
