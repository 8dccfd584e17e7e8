/*
 * Holds the requests of branches for new goods, one list per tenant, and answers the calls that
 * add, change, read, list and approve them. The handlers push to that list and change its entries
 * in place, so they depend on applicationsOf returning the same array for a tenant every time. An
 * application stays apart from the goods files until approve passes its form to store; it then
 * remains in the list with ApproveStatus 1.
 */
import { TenantType } from '../src/common/enums'
import { goodsOf, perTenant, type Goods } from './goods'
import { blank, store, tellFile } from './goodsFiles'
import { newerPage, type Paging } from './paging'
import { ok, recordIn, refuse, type Area, type Ask } from './server'
import type { Operator, Tenant } from './world'

/** A branch asks for a goods that the tenant doesn't keep yet. */
interface Application {
  Id: number
  BranchId: number
  BranchName: string
  OperatorCode: string
  OperatorName: string
  /** 1 is approved. */
  ApproveStatus: 0 | 1
  /** The goods file as the branch would have it. */
  Item: Record<string, unknown>
}

/**
 * The callback uses `by`, a const declared further down, so it may run only after the module has
 * loaded.
 */
const applicationsOf = perTenant(({ edition, operators }: Tenant): Application[] => {
  // The older back end files a branch's new goods at once.
  if (edition === TenantType.rt) return []
  const wishes = [
    { Code: '6980000000019', Name: '鲜榨甘蔗汁330ml', SalePrice: 6, PurcPrice: 3.5 },
    { Code: '6980000000026', Name: '手工麻花250g', SalePrice: 9.9, PurcPrice: 6 },
  ]
  return operators
    .filter(({ role }) => role === 'franchisee')
    .flatMap((operator) => wishes.map((Item, index) => by(operator, index + 1, Item)))
})

/**
 * Item is spread last, so a field of the form replaces the default of the same name: a form with
 * CategoryId 7 keeps 7, one without gets 3.
 */
const by = (
  { branch, code, name }: Operator,
  Id: number,
  Item: Application['Item'],
): Application => ({
  Id,
  BranchId: branch.Id,
  BranchName: branch.Name,
  OperatorCode: code,
  OperatorName: name,
  ApproveStatus: 0,
  Item: { CategoryId: 3, BrandId: 1, UnitId: 1, PurchaseTax: 0.13, SaleTax: 0.13, ...Item },
})

function create({ tenant, operator, params }: Ask<Record<string, unknown>>) {
  const applications = applicationsOf(tenant)
  // No handler takes an application off the list, so its length grows with every create: two
  // entries give id 3, then 4.
  const ItemId = applications.length + 1
  applications.push(by(operator, ItemId, recordIn(params)))
  return ok({ ItemId })
}

function edit({ tenant, params }: Ask<Record<string, unknown>>) {
  // Compared without conversion, so Id has to arrive as a number; in `read` it is text from the
  // path and is converted first.
  const application = applicationsOf(tenant).find(({ Id }) => Id === params.Id)
  if (!application) return refuse('申请不存在')
  application.Item = recordIn(params)
  return ok()
}

function read({ tenant, params }: Ask<{ Id: string }>) {
  const application = applicationsOf(tenant).find(({ Id }) => Id === Number(params.Id))
  if (!application) return refuse('申请不存在')
  // blank() fills what the form lacks. The application's Id comes last, so an Id within the form
  // can't replace it.
  const Item = { ...blank(), ...application.Item, Id: application.Id } as Goods
  return ok(tellFile(tenant, Item, application.BranchId))
}

interface ListQuery extends Paging {
  Query: string
  /** 0 for all. */
  BranchId: number
  ApproveStatus: number
}

function list({ tenant, params }: Ask<ListQuery>) {
  const { Query, BranchId, ApproveStatus } = params
  // An empty Query is part of any text and so sets no limit.
  const found = applicationsOf(tenant).filter(
    ({ Item, ...application }) =>
      application.ApproveStatus === ApproveStatus &&
      (BranchId === 0 || application.BranchId === BranchId) &&
      `${Item.Code} ${Item.SelfCode} ${Item.Name}`.includes(Query),
  )
  const { Data, TotalCount } = newerPage(found, params)
  return ok({ Data: Data.map(rowOf), Count: TotalCount })
}

function rowOf({ Item: { Code, Name, SelfCode }, ...application }: Application) {
  return { ...application, Code, Name, SelfCode }
}

function approve({ tenant, operator, params }: Ask<{ ItemIds: unknown[] }>) {
  if (operator.branch.Type !== 'Z') return refuse('新品由总部审核')
  const ids = new Set(params.ItemIds.map(Number))
  const chosen = applicationsOf(tenant).filter(({ Id }) => ids.has(Id))
  const codes = new Set(goodsOf(tenant).goods.map(({ Code }) => Code))
  // Runs before the first store, so a code that is already in use stops the approval with no goods
  // added.
  const known = chosen.find(({ Item }) => codes.has(String(Item.Code)))
  // All or none.
  if (known) return refuse(`货号已存在：${known.Item.Code}`)
  for (const application of chosen) {
    // store takes a form with a known Id for an edit of that goods. Ids in a form don't count
    // here, so the field is dropped and store adds a new file.
    const { Id: _, ...form } = application.Item
    store(tenant, form, application.BranchId)
    application.ApproveStatus = 1
  }
  return ok()
}

export const goodsApplications: Area = {
  calls: {
    'api/v1/ItemPrev/create': create,
    'api/v1/ItemPrev/edit': edit,
    'api/v1/ItemPrev/(?<Id>\\d+)': read,
    'api/v1/ItemPrev/Index': list,
    'api/v1/ItemPrev/approve': approve,
  },
}
