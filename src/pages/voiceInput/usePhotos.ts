import { ref } from 'vue'
import { compress, platform, showLoading, showModal, showToast } from '@/common/wxp'
import type { Picture, PictureSource } from '@/platform/services'

export interface Photo extends Pick<Picture, 'path' | 'mark'> {
  /** Why it couldn't be read. It can be sent again. */
  trouble?: string
}

const MOST = 9
const TOO_MANY = `最多只能选择${MOST}张图片`
const WIDTH = 1920
const SOURCES = {
  camera: { quality: 0.7, failed: '拍照失败，请重试' },
  album: { quality: 0.8, failed: '选择图片失败，请重试' },
}

/** The photos that wait to be read, each on its own: those that can't be stay. */
export function usePhotos(read: (photo: Photo) => Promise<() => void>) {
  const photos = ref<Photo[]>([])
  const known = new Set<string>()

  /** A page that is read twice would be booked twice. */
  async function withoutRepeats(chosen: Picture[]) {
    const fresh = chosen.filter(({ mark }) => !known.has(mark))
    const repeats = chosen.length - fresh.length
    const content = `有${repeats}张图片已添加过，是否重复添加？`
    return repeats > 0 && (await showModal({ content })) ? chosen : fresh
  }

  async function take(source: PictureSource) {
    const free = MOST - photos.value.length
    if (free <= 0) return showToast(TOO_MANY)
    const { quality, failed } = SOURCES[source]
    const chosen = await platform.pictures.choose(free, source).catch(() => showToast(failed))
    if (!chosen) return
    const wanted = await withoutRepeats(chosen)
    if (wanted.length > free) showToast(TOO_MANY)
    const release = showLoading()
    // One after the other: unpacked, each takes tens of megabytes.
    for (const { path, mark } of wanted.slice(0, free)) {
      const small = await compress(path, { width: WIDTH, quality }).catch(() => path)
      known.add(mark)
      photos.value.push({ path: small, mark })
    }
    release()
  }

  async function send() {
    const sent = [...photos.value]
    if (sent.length === 0) return showToast('请先选择图片')
    const outcomes = await Promise.allSettled(sent.map(read))
    // Their goods come in the order of the photos, whichever was read first.
    for (const outcome of outcomes) if (outcome.status === 'fulfilled') outcome.value()
    photos.value = sent.flatMap((photo, index) => {
      const outcome = outcomes[index]
      if (outcome?.status !== 'rejected') return []
      return { ...photo, trouble: (outcome.reason as Error).message }
    })
  }

  function drop(index: number) {
    for (const { mark } of photos.value.splice(index, 1)) known.delete(mark)
  }

  return { photos, take, send, drop }
}
