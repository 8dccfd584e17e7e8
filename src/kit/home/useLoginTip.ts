import { onScopeDispose, ref } from 'vue'
import { eventOn } from '@/common/broadcast'
import { session } from '@/common/session'
import { onHide, onShow, pause, platform } from '@/common/wxp'

type Account = Pick<typeof session, 'operatorCode' | 'tenantCode'>

const MOST_CHECKS = 6

/** Whether to show what the AI button can do: once for each account that logs in on this phone. */
export function useLoginTip() {
  const isShown = ref(false)
  const { storage } = platform

  function greet({ operatorCode, tenantCode }: Account) {
    const account = `${operatorCode}_${tenantCode}`
    if (!operatorCode || !tenantCode || storage.get('lastLoginAccount') === account) return
    storage.set('lastLoginAccount', account)
    isShown.value = true
  }

  async function greetNewcomer() {
    if (!storage.get('shouldShowTip')) return
    storage.remove('shouldShowTip')
    await pause(800)
    // Right after the app's start, the login may still be on its way.
    for (let check = 1; check < MOST_CHECKS && !session.operatorCode; check++) await pause(300)
    greet(session)
  }

  const hide = () => (isShown.value = false)
  eventOn('loginSuccess', greet)
  onShow(greetNewcomer)
  onHide(hide)
  // A tap anywhere takes it away, on the tabs too.
  addEventListener('click', hide)
  onScopeDispose(() => removeEventListener('click', hide))

  return { isShown, hide }
}
