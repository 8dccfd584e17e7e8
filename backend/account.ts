/*
 * Answers the calls by which an operator finds a shop and logs in. A tenant can be looked up by
 * its code or by a bound account; `login` then checks the operator against the tenant's list,
 * stores the login under the request's token in `world.logins`, and returns the details of both in
 * one record. All of these are open calls, and only `login` changes the shared world.
 */
import { randomUUID } from 'node:crypto'
import { TenantType } from '../src/common/enums'
import { salesmen } from './partners'
import { ok, refuse, type Area, type Ask } from './server'
import { fileOf } from './users'
import type { Login, Tenant, World } from './world'

/** Came when the member programme was no longer given to everybody, and hasn't bought it. */
const hasProgramme = ({ edition }: Tenant) => edition !== TenantType.morvel

/** The industry whose shops make goods of others. */
const PROCESSING = 94

interface LoginParams {
  TenantId: number
  OperatorCode: string
  Password: string
}

function login({ params, token, world }: Ask<LoginParams>) {
  const tenant = world.tenants.find(({ id }) => id === params.TenantId)
  const operator = tenant?.operators.find(({ code }) => code === params.OperatorCode)
  if (!tenant || operator?.password !== params.Password) return refuse('账号或密码错误')
  // Comes after the password, so that a lock is told just to those who know it.
  if (operator.isLocked) return refuse('该账号已被锁定，请联系管理员')
  // Logging in elsewhere marks the operator's earlier logins rather than deleting them. The
  // request's own token is skipped, as its entry is simply overwritten below.
  for (const [other, earlier] of world.logins) {
    if (earlier.operator === operator && other !== token) earlier.isReplaced = true
  }
  const current: Login = { tenant, operator }
  world.logins.set(token, current)
  return ok(null, { QvTenantInfo: tenantInfo(current) })
}

/**
 * What a tenant hasn't set falls back by edition: without an `industry`, varsen gets 94 and the
 * others 1. A `SalesmanId` that no salesman has leaves the name undefined, which JSON drops.
 */
function tenantInfo({ tenant, operator }: Login) {
  const { branch, role } = operator
  const { IsSalesman, SalesmanId } = fileOf(operator)
  return {
    ProductType: tenant.edition,
    TenantId: tenant.id,
    TenantCode: tenant.code,
    TenantName: tenant.name,
    Phone: tenant.phone,
    IndustryId: tenant.industry ?? (tenant.edition === TenantType.varsen ? PROCESSING : 1),
    RegisterDate: hasProgramme(tenant) ? '2021-03-15 10:24:00' : '2024-03-15 10:24:00',
    FunctionGrants: [
      'vendorly',
      'EnableWholesaleModule',
      ...(hasProgramme(tenant) ? ['MemberProgramCode'] : []),
      // Certificates that give a discount.
      ...(tenant.edition === TenantType.varsen ? ['VarsenCoupon'] : []),
    ],
    IsSaleModule: true,
    IsFranchiseeAddItems: 'Y',
    AgentCode: 'HZ018',
    AgentName: '杭州智店信息技术有限公司',
    BranchId: branch.Id,
    BranchName: branch.Name,
    BranchCode: branch.Code,
    BranchType: branch.Type,
    BranchAddress: branch.Address,
    BranchPhone: branch.Phone,
    OperatorId: operator.id,
    OperatorCode: operator.code,
    OperatorName: operator.name,
    IsSalesman,
    SalesmanId,
    SalesmanName: salesmen.find(({ Id }) => Id === SalesmanId)?.Name,
    DiscountLimit: role === 'clerk' ? 90 : 1,
    Roles: [role],
    HasInPriceGrant: role === 'owner' || role === 'manager',
    HasDeliveryPriceGrant: role !== 'clerk',
    BrandTenant: tenant.brand && brandTenant(tenant.brand),
  }
}

/**
 * Relies on the order of the branches: the first is taken as head office, the second as the store.
 * With a single branch the store's fields are undefined.
 */
function brandTenant({ id: TenantId, name: TenantName, branches }: Tenant) {
  const [headOffice, store] = branches
  return {
    TenantId,
    TenantName,
    BranchId: store?.Id,
    BranchName: store?.Name,
    ZBranchId: headOffice?.Id,
    ZBranchName: headOffice?.Name,
  }
}

/**
 * Compares the code exactly, so case and spaces count.
 */
function findTenant(world: World, code: string) {
  return world.tenants.find((tenant) => tenant.code === code)
}

export const account: Area = {
  calls: {},
  openCalls: {
    // Not recorded here; a token first leads to an operator when `login` stores one under it.
    Token: () => ok(randomUUID()),

    'platform/api/Tenant/GetTenantByCode': ({ params, world }: Ask<{ TenantCode: string }>) => {
      const tenant = findTenant(world, params.TenantCode)
      if (!tenant) return refuse('商户编号不存在')
      const { id, code, name, edition } = tenant
      return ok({ TenantId: id, TenantCode: code, TenantName: name, ProductType: edition })
    },

    'platform/api/Account/GetBoundAccount': ({ params, world }: Ask<{ Account: string }>) => {
      // The first match among all tenants wins, so an account bound twice leads to the tenant
      // listed first.
      for (const tenant of world.tenants) {
        const operator = tenant.operators.find(({ bound }) => bound?.includes(params.Account))
        if (operator) return ok({ TenantCode: tenant.code, OperatorCode: operator.code })
      }
      return refuse('该账号尚未绑定')
    },

    // Not an envelope like the others.
    'qvtool/WXQVTool/GetOpenID': () =>
      Response.json({ success: true, data: { openid: randomUUID(), unionid: randomUUID() } }),

    'api/v1/account/login': login,
    'qvtool/ClientQVTool/QVToolLogin': login,
  },
}
