/** The element whose scrolling moves this one, if there is any. */
export function scrollerOf({ parentElement: parent }: Element): Element | null {
  if (!parent) return null
  const { overflowY } = getComputedStyle(parent)
  const isScroller = overflowY === 'auto' && parent.scrollHeight > parent.clientHeight
  return isScroller ? parent : scrollerOf(parent)
}
