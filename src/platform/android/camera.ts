import { browserCamera } from '../browser/camera'
import { offerSettings } from '../dialogs'
import type { Camera } from '../services'
import { ask } from './bridge'

/** A web view shows the camera's picture, but refuses to say what is allowed. */
export const androidCamera: Camera = {
  ...browserCamera,
  askPermission: () => ask('allowCamera', {}),

  async scanCode() {
    const isAllowed = await ask('allowCamera', {})
    const goes = !isAllowed && (await offerSettings('需要相机权限才能使用扫码功能'))
    // Without the camera, codes in the album's pictures can still be read.
    return goes ? undefined : browserCamera.scanCode()
  },
}
