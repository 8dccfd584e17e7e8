/*
 * Guards the start of the shelf life screen: `enter` runs `begin` only after `admits` has agreed,
 * or without asking it when the option `from` isn't gzh.
 */
import { autoLogin } from '@/bll/account'
import { addPoint } from '@/bll/usagePoint'
import { goHome, showMessage, useOptions } from '@/common/wxp'
import { refreshBranches, refreshGrant } from '@/kit/home/operatorData'
import { getDefaultMenusObject, isGranted } from '@/pagebm/authority'
import { session } from '@/common/session'

/** Begins at once, or for a link of the official account as soon as the operator may look. */
export function useEntry(begin: () => void) {
  const { from } = useOptions<{ from: string }>()

  async function enter() {
    // A refused visit is not counted as usage either.
    if (from === 'gzh' && !(await admits())) return
    addPoint('保质期管理')
    begin()
  }
  void enter()
}

async function admits(): Promise<boolean> {
  if (!(await autoLogin('pages/login/login?from=shelfLife'))) return false
  // Must come before the check below, which reads the grant from the session.
  await refreshGrant()
  const entry = getDefaultMenusObject().shelfLifeWarning
  // An entry without control needs no grant; any other must be both open and granted.
  if (entry.noControl || (entry.open && isGranted(entry, session.operatorGrant))) {
    await refreshBranches()
    return true
  }
  await showMessage('您暂无权限访问此页面！')
  goHome()
  return false
}
