/*
 * Moves goods between branches in steps: convert turns a requisition into an order, approving the
 * order makes a receipt through the approved hook, and the receipt is approved in its turn.
 * VoucherNo alone ties them together: an order carries the number of its requisition, a receipt
 * that of its order. Statuses and open requisitions are worked out from these numbers at each
 * read. Orders and receipts share the calls for saving, showing and approving, so sheetsWith first
 * finds out which kind an id belongs to.
 */
import { travelling } from './distributions'
import { goodsById, goodsOf } from './goods'
import { olderPage, type Paging } from './paging'
import { isNewer, requisitions } from './requisitions'
import { ok, refuse, type Area, type Ask } from './server'
import {
  createSheets,
  isShort,
  refusing,
  type ChangeSet,
  type LineChange,
  type Sheet,
  type SheetRecord,
} from './sheets'
import type { Tenant } from './world'

/** A refusal with this code is a question: whoever says yes asks again. */
const QUESTION = 4

/** The goods leave the branch that ships them, and a receipt awaits them at the other one. */
const orders = createSheets({
  ...travelling,
  code: 'DB',
  // 0 is not yet approved, 1 is approved with a receipt still waiting, 2 is arrived. isUnderWay
  // and receipts are declared further down, so this must not run while the module loads.
  names: (sheet, tenant) => ({
    ...travelling.names(sheet, tenant),
    Status: sheet.approver ? (isUnderWay(tenant, sheet) ? 1 : 2) : 0,
  }),
  stock: ({ branch }) => ({ from: branch.Id }),
  warning: (sheet, tenant) =>
    isShort(sheet, tenant) ? '发货门店库存不足<br/>审核后将出现负库存，' : undefined,
  warningCode: QUESTION,
  // The receipt keeps the direction of the order, from BranchId to DBranchId. Without the order's
  // number as its VoucherNo, isUnderWay couldn't find it and the order would count as arrived at
  // once.
  approved({ branch, number, header: { DBranchId, Memo }, lines }, who) {
    const record = { BranchId: branch.Id, DBranchId, Memo, VoucherNo: number }
    receipts.save(who, record, lines.map(sent))
  },
})

const receipts = createSheets({
  ...travelling,
  code: 'SH',
  names: (sheet, tenant) => ({
    ...travelling.names(sheet, tenant),
    Status: sheet.approver ? 2 : 1,
  }),
  stock: ({ header }) => ({ to: Number(header.DBranchId) }),
})

/** A line as the next document begins with it. Nobody transfers gifts. */
const sent = (line: LineChange): LineChange => ({ ...line, Id: undefined, OtherQty: 0 })

const isUnderWay = (tenant: Tenant, { number }: Sheet) =>
  receipts.sheetsOf(tenant).some(({ header, approver }) => header.VoucherNo === number && !approver)

/** Orders and their receipts share calls, and no id. */
const sheetsWith = (tenant: Tenant, id: unknown) =>
  receipts.sheetsOf(tenant).some(({ Id }) => Id === Number(id)) ? receipts : orders

interface ListQuery extends Paging {
  sheetNo?: string
  Status: number | ''
  BranchId: number
  OperStartDate: string
  OperEndDate: string
}

/** What one end of the way has done. The head office finds what all branches do. */
function queryOf(
  { tenant, params: { BranchId, sheetNo: SheetNo, OperStartDate, OperEndDate } }: Ask<ListQuery>,
  end: 'BranchId' | 'DBranchId',
  Status: number,
) {
  // The first branch is taken for the head office, and 0 stands for no branch in particular: if
  // its Id is 1, a query for 1 becomes 0 and one for 3 stays 3.
  const branch = BranchId === tenant.branches[0]?.Id ? 0 : BranchId
  return { tenant, params: { SheetNo, Status, OperStartDate, OperEndDate, [end]: branch } }
}

type Row = ReturnType<typeof orders.list>[number] & Record<string, unknown>

/** `PSBranchName` ships to `YHBranchName`. */
function pageOf(rows: Row[], { params }: Ask<ListQuery>) {
  const page = olderPage(rows, params).map(({ BranchName, DBranchName, DBranchType, ...row }) => ({
    ...row,
    PSBranchName: BranchName,
    YHBranchName: DBranchName,
    YHBranchType: DBranchType,
  }))
  return ok(null, { YHSheetList: page })
}

/** The requisition names the branches the other way round on the older back end. */
const asShipped = (tenant: Tenant, row: Row): Row =>
  isNewer(tenant)
    ? row
    : {
        ...row,
        BranchId: Number(row.DBranchId),
        BranchName: String(row.DBranchName),
        DBranchId: row.BranchId,
        DBranchName: row.BranchName,
        DBranchType: row.BranchType,
      }

/**
 * The requisition itself bears no mark: it counts as converted as long as an order with its number
 * exists.
 */
const isConverted = (tenant: Tenant, number: string) =>
  orders.sheetsOf(tenant).some(({ header }) => header.VoucherNo === number)

