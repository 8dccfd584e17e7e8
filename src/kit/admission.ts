import { session } from '@/common/session'
import {
  back,
  goHome,
  leave,
  screenBelow,
  topScreen,
  type Options,
  type Screen,
} from '@/common/wxp'
import { admits, tellNoRight } from '@/pagebm/access'
import { refreshGrant } from './home/operatorData'

/**
 * Tells whether the operator may see this screen. If not, it says so, and closes. It rejects while
 * nobody knows what they may do.
 */
export async function admitOperator(screen: { route: string; options: Options }): Promise<boolean> {
  if (await admits(screen)) return true
  // They have just been asked for, and the operator was told why they didn't come.
  if (!session.operatorGrant) throw new Error('获取权限失败')
  // The right may have been given since.
  await refreshGrant()
  if (await admits(screen)) return true
  const top = topScreen()
  if (top === screen) await refuse(top)
  return false
}

/** Leads back to where the operator came from, or home after an address that leads here alone. */
export async function refuse(screen: Screen) {
  await tellNoRight()
  if (topScreen() !== screen) return
  if (screenBelow(screen)) back()
  else leave(goHome)
}
