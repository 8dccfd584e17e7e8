import { getCache, removeCacheSync, setCache } from '@/common/newCache'
import type { Choice } from '@/common/pickers'
import { session } from '@/common/session'

const LIFE = 30 * 24 * 3_600_000

const idOf = ({ tenantId, branchId, operatorId } = session) =>
  `salemancacheid-${tenantId}-${branchId}-${operatorId}`

/** The salesman who is credited with the member cards that this operator opens here. */
export const boundSalesman = () => getCache<Choice>(idOf())

/** Without one, nobody is credited any more. */
export function bindSalesman(salesman?: Choice) {
  if (salesman) setCache({ id: idOf(), value: salesman, timed: Date.now() + LIFE })
  else removeCacheSync(idOf())
}
