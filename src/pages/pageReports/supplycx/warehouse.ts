import { getBranchWarehouse, isCenterBranch } from '@/bll/branch'
import type { Choice } from '@/common/pickers'
import type { FilterValues, ListRow } from '@/components2/qv-report-query-select/filterRows'

/** The stock of all branches has none. */
const none = { Id: -1, Name: '' }
const all = { Id: 0, Name: '全部仓库' }

/** A warehouse of the chosen branch. */
export const warehouseRow: ListRow = {
  kind: 'list',
  label: '仓库',
  none,
  async list({ branch }: FilterValues<{ branch: ListRow }>) {
    if (!branch.Id) return []
    const { warehouseList = [] } = (await getBranchWarehouse(Number(branch.Id))) ?? {}
    return warehouseList.length > 1 ? [all, ...warehouseList] : warehouseList
  },
}

/** What the report of a branch begins with: in a shop, the warehouse that it sells from. */
export async function firstWarehouse({ Id }: Choice): Promise<Choice> {
  if (!Id) return none
  if (isCenterBranch(Number(Id))) return all
  return (await getBranchWarehouse(Number(Id)))?.warehouse ?? all
}
