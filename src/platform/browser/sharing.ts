import { inTurn } from '../questions'
import type { Sharing } from '../services'
import { browserDialogs } from './dialogs'

export const browserSharing: Sharing = {
  async share({ title, path }) {
    const { origin, pathname, href } = location
    const url = path ? `${origin}${pathname}#/${path.replace(/^\//, '')}` : href
    if (navigator.share) await navigator.share({ title, url }).catch(allowCancelling)
    else await offerCopy(`${title} ${url}`)
  },
}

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
