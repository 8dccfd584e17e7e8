/*
 * Keeps stock counts as sheets in which one number has two names: the client speaks of CheckQty,
 * the stored line of Qty. Saving copies CheckQty into Qty, reading copies it back, and approval
 * moves the branch's stock by the difference found.
 */
import { goodsById } from './goods'
import { ok, type Area, type Ask } from './server'
import { createSheets, refusing, type ChangeSet, type SheetRecord } from './sheets'

const path = 'qvtool/ClientQVTool/'

/** Counts without a batch, each approved by itself. */
const counts = createSheets({
  code: 'CR',
  older: {
    list: `${path}QueryAllSheet`,
    rowsField: 'Sheets',
    detail: `${path}QuerySheet`,
    save: `${path}SaveSheet`,
    approve: `${path}CRSheetApprove`,
    remove: `${path}DeleteSheet`,
  },
  fields: [],
  names: () => ({}),
  price: 'PurcPrice',
  approved({ branch, lines }, { tenant }) {
    for (const { ItemId, Qty, StockQty = Qty } of lines) {
      const stock = goodsById(tenant, ItemId)?.Stock
      // The difference is added instead of the count being written, so what moved between counting
      // and approval stays: counted 12 against StockQty 10 turns a stock of 7 into 9. A line
      // without StockQty takes Qty for it and changes nothing.
      if (stock) stock[branch.Id] = (stock[branch.Id] ?? 0) + Qty - Number(StockQty)
    }
  },
  example: () => ({}),
})

/** A new sheet comes without a header. */
function save(
  ask: Ask<Omit<ChangeSet, 'Master'> & { Master: SheetRecord | ''; BranchId: number }>,
) {
  const { Master, BranchId, AddedItems, ModifiedItems, DeletedItems } = ask.params
  const counted = [...AddedItems, ...ModifiedItems].map((line) => ({ ...line, Qty: line.CheckQty }))
  // Spreading '' adds no fields, so a new sheet's header holds just BranchId, which also overrides
  // one in Master.
  const { Id } = counts.save(ask, { ...Master, BranchId }, [...counted, ...DeletedItems])
  return ok(null, { SheetId: Id })
}

function read({ tenant, operator, params }: Ask<{ SheetId: number }>) {
  const { header: Master, lines } = counts.detail(tenant, params.SheetId, operator)
  const Detail = lines.map((line) => ({
    CostPrice: 'PurcPrice' in line ? line.PurcPrice : 0,
    ...line,
    CheckQty: line.Qty,
  }))
  return ok(null, { Master, Detail })
}

export const olderStockCounts: Area = {
  calls: {
    ...counts.calls,
    ...refusing({ [`${path}SaveSheet`]: save, [`${path}QuerySheet`]: read }),
  },
}
