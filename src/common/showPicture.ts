import { showImagePreview } from 'vant'
import { topScreen } from './wxp'

export function showPicture(path: string) {
  const holders = topScreen()?.hooks.back
  const preview = showImagePreview({
    images: [path],
    // A mouse has no taps that it would close by.
    closeable: true,
    closeOnPopstate: false,
    onClose: () => holders?.delete(close),
  })
  function close() {
    preview?.close()
    return true
  }
  holders?.add(close)
}
