/*
 * Turns the operator's grant into session flags. getOperatorGrant requests the grant and, if it
 * succeeded, merges it and the flags from flagsOf into the session in one assignment. flagsOf gets
 * them in two ways: by testing menu entries with isGranted, and by looking for names in the
 * grant's own lists.
 */
import { isQuaden } from '@/common/edition'
import type { GrantEntry } from '@/common/records'
import { session, type OperatorGrant, type Session } from '@/common/session'
import { requestOperatorGrant } from '@/services/account'
import { getDefaultMenusObject, isGranted } from './authority'

/** Asks what the operator may use, and sets the session by it. */
export async function getOperatorGrant(useCache = false): Promise<OperatorGrant | undefined> {
  const grant = await requestOperatorGrant({ AppType: 1 }, useCache)
  // With no grant, or a Code other than 0, the session keeps its earlier flags. The caller still
  // gets the result and can look at the Code.
  if (grant?.Code === 0) Object.assign(session, { operatorGrant: grant, ...flagsOf(grant) })
  return grant
}

/**
 * Runs before the session is written, so it has to read the new grant from its parameter and not
 * from session.operatorGrant.
 */
function flagsOf(grant: OperatorGrant): Partial<Session> {
  const menu = getDefaultMenusObject()
  const may = (key: keyof typeof menu) => isGranted(menu[key], grant)
  // A list that is absent counts as holding nothing, which keeps the flag a boolean.
  const holds = (list: GrantEntry[] | undefined, name: string) =>
    list?.some(({ Name }) => Name === name) ?? false
  const goodEditUse = may('goodsFiles')
  const { OpertaorVipList: members, OperatorSystemList: system } = grant
  return {
    SheetLimitOptionList: grant.SheetLimitOptionList ?? [],
    isUseNewDelivery: Boolean(grant.NewChainVersion),
    isUseNewPromotion: isQuaden() || grant.UseNewPromotion === true,
    reportAuthority: [...(grant.OpertaorReportList ?? []), ...(grant.OpertaorLongReportList ?? [])],
    reportCanUse: may('reportMain'),
    hasSupplierGrant: holds(grant.OperatorPurchaseList, 'Supplier'),
    goodAddUse: may('goodsAdd'),
    goodEditUse,
    itemEditAuthority: goodEditUse,
    priceAdjustAuthority: may('priceAdjust'),
    purchaseOrderAuthority: may('purchaseOrder'),
    wholesaleCustomerAuthority: may('wholesaleCustomer'),
    hasCollectionGrant: may('customerCollection'),
    hasMemberCouponGrant: may('memberCoupon'),
    hasDepositGrant: holds(members, 'Deposit'),
    hasPickUpGrant: holds(members, 'PickUp'),
    hasAiAdviserGrant: may('aiAdviser'),
    check: may('stockCountOrder'),
    inventoryBatch: may('inventoryBatch'),
    inventoryVariance: may('inventoryVariance'),
    SystemSetting: holds(system, 'SystemSetting'),
    TenantInfo: holds(system, 'TenantInfo'),
    LableSetting: may('lableSetting'),
  }
}
