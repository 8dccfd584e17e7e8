import { goHome, leave, showMessage, topScreen, type Options } from '@/common/wxp'
import { mayOpen, NO_RIGHT } from '@/pagebm/access'
import { refreshGrant } from './home/operatorData'

/** Tells whether the operator may see this screen. If not, it says so, and leads home. */
export async function admitOperator(screen: { route: string; options: Options }): Promise<boolean> {
  if (mayOpen(screen)) return true
  // The right may have been given since.
  await refreshGrant()
  if (mayOpen(screen)) return true
  if (topScreen() === screen) await refuse()
  return false
}

export async function refuse() {
  await showMessage(NO_RIGHT)
  leave(goHome)
}
