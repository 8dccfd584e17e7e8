/*
 * Keeps the platform camera open in an element while that element is rendered, and closes it when
 * the element changes or goes. A failure offers a retry; accepting it raises a counter that the
 * same watcher observes, so the failed camera is closed and another is opened.
 */
import { onWatcherCleanup, ref, shallowRef, watch, type Ref } from 'vue'
import { log } from '@/common/log'
import { offerRetry, platform, showToast } from '@/common/wxp'

/** Reads codes in the element for as long as it is there. */
export function useCameraView(
  area: Readonly<Ref<HTMLElement | null>>,
  heard: (code: string) => void,
) {
  const view = shallowRef<ReturnType<typeof platform.camera.open>>()
  const isLit = ref(false)
  const retries = ref(0)

  async function failed(error: unknown) {
    log.warn('APP扫码出错', error)
    if (await offerRetry(error, '扫码功能')) retries.value++
    else showToast('相机无法使用')
  }

  watch(
    [area, retries],
    ([element]) => {
      // The flag describes one opened camera, so a reopened one starts as unlit.
      isLit.value = false
      if (!element) return
      const opened = platform.camera.open(element, { heard, failed })
      view.value = opened
      onWatcherCleanup(() => opened.close())
    },
    { flush: 'post' },
  )

  async function toggleTorch() {
    try {
      await view.value?.setTorch(!isLit.value)
      isLit.value = !isLit.value
    } catch (error) {
      log.warn('闪光灯无法使用', error)
      showToast('闪光灯无法使用')
    }
  }

  return { isLit, toggleTorch }
}
