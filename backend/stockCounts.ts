/*
 * Runs stocktaking in batches: a batch freezes the book stock of one branch, count sheets are
 * saved against it, and approval adds the gap between counted and book quantities to the live
 * stock. Batches live in one list per tenant, and sheets point to theirs by the header field
 * CheckId. A batch goes from open to generated to approved. Saving or deleting one of its sheets
 * drops the differences, so generate has to run again before approve.
 */
import dayjs from 'dayjs'
import { rangeName } from '../src/bll/inventoryRange'
import { warehousesOf } from './branch'
import { goodsById, goodsOf, perTenant } from './goods'
import { componentsOf } from './goodsPackages'
import { tell } from './goodsSearch'
import { olderPage, type Paging } from './paging'
import { mayDo } from './permission'
import { importGoods } from './purchase'
import { ok, type Area, type Ask } from './server'
import {
  createSheets,
  Refusal,
  refusing,
  type ChangeSet,
  type LineChange,
  type ListQuery,
  type SheetRecord,
} from './sheets'
import type { Branch, Operator, Tenant } from './world'

interface Batch {
  Id: number
  number: string
  branch: Branch
  range: number
  detail: string
  warehouseId: number
  maker: Operator
  OperDate: string
  /** The stock on the books when the batch was made, by goods: shops go on selling. */
  book: Map<number, number>
  /**
   * Undefined until generate has run, and again once a sheet of the batch is saved or deleted;
   * approve refuses a batch without them.
   */
  differences?: Difference[]
  isApproved?: boolean
}

/**
 * ProfitLossQty is counted minus book, so a shortage is negative.
 */
interface Difference {
  ItemId: number
  ProfitLossQty: number
  ProfitLossAmount: number
  [field: string]: unknown
}

const OPEN = 3
const GENERATED = 4
const APPROVED = 1

const BUNDLES_REPLACED = '存在捆绑商品，已被自动转换为成分商品！'

// Beyond the ids of the examples, which are made from their operators' ids.
let lastId = 900_000_000

/**
 * isApproved is tested first, because an approved batch keeps its differences and would otherwise
 * read as GENERATED.
 */
const stateOf = ({ isApproved, differences }: Batch) =>
  isApproved ? APPROVED : differences ? GENERATED : OPEN
/**
 * Rounding to three decimals removes the noise of binary fractions: 0.1 + 0.2 gives 0.3.
 */
const sum = (numbers: number[]) => Number(numbers.reduce((a, b) => a + b, 0).toFixed(3))
const timeOf = (date = dayjs()) => date.format('YYYY-MM-DD HH:mm:ss')

const sheets = createSheets({
  code: 'CR',
  fields: ['Memo', 'CheckId', 'WarehouseId'],
  names({ branch, header }, tenant) {
    const batch = batchesOf(tenant).find(({ Id }) => Id === header.CheckId)
    // The warehouse of the batch wins; the one in the header counts when no batch is found.
    const warehouseId = batch?.warehouseId ?? Number(header.WarehouseId)
    return {
      CheckBatchNo: batch?.number,
      CheckRange: batch && rangeName(batch.range),
      CheckDetail: batch?.detail,
      WarehouseName: warehousesOf(branch.Id).find(({ Id }) => Id === warehouseId)?.Name,
    }
  },
  price: 'SalePrice',
  // CheckId meets the ids that createExamples gives its batches: a maker with id 12 gets sheets
  // for 120, 121 and 122 in turn as n rises.
  example: (n, maker) => ({
    Memo: n % 4 ? '' : '货架第三排靠窗一侧，冷柜另外盘点',
    CheckId: maker.id * 10 + (n % 3),
  }),
  // Counts are saved without amounts, so one that stood here would outlive its quantity.
  exampleLine: () => ({ Amount: undefined }),
})

const sheetsFor = (tenant: Tenant, { Id }: Batch) =>
  sheets.sheetsOf(tenant).filter(({ header }) => header.CheckId === Id)

/** What all sheets of a batch have counted, by goods. */
function countedFor(tenant: Tenant, batch: Batch): Map<number, number> {
  const counted = new Map<number, number>()
  // Goods on several sheets or lines add up: 3 on one and 4 on another make 7. Goods that no sheet
  // mentions get no entry.
  for (const { ItemId, Qty } of sheetsFor(tenant, batch).flatMap(({ lines }) => lines)) {
    counted.set(ItemId, sum([counted.get(ItemId) ?? 0, Qty]))
  }
  return counted
}

const batchesOf = perTenant(createExamples)

