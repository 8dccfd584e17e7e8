import { setBranchs, withAllBranches } from '@/bll/branch'
import { eventEmit } from '@/common/broadcast'
import { session } from '@/common/session'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import { getInfo } from '@/services/branch'

// Without an answer, what was known stays; the request layer has told the operator.

/** Asks what the operator may use. */
export async function refreshGrant(useCache = false) {
  const grant = await getOperatorGrant(useCache).catch(() => undefined)
  if (grant?.Code !== 0) return
  session.operatorGrant = grant
  eventEmit('operatorGrantHasChanged', grant)
}

/** Asks which branches the tenant has. */
export async function refreshBranches() {
  const reply = await getInfo().catch(() => undefined)
  if (reply?.Code === 0) setBranchs(reply.Data)
}

/** The workplace has asked for both, unless the app began on another screen. */
export async function loadOperatorData() {
  if (!session.operatorGrant) await refreshGrant(true)
  if (session.Branchs.length === 0) await refreshBranches()
}

/** Asks for the branches whose member data the operator covers. */
export async function refreshMemberBranches() {
  const reply = await getInfo({ FilterByMemberBranch: true }).catch(() => undefined)
  if (reply?.Code !== 0 || reply.Data.length === 0) return
  session.memberBranchs = reply.Data
  session.isMemberBranchAll = reply.IsMemberBranchAll === true
  session.memberReportBranchs = session.isMemberBranchAll ? withAllBranches(reply.Data) : reply.Data
}
