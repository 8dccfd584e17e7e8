import type { PosterElement } from './drawing'

interface Sheet {
  width: number
  height: number
  /** How far the elements stand from where the picture has them. */
  left: number
  top: number
}

/**
 * The elements of a screen as a picture of this size has them. The first is the frame of all:
 *
 * - `data-etype` is the type of whatever isn't a picture; a text unless given.
 * - `data-enode` is the text, `data-line` the most lines, `data-textdelete` strikes it through.
 */
export function measureElements(elements: HTMLElement[], sheet: Sheet): PosterElement[] {
  const frame = elements[0]?.getBoundingClientRect()
  if (!frame) return []
  const [across, down] = [frame.width / sheet.width, frame.height / sheet.height]
  return elements.map((element) => {
    const { left, top, width, height } = element.getBoundingClientRect()
    const { etype, enode, line, textdelete } = element.dataset
    const style = getComputedStyle(element)
    const path = element instanceof HTMLImageElement ? element.currentSrc || element.src : ''
    const size = Number.parseFloat(style.fontSize) / across
    const radius = (Number.parseFloat(style.borderRadius) || 0) / across
    return {
      type: path ? 'image' : ((etype as PosterElement['type'] | undefined) ?? 'text'),
      x: (left - frame.left + sheet.left) / across,
      y: (top - frame.top + sheet.top) / down,
      width: width / across,
      height: height / down,
      text: enode,
      font: `${style.fontWeight} ${size}px ${style.fontFamily}`,
      size,
      color: style.color,
      line: Number(line ?? 1),
      textdelete: textdelete === 'true',
      path,
      ...(style.objectFit === 'cover' && { shape: radius, mode: 'cover' }),
      radius,
      backgroundColor: style.backgroundColor,
    }
  })
}
