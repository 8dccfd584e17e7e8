/*
 * Serves what label printing asks for: goods with the extra facts that labels show, the saving of
 * label sheets, and the settings for scale labels. The search itself is olderSearch, which gets a
 * function that adds those facts to the goods. For clothing tenants the facts of the goods' style
 * are added as well.
 */
import dayjs from 'dayjs'
import { goodsById, perTenant, type Goods } from './goods'
import { olderSearch, type GoodsQuery } from './goodsSearch'
import { styleFacts } from './itemStyle'
import { supplierOf } from './partners'
import { sheetNumber } from './priceSheets'
import { ok, refuse, type Area, type Ask } from './server'
import { CLOTHING, type Tenant } from './world'

interface LabelSheet {
  AddedItems: { ItemId: number; Qty: number; Price: number }[]
}

const sheetsOf = perTenant((): LabelSheet[] => [])

function save({ tenant, params }: Ask<LabelSheet>) {
  // Needed on its own, because every() below is true for an empty list.
  if (params.AddedItems.length === 0) return refuse('单据没有商品')
  if (!params.AddedItems.every(({ ItemId }) => goodsById(tenant, ItemId))) {
    return refuse('商品不存在')
  }
  // The new length that push returns is the sheet's id, so the first sheet gets 1; sheets are
  // never removed, which keeps the ids unique.
  const SheetId = sheetsOf(tenant).push(params)
  return ok({ SheetId, SheetNoFormat: sheetNumber('LB', SheetId).SheetNoFormat })
}

/**
 * Midnight of the day that many days ahead, or back for a negative number, written without a time
 * zone.
 */
const daysFromNow = (days: number) => `${dayjs().add(days, 'day').format('YYYY-MM-DD')}T00:00:00`

/** What labels can say of a goods, besides what documents need. */
function factsOf(tenant: Tenant, goods: Goods) {
  // Goods 4, 8, 12 and so on are on special at 80%, rounded to cents: 9.99 becomes 7.99. The
  // period runs from two days ago to twelve days ahead, so it covers today.
  const isSpecial = goods.Id % 4 === 0
  return {
    SpecialPrice: isSpecial ? Number((goods.SalePrice * 0.8).toFixed(2)) : 0,
    BeginDate: isSpecial ? daysFromNow(-2) : null,
    EndDate: isSpecial ? daysFromNow(12) : null,
    ProductionDate: goods.ValidityDays ? daysFromNow(-(goods.Id % 30)) : null,
    Producer: goods.Id % 3 === 0 ? null : '浙江杭州',
    VendorCode: supplierOf(tenant, goods)?.Code,
  }
}

function find(ask: Ask<GoodsQuery>) {
  const { tenant } = ask
  // Built once for the request, since styleFacts goes through all styles; calling it for each
  // goods would repeat that work.
  const styleOf = tenant.industry === CLOTHING ? styleFacts(tenant) : () => ({})
  const further = (goods: Goods) => ({ ...factsOf(tenant, goods), ...styleOf(goods) })
  return olderSearch('SalePrice', undefined, further)(ask)
}

/** What the tenant's scales print, and which goods it marks down. */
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

/**
 * Keyed by tenant code and spread over the defaults, so an entry names only what differs. Tenant
 * 80007 switches three labels off yet still gets their numbers.
 */
const ownSettings: Record<string, Partial<typeof settings>> = {
  // Weights, at the price that the goods has today.
  80002: { BlanceWeightBarcodeType: '0', IsSpecialPricedDownElectronicScale: '1' },
  80003: { BlanceWeightBarcodeType: '2', AmountCodeLabel: 'N' },
  80004: { BlanceWeightBarcodeType: '3', DOWN_PluFreshEan13Chk: 'N' },
  80007: { FreshCodeLabel: 'N', DiscountCodeLabel: 'N', AmountCodeLabel: 'N' },
}

export const labels: Area = {
  calls: {
    'qvtool/ClientQVTool/GetProductSelectSpecialItem': find,
    'qvtool/LabelPurchaseSheet/SaveSheet': save,
    'qvtool/ClientQVToolLabelPurchaseSheet/SaveSheet': save,
    'qvtool/clientqvtool/GetPromotionPlanSetting': ({ tenant }) =>
      ok(
        Object.entries({ ...settings, ...ownSettings[tenant.code] }).map(([Code, Value]) => ({
          Code,
          Value,
        })),
      ),
  },
}
