import dayjs from 'dayjs'
import type { OrderType } from '../src/common/enums'
import { money, sum } from './amounts'
import { goodsById, goodsOf, perTenant, type Goods } from './goods'
import { tell } from './goodsSearch'
import { newerPage, olderPage, type Paging } from './paging'
import { mayDo } from './permission'
import { ok, refuse, type Ask, type Calls } from './server'
import type { Branch, Operator, Tenant } from './world'

type Fields = Record<string, unknown>
type Who = Pick<Ask, 'tenant' | 'operator'>

/** What sets one family of documents apart from the others. */
export interface SheetFamily {
  /** Begins the numbers of its documents. */
  code: OrderType | 'IO' | 'OO' | 'WP'
  /** What the newer paths begin with; absent where only the older back end knows the family. */
  newer?: string
  /** The newer field with a document's lines. */
  linesField?: string
  /** The older paths, and the field with the rows of the older list; absent where there are none. */
  older?: Record<'list' | 'rowsField' | 'detail' | 'save' | 'approve' | 'remove', string> & {
    /** The fields of the older detail, unless they have their usual names. */
    headerField?: string
    linesField?: string
  }
  /** A save is answered with the document's id and count alone. */
  savesWithoutNumber?: true
  /** The key of its rights, where some roles have others than for most documents. */
  rights?: string
  /** A save sends all lines, and they take the place of the stored ones. */
  replacesLines?: true
  /** What its header holds besides the branch. */
  fields: string[]
  /** The names behind the ids of its header. */
  names: (sheet: Sheet, tenant: Tenant) => Fields
  /** The branch whose stock an approval adds the goods to, and the one it takes them from. */
  stock?: (sheet: Sheet) => { to?: number; from?: number }
  /** What forbids an approval. */
  refusal?: (sheet: Sheet, tenant: Tenant) => string | undefined
  /** What speaks against an approval, unless the operator insists. Only who asks for it hears it. */
  warning?: (sheet: Sheet, tenant: Tenant) => string | undefined
  warningCode?: number
  /** What else an approval brings about, such as a document of another family. */
  approved?: (sheet: Sheet, who: Who) => void
  /** The price at which its goods trade. */
  price: 'PurcPrice' | 'SalePrice' | 'TradePrice' | 'DistributionPrice'
  /** What a list may ask for besides the usual conditions. */
  matches?: (sheet: Sheet, query: Fields) => boolean
  /** The header of the nth document that a tenant has at the start, of the maker's branch or another. */
  example: (n: number, maker: Operator, tenant: Tenant) => Fields & { BranchId?: number }
  /** What its lines say besides their goods and amounts. */
  exampleLine?: (RowNo: number) => Fields
  /** Its lines, where they follow from the header. */
  exampleLines?: (header: Fields, tenant: Tenant) => LineChange[]
}

export interface Sheet {
  Id: number
  /** With dashes. */
  number: string
  branch: Branch
  header: Fields
  lines: Line[]
  /** Counts the changes. Whoever wants to make one names the count that they have seen. */
  ModifiedCount: number
  maker: Operator
  OperDate: string
  /** Nobody, until it is approved. */
  approver?: Operator
  ApproveDate?: string
}

interface Line extends Fields {
  Id: number
  ItemId: number
  Qty: number
  Amount: number
  /** Gifts. */
  OtherQty?: number
  RowNo?: number
}

/** A line as a save sends it: without `Id` it is new, and without goods it goes. */
export interface LineChange extends Fields {
  Id?: number
  ItemId?: number
}

export interface SheetRecord extends Fields {
  /** Absent from a new document. */
  Id?: number
  BranchId: number
  ModifiedCount?: number
}

export interface ChangeSet {
  Master: SheetRecord
  AddedItems: LineChange[]
  ModifiedItems: LineChange[]
  DeletedItems: { Id: number }[]
}

export interface ListQuery extends Paging {
  SheetNo?: string
  /** -1 for all. */
  Status?: number
  BranchId?: number
  OperId?: number
  ApproverId?: number
  VendorId?: number
  CustomerId?: number
  BeginDate?: string
  EndDate?: string
  OperStartDate?: string
  OperEndDate?: string
  StartDate?: string
}

