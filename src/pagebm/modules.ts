import { settings } from '@/common/config'
import {
  isDalvo,
  isJM,
  isJN,
  isMorvel,
  isOnlyMorvel,
  isOnlyQuaden,
  isOnlyVarsen,
  isVarsenSelf,
} from '@/common/edition'
import { session } from '@/common/session'
import { dayOf } from '@/utils/date'

/** Tenants registered earlier have the member programme without buying it. */
const MEMBERS_SOLD_SINCE = '2023-06-01'

const hasBought = (name: string) => session.functionGrants.includes(name)

/** An app store tests with this tenant, who is offered no photo, voice or AI entries. */
export const approveAccount = () => settings.reviewAccounts.includes(session.tenantCode)

/** The tenant sells wholesale. */
export const openPF = () => !isJN() || hasBought('EnableWholesaleModule')

/** The tenant sells goods of its suppliers on their account. */
export const supportVendorly = () =>
  isMorvel() || ((isOnlyVarsen() || isDalvo()) && hasBought('vendorly'))

export const hasMemberGrant = () =>
  dayOf(session.registerDate) < MEMBERS_SOLD_SINCE || hasBought('MemberProgramCode')

/** Coupons and messages can be pushed to members. */
export const hasPush = () => isVarsenSelf() || isOnlyMorvel() || isDalvo() || isOnlyQuaden()

/** Franchise stores of some editions take their goods from the head office alone. */
export const mayAddGoods = () =>
  session.goodAddUse && !(isOnlyVarsen() && isJM() && session.isFranchiseeAddItems !== 'Y')
