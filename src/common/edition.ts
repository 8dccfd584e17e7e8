import { TenantType } from './enums'
import { session } from './session'

// The predicates overlap without being opposites: the fd edition, for one, is neither `isVarsen`
// nor `isRt`. Choose by the predicate that is meant, not by another one's negation.
const { varsen, rt, morvel, fennic, dalvo, jn, quaden, pb, gw, quadenPro } = TenantType
const onlyVarsen = [varsen, jn, gw]
const quadenFamily = [quaden, pb, quadenPro]
const solvane = [...onlyVarsen, morvel, dalvo]

export type Edition = number | string

function editions(members: readonly TenantType[]) {
  const known = new Set<number>(members)
  /** Tests the session's edition, or the one given (links give it as text). */
  return (edition: Edition | undefined = session.tenantType) =>
    edition !== undefined && edition !== '' && known.has(Number(edition))
}

/** Served by the newer back end. */
export const isVarsen = editions([...solvane, ...quadenFamily])
export const isVarsenSelf = editions([varsen])
export const isOnlyVarsen = editions(onlyVarsen)
export const isSolvane = editions(solvane)
export const isVarsenOrMorvelOrJnOrQuaden = editions([...onlyVarsen, morvel, quaden, quadenPro])
export const isRt = editions([rt, fennic])
export const isFennic = editions([fennic])
export const isJN = editions([jn, gw])
export const isGW = editions([gw])
export const isMorvel = editions([morvel, ...quadenFamily])
export const isOnlyMorvel = editions([morvel])
export const isMorvelAndQD = editions([morvel, quaden, pb])
export const isQuaden = editions(quadenFamily)
export const isOnlyQuaden = editions([quaden])
export const isQuadenAndPro = editions([quaden, quadenPro])
export const isQuadenPro = editions([quadenPro])
export const isPB = editions([pb])
export const isDalvo = editions([dalvo])

/** Goods may be searched by the code of a package, and counted in packages. */
export const hasMultiPackagesGrant = isVarsen

/** The login branch is the head office. */
export const isZB = () => session.branchType === 'Z'
export const userIsZBOperator = isZB
/** The login branch is a franchise store. */
export const isJM = () => session.branchType === 'J'
export const isQuadenZB = () => isQuaden() && isZB()
export const isClothIndustry = () => session.IndustryId === 49