/** Without an operator, another document looks for what it can quote. */
type ListAsk = Pick<Ask<ListQuery>, 'tenant' | 'params'> & { operator?: Operator }

/** Ends a call with this message. A warning can be overruled. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly isWarning = false,
    readonly code = 1,
  ) {
    super(message)
  }
}

const LONGEST_MEMO = 64
const EXAMPLES = 48
const EXAMPLES_A_DAY = 12

// Beyond the ids of goods, so that a mix-up of the two is noticed.
let lastId = 10_000

export const withoutDashes = (number: unknown) => String(number ?? '').replaceAll('-', '')

/** Whether the branch has less than the document takes from it. */
export const isShort = ({ branch, lines }: Sheet, tenant: Tenant) =>
  lines.some(({ ItemId, Qty }) => Qty > (goodsById(tenant, ItemId)?.Stock[branch.Id] ?? 0))

/** The head office sees to all documents, a store to those that it has a part in. */
const takesPart = (
  { branch: own }: Operator,
  { branch, header }: Pick<Sheet, 'branch' | 'header'>,
) => own.Type === 'Z' || [branch.Id, Number(header.DBranchId)].includes(own.Id)

function checkPart(operator: Operator, sheet: Pick<Sheet, 'branch' | 'header'>) {
  if (!takesPart(operator, sheet)) throw new Refusal('您没有该门店单据的权限')
}

