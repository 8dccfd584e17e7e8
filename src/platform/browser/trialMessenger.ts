import { showModal } from '../dialogs'
import type { Messenger } from '../services'

/** Beside the local back end, whoever tries a payment out says how it ends. */
export const trialMessenger: Messenger = {
  loginCode: async () => 'trial',
  async pay({ package: order }) {
    const isPaid = await showModal({
      title: '模拟付款',
      content: '这笔付款是否成功？',
      confirmText: '成功',
      cancelText: '失败',
    })
    if (!isPaid) throw new Error('cancelled')
    const body = JSON.stringify({ package: order })
    await fetch('/backend/messenger/payments/confirm', { method: 'POST', body })
  },
}
