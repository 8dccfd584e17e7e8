import { browserCamera } from '../browser/camera'
import { showModal } from '../dialogs'
import type { Camera } from '../services'
import { ask } from './bridge'

/** A web view shows the camera's picture, but refuses to say what is allowed. */
export const androidCamera: Camera = {
  ...browserCamera,
  askPermission: () => ask('allowCamera', {}),

  async scanCode() {
    const goes =
      !(await ask('allowCamera', {})) &&
      (await showModal({
        title: '提示',
        content: '需要相机权限才能使用扫码功能',
        confirmText: '去设置',
      }))
    if (goes) await ask('openSettings', {})
    // Without the camera, codes in the album's pictures can still be read.
    return goes ? undefined : browserCamera.scanCode()
  },
}
