import { offerSettings, showLoading, showMessage } from '../dialogs'
import { ALLOW_IN_SETTINGS, type Album, type AppUpdate, type Documents } from '../services'
import { toBase64 } from './base64'
import { ask } from './bridge'

const TIMEOUT = 60_000
const UPDATE_TIMEOUT = 600_000

/** Back ends may still name files by plain http, which phones refuse. */
function safeAddress(address: string): URL {
  const url = new URL(address)
  url.protocol = 'https:'
  return url
}

export const androidAlbum: Album = {
  async save(picture) {
    const file = await (await fetch(picture)).blob()
    const { type } = file
    const name = `${Date.now()}.${type.replace('image/', '')}`
    try {
      await ask('savePicture', { name, type, bytes: await toBase64(file) })
      return 'saved'
    } catch (error) {
      if (String(error).endsWith(ALLOW_IN_SETTINGS)) await offerSettings('需要权限才能保存到相册')
      throw error
    }
  },
}

export const androidDocuments: Documents = {
  async open(address) {
    // Names of files may be in Chinese, which the phone would send as it stands.
    const { href, pathname } = safeAddress(address)
    const name = decodeURIComponent(pathname.split('/').at(-1) ?? '')
    const status = await ask('download', { url: href, name, timeout: TIMEOUT })
    if (status === 200 && !(await ask('show', { name }))) {
      void showMessage('手机上没有可以打开此文件的应用')
    }
    return status
  },
}

/** The phone's installer takes a package only from whoever signed the app that is installed. */
export const androidUpdate: AppUpdate = {
  async install({ version, url }) {
    const release = showLoading('正在下载新版本..')
    try {
      const name = `${version}.apk`
      const { href } = safeAddress(url)
      const status = await ask('download', { url: href, name, timeout: UPDATE_TIMEOUT })
      if (status !== 200 || !(await ask('show', { name }))) throw new Error(String(status))
    } catch (error) {
      void showMessage('新版本下载失败，请稍后重试')
      throw error
    } finally {
      release()
    }
  },
}
