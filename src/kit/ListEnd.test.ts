/*
 * Puts the end of a list on a screen where it never leaves the view, and counts the requests that
 * follow. A faked observer reports the end as visible, the paged list loads through a counted
 * function, and a failed page must stop the chain until the retry button is tapped.
 */
import { defineComponent, h } from 'vue'
import { expect, test, vi } from 'vitest'
import { usePagedList } from '@/common/usePagedList'
import { onReachBottom } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { showScreen } from './home/testing'
import ListEnd from './ListEnd.vue'

/** Whatever is looked at is in view, as on a screen too short to scroll. */
class InView {
  private readonly tell: (entries: { isIntersecting: boolean }[]) => void
  constructor(tell: InView['tell']) {
    this.tell = tell
  }
  observe() {
    // Reported after `observe` has returned, as a browser does it, and not from within the call.
    setTimeout(() => this.tell([{ isIntersecting: true }]))
  }
  disconnect() {}
}

test('an end that stays in view loads page after page, but asks no more after a failure', async () => {
  vi.stubGlobal('IntersectionObserver', InView)
  // Pages of two rows: two full ones, then 0 makes the third request fail. The retry gets 2, and
  // the 1 after it is a short page that ends the list, five requests in all.
  const sizes = [2, 2, 0, 2, 1]
  let id = 0
  const load = vi.fn(async () => {
    const size = sizes.shift()
    if (!size) throw new Error('offline')
    return { Code: 0, Data: null, rows: Array.from({ length: size }, () => ({ Id: ++id })) }
  })
  const screen = defineComponent(() => {
    const list = usePagedList(load, { pageSize: 2 })
    const { rows, isLoading, hasFailed, isFinished, retry } = list
    void list.reload()
    onReachBottom(list.loadMore)
    return () =>
      h(ListEnd, {
        isLoading: isLoading.value,
        hasFailed: hasFailed.value,
        isFinished: isFinished.value,
        rowCount: rows.value.length,
        onRetry: retry,
      })
  })
  const asked = () => load.mock.calls.length
  /** So many, and no more. */
  async function hasAsked(times: number) {
    await vi.waitUntil(() => asked() === times)
    // The wait above ends as soon as the number is reached, so a request too many would show only
    // after this pause.
    await new Promise((done) => setTimeout(done, 50))
    expect(asked()).toBe(times)
  }

  showScreen(screen)
  await hasAsked(3)
  await tap('重新加载')
  await hasAsked(5)
  vi.unstubAllGlobals()
})
