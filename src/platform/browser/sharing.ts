import { inTurn } from '../questions'
import type { Sharing } from '../services'
import { browserDialogs } from './dialogs'

export const browserSharing: Sharing = {
  async share({ title, path }) {
    const { origin, pathname, href } = location
    const url = path ? `${origin}${pathname}#/${path.replace(/^\//, '')}` : href
    if ('share' in navigator) await openSheet({ title, url }, '链接已准备好，可以发送')
    else await offerCopy(`${title} ${url}`)
  },
}

/** Resolves with false when the operator thinks better of it. */
export const shareFile = (file: File) =>
  openSheet({ files: [file] }, '文件已准备好，可以保存或发送')

async function openSheet(content: ShareData, news: string): Promise<boolean> {
  // Browsers let an app share only for some seconds after a tap, and the content may take longer.
  if (!navigator.userActivation.isActive && !(await inTurn(() => askForTap(news)))) return false
  try {
    await navigator.share(content)
    return true
  } catch (error) {
    allowCancelling(error)
    return false
  }
}

const askForTap = (content: string) =>
  browserDialogs.modal({
    title: '',
    content,
    showCancel: true,
    confirmText: '继续',
    cancelText: '取消',
  })

function allowCancelling(error: unknown) {
  if (!(error instanceof DOMException && error.name === 'AbortError')) throw error
}

/** Where the browser has no way to share, the operator pastes the link into a chat. */
async function offerCopy(text: string) {
  let content = '链接已复制，可粘贴到聊天中发送'
  try {
    await navigator.clipboard.writeText(text)
  } catch {
    content = text
  }
  const note = { title: '分享', content, showCancel: false, confirmText: '确定', cancelText: '' }
  await inTurn(() => browserDialogs.modal(note))
}
