/*
 * Turns the back end's login reply into the state that the rest of the app reads. `fillSession`
 * maps the reply's fields onto the shared `session` object and gives the optional ones a fixed
 * fallback, so that readers needn't check for undefined. Rights are narrowed on the way: what
 * isn't clearly granted counts as refused.
 */
import { session, type Session } from '@/common/session'

interface BrandTenant {
  TenantId: number
  TenantName: string
  BranchId: number
  BranchName: string
  ZBranchId: number
  ZBranchName: string
}

/** The login reply: who logged in, where, and what for. */
export interface QvTenantInfo {
  ProductType: number
  TenantId: number
  TenantCode: string
  TenantName: string
  Phone?: string
  IndustryId?: number
  RegisterDate?: string
  BindFlag?: boolean
  FunctionGrants?: string[]
  IsSaleModule?: boolean
  IsFranchiseeAddItems?: string
  /** Only a franchise tenant has one. */
  BrandTenant?: BrandTenant | null
  AgentCode?: string
  AgentName?: string

  BranchId: number
  BranchName?: string
  BranchCode?: string
  BranchType?: string
  BranchAddress?: string
  BranchPhone?: string

  OperatorId: number
  OperatorCode: string
  OperatorName?: string
  OperatorImagePath?: string
  IsSalesman?: 'Y' | 'N'
  SalesmanId?: number
  SalesmanName?: string
  DiscountLimit?: number
  Roles?: string[]
  /** One of `granted`, or a refusal. */
  HasInPriceGrant?: unknown
  HasDeliveryPriceGrant?: unknown
  IsSuperviseArea?: boolean
  /** The branches that a data grant leaves to the operator; nothing without such a grant. */
  DataGrantBranchIds?: number[] | null
}

/** A text such as "N" must not show anybody what goods cost. */
const granted = new Set<unknown>([true, 'true', 'Y', 1])

/**
 * The session takes the tenant code from the caller, not from `info.TenantCode`.
 */
export function fillSession(info: QvTenantInfo, tenantCode: string) {
  const brand = info.BrandTenant
  // Anything but 'Y' blanks the salesman's id and name below, even where the reply carries them.
  const isSalesman = info.IsSalesman === 'Y'
  // `discountLimit` never falls below 1: a missing value or 0.8 gives 1, while 5 stays 5.
  // `isSetDataGrantControl` tells two empty branch lists apart: `[]` sets it, so the operator is
  // left no branch, whereas null clears it, so no such limit applies.
  const filled: Partial<Session> = {
    tenantId: info.TenantId,
    tenantCode,
    tenantName: info.TenantName,
    tenantType: info.ProductType,
    tenantPhone: info.Phone ?? '',
    IndustryId: info.IndustryId ?? 0,
    registerDate: info.RegisterDate ?? '',
    bindFlag: info.BindFlag ?? false,
    functionGrants: info.FunctionGrants ?? [],
    isSaleModule: info.IsSaleModule ?? false,
    isFranchiseeAddItems: info.IsFranchiseeAddItems ?? '',
    isJoinTenant: Boolean(brand),
    toTenantId: brand?.TenantId ?? '',
    toBranchId: brand?.BranchId ?? '',
    toZBranchId: brand?.ZBranchId ?? '',
    agentCode: info.AgentCode ?? '',
    agentName: info.AgentName ?? '',

    branchId: info.BranchId,
    branchName: info.BranchName ?? '',
    branchCode: info.BranchCode ?? '',
    branchType: info.BranchType ?? '',
    branchAddress: info.BranchAddress ?? '',
    branchPhone: info.BranchPhone ?? '',

    operatorId: info.OperatorId,
    operatorCode: info.OperatorCode,
    operatorName: info.OperatorName ?? '',
    operatorImagePath: info.OperatorImagePath ?? '',
    isSalesman,
    salesmanId: isSalesman ? (info.SalesmanId ?? '') : '',
    salesmanName: isSalesman ? (info.SalesmanName ?? '') : '',
    discountLimit: Math.max(1, info.DiscountLimit ?? 1),
    roles: info.Roles ?? [],
    hasInPriceGrant: granted.has(info.HasInPriceGrant),
    hasDeliveryPriceGrant: granted.has(info.HasDeliveryPriceGrant),
    isSuperviseArea: info.IsSuperviseArea ?? false,
    isSetDataGrantControl: Boolean(info.DataGrantBranchIds),
    dataGrantBranchIds: info.DataGrantBranchIds ?? [],
  }
  // Assigning in place keeps the one object that other modules import. The fields listed above
  // lose their values from an earlier login; those not listed, such as `sysSetting`, stay as they
  // are.
  Object.assign(session, filled)
}
