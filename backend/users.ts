/*
 * Manages a tenant's users and lists the roles, salesmen and cashiers to choose from. A user lives
 * in two places: the operator holds what a login needs, and files holds the record as last saved,
 * without its password. save checks a record before fill writes both, and fileOf joins them again
 * for the calls that show or filter users. Until a user has been saved, fileOf makes up the
 * missing fields from the operator.
 */
import type { Operator as UserFile } from '../src/services/user'
import type { Named } from './goods'
import { newerPage, type Paging } from './paging'
import { salesmen } from './partners'
import { onlyWith } from './permission'
import { ok, refuse, type Area, type Ask } from './server'
import type { Branch, Operator, Tenant } from './world'

interface Role extends Named {
  /** Of the branches whose users can have it. */
  branchTypes: string
  role: Operator['role']
}

const ADMINISTRATOR = '1001'

/**
 * The order counts: fill takes the first entry that a user has. Entries can share a role, as 3 and
 * 5 do with clerk.
 */
const roles: Role[] = [
  { Id: 1, Code: '01', Name: '系统管理员', branchTypes: 'Z', role: 'owner' },
  { Id: 2, Code: '02', Name: '店长', branchTypes: 'ZS', role: 'manager' },
  { Id: 3, Code: '03', Name: '收银员', branchTypes: 'ZSJ', role: 'clerk' },
  { Id: 4, Code: '04', Name: '加盟商', branchTypes: 'J', role: 'franchisee' },
  { Id: 5, Code: '05', Name: '理货员兼生鲜称重与临期商品检查', branchTypes: 'SJ', role: 'clerk' },
]

/** What was entered for a user beyond what a login needs. */
const files = new WeakMap<Operator, Partial<UserFile>>()

export function fileOf(operator: Operator): UserFile {
  const { id, code, name, branch, role, isLocked, salesmanId = 0 } = operator
  // Later entries win: defaults from the role, then the saved record, then the operator's own
  // fields, so an outdated code or branch in the record can't show. A clerk who was never saved
  // gets the role ids 3 and 5.
  return {
    DiscountLimit: role === 'clerk' ? 90 : 1,
    IsCashier: role === 'clerk' ? 'Y' : 'N',
    DeliveryPriceGrant: role === 'clerk' ? 1 : 7,
    InPriceGrant: role === 'owner' || role === 'manager' ? 7 : 1,
    IsSalesman: salesmanId ? 'Y' : 'N',
    SalesmanId: salesmanId,
    RoleIdList: roles.filter((one) => one.role === role).map(({ Id }) => Id),
    ...files.get(operator),
    Id: id,
    Code: code,
    Name: name,
    BranchId: branch.Id,
    Status: isLocked ? 'N' : 'Y',
  }
}

const byId = ({ operators }: Tenant, id: unknown) => operators.find((one) => one.id === Number(id))

function search({ tenant, params }: Ask<Paging & { Query?: string; BranchId?: number }>) {
  const { Query = '', BranchId } = params
  const found = tenant.operators
    .filter(({ branch }) => !BranchId || branch.Id === BranchId)
    .filter(({ code, name }) => `${code} ${name}`.includes(Query))
  const rows = found.map((operator) => {
    const { RoleIdList, ...file } = fileOf(operator)
    const own = roles.filter(({ Id }) => RoleIdList.includes(Id))
    const OperatorRoles = own.map(({ Name: RoleName }) => ({ RoleName }))
    return { ...file, BranchName: operator.branch.Name, OperatorRoles }
  })
  return ok(newerPage(rows, params))
}

function show({ tenant, params }: Ask<{ Id: string }>) {
  const operator = byId(tenant, params.Id)
  if (!operator) return refuse('用户不存在')
  const { Name: BranchName, Type: BranchType } = operator.branch
  return ok({ ...fileOf(operator), BranchName, BranchType })
}

