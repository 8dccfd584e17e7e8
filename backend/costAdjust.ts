/*
 * Serves documents that change the cost price of goods in some or all branches. Callers send a
 * CostRecord, draftOf turns it into the Draft that createPriceSheets works with, and told and
 * branchesIn turn a kept sheet back into what is shown. The new prices reach the goods in the
 * approved hook, not when a sheet is saved. Creating, editing, approving and deleting pass through
 * onlyWith.
 */
import { goodsById, goodsOf } from './goods'
import { newerSearch } from './goodsSearch'
import { newerPage, type Paging } from './paging'
import { onlyWith } from './permission'
import {
  branchesOf,
  createPriceSheets,
  isForAll,
  setPrice,
  told,
  type Draft,
  type Line,
} from './priceSheets'
import { ok, refuse, type Area, type Ask } from './server'
import type { Tenant } from './world'

/** As it is sent. */
interface CostRecord {
  Id?: number
  ModifiedCount?: number
  Branchs: number[]
  CostAdjustSheetDetails: Line[]
  Memo: string
  ApproveSheet?: boolean
}

const sheets = createPriceSheets<Draft>({
  kind: 'CA',
  // A row with ItemId 0 is blank. One real item is enough, and a sheet without lines is refused
  // too, since every is true for an empty list.
  refusal: (_, { lines }) =>
    lines.every(({ ItemId }) => ItemId === 0) ? refuse('单据没有商品') : undefined,
  approved(tenant, sheet) {
    for (const { ItemId, NewCostPrice } of sheet.lines) {
      // Goods that can't be found are skipped, and the rest still get their new price.
      const goods = goodsById(tenant, ItemId)
      if (goods) setPrice(goods, sheet, 'CostPrice', Number(NewCostPrice))
    }
  },
  examples: (tenant) => [
    {
      BranchIds: [tenant.branches[1]?.Id ?? 0],
      Memo: '进价已变，成本随之调整',
      lines: goodsOf(tenant)
        .goods.slice(0, 3)
        .map(({ Id: ItemId, PurcPrice }) => ({
          Id: 0,
          ItemId,
          PurcPrice,
          CostPrice: PurcPrice,
          NewCostPrice: Number((PurcPrice * 1.05).toFixed(4)),
        })),
      Status: 0,
    },
  ],
})

/**
 * Copies named fields only, so whatever else a caller puts in a line is not kept.
 */
const draftOf = ({ Branchs, Memo, CostAdjustSheetDetails }: CostRecord): Draft => ({
  BranchIds: Branchs,
  Memo,
  lines: CostAdjustSheetDetails.map(({ Id, ItemId, PurcPrice, CostPrice, NewCostPrice, Qty }) => ({
    Id,
    ItemId,
    PurcPrice,
    CostPrice,
    NewCostPrice,
    Qty,
  })),
})

/**
 * All branches are shown as a single entry with Id -1 rather than one by one.
 */
const branchesIn = (tenant: Tenant, sheet: Pick<Draft, 'BranchIds'>) =>
  isForAll(sheet) ? [{ Id: -1, Name: '所有门店' }] : branchesOf(tenant, sheet)

function create(ask: Ask<CostRecord>) {
  const { params } = ask
  const saved = sheets.create(ask, draftOf(params))
  const { Id } = (saved.Data ?? {}) as { Id?: number }
  // Needs the Id that saving gave; without one nothing is approved. The caller gets the answer of
  // the saving, whatever the approval says.
  if (params.ApproveSheet && Id) sheets.approve({ ...ask, params: { Id } })
  return saved
}

const SHEETS = 'api/v1/CostAdjustSheet'

export const costAdjust: Area = {
  calls: {
    [`${SHEETS}/index`]: (ask: Ask<Paging & { Query?: string }>) => {
      const { tenant, params } = ask
      const found = sheets.list({ ...ask, params: { ...params, SheetNo: params.Query } })
      const entries = found.map((sheet) => {
        const { lines: _, ...header } = sheet
        const names = branchesIn(tenant, sheet).map(({ Name }) => Name)
        return { ...header, BranchName: names.join('、') }
      })
      return ok(newerPage(entries, params))
    },
    [`${SHEETS}/(?<Id>\\d+)`]: ({ tenant, params }: Ask<{ Id: string }>) => {
      const sheet = sheets.find(tenant, params.Id)
      if (!sheet) return refuse('单据不存在')
      const Branchs = branchesIn(tenant, sheet).map(({ Id, Name }) => ({ Id, Name }))
      return ok({ ...sheet, Branchs, CostAdjustSheetDetails: told(tenant, sheet) })
    },
    // The search is given one branch, so the first chosen one stands for all.
    [`${SHEETS}/queryselectitem`]: (ask: Ask<{ BranchIds: number[] }>) =>
      newerSearch('PurcPrice')({
        ...ask,
        params: { ...ask.params, BranchId: ask.params.BranchIds[0] },
      }),
    ...onlyWith('costPriceAdjust', {
      [`${SHEETS}/create`]: create,
      [`${SHEETS}/edit`]: ({ tenant, params }: Ask<CostRecord & { Id: number }>) =>
        sheets.edit(tenant, params, draftOf(params)),
      [`${SHEETS}/approve`]: sheets.approve,
      [`${SHEETS}/delete`]: sheets.remove,
    }),
  },
}