/** The calls of a family in both generations, and the documents that they work on. */
export function createSheets(family: SheetFamily) {
  const sheetsOf = perTenant((tenant) => createExamples(tenant, family))
  movers.push((tenant) =>
    sheetsOf(tenant)
      .filter(({ approver }) => approver)
      .flatMap((sheet) => movesIn(family, sheet)),
  )

  function find(tenant: Tenant, id: unknown): Sheet {
    const sheet = sheetsOf(tenant).find(({ Id }) => Id === Number(id))
    if (!sheet) throw new Refusal('单据不存在或已被删除')
    return sheet
  }

  function findUnapproved({ tenant, operator }: Who, id: unknown): Sheet {
    const sheet = find(tenant, id)
    checkPart(operator, sheet)
    if (sheet.approver) throw new Refusal('单据已被其他人审核')
    return sheet
  }

  /** The document, if it still is as the operator has seen it. */
  function findUnchanged(who: Who, { Id, ModifiedCount }: Partial<SheetRecord>): Sheet {
    const sheet = findUnapproved(who, Id)
    if (sheet.ModifiedCount === ModifiedCount) return sheet
    throw new Refusal('单据已被其他人修改，请退出重试')
  }

  const list = ({ tenant, operator, params }: ListAsk) =>
    sheetsOf(tenant)
      .filter((sheet) => !operator || takesPart(operator, sheet))
      .filter((sheet) => matches(sheet, params) && (family.matches?.(sheet, { ...params }) ?? true))
      .toReversed()
      .map((sheet) => describe(tenant, sheet))

  function describe(tenant: Tenant, sheet: Sheet) {
    const { Id, number, branch, header, maker, approver, OperDate, ApproveDate } = sheet
    return {
      Id,
      SheetNo: number,
      SheetNoFormat: number,
      Status: approver ? 1 : 0,
      ModifiedCount: sheet.ModifiedCount,
      Amount: sum(sheet.lines.map(({ Amount }) => Amount)),
      BranchId: branch.Id,
      BranchName: branch.Name,
      BranchAddress: branch.Address,
      BranchPhone: branch.Phone,
      TenantPhone: tenant.phone,
      OperName: maker.name,
      OperDate,
      ApproverName: approver?.name,
      ApproveDate,
      ...header,
      ...family.names(sheet, tenant),
    }
  }

  function save({ tenant, operator }: Who, record: SheetRecord, changes: LineChange[]) {
    const known = record.Id ? findUnchanged({ tenant, operator }, record) : undefined
    checkMemos([record, ...changes])
    const branch = tenant.branches.find(({ Id }) => Id === record.BranchId)
    if (!branch) throw new Refusal('门店不存在')
    const sent = family.fields.filter((name) => name in record).map((name) => [name, record[name]])
    const header = { ...known?.header, ...(Object.fromEntries(sent) as Fields) }
    checkPart(operator, { branch, header })
    const lines = family.replacesLines
      ? changeLines(goodsOf(tenant).goods, [], changes.map(asNew))
      : changeLines(goodsOf(tenant).goods, known?.lines, changes)
    if (known) {
      const ModifiedCount = known.ModifiedCount + 1
      return Object.assign(known, { branch, header, lines, ModifiedCount })
    }
    return add(tenant, { branch, header, lines, maker: operator })
  }

  function add(tenant: Tenant, fields: Parameters<typeof createSheet>[1]) {
    const sheet = createSheet(family, fields)
    sheetsOf(tenant).push(sheet)
    return sheet
  }

  function remove(who: Who, ids: number[]) {
    const gone = new Set(ids.map((id) => findUnapproved(who, id)))
    const all = sheetsOf(who.tenant)
    all.splice(0, all.length, ...all.filter((sheet) => !gone.has(sheet)))
    return ok()
  }

  function approve({ tenant, operator, params }: Ask<SheetRecord & { isCheck?: 0 | 1 }>) {
    if (!mayDo(operator, 'Approve', family.rights)) throw new Refusal('您没有审核单据的权限')
    const sheet = findUnchanged({ tenant, operator }, params)
    const refusal = family.refusal?.(sheet, tenant)
    if (refusal) throw new Refusal(refusal)
    const warning = params.isCheck === 1 ? family.warning?.(sheet, tenant) : undefined
    if (warning) throw new Refusal(warning, true, family.warningCode)
    Object.assign(sheet, {
      approver: operator,
      ApproveDate: timeOf(),
      ModifiedCount: sheet.ModifiedCount + 1,
    })
    for (const { line, branchId, qty } of movesIn(family, sheet)) {
      const stock = goodsById(tenant, line.ItemId)?.Stock
      if (stock) stock[branchId] = sum([stock[branchId] ?? 0, qty])
    }
    family.approved?.(sheet, { tenant, operator })
    return ok()
  }

  /** Goods stand at the prices of this branch, or else of the document's own. */
  const detail = (tenant: Tenant, id: unknown, operator?: Operator, branchId?: number) => {
    const sheet = find(tenant, id)
    if (operator) checkPart(operator, sheet)
    return { header: describe(tenant, sheet), lines: describeLines(tenant, sheet, branchId) }
  }

  function checkKind(named: string) {
    if (named !== family.code) throw new Refusal(`单据类型不是${family.code}：${named}`)
  }

  function newerCalls({
    newer,
    savesWithoutNumber,
    linesField = 'StockSheetDetails',
  }: SheetFamily): Calls {
    if (!newer) return {}
    const saveRecord = (ask: Ask<SheetRecord>) => {
      const changes = (ask.params[linesField] ?? []) as LineChange[]
      const { Id, number, ModifiedCount } = save(ask, ask.params, changes)
      return ok({ Id, ...(savesWithoutNumber ? { ModifiedCount } : { SheetNo: number }) })
    }
    return {
      [`${newer}index`]: (ask: Ask<ListQuery>) => ok(newerPage(list(ask), ask.params)),
      [`${newer}create`]: saveRecord,
      [`${newer}edit`]: saveRecord,
      [`${newer}delete`]: (ask: Ask<{ Ids: number[] }>) => remove(ask, ask.params.Ids),
      [`${newer}approve`]: approve,
      // A number, so that the family's other paths aren't taken for ids.
      [`${newer}(?<SheetId>\\d+)`]({ tenant, operator, params }: Ask<{ SheetId: string }>) {
        const { header, lines } = detail(tenant, params.SheetId, operator)
        return ok({ ...header, [linesField]: lines })
      },
    }
  }

  function olderCalls({ older }: SheetFamily): Calls {
    if (!older) return {}
    return {
      [older.list]: (ask: Ask<ListQuery>) =>
        ok(null, { [older.rowsField]: olderPage(list(ask), ask.params) }),
      [older.save](ask: Ask<ChangeSet>) {
        const { Master, AddedItems, ModifiedItems, DeletedItems } = ask.params
        const changes = [...AddedItems, ...ModifiedItems, ...DeletedItems]
        const { Id, number } = save(ask, Master, changes)
        return ok({ SheetId: Id, SheetNo: withoutDashes(number), SheetNoFormat: number })
      },
      [older.remove](ask: Ask<{ SheetIds: number[]; SheetType: string }>) {
        checkKind(ask.params.SheetType)
        return remove(ask, ask.params.SheetIds)
      },
      [older.approve](ask: Ask<SheetRecord & { TransNo?: string }>) {
        // Few families name theirs.
        checkKind(ask.params.TransNo ?? family.code)
        return approve(ask)
      },
      [older.detail]({ tenant, operator, params }: Ask<{ SheetId: number; BranchId?: number }>) {
        const { header, lines } = detail(tenant, params.SheetId, operator, params.BranchId)
        const { headerField = 'QvToolStockSheetModel', linesField = 'StockSheetDetailList' } = older
        return ok(null, { [headerField]: header, [linesField]: lines })
      },
    }
  }

  return {
    /** For families that quote these documents, or make them. */
    sheetsOf,
    list,
    detail,
    add,
    save,
    remove,
    approve,
    calls: refusing({ ...newerCalls(family), ...olderCalls(family) }),
  }
}