/** Every operator has an approved batch, one that is being counted, and one to approve. */
function createExamples(tenant: Tenant): Batch[] {
  const makers = tenant.operators.filter(({ isLocked }) => !isLocked)
  return makers.flatMap((maker) =>
    [3, 0, 3].map((range, n) => {
      const OperDate = timeOf(dayjs().subtract(3 - n, 'day'))
      const Id = maker.id * 10 + n
      const batch = createBatch(tenant, { Id, branch: maker.branch, range, maker, OperDate })
      const counted = countedFor(tenant, batch)
      // Moves the book away from the count, so that the difference becomes 2 - id % 5: for id 4
      // and a count of 10 the book is 12 and the difference -2. This has to happen before
      // differencesOf reads the book.
      for (const [id, qty] of counted) batch.book.set(id, qty + (id % 5) - 2)
      if (n !== 1) batch.differences = differencesOf(tenant, batch)
      return { ...batch, isApproved: n === 0 }
    }),
  )
}

function createBatch(
  tenant: Tenant,
  fields: Pick<Batch, 'branch' | 'range' | 'maker'> & Partial<Batch>,
): Batch {
  // lastId advances only when the caller gives no Id; createExamples passes its own, since the
  // example sheets refer to it.
  const { branch, Id = ++lastId, OperDate = timeOf() } = fields
  const stock = goodsOf(tenant).goods.map((goods): [number, number] => [
    goods.Id,
    goods.Stock[branch.Id] ?? 0,
  ])
  // The remainder keeps the last five digits without leading zeros, so 900000001 ends the number
  // with 1.
  const number = `PC${branch.Code}-${dayjs(OperDate).format('YYMMDD')}-${Id % 100_000}`
  // Defaults stand before the spread and computed values after it: a caller can override detail
  // and warehouseId, while Id, number and OperDate are filled in even when left out.
  return { detail: '', warehouseId: 0, ...fields, Id, number, OperDate, book: new Map(stock) }
}

/**
 * Only counted goods get a row, so uncounted ones keep their stock on approval. A count of 8
 * against a book of 10 at a purchase price of 2.5 gives a quantity of -2 and an amount of -5.
 */
function differencesOf(tenant: Tenant, batch: Batch): Difference[] {
  const world = goodsOf(tenant)
  return [...countedFor(tenant, batch)].flatMap(([ItemId, CheckQty]) => {
    const goods = goodsById(tenant, ItemId)
    if (!goods) return []
    const StockQty = batch.book.get(ItemId) ?? 0
    const ProfitLossQty = sum([CheckQty, -StockQty])
    return {
      ...tell(world, goods),
      ItemId,
      ItemCode: goods.Code,
      ItemName: goods.Name,
      StockQty,
      CheckQty,
      ProfitLossQty,
      ProfitLossAmount: sum([ProfitLossQty * goods.PurcPrice]),
      CostPrice: goods.PurcPrice,
    }
  })
}

function findBatch(tenant: Tenant, id: unknown): Batch {
  // Number lets an id that arrives as text match too; what is not numeric becomes NaN, equals no
  // Id and is refused.
  const batch = batchesOf(tenant).find(({ Id }) => Id === Number(id))
  if (!batch) throw new Refusal('盘点批号不存在或已被删除')
  return batch
}

/**
 * generate, approve, removeBatches and outdate all go through here, which keeps an approved batch
 * from being applied to the stock twice.
 */
function findOpenBatch(tenant: Tenant, id: unknown): Batch {
  const batch = findBatch(tenant, id)
  if (batch.isApproved) throw new Refusal('盘点批号已审核')
  return batch
}

const describe = (batch: Batch) => ({
  Id: batch.Id,
  SheetNo: batch.number,
  SheetNoFormat: batch.number,
  CheckRange: batch.range,
  CheckDetail: batch.detail,
  Status: stateOf(batch),
  OperDate: batch.OperDate,
  OperName: batch.maker.name,
  BranchName: batch.branch.Name,
})

interface NewBatch {
  BranchId: number
  CheckRange: number
  CheckDetail: string
  ValidNoApproved: boolean
  WarehouseId?: number
}

function create({ tenant, operator, params }: Ask<NewBatch>) {
  const { BranchId, CheckRange: range, CheckDetail: detail, ValidNoApproved } = params
  const branch = tenant.branches.find(({ Id }) => Id === BranchId)
  if (!branch) throw new Refusal('门店不存在')
  const open = batchesOf(tenant).find(
    (batch) => batch.branch === branch && batch.range === range && !batch.isApproved,
  )
  // With ValidNoApproved set, an open batch of the same branch and range leads to a question
  // instead of a new batch. The same request without the flag creates one beside it.
  if (open && ValidNoApproved) {
    return ok(null, { Message: `盘点批号${open.number}还未审核，是否继续新增？` })
  }
  // The default is needed here, because an explicit undefined in the fields would overwrite the 0
  // that createBatch starts from.
  const warehouseId = params.WarehouseId ?? 0
  const batch = createBatch(tenant, { branch, range, detail, warehouseId, maker: operator })
  batchesOf(tenant).push(batch)
  return ok({ SheetNo: batch.number }, { Message: '请求成功' })
}

