import { toNothing } from '@/common/failures'
import { succeeded } from '@/common/succeeded'
import { session } from '@/common/session'
import { open, platform, showMessage, showModal, showToast } from '@/common/wxp'
import { confirmDesktopLogin } from '@/services/account'

const DESKTOP = /^desktopLogin:(.+)$/
/** A link, so that a phone without the app finds the registration too. */
const REGISTRATION = /pages\/passportLogin\/passportLogin(\?.*)?$/

/** Scans a code that logs the desktop back office in, or one that lets a new tenant register. */
export async function scanAccountCode() {
  const text = await platform.camera.scanCode()
  if (!text) return
  const desktop = DESKTOP.exec(text)?.[1]
  const registration = REGISTRATION.exec(text)?.[0]
  if (desktop) await loginDesktop(desktop)
  else if (registration) {
    session.isScanLoginOrAuth = true
    open(registration)
  } else await showMessage('请扫描电脑端后台的登录二维码，或商户注册二维码', '无法识别该二维码')
}

async function loginDesktop(Code: string) {
  const { tenantName, operatorName, operatorCode } = session
  const isConfirmed = await showModal({
    title: '确认登录电脑端后台',
    content: `${tenantName}\n${operatorName}（${operatorCode}）`,
    confirmText: '登录',
  })
  if (!isConfirmed) return
  const reply = await confirmDesktopLogin({ Code }).catch(toNothing)
  if (!succeeded(reply)) return
  session.isScanLoginOrAuth = true
  showToast('电脑端已登录')
}