/** The same calls, which answer with the message of a refusal. */
export function refusing(calls: Calls): Calls {
  const entries = Object.entries(calls).map(([path, handler]) => [
    path,
    (ask: Ask<never>) => {
      try {
        return handler(ask)
      } catch (error) {
        if (error instanceof Refusal) {
          return {
            ...refuse(error.message, error.code),
            Data: error.isWarning ? { Code: 1 } : null,
          }
        }
        throw error
      }
    },
  ])
  return Object.fromEntries(entries) as Calls
}

function matches({ number, branch, header, maker, approver, OperDate }: Sheet, query: ListQuery) {
  const { SheetNo, Status = -1, BranchId, OperId, ApproverId, VendorId, CustomerId } = query
  const begin = query.BeginDate ?? query.OperStartDate ?? query.StartDate ?? ''
  const end = (query.EndDate ?? query.OperEndDate)?.slice(0, 10) || '9'
  const day = OperDate.slice(0, 10)
  const parties = [
    [BranchId, branch.Id],
    [OperId, maker.id],
    [ApproverId, approver?.id],
    [VendorId, header.VendorId],
    [CustomerId, header.CustomerId],
  ]
  return (
    withoutDashes(number).includes(withoutDashes(SheetNo)) &&
    (Status === -1 || Status === (approver ? 1 : 0)) &&
    begin <= day &&
    day <= end &&
    // 0 asks for all of them.
    parties.every(([asked, id]) => !asked || asked === id)
  )
}

/** The database refuses a text that is too long, in its own words. */
function checkMemos(records: Fields[]) {
  if (records.some(({ Memo }) => String(Memo ?? '').length > LONGEST_MEMO)) {
    throw new Refusal('将截断字符串或二进制数据。\r\n语句已终止。')
  }
}

function changeLines(goods: Goods[], lines: Line[] = [], changes: LineChange[]): Line[] {
  const changed = new Map(lines.map((line) => [line.Id, line]))
  let place = Math.max(-1, ...lines.map(({ RowNo = 0 }) => RowNo))
  for (const change of changes) {
    const known = changed.get(change.Id ?? 0)
    if (change.Id && !known) throw new Refusal('单据明细不存在')
    const Id = known?.Id ?? ++lastId
    if (!change.ItemId) changed.delete(Id)
    else if (!goods.some((one) => one.Id === change.ItemId)) throw new Refusal('商品不存在')
    else changed.set(Id, { RowNo: ++place, ...known, ...withNumbers(change), Id } as Line)
  }
  return [...changed.values()].toSorted((a, b) => (a.RowNo ?? 0) - (b.RowNo ?? 0))
}

const asNew = (line: LineChange) => ({ ...line, Id: undefined })

/** Quantities and prices travel as texts. */
function withNumbers(fields: Fields): Fields {
  const entries = Object.entries(fields).map(([name, value]) => [
    name,
    /(Qty|Price|Amount|Factor)$/.test(name) ? Number(value) : value,
  ])
  return Object.fromEntries(entries) as Fields
}