interface BatchQuery extends Paging {
  SheetNo: string
  Status: number
  /** 0 for all. */
  BranchId?: number
}

/**
 * As a Status this matches unapproved batches with or without differences, while 3, 4 and 1 pick a
 * single state.
 */
const ANY_OPEN = 0

/** Whoever works for a branch may count for its batches, whoever made them. */
function list({ tenant, params }: Ask<BatchQuery>) {
  const { SheetNo, Status, BranchId } = params
  // Part of a number is enough to match, and dashes are ignored on both sides. New batches are
  // pushed to the end, so the reversal puts the last created first.
  return batchesOf(tenant)
    .filter(
      (batch) =>
        batch.number.replaceAll('-', '').includes(SheetNo.replaceAll('-', '')) &&
        (Status === ANY_OPEN ? !batch.isApproved : stateOf(batch) === Status) &&
        (!BranchId || batch.branch.Id === BranchId),
    )
    .toReversed()
    .map(describe)
}

function readBatch({ tenant, params }: Ask<Paging & { SheetId: number }>) {
  const batch = findBatch(tenant, params.SheetId)
  const { differences = [], isApproved, branch, warehouseId } = batch
  // Status is overwritten after the spread, because this reply uses text codes instead of the
  // numbers from stateOf. The sums cover the whole batch, not just the page in BatchNoDetail.
  return ok({
    ...describe(batch),
    Status: isApproved ? '1' : batch.differences ? '0' : '',
    WarehouseName: warehousesOf(branch.Id).find(({ Id }) => Id === warehouseId)?.Name,
    SumProfitLossQty: sum(differences.map(({ ProfitLossQty }) => ProfitLossQty)),
    SumProfitLossAmount: sum(differences.map(({ ProfitLossAmount }) => ProfitLossAmount)),
    BatchNoDetail: olderPage(differences, params),
  })
}

function generate({ tenant, params }: Ask<{ SheetId: number }>) {
  const batch = findOpenBatch(tenant, params.SheetId)
  if (sheetsFor(tenant, batch).length === 0) throw new Refusal('该批号还没有盘点单')
  // Computed afresh from the sheets as they are now, so this can be repeated until the batch is
  // approved.
  batch.differences = differencesOf(tenant, batch)
  return ok()
}

function approve({ tenant, operator, params }: Ask<{ SheetId: number }>) {
  if (!mayDo(operator, 'Approve')) throw new Refusal('您没有审核单据的权限')
  const batch = findOpenBatch(tenant, params.SheetId)
  if (!batch.differences) throw new Refusal('请先生成盘点差异')
  // Adding the difference, rather than setting the stock to the count, keeps the sales made
  // meanwhile: with a book of 10, a count of 8 and 3 sold since, the stock goes from 7 to 5.
  for (const { ItemId, ProfitLossQty } of batch.differences) {
    const stock = goodsById(tenant, ItemId)?.Stock
    if (stock) stock[batch.branch.Id] = sum([stock[batch.branch.Id] ?? 0, ProfitLossQty])
  }
  batch.isApproved = true
  for (const sheet of sheetsFor(tenant, batch)) {
    Object.assign(sheet, { approver: operator, ApproveDate: timeOf() })
  }
  return ok()
}

function removeBatches({ tenant, ...who }: Ask<{ SheetIds: number[] }>) {
  // The whole selection is looked up first, so one missing or approved batch refuses the request
  // before anything is removed.
  const gone = who.params.SheetIds.map((id) => findOpenBatch(tenant, id))
  const ids = gone.flatMap((batch) => sheetsFor(tenant, batch)).map(({ Id }) => Id)
  sheets.remove({ tenant, ...who }, ids)
  const all = batchesOf(tenant)
  // Changed in place, because batchesOf hands out the shared list. The filter is evaluated before
  // splice empties the array.
  all.splice(0, all.length, ...all.filter((batch) => !gone.includes(batch)))
  return ok()
}

/** What was counted since is missing from the differences. */
function outdate(tenant: Tenant, id: unknown) {
  // A sheet without a batch needs nothing here. For the others, a missing or approved batch is
  // refused.
  if (id) findOpenBatch(tenant, id).differences = undefined
}

