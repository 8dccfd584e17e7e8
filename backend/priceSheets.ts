import dayjs from 'dayjs'
import { goodsById, perTenant, type Goods } from './goods'
import type { Paging } from './paging'
import { ok, refuse, type Answer, type Ask } from './server'
import type { Tenant } from './world'

const ALL_BRANCHES = -1

export interface Line {
  Id: number
  /** 0 removes a stored line. */
  ItemId: number
  /** `SalePrice` is the new price, `OrgSalePrice` the one before. */
  [price: string]: unknown
}

export interface Draft {
  BranchIds: number[]
  lines: Line[]
  Memo: string
}

/** A sheet that changes prices in its branches once it is approved. */
export type Sheet<Own extends Draft> = Own & {
  Id: number
  /** Counts the changes. Whoever wants to make one names the count that they have seen. */
  ModifiedCount: number
  /** 1 is approved, 3 stopped. */
  Status: 0 | 1 | 3
  SheetNo: string
  SheetNoFormat: string
  OperName: string
  OperDate: string
}

interface SheetQuery extends Paging {
  /** A part of the number. */
  SheetNo?: string
  Status?: number
  BeginDate?: string
  EndDate?: string
  BranchId?: number
}

type Change = { Id: number; ModifiedCount?: number }

interface Rules<Own extends Draft> {
  /** Begins the numbers of the sheets. */
  kind: 'AD' | 'CA'
  /** Why a sheet can't be saved. */
  refusal?(tenant: Tenant, draft: Own): Answer | undefined
  approved(tenant: Tenant, sheet: Sheet<Own>): void
  /** What a tenant has at the start, the oldest first. Those without a status get approved. */
  examples?(tenant: Tenant): (Own & { Status?: 0 | 3 })[]
}

export const today = () => dayjs().format('YYYY-MM-DD')
export const now = () => dayjs().format('YYYY-MM-DD HH:mm:ss')

/** A document's number, plain and as it is shown. */
export function sheetNumber(kind: string, id: number) {
  const parts = [kind, dayjs().format('YYMMDD'), String(id).padStart(4, '0')]
  return { SheetNo: parts.join(''), SheetNoFormat: parts.join('-') }
}

export const isForAll = ({ BranchIds }: Pick<Draft, 'BranchIds'>) =>
  BranchIds.includes(ALL_BRANCHES)

export const branchesOf = ({ branches }: Tenant, sheet: Pick<Draft, 'BranchIds'>) =>
  isForAll(sheet) ? branches : branches.filter(({ Id }) => sheet.BranchIds.includes(Id))

/** From now on the goods has this price in the branches of the sheet, and there alone. */
export function setPrice(goods: Goods, sheet: Draft, field: string, price: number) {
  if (isForAll(sheet)) {
    Object.assign(goods, { [field]: price })
    for (const own of Object.values(goods.OwnPrices)) delete own[field]
    return
  }
  for (const id of sheet.BranchIds) {
    goods.OwnPrices[id] = { ...goods.OwnPrices[id], [field]: price }
  }
}

/** The lines as replies tell them. */
export const told = (tenant: Tenant, { lines }: Draft) =>
  lines.map((line) => {
    const { Code, Name, SelfCode, UnitName } = goodsById(tenant, line.ItemId) ?? {}
    return Object.assign({ Code, Name, SelfCode, UnitName }, line)
  })

let lastLine = 0

const stored = <Own extends Draft>(draft: Own): Own => ({
  ...draft,
  lines: draft.lines
    .filter(({ ItemId }) => ItemId !== 0)
    .map((line) => ({ ...line, Id: line.Id || ++lastLine })),
})

export function createPriceSheets<Own extends Draft>(rules: Rules<Own>) {
  const { kind, refusal, approved, examples } = rules

  const sheetsOf = perTenant((tenant): Sheet<Own>[] => {
    const sheets: Sheet<Own>[] = []
    for (const example of examples?.(tenant) ?? []) {
      const sheet = add(sheets, tenant.operators[0]?.name ?? '', example)
      if (example.Status === undefined) approve(tenant, sheet)
      else sheet.Status = example.Status
    }
    return sheets
  })

  function add(sheets: Sheet<Own>[], OperName: string, draft: Own) {
    const Id = sheets.length + 1
    const sheet: Sheet<Own> = {
      ...stored(draft),
      ...sheetNumber(kind, Id),
      Id,
      ModifiedCount: 0,
      Status: 0,
      OperName,
      OperDate: now(),
    }
    sheets.unshift(sheet)
    return sheet
  }

  function approve(tenant: Tenant, sheet: Sheet<Own>) {
    sheet.Status = 1
    sheet.ModifiedCount++
    approved(tenant, sheet)
  }

  const find = (tenant: Tenant, id: unknown) => sheetsOf(tenant).find(({ Id }) => Id === Number(id))

  /** Changes a sheet that isn't approved yet, as its caller last saw it. */
  function change(
    tenant: Tenant,
    { Id, ModifiedCount }: Change,
    make: (sheet: Sheet<Own>) => Answer | void,
  ): Answer {
    const sheet = find(tenant, Id)
    if (!sheet) return refuse('单据不存在')
    if (sheet.Status !== 0) return refuse('单据已审核')
    const isStale = ModifiedCount !== undefined && ModifiedCount !== sheet.ModifiedCount
    return isStale ? refuse('单据已被他人修改，请刷新后重试') : (make(sheet) ?? ok())
  }

  return {
    find,

    list({ tenant, params }: Ask<SheetQuery>) {
      const { SheetNo = '', Status = -1, BeginDate = '', EndDate = today(), BranchId } = params
      const at = tenant.branches.find(({ Id }) => Id === BranchId)
      return sheetsOf(tenant).filter((sheet) => {
        const date = sheet.OperDate.slice(0, 10)
        return (
          `${sheet.SheetNo} ${sheet.SheetNoFormat}`.includes(SheetNo) &&
          (Status === -1 || sheet.Status === Status) &&
          date >= BeginDate.slice(0, 10) &&
          date <= EndDate.slice(0, 10) &&
          // The head office sees the sheets of all branches.
          (!at || at.Type === 'Z' || branchesOf(tenant, sheet).includes(at))
        )
      })
    },

    create({ tenant, operator }: Pick<Ask, 'tenant' | 'operator'>, draft: Own): Answer {
      const refused = refusal?.(tenant, draft)
      if (refused) return refused
      const { Id, SheetNo } = add(sheetsOf(tenant), operator.name, draft)
      return ok({ Id, SheetNo })
    },

    edit: (tenant: Tenant, seen: Change, draft: Own) =>
      change(tenant, seen, (sheet) => {
        const refused = refusal?.(tenant, draft)
        if (refused) return refused
        Object.assign(sheet, stored(draft))
        sheet.ModifiedCount++
        return ok({ Id: sheet.Id, SheetNo: sheet.SheetNo })
      }),

    approve: ({ tenant, params }: Ask<Change>) =>
      change(tenant, params, (sheet) => approve(tenant, sheet)),

    remove: ({ tenant, params }: Ask<Change>) =>
      change(tenant, params, (sheet) => {
        const sheets = sheetsOf(tenant)
        sheets.splice(sheets.indexOf(sheet), 1)
      }),
  }
}