/** Why a user can't be stored, if there is a reason. */
function fault({ operators }: Tenant, { Id, Code, Status, RoleIdList }: UserFile) {
  // Leaving out the user's own id lets an edit keep its code.
  if (operators.some(({ id, code }) => id !== Id && code === Code)) return '用户编号已存在'
  if (Code !== ADMINISTRATOR) return undefined
  return Status === 'N' || !RoleIdList.includes(1) ? '不能停用管理员或移除其角色' : undefined
}

function fill(operator: Operator, file: UserFile, branch: Branch) {
  operator.code = file.Code
  operator.name = file.Name
  // An empty password leaves the old one in place.
  operator.password = file.Password || operator.password
  operator.branch = branch
  operator.isLocked = file.Status === 'N'
  // The table decides, not the order of the ids sent: 3 and 2 give manager, since 2 comes first in
  // roles. Without a known id the user becomes a clerk.
  operator.role = roles.find(({ Id }) => file.RoleIdList.includes(Id))?.role ?? 'clerk'
  // fileOf copies the stored record into answers, so the password must not get into it.
  const { Password: _secret, ...known } = file
  files.set(operator, known)
}

function save({ tenant, params }: Ask<UserFile>) {
  const branch = tenant.branches.find(({ Id }) => Id === params.BranchId)
  if (!branch) return refuse('门店不存在')
  const message = fault(tenant, params)
  if (message) return refuse(message)
  const known = byId(tenant, params.Id)
  if (params.Id && !known) return refuse('用户不存在')
  // One above the highest id: 4 and 7 give 8. This needs at least one operator, as Math.max of
  // nothing is -Infinity.
  const id = known?.id ?? Math.max(...tenant.operators.map((one) => one.id)) + 1
  const operator = known ?? { id, code: '', name: '', password: '', branch, role: 'clerk' }
  fill(operator, params, branch)
  if (!known) tenant.operators.push(operator)
  return ok(id)
}

function remove({ tenant, params: { ids } }: Ask<{ ids: number[] }>) {
  const isGone = ({ id }: Operator) => ids.includes(id)
  // One administrator among the ids stops the whole deletion; the others stay too.
  if (tenant.operators.some((one) => isGone(one) && one.code === ADMINISTRATOR)) {
    return refuse('不能删除管理员')
  }
  tenant.operators = tenant.operators.filter((one) => !isGone(one))
  return ok()
}

function listRoles({ params }: Ask<Paging & { branchType: string }>) {
  const own = roles.filter(({ branchTypes }) => branchTypes.includes(params.branchType))
  return ok(newerPage(own, params))
}

/** A salesman belongs to one user. */
function listSalesmen({ tenant, params }: Ask<Paging & { OperatorId: number }>) {
  // The user being edited is left out, so that their own salesman stays on offer.
  const others = tenant.operators.filter(({ id }) => id !== params.OperatorId).map(fileOf)
  const isFree = (salesman: Named) =>
    !others.some((one) => one.IsSalesman === 'Y' && one.SalesmanId === salesman.Id)
  return ok(newerPage(salesmen.filter(isFree), params))
}

function listCashiers({ tenant, params }: Ask<Paging & { BranchId?: number }>) {
  // IsCashier comes from fileOf, so a saved N takes a clerk off the list and a saved Y puts a user
  // of another role on it.
  const cashiers = tenant.operators
    .filter(({ branch }) => !params.BranchId || branch.Id === params.BranchId)
    .map(fileOf)
    .filter(({ IsCashier }) => IsCashier === 'Y')
  return ok(newerPage(cashiers, params))
}

export const users: Area = {
  calls: {
    'api/v1/Operator/index': search,
    'api/v1/Operator/query': listCashiers,
    ...onlyWith('userManagement', {
      'api/v1/Operator/create': save,
      'api/v1/Operator/edit': save,
      'api/v1/Operator/delete': remove,
      'api/v1/Operator/EditCashierPassword': () => ok(),
    }),
    'api/v1/Operator/{Id}': show,
    'api/v1/Role/index': listRoles,
    'api/v1/salesman/query': listSalesmen,
  },
}