/** A requisition becomes an order for all that it asks for. */
function convert(ask: Ask<{ Id: number; ConfirmSave?: true }>) {
  const { tenant, params } = ask
  const { header, lines } = requisitions.detail(tenant, params.Id)
  // From here on BranchId ships and DBranchId receives on both back ends, so the test of
  // DBranchType below looks at the receiving branch.
  const asked = asShipped(tenant, header)
  if (isConverted(tenant, asked.SheetNo)) return refuse('该要货单已转为调拨单')
  const isUnpaid = asked.DBranchType === 'J' && asked.PayStatus !== 2
  // The first call asks; the same call with ConfirmSave goes on. The test for an earlier
  // conversion stands before it, so a confirmation doesn't make a second order.
  if (isUnpaid && !params.ConfirmSave) {
    return refuse('加盟店尚未支付该要货单，是否继续配送？', QUESTION)
  }
  const { BranchId, DBranchId, Memo, SheetNo: VoucherNo } = asked
  const asking = lines.map((line) => ({ ...sent(line), YhQty: line.Qty }))
  orders.save(ask, { BranchId, DBranchId, Memo, VoucherNo }, asking)
  return ok()
}

/** New lines go to the end. */
function withoutPlace(line: LineChange): LineChange {
  const { RowNo: _, ...rest } = line
  return rest
}

function save(ask: Ask<ChangeSet>) {
  const { Master, AddedItems, ModifiedItems, DeletedItems } = ask.params
  const sheets = sheetsWith(ask.tenant, Master.Id)
  const known = sheets.sheetsOf(ask.tenant).find(({ Id }) => Id === Master.Id)
  // Both sides must start from the same state: if the stored count is 4 and the caller still has
  // 3, saving could overwrite what was changed in between.
  if (known && known.ModifiedCount !== Master.ModifiedCount) return refuse('单据已被修改，请重试')
  const changes = [...AddedItems.map(withoutPlace), ...ModifiedItems, ...DeletedItems]
  const { Id, number } = sheets.save(ask, Master, changes)
  return ok({ SheetId: Id, SheetNo: number })
}

/** The service knows only the first level of the categories. */
function topOf(tenant: Tenant, { ItemId }: { ItemId: number }) {
  const { categories } = goodsOf(tenant)
  const own = categories.find(({ Id }) => Id === goodsById(tenant, ItemId)?.CategoryId)
  // Finds the root category whose code begins the goods' own category code: 0203 belongs to 02,
  // and a root finds itself. This needs root codes that don't begin one another. Unknown goods or
  // categories give undefined.
  return categories.find(({ ParentId, Code }) => !ParentId && own?.Code.startsWith(Code))?.Id
}

function detail({ tenant, operator, params: { SheetId } }: Ask<{ SheetId: number }>) {
  const sheets = sheetsWith(tenant, SheetId)
  const { header, lines } = sheets.detail(tenant, SheetId, operator)
  const { BranchId, DBranchId, ModifiedCount, Memo, Status, SheetNoFormat, ApproveDate } =
    header as Row
  const approved = sheets === orders ? { TwiceApproveDate: ApproveDate } : { ApproveDate }
  const Master = { BranchId, DBranchId, ModifiedCount, Memo, Status, SheetNoFormat, ...approved }
  const Detail = lines.map((line) => ({ ...line, CategoryId: topOf(tenant, line), OtherQty: 0 }))
  return ok({ Master, Detail })
}

/** The older chain service. Some editions know it by another name. */
const service = 'qvtool/(?:ClientQVToolTransferOrder|ClientQVTChainSheet)/'

export const transfers: Area = {
  calls: refusing({
    [`${service}QVToolDBBranch`]: ({ tenant, params }: Ask<{ ShowZb?: boolean }>) =>
      ok(null, { Branchs: tenant.branches.filter(({ Type }) => params.ShowZb || Type !== 'Z') }),

    // Lists requisitions of status 1 that no order carries yet, whatever Status the caller sends.
    // On the older back end the shipping branch is their DBranchId, so the query filters on that
    // end and asShipped turns the rows round afterwards.
    [`${service}GetTransferOrder`](ask: Ask<ListQuery>) {
      const { tenant } = ask
      const query = queryOf(ask, isNewer(tenant) ? 'BranchId' : 'DBranchId', 1)
      const open = requisitions.list(query).filter(({ SheetNo }) => !isConverted(tenant, SheetNo))
      return pageOf(
        open.map((row) => asShipped(tenant, row)),
        ask,
      )
    },

    [`${service}GetTransferPickingOrder`]: (ask: Ask<ListQuery>) =>
      pageOf(orders.list(queryOf(ask, 'BranchId', Number(ask.params.Status))), ask),

    // Receipts are shown with status 1 while they wait and 2 once approved, but the query counts
    // from 0, hence the minus 1.
    [`${service}TransferPickingReciveList`]: (ask: Ask<ListQuery>) =>
      pageOf(receipts.list(queryOf(ask, 'DBranchId', Number(ask.params.Status) - 1)), ask),

    [`${service}ApproveTransferPickingRecive`]: convert,
    [`${service}SaveTransferPickingSheet`]: save,
    [`${service}TransferPickingReciveDetile`]: detail,
    [`${service}ApproveTransferPickingSheet`]: (ask: Ask<SheetRecord>) =>
      sheetsWith(ask.tenant, ask.params.Id).approve(ask),
  }),
}
