import { isMorvel, isVarsenSelf } from '@/common/edition'
import type { Choice } from '@/common/pickers'
import { session } from '@/common/session'
import type {
  FilterRow,
  ListRow,
  PickerRow,
  TextRow,
} from '@/components2/qv-report-query-select/filterRows'
import { supportVendorly } from '@/pagebm/modules'
import { businessWays } from '@/services/product/goodsTypes'
import type { ReportQuery } from '@/services/report'
import { refreshMemberBranches } from '../home/operatorData'

/** A row of a report's drawer, which also knows what the back end is asked for by its value. */
type ReportRow = FilterRow & { ask?(value: unknown): object }
export type ReportRows = Record<string, ReportRow>

type Asking<Row extends { none: unknown }> = Row & { ask(value: Row['none']): object }

/** Stands for every choice there is. */
export const all = { Id: 0, Name: '全部' }

/**
 * The branches that the operator may see reports of. A report begins with the one that was chosen
 * for reports; one that takes a single branch, with that of the login if that was "全部门店".
 */
export function branches({ isSingle = false } = {}): Asking<ListRow> {
  const { reportselectBranchId: Id = 0, reportselectBranchName: Name } = session
  const own = { Id: session.branchId, Name: session.branchName }
  return {
    kind: 'branches',
    label: '门店',
    none: isSingle && !Id ? own : { Id, Name },
    list: () => session.controlReportBranchs.filter((branch) => !isSingle || branch.Id),
    ask: ({ Id: BranchId }) => ({ BranchId }),
  }
}

/** The same for reports on members, of whom an operator may cover other branches. */
export const memberBranches = (): Asking<ListRow> => ({
  ...branches(),
  async list() {
    if (!isVarsenSelf() && !isMorvel()) return session.controlReportBranchs
    if (session.memberReportBranchs.length === 0) await refreshMemberBranches()
    return session.memberReportBranchs
  },
})

export const category: Asking<PickerRow> = {
  kind: 'picker',
  label: '类别',
  picker: 'category',
  none: { ...all, Code: '' },
  ask: ({ Code = '' }) => ({ CategoryCode: Code }),
}

export const brand: Asking<PickerRow> = {
  kind: 'picker',
  label: '品牌',
  picker: 'brand',
  none: all,
  ask: ({ Id }) => ({ BrandId: Id }),
}

export const vendor: Asking<PickerRow> = {
  kind: 'picker',
  label: '供应商',
  picker: 'supplier',
  none: all,
  ask: ({ Id }) => ({ VendorId: Id }),
}

/** A member's code with the name in brackets, as far as there are any. */
export function memberText({ Code = '', Name }: Choice): string {
  if (!Name || (!Code && Name === all.Name)) return Code || Name
  return `${Code}（${Name}）`
}

export const member: Asking<PickerRow> = {
  kind: 'picker',
  label: '会员',
  picker: 'member',
  none: all,
  text: memberText,
  ask: ({ Id }) => ({ MemberId: Id }),
}

export const memberCategory: Asking<PickerRow> = {
  kind: 'picker',
  label: '会员类别',
  picker: 'memberCategory',
  none: all,
  ask: ({ Id }) => ({ MemberCategoryId: Id }),
}

export const cashier: Asking<PickerRow> = {
  kind: 'picker',
  label: '收银员',
  picker: 'cashier',
  none: all,
  ask: ({ Id }) => ({ OperatorId: Id }),
}

/** Of the wholesale. */
export const salesman: Asking<PickerRow> = {
  kind: 'picker',
  label: '业务员',
  picker: 'operator',
  none: { Id: 0, Name: '' },
  ask: ({ Id }) => ({ WorkId: Id }),
}

export const customer: Asking<PickerRow> = {
  kind: 'picker',
  label: '批发客户',
  picker: 'reportCustomer',
  none: all,
  ask: ({ Id }) => ({ CustomerId: Id }),
}

/** `onlyType` narrows the kinds of documents on offer. */
export const transNoType = (onlyType?: string): Asking<PickerRow> => ({
  kind: 'picker',
  label: '业务类型',
  picker: 'transNoType',
  none: { ...all, Code: '' },
  pickerAsk: { onlyType },
  ask: ({ Code = '' }) => ({ TransNo: Code }),
})

/** Goods by their code or name. */
export const goods: Asking<TextRow> = {
  kind: 'text',
  label: '商品',
  none: '',
  placeholder: '请输入商品货号、名称',
  scans: true,
  ask: (text) => ({ ItemQuery: text.trim() }),
}

/** What most reports on goods are narrowed by. */
export const goodsRows = () => ({ branch: branches(), category, brand, vendor, goods })

/** The same for those that tell of a single branch. */
export const branchGoodsRows = () => ({
  ...goodsRows(),
  branch: branches({ isSingle: true }),
  vendor: { ...vendor, label: '主供应商' },
})

/** One of a few entries, of which the first stands for all. The back end knows it by this field. */
export const choices = (
  label: string,
  field: keyof ReportQuery,
  list: Choice[],
): Asking<ListRow> => ({
  kind: 'list',
  label,
  none: list[0] ?? all,
  list: () => list,
  ask: ({ Id }) => ({ [field]: Id }),
})

/** A text that the back end looks for. */
export const texts = (
  label: string,
  field: keyof ReportQuery,
  placeholder = `请输入${label}`,
): Asking<TextRow> => ({
  kind: 'text',
  label,
  none: '',
  placeholder,
  ask: (text) => ({ [field]: text.trim() }),
})

export const sheetNo = texts('单号', 'SheetNo')

/** How goods are bought in, as far as the tenant may choose. */
export function businessWay() {
  const isOffered = ({ Id }: Choice) => Id === 0 || isMorvel() || (Id === 2 && supportVendorly())
  const list = [{ Id: -1, Name: all.Name }, ...businessWays.filter(isOffered)]
  return choices('经营方式', 'BusinessWay', list)
}

/** For the calls that know a category by its number alone. */
export const categoryById: typeof category = {
  ...category,
  ask: ({ Id }) => ({ CategoryId: Id }),
}
