import { refreshLogin } from '@/bll/account'
import { checkAndSetDefaultBranch, setBranchs, withAllBranches } from '@/bll/branch'
import { getSysSetting } from '@/bll/sysSetting'
import { isMorvel, isVarsenSelf } from '@/common/edition'
import { toNothing } from '@/common/failures'
import { behindScreen, quietly } from '@/common/http'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import { getInfo } from '@/services/branch'

// Without an answer, what was known stays; the request layer has told the operator.

/** Asks what the operator may use. */
export async function refreshGrant(useCache = false) {
  const ask = () => getOperatorGrant(useCache)
  const grant = await behindScreen(ask, session.operatorGrant !== null).catch(toNothing)
  if (succeeded(grant)) await refreshLogin()
}

/** Asks which branches the tenant has, and sees to it that the operator stands in one of theirs. */
export async function refreshBranches() {
  const reply = await behindScreen(getInfo, session.Branchs.length > 0).catch(toNothing)
  if (reply?.Code !== 0 || reply.Data.length === 0) return
  setBranchs(reply.Data)
  checkAndSetDefaultBranch()
}

/**
 * Makes a login complete: with all that screens know of the operator and the tenant. It rejects
 * without the number masks, since documents would be stored with other numbers than they had.
 */
export async function loadOperatorData() {
  await Promise.all([
    getSysSetting(),
    session.operatorGrant ?? refreshGrant(),
    session.Branchs.length > 0 || refreshBranches(),
  ])
}

/** Ahead of the workplace, which asks again for what can't be had yet. */
export async function loadAhead() {
  await quietly(() => Promise.all([getOperatorGrant(), refreshBranches(), getSysSetting()]))
}

/** Asks for the branches whose member data the operator covers, where that can be a choice. */
export async function refreshMemberBranches() {
  if (!isVarsenSelf() && !isMorvel()) return
  const ask = () => getInfo({ FilterByMemberBranch: true })
  const reply = await behindScreen(ask, session.memberBranchs.length > 0).catch(toNothing)
  if (reply?.Code !== 0 || reply.Data.length === 0) return
  session.memberBranchs = reply.Data
  session.isMemberBranchAll = reply.IsMemberBranchAll === true
  session.memberReportBranchs = session.isMemberBranchAll ? withAllBranches(reply.Data) : reply.Data
}
