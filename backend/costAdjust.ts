import { goodsById } from './goods'
import { onlyWith } from './permission'
import { ok, type Area, type Ask } from './server'

interface Sheet {
  CostAdjustSheetDetails: { ItemId: number; NewCostPrice: number }[]
  ApproveSheet?: boolean
}

let lastSheet = 0

function create({ tenant, params }: Ask<Sheet>) {
  const { CostAdjustSheetDetails: lines, ApproveSheet } = params
  for (const { ItemId, NewCostPrice } of ApproveSheet ? lines : []) {
    Object.assign(goodsById(tenant, ItemId) ?? {}, { CostPrice: NewCostPrice })
  }
  lastSheet++
  return ok({ Id: lastSheet, SheetNo: `CA${String(lastSheet).padStart(8, '0')}` })
}

export const costAdjust: Area = {
  calls: onlyWith('costPriceAdjust', { 'api/v1/CostAdjustSheet/create': create }),
}
