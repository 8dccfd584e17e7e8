import { setBranchs } from '@/bll/branch'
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
