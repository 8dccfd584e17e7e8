import { ref, shallowRef } from 'vue'
import { findBranches } from '@/bll/branch'
import { isOnlyVarsen, isMorvel, isSolvane, isVarsen, isZB } from '@/common/edition'
import { toNothing } from '@/common/failures'
import type { Choice } from '@/common/pickers'
import type { BranchRecord } from '@/common/records'
import { session } from '@/common/session'
import { getYHInfo, queryBranchDetail } from '@/services/branch'

export const NONE: Choice = { Id: 0, Name: '' }

/** The branches of a new requisition: who ships, who asks, and what of it the operator may choose. */
export function useBranches() {
  const branches = shallowRef<BranchRecord[]>([])
  const shipping = ref(NONE)
  const asking = ref(isVarsen() && isZB() ? NONE : ownBranch())
  const isShippingLocked = ref(true)

  async function load(settings: Record<string, string>) {
    isShippingLocked.value = isOnlyVarsen() ? settings.IsDeliverBranchCanChange !== 'N' : isMorvel()
    if (isVarsen()) {
      await loadNewer()
      if (isSolvane() && session.isUseNewDelivery) await chooseUsual()
    } else {
      const reply = await getYHInfo({ YHBranch: session.branchId }, true).catch(toNothing)
      branches.value = reply?.Code === 0 ? reply.Data : []
      shipping.value = branches.value[0] ?? NONE
    }
  }

  /** The head office ships, also to an operator who may not work there. */
  async function loadNewer() {
    const granted = await findBranches()
    const known = granted.find(isHeadOffice)
    const headOffice = known ?? (await findBranches(everywhere)).find(isHeadOffice)
    branches.value = headOffice && !known ? [...granted, headOffice] : granted
    shipping.value = headOffice ?? NONE
  }

  /** Where distribution has its own rules, each branch has a usual shipper. The head office has none. */
  async function chooseUsual() {
    if (isZB()) {
      if (!isShippingLocked.value && branches.value.length > 0) shipping.value = NONE
      return
    }
    const reply = await queryBranchDetail({ Id: session.branchId }).catch(toNothing)
    const usual = reply?.Code === 0 ? reply.Data.DefaultYHBranchId : undefined
    shipping.value = branches.value.find(({ Id }) => Id === usual) ?? shipping.value
  }

  return { branches, shipping, asking, isShippingLocked, load }
}

const ownBranch = (): Choice => ({ Id: session.branchId, Name: session.branchName })
const everywhere = { IsSupervision: false, IsBranchGrant: false }
const isHeadOffice = ({ Type }: BranchRecord) => Type === 'Z'
