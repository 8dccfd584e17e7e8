import { goodsById, perTenant } from './goods'
import { sheetNumber } from './priceSheets'
import { ok, refuse, type Area, type Ask } from './server'

interface LabelSheet {
  AddedItems: { ItemId: number; Qty: number; Price: number }[]
}

const sheetsOf = perTenant((): LabelSheet[] => [])

function save({ tenant, params }: Ask<LabelSheet>) {
  if (params.AddedItems.length === 0) return refuse('单据没有商品')
  if (!params.AddedItems.every(({ ItemId }) => goodsById(tenant, ItemId))) {
    return refuse('商品不存在')
  }
  const SheetId = sheetsOf(tenant).push(params)
  return ok({ SheetId, SheetNoFormat: sheetNumber('LB', SheetId).SheetNoFormat })
}

/** The shop's scales print 21, the goods' code, the amount to two decimals, and a check digit. */
const settings = {
  BlanceWeightBarcodeType: '1',
  DOWN_PluFreshNo: '21',
  DOWN_PluFreshEan13Chk: 'Y',
  DOWN_PluFreshAmtFlag: '2',
  DOWN_PosPluFreshQty: '3',
  DOWN_PosPluFreshCount: '0',
  IsSpecialPricedDownElectronicScale: '0',
  FreshCodeLabel: 'Y',
  FreshCodeLabelNumber: '34',
  DiscountCodeLabel: 'Y',
  DiscountCodeLabelNumber: '28',
  AmountCodeLabel: 'Y',
  AmountCodeLabelNumber: '29',
}

export const labels: Area = {
  calls: {
    'qvtool/LabelPurchaseSheet/SaveSheet': save,
    'qvtool/ClientQVToolLabelPurchaseSheet/SaveSheet': save,
    'qvtool/clientqvtool/GetPromotionPlanSetting': () =>
      ok(Object.entries(settings).map(([Code, Value]) => ({ Code, Value }))),
  },
}
