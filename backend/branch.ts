import { newerPage, type Paging } from './paging'
import { ok, type Area, type Ask } from './server'

interface BranchQuery extends Paging {
  ShowAllBranchItem?: boolean
  Query?: string
}

/** Every branch has two. */
export const warehousesOf = (branchId: number) => [
  // The usual one isn't the first.
  { Id: branchId * 10 + 2, Code: '01', Name: '冷藏仓库', IsDefault: false },
  { Id: branchId * 10 + 1, Code: '02', Name: '主仓库', IsDefault: true },
]

/** With `YHBranch` those that can ship to it; else all, and an operator's own store comes first. */
function listBranches({ tenant, operator, params }: Ask<{ YHBranch?: number }>) {
  const { branches } = tenant
  const own = operator.branch
  const Branchs = params.YHBranch
    ? branches.filter(({ Id }) => Id !== params.YHBranch)
    : [own, ...branches.filter(({ Id }) => Id !== own.Id)]
  // Which members an operator covers depends on the store too.
  return ok(null, { Branchs, IsMemberBranchAll: own.Type === 'Z' })
}

export const branch: Area = {
  calls: {
    'qvtool/ClientQVTool/QVToolBranch': listBranches,

    'api/v1/branch/query': ({ tenant, params }: Ask<BranchQuery>) => {
      const { Query = '' } = params
      const all = params.ShowAllBranchItem ? [{ Id: 0, Code: 'ALL', Name: '全部门店' }] : []
      const found = [...all, ...tenant.branches].filter(({ Name, Code }) =>
        `${Code} ${Name}`.includes(Query),
      )
      return ok(newerPage(found, params))
    },

    'api/v1/warehouse/query': ({ params }: Ask<{ BranchId: number }>) =>
      ok({ Data: warehousesOf(params.BranchId) }),
  },
}
