import { settings } from '@/common/config'
import {
  isDalvo,
  isJM,
  isJN,
  isMorvel,
  isOnlyMorvel,
  isOnlyQuaden,
  isOnlyVarsen,
  isQuaden,
  isVarsenSelf,
  isZB,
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

/**
 * Whether new goods are filed in this shop at all. In the quaden family the head office alone keeps
 * them, and elsewhere a chain may keep its franchise stores from it.
 */
export const shopAddsGoods = () =>
  isQuaden() ? isZB() : !(isOnlyVarsen() && isJM()) || session.isFranchiseeAddItems === 'Y'

export const mayAddGoods = () => session.goodAddUse && shopAddsGoods()

/** The yearly report is for the first account of a tenant alone. */
export const mayReadYear = () => session.operatorCode === '1001'
