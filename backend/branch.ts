import { ok, type Area, type Ask } from './server'

interface BranchQuery {
  Query?: string
  PageIndex?: number
  PageSize?: number
}

export const branch: Area = {
  calls: {
    'qvtool/ClientQVTool/QVToolBranch': ({ tenant }: Ask) => ok(null, { Branchs: tenant.branches }),

    'api/v1/branch/query': ({ tenant, params }: Ask<BranchQuery>) => {
      const { Query = '', PageIndex = 0, PageSize = 20 } = params
      const found = tenant.branches.filter(({ Name, Code }) => `${Code} ${Name}`.includes(Query))
      const first = PageIndex * PageSize
      return ok({ Data: found.slice(first, first + PageSize), TotalCount: found.length })
    },
  },
}
