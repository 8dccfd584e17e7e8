/*
 * Answers the purchasing calls about settings, delivery prices and lines for recognised goods.
 * Saving writes into the record that `settingsOf` hands out, and both calls that read settings ask
 * `settingsOf` again. The price list joins what approved receipts say with a few fixed examples.
 * Purchase orders, receipts and returns share one import, so a change to its lines shows in all
 * three.
 */
import dayjs from 'dayjs'
import { isQuaden } from '../src/common/edition'
import { money } from './amounts'
import { forGoods, goodsById, goodsOf, perTenant, type Goods } from './goods'
import { tell } from './goodsSearch'
import { receivedPrices } from './purchaseReceipts'
import { ok, refuse, type Area, type Ask } from './server'

/** "Y" and "N" by name, and a few texts. */
type Settings = Record<string, string | number>

export const settingsOf = perTenant((): Settings => ({
  IsPurchaseInAutoPrice: 'Y',
  IsAlowSheetCreateItem: 'Y',
  IsAllowZeroPurchaseIn: 'N',
  PurchaseSheetDetailRepeat: 'N',
  IsUpdateItemVendor: 'N',
  PurchasePattern: 0,
  IsMustQuotePreOrder: 'N',
  IsQuoteOncePreOrder: 'Y',
  IsBanChangeQty: 'N',
  IsWhenQuotePreOrderQtyNotExceed: 'N',
  IsBanChangePrice: 'N',
  IsWhenReturnMustQuoteOrder: 'N',
  IsQuoteOnceOrder: 'N',
  IsUpdateItemPurPrice: 'Y',
  IsDailyClearItemCostFromPurcPriceInPIRO: 'N',
  IsPriceGreaterThanItemPrice: 'N',
  IsPromptPriceGreaterThanItemPrice: 'Y',
  InPriceHigherThanAutoPrice: 'N',
  OutPriceHigherThanAutoPrice: 'N',
  OutPriceHigherThanItemPrice: 'N',
  FreshAllowInPriceHigherThanItemPrice: 'Y',
  IsVendorAutoCode: 'Y',
  VendorAutoCodeLength: '4',
  VendorAutoCodeStep: '1',
  VendorAutoCodePrefix: 'G',
}))

const showSettings = ({ tenant }: Ask) => ok(settingsOf(tenant))

/** The same, with one that only the back end's own pages can change. */
const showRules = ({ tenant }: Ask) =>
  ok({ ...settingsOf(tenant), IsItemRestrictedToOrder: isQuaden(tenant.edition) ? 'Y' : 'N' })

function saveSettings({ tenant, params }: Ask<Settings>) {
  const settings = settingsOf(tenant)
  // Only names that the record already has are taken, so unknown parameters are dropped and
  // `IsItemRestrictedToOrder`, which `showRules` works out afresh, is never stored. A missing or
  // null value keeps the old one, but an empty text or 0 replaces it.
  for (const name of Object.keys(settings)) settings[name] = params[name] ?? settings[name] ?? ''
  return ok()
}

/**
 * `change` is a factor on the goods' present purchase price and `days` counts back from now: a
 * goods at 10 was delivered at 10, 9.7 and 10.2.
 */
const deliveries = [
  { days: 6, VendorCode: '000', VendorName: '自采供应商', change: 1 },
  { days: 34, VendorCode: 'G0001', VendorName: '杭州晨光食品批发有限公司', change: 0.97 },
  { days: 71, VendorCode: '000', VendorName: '自采供应商', change: 1.02 },
]

/**
 * The two parts are joined, not sorted together: prices from receipts come first, whatever the
 * dates of the examples below them.
 */
const listPrices = forGoods((goods, { tenant }) =>
  ok([
    ...receivedPrices(tenant, goods),
    ...deliveries.map(({ days, change, VendorCode, VendorName }) => ({
      Price: money(goods.PurcPrice * change),
      UnitName: goods.UnitName,
      VendorCode,
      VendorName,
      ApproveDate: dayjs().subtract(days, 'day').format('YYYY-MM-DD HH:mm:ss'),
    })),
  ]),
)

interface Import {
  BranchId: number
  Items: { Id: number; Qty: number; Price: number }[]
}

/** Lines of goods that were recognised. Without a price they take the goods' own. */
export function importGoods({ tenant, params }: Ask<Import>) {
  const world = goodsOf(tenant)
  // The fields after the spread win over the same names in it. `||` treats a price of 0 like a
  // missing one, so such a line also gets the goods' own price.
  const lineOf = (goods: Goods, Qty: number, Price: number) => ({
    ...tell(world, goods, params.BranchId),
    ItemId: goods.Id,
    Qty,
    Price: Price || goods.PurcPrice,
  })
  return ok(
    params.Items.flatMap(({ Id: id, Qty, Price }) => {
      // An unknown id yields an empty list, which `flatMap` drops. The answer can therefore be
      // shorter than `Items` and must not be matched to it by position.
      const goods = goodsById(tenant, id)
      return goods ? [lineOf(goods, Qty, Price)] : []
    }),
  )
}

/**
 * The address that `DownSheet` answers ends in the path of the second open call, so the two have
 * to change together.
 */
export const purchase: Area = {
  calls: {
    'api/v1/purchase/index': showSettings,
    'api/v1/purchase/setting': showRules,
    'api/v1/purchase/setting/save': saveSettings,
    'qvtool/clientqvtool/QueryItemPurchasePrice': listPrices,
    'api/v1/purchase/sheet/pi/generasheetdetail': importGoods,
    'api/v1/purchase/sheet/po/generasheetdetail': importGoods,
    'api/v1/purchase/sheet/ro/generasheetdetail': importGoods,
  },
  openCalls: {
    'qvtool/purchase/DownSheet': ({ params }: Ask<{ SheetNo?: string }>) =>
      params.SheetNo ? ok(`/backend/files/orders/${params.SheetNo}.csv`) : refuse('单据不存在'),
    'orders/{SheetNo}.csv': ({ params }: Ask<{ SheetNo: string }>) =>
      new Response(`单号,${params.SheetNo}\n`, { headers: { 'content-type': 'text/csv' } }),
  },
}
