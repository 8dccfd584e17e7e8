import { computed, onScopeDispose, ref } from 'vue'
import { toNothing } from '@/common/failures'
import type { UploadTask } from '@/common/wxp'
import { compress, platform, showLoading, showMessage, showToast } from '@/common/wxp'

/** Sends the file at this path. Resolves with where the back end keeps it. */
type SendPicture = (
  path: string,
  onProgress: (event: { progress: number }, task: UploadTask) => void,
) => Promise<string | undefined>

/** The one picture of a record: chosen by the operator, and sent at once. */
export function usePicture(send: SendPicture, keep: (path: string) => void) {
  /** What is on its way: the phone's own picture, until it has been stored. */
  const upload = ref<{ path: string; progress: number }>()
  let task: UploadTask | undefined
  let latest = 0

  async function choose() {
    const [picture] = await platform.pictures.choose(1)
    if (!picture) return
    // Paths in a browser have no ending that would tell.
    if (!/^image\/(png|jpe?g)$/.test(picture.type)) {
      await showMessage('图片必须是png或者jpg格式')
      return
    }
    const own = ++latest
    const release = showLoading()
    const path = await compress(picture.path).catch(toNothing).finally(release)
    if (path && own === latest) await run(path, own)
  }

  async function run(path: string, own: number) {
    upload.value = { path, progress: 0 }
    const stored = await send(path, ({ progress }, running) => {
      if (own !== latest) return running.abort()
      task = running
      if (upload.value) upload.value.progress = progress
    }).catch(toNothing)
    if (own !== latest) return
    end()
    if (stored) keep(stored)
    else showToast('图片上传失败，请重试')
  }

  function end() {
    latest++
    task = undefined
    upload.value = undefined
  }

  /** Gives up what is on its way; the record keeps the picture that it had. */
  function stop() {
    task?.abort()
    end()
  }
  onScopeDispose(stop)

  function cancel() {
    stop()
    showToast('图片上传失败，请重试')
  }

  return { upload, isUploading: computed(() => upload.value !== undefined), choose, cancel, stop }
}
