import { ref } from 'vue'
import { compress, platform, showLoading, showToast } from '@/common/wxp'
import type { PictureSource } from '@/platform/services'

export interface Photo {
  path: string
  /** Why it couldn't be read. It can be sent again. */
  trouble?: string
}

const MOST = 9
const WIDTH = 1920
const SOURCES = {
  camera: { quality: 0.7, failed: '拍照失败，请重试' },
  album: { quality: 0.8, failed: '选择图片失败，请重试' },
}

/** The photos that wait to be read, each on its own: those that can't be stay. */
export function usePhotos(read: (photo: Photo) => Promise<() => void>) {
  const photos = ref<Photo[]>([])

  async function take(source: PictureSource) {
    const free = MOST - photos.value.length
    if (free <= 0) return showToast(`最多只能选择${MOST}张图片`)
    const { quality, failed } = SOURCES[source]
    const chosen = await platform.pictures.choose(free, source).catch(() => showToast(failed))
    if (!chosen) return
    const release = showLoading()
    // One after the other: unpacked, each takes tens of megabytes.
    for (const { path } of chosen) {
      const small = await compress(path, { width: WIDTH, quality }).catch(() => path)
      photos.value.push({ path: small })
    }
    release()
  }

  async function send() {
    const sent = [...photos.value]
    if (sent.length === 0) return showToast('请先选择图片')
    const outcomes = await Promise.allSettled(sent.map(read))
    // Their goods come in the order of the photos, whichever was read first.
    for (const outcome of outcomes) if (outcome.status === 'fulfilled') outcome.value()
    photos.value = sent.flatMap(({ path }, index) => {
      const outcome = outcomes[index]
      if (outcome?.status !== 'rejected') return []
      return { path, trouble: (outcome.reason as Error).message }
    })
  }

  return { photos, take, send, drop: (index: number) => void photos.value.splice(index, 1) }
}