function describeLines(tenant: Tenant, { branch, lines }: Sheet, branchId = branch.Id) {
  const world = goodsOf(tenant)
  return lines.map((line) => {
    const goods = world.goods.find(({ Id }) => Id === line.ItemId)
    if (!goods) return line
    const { Code: ItemCode, Name: ItemName } = goods
    return { ...tell(world, goods, branchId), ItemCode, ItemName, ...line }
  })
}

/** What a document changes in the stock of a branch. */
export interface Move {
  code: SheetFamily['code']
  sheet: Sheet
  line: Line
  branchId: number
  /** Less than 0 where the goods leave. */
  qty: number
}

function movesIn({ code, stock }: SheetFamily, sheet: Sheet): Move[] {
  const { to = 0, from = 0 } = stock?.(sheet) ?? {}
  const move = (branchId: number, sign: 1 | -1) =>
    sheet.lines.map((line) => {
      const qty = sign * (line.Qty + (line.OtherQty ?? 0))
      return { code, sheet, line, branchId, qty }
    })
  return [...(to ? move(to, 1) : []), ...(from ? move(from, -1) : [])]
}

const movers: ((tenant: Tenant) => Move[])[] = []

/** What the approved documents of all families have moved, the latest first. */
export const movesOf = (tenant: Tenant): Move[] =>
  movers
    .flatMap((moved) => moved(tenant))
    .toSorted((a, b) => (b.sheet.ApproveDate ?? '').localeCompare(a.sheet.ApproveDate ?? ''))

function createSheet(
  { code }: SheetFamily,
  sheet: Pick<Sheet, 'branch' | 'header' | 'lines' | 'maker'> & { OperDate?: string },
): Sheet {
  const Id = ++lastId
  const { branch, OperDate = timeOf() } = sheet
  const number = `${code}${branch.Code}-${dayjs(OperDate).format('YYMMDD')}-${Id}`
  return { ...sheet, Id, number, ModifiedCount: 0, OperDate }
}

const timeOf = (date = dayjs()) => date.format('YYYY-MM-DD HH:mm:ss')

/** Documents of the last days by several operators, of which every third has been approved. */
function createExamples(tenant: Tenant, family: SheetFamily): Sheet[] {
  const makers = tenant.operators.filter(({ isLocked, isTillOnly }) => !isLocked && !isTillOnly)
  return Array.from({ length: EXAMPLES }, (_, n) => {
    const age = EXAMPLES - n
    const day = dayjs().subtract(Math.floor((age - 1) / EXAMPLES_A_DAY), 'day')
    const moment = day.subtract(age, 'minute')
    // Just after midnight, some minutes ago was another day.
    const OperDate = timeOf(moment.isSame(day, 'day') ? moment : day.startOf('day'))
    const maker = makers[n % makers.length] as Operator
    const { goods } = goodsOf(tenant)
    const { BranchId, ...header } = family.example(n, maker, tenant)
    const following = family.exampleLines?.(header, tenant)
    const sheet = createSheet(family, {
      branch: tenant.branches.find(({ Id }) => Id === BranchId) ?? maker.branch,
      header,
      lines: following ? changeLines(goods, [], following) : exampleLines(goods, family, n),
      maker,
      OperDate,
    })
    return n % 3 === 0 ? { ...sheet, approver: makers[0], ApproveDate: OperDate } : sheet
  })
}

function exampleLines(goods: Goods[], { price, exampleLine }: SheetFamily, n: number): Line[] {
  const count = n % 12 === 8 ? 60 : 2 + (n % 5)
  return Array.from({ length: count }, (_, RowNo) => {
    const { Id, [price]: Price, ...item } = goods[(n * 17 + RowNo * 5) % goods.length] as Goods
    const Qty = item.MeasureFlag === 'Z' ? 2.5 : item.PackFactor * (1 + (RowNo % 3))
    return {
      Id: ++lastId,
      ItemId: Id,
      Qty,
      Price,
      Amount: money(Qty * Price),
      OtherQty: RowNo % 4 === 3 ? 1 : 0,
      PackFactor: item.PackFactor,
      UnitName: item.UnitName,
      PackageFactor: 1,
      RowNo,
      ...exampleLine?.(RowNo),
    }
  })
}
