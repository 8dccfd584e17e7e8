/*
 * Opens the reports listed in the table with every possible choice filled in, and compares the
 * fields of their first request with that table. All choices carry one mark, so a field that holds
 * it shows which choice reached the request. Requests are caught at the platform's sending
 * function and stay unanswered, so no report gets beyond asking.
 */
import type { Component } from 'vue'
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { platform, relaunch } from '@/common/wxp'
import { runScreens } from '@/kit/testing'
import { usePlatform } from '@/platform/platform'

/** The reports that ask for the same, and by what each is sorted at first. */
const queries = {
  BranchId:
    'abnormalOperationOfCashier categorySales pfcategorySales jointSales member otherml salemanSaleQuery salesdz salesfx timeSale tradingAnalyse wholesale',
  'BranchId by SaleQty': 'brandSales',
  'BranchId by OperDate': 'itemQueryDetail2 specialStored',
  'BranchId CategoryCode BrandId ItemQuery': 'bsQuery',
  'BranchId CategoryCode BrandId VendorId ItemQuery': 'grossProfitDev highStock lowStock noSale',
  'BranchId CategoryCode BrandId VendorId ItemQuery by ItemCode': 'itemGrossProfit',
  'BranchId CategoryCode BrandId VendorId': 'purchaseSheetTotal yhSheetTotal',
  'BranchId CategoryCode BrandId CustomerId': 'whosaleSheetTotal',
  'BranchId CategoryId BrandId by Amount': 'pfsalesph',
  'BranchId CategoryId BrandId VendorId ItemQuery by Amount': 'salesph stylesph',
  'BranchId CategoryId BrandId VendorId TransNo SheetNo IO': 'rptStmIODetail',
  'BranchId CategoryId Reason SheetNo': 'rptStockAdjustmentQuery',
  'BranchId VendorId': 'jointSalesDetail',
  'BranchId VendorId by ItemCode': 'supplierGoodSale',
  'BranchId VendorId BusinessWay': 'supplierFunds supplierPurchaseReturn',
  'BranchId VendorId BusinessWay by VendorCode': 'supplierSale',
  'BranchId CustomerId': 'customerFunds wholesaleGoods',
  'BranchId WorkId': 'pfSalesmanDetail pfSalesmanQuery',
  'BranchId SalesmanId': 'salemanSaleDetail',
  'BranchId OperId': 'operDetails',
  'BranchId TimeStr': 'timeSaleOfCategory',
  'BranchId MemberId MemberCategoryId': 'rptMemberScoreDetail',
  'BranchId OperatorId MemberId MemberCategoryId ItemQuery BillNo': 'rptMemberConsumptionDetail',
  'BranchId TransType MemberQuery': 'memberStored',
  'BranchId Query': 'projectRechargeDetail',
  'OperId OrderMold ItemQuery MemberCode BranId': 'transactionDetails',
}

const files = import.meta.glob<{ default: Component }>(['./*/*.vue', '!./components/**'])
const screens = await Promise.all(
  Object.entries(files).map(async ([file, load]) => {
    const name = file.split('/').at(-1)?.slice(0, -4) ?? ''
    // './wholesale/wholesale.vue' becomes the name 'wholesale' and the route
    // 'pages/pageReports/wholesale/wholesale': the slice drops the leading dot and the extension.
    return [name, `pages/pageReports${file.slice(1, -4)}`, (await load()).default] as const
  }),
)
runScreens(Object.fromEntries(screens.map(([, route, screen]) => [route, screen])))

const MARK = '-chosen'
/**
 * Id and Code are alike, so the mark is found whichever of the two a report sends.
 */
const choice = { Id: MARK, Name: '', Code: MARK }
const choices =
  'branch category brand vendor member memberCategory cashier salesman customer transNoType businessWay way reason kind partner'
const texts = 'goods sheetNo billNo timeSlot'
/**
 * Gives each name in a list separated by spaces the same value: 'goods sheetNo' becomes an object
 * with both keys set to it.
 */
const each = (names: string, value: unknown) =>
  Object.fromEntries(names.split(' ').map((name) => [name, value]))

/** Here members are looked for by what is typed. */
const typed = new Set(['memberStored', 'projectRechargeDetail', 'transactionDetails'])

test('whatever is chosen for a report is what it asks for', async () => {
  await loggedInBackend()
  const { http } = platform
  let sent: Record<string, unknown>[] = []
  // Nobody looks at the answers, which take their time.
  const send: typeof http.send = ({ body = '{}' }) => {
    // Bodies are kept in the order of sending. A request without one counts as an empty object, so
    // parsing can't fail on it.
    sent.push(JSON.parse(body) as (typeof sent)[number])
    return new Promise(() => undefined)
  }
  // Replaces the sending alone and keeps the rest of `http` as it is after the login.
  usePlatform({ http: { ...http, send } })
  const days = { startDate: '2026-11-01', endDate: '2026-11-07', rangeName: '' }
  // Each report gets all the choices, also those it has no use for, so a field too many shows up
  // as well as one that is missing.
  const chosen = { days, ...each(choices, choice), ...each(texts, MARK) }
  const asked: Record<string, string> = {}
  for (const [query, names] of Object.entries(queries)) {
    const found: string[] = []
    for (const name of names.split(' ')) {
      const route = screens.find(([own]) => own === name)?.[1] ?? ''
      // Emptied before the screen opens, since the first entry is taken as this report's own
      // request.
      sent = []
      relaunch(route, { ...chosen, ...(typed.has(name) && { member: MARK }) })
      await vi.waitUntil(() => sent.length > 0, { interval: 1, timeout: 15_000 })
      // Reports spell the sorting in two ways, and either is accepted. Taking both out leaves only
      // the conditions in `params`.
      const { Sortoptions, SortOptions = Sortoptions, ...params } = sent[0] ?? {}
      // Only a value equal to the mark counts, so dates and fixed conditions drop out. The fields
      // keep their order in the body, and the keys of the table depend on that order.
      const fields = Object.keys(params).filter((field) => params[field] === MARK)
      const sort = SortOptions as { Column: string } | undefined
      // With the mark in BranchId and VendorId and sorting by ItemCode this gives 'BranchId
      // VendorId by ItemCode', the key that supplierGoodSale is listed under.
      const own = fields.join(' ') + (sort ? ` by ${sort.Column}` : '')
      // A mismatch is noted with what was really asked and doesn't end the loop, so the comparison
      // at the end shows all differing reports at once.
      found.push(own === query ? name : `${name}: ${own}`)
    }
    asked[query] = found.join(' ')
  }
  expect(asked).toEqual(queries)
})