/** Bundles have no stock: what lies on the shelf are their components. */
function unpack(tenant: Tenant, lines: LineChange[]) {
  // Keyed by goods, so loose lines and bundle parts merge: 2 bundles of 6 bottles and 3 loose
  // bottles give one line of 15. Bundles are opened one level deep.
  const unpacked = new Map<number, LineChange & { Qty: number }>()
  // Goods whose components have no positive quantity are not treated as a bundle and keep their
  // own line.
  const partsOf = ({ ItemId }: LineChange) =>
    (componentsOf(tenant).get(Number(ItemId)) ?? []).filter(({ Qty }) => Qty > 0)
  const isBundle = (line: LineChange) => partsOf(line).length > 0
  const components = (line: LineChange) =>
    partsOf(line).map(({ ItemId, Qty }) => {
      const { SalePrice, UnitName, PackFactor } = goodsById(tenant, ItemId) ?? {}
      return { ItemId, Qty: Qty * Number(line.Qty), SalePrice, UnitName, PackFactor }
    })
  for (const line of lines.flatMap((one) => (isBundle(one) ? components(one) : [one]))) {
    const ItemId = Number(line.ItemId)
    const known = unpacked.get(ItemId)
    const Qty = sum([known?.Qty ?? 0, Number(line.Qty)])
    // For repeated goods the fields of the first line win, except the two quantities, which are
    // set last to the running total.
    unpacked.set(ItemId, { ...line, ...known, Qty, CheckQty: Qty })
  }
  return { lines: [...unpacked.values()], hasBundles: lines.some(isBundle) }
}

function save(ask: Ask<object>, record: SheetRecord, counted: LineChange[], gone: LineChange[]) {
  // Comes before the save, so that a missing or approved batch refuses it while the sheet is still
  // untouched.
  outdate(ask.tenant, record.CheckId)
  const { lines, hasBundles } = unpack(ask.tenant, counted)
  const { Id: SheetId } = sheets.save(ask, record, [...gone, ...lines])
  return ok({ SheetId }, { Message: hasBundles ? BUNDLES_REPLACED : '' })
}

interface QuickCount extends SheetRecord {
  Items: LineChange[]
}

function listSheets({ tenant, params }: Ask<ListQuery>) {
  const query = { ...params, Status: params.Status === 2 ? -1 : params.Status }
  const rows = olderPage(sheets.list({ tenant, params: query }), params)
  return ok({ Sheets: rows })
}

function readSheet({ tenant, operator, params }: Ask<{ SheetId: number }>) {
  const { header: Master, lines } = sheets.detail(tenant, params.SheetId, operator)
  // The count is kept as Qty and repeated as CheckQty, as unpack does for lines being saved.
  return ok({ Master, Detail: lines.map((line) => ({ ...line, CheckQty: line.Qty })) })
}

const path = 'qvtool/inventory/'

export const stockCounts: Area = {
  calls: refusing({
    [`${path}CreateBatchNo`]: create,
    // Replies with the full list, while the call below gives one page of the same rows.
    [`${path}QueryBatchNo`]: (ask: Ask<BatchQuery>) => ok(list(ask)),
    [`${path}NewQueryBatchNo`]: (ask: Ask<BatchQuery>) => ok(olderPage(list(ask), ask.params)),
    [`${path}QueryBatchNoDetail`]: readBatch,
    [`${path}GenerateDetail`]: generate,
    [`${path}ApproveBatchNo`]: approve,
    [`${path}DeleteBatchNo`]: removeBatches,
    [`${path}QueryAllSheet`]: listSheets,
    [`${path}QuerySheet`]: readSheet,
    [`${path}SaveSheet`](ask: Ask<ChangeSet>) {
      const { Master, AddedItems, ModifiedItems, DeletedItems } = ask.params
      return save(ask, Master, [...AddedItems, ...ModifiedItems], DeletedItems)
    },
    // The request itself serves as the sheet record, with its lines in Items, and deletes no
    // lines.
    [`${path}CheckInventory`]: (ask: Ask<QuickCount>) =>
      save(ask, ask.params, ask.params.Items, []),
    [`${path}DeleteSheet`](ask: Ask<{ SheetIds: number[] }>) {
      const { SheetIds } = ask.params
      // Collected before the removal, because the CheckId of the removed sheets is still needed to
      // drop the differences of their batches.
      const gone = sheets.sheetsOf(ask.tenant).filter(({ Id }) => SheetIds.includes(Id))
      const reply = sheets.remove(ask, SheetIds)
      for (const { header } of gone) outdate(ask.tenant, header.CheckId)
      return reply
    },
    'api/v1/stockcheck/sheet/cr/generasheetdetail': importGoods,
  }),
}
