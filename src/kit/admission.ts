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

/** Tells whether the operator may see this screen. If not, it says so, and closes. */
export async function admitOperator(screen: { route: string; options: Options }): Promise<boolean> {
  if (await admits(screen)) return true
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
