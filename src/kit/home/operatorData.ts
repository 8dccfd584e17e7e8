import { refreshLogin } from '@/bll/account'
import {
  checkAndSetDefaultBranch,
  setBranchs,
  setReportSelectBranch,
  withAllBranches,
} from '@/bll/branch'
import { getSysSetting } from '@/bll/sysSetting'
import { isMorvel, isVarsenSelf } from '@/common/edition'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import { getInfo } from '@/services/branch'

// Without an answer, what was known stays; the request layer has told the operator.

/** Asks what the operator may use. */
export async function refreshGrant(useCache = false) {
  const grant = await getOperatorGrant(useCache).catch(() => undefined)
  if (!succeeded(grant)) return
  session.operatorGrant = grant
  await refreshLogin()
}

/** Asks which branches the tenant has, and sees to it that the operator stands in one of theirs. */
export async function refreshBranches() {
  const reply = await getInfo().catch(() => undefined)
  if (reply?.Code !== 0 || reply.Data.length === 0) return
  setBranchs(reply.Data)
  checkAndSetDefaultBranch()
  if (!session.reportselectBranchName) setReportSelectBranch()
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

/** Asks for the branches whose member data the operator covers, where that can be a choice. */
export async function refreshMemberBranches() {
  if (!isVarsenSelf() && !isMorvel()) return
  const reply = await getInfo({ FilterByMemberBranch: true }).catch(() => undefined)
  if (reply?.Code !== 0 || reply.Data.length === 0) return
  session.memberBranchs = reply.Data
  session.isMemberBranchAll = reply.IsMemberBranchAll === true
  session.memberReportBranchs = session.isMemberBranchAll ? withAllBranches(reply.Data) : reply.Data
}
