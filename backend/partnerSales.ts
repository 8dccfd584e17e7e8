/*
 * Reports sales by customer, supplier or salesman, and purchases by supplier. A Whose says which
 * trade counts, who the partner of a sale is and how the figures are named; salesOf uses it to
 * pair sales with partners, and listPartners and listGoods group those pairs by partner or by
 * goods. Wholesale puts the lines of approved documents beside the sales from salesIn. Totals are
 * taken over all rows before olderPage cuts a page.
 */
import { nameIn } from '../src/common/pickers'
import { businessWays } from '../src/services/product/goodsTypes'
import { money, ratio, sum } from './amounts'
import { goodsById, goodsOf, perTenant, type Named } from './goods'
import { tell } from './goodsSearch'
import { olderPage, type Paging } from './paging'
import { partnersOf, salesmen, supplierOf } from './partners'
import { receipts } from './purchaseReceipts'
import { returns } from './purchaseReturns'
import { inOrder, salesIn, sumOf, type Sale, type SalesAsk, type Trade } from './sales'
import { groupBy } from './salesReports'
import { ok, type Area, type Ask } from './server'
import type { Sheet } from './sheets'
import { sales as wholesaleDocuments } from './wholesale'
import type { Tenant } from './world'

interface PartnerAsk extends SalesAsk, Paging {
  CustomerId?: number
  VendorId?: number
  /** 0 for all. */
  WorkId?: number
  SalesmanId?: number
  /** -1 for all. */
  BusinessWay?: number
  Sortoptions?: { Column: string; direction: number }
}

type Sums = ReturnType<typeof sumOf>

interface PartnerSale extends Sale {
  /** Names the customer and the salesman. */
  document?: Sheet
}

/** Whose business a sale is, and how the reports on that write its figures. */
interface Whose {
  trade?: Trade
  /**
   * A sale for which this answers undefined is left out of the report.
   */
  find: (tenant: Tenant, sale: PartnerSale) => Named | undefined
  /** What the names of their fields begin with. */
  kind: string
  write: (sums: Sums) => object
}

/** Without a document, the wholesale has one customer an hour. */
function customerOf(tenant: Tenant, { hour, document }: PartnerSale) {
  // For a sale without a document the hour picks the customer: hour 14 with 5 customers gives
  // position 4, the last.
  const { customers: all } = partnersOf(tenant)
  return document ? all.find(({ Id }) => Id === document.header.CustomerId) : all[hour % all.length]
}

/** What approved documents have sold in these days. */
function soldByDocument(tenant: Tenant, { BranchId, StartDate, EndDate }: SalesAsk): PartnerSale[] {
  const dayOf = (moment = '') => moment.slice(0, 10)
  return wholesaleDocuments
    .sheetsOf(tenant)
    .filter(({ branch, ApproveDate }) => {
      // All three moments are cut to days, so a time in StartDate or EndDate doesn't matter. A
      // missing ApproveDate becomes '' and sorts before a real StartDate.
      const day = dayOf(ApproveDate)
      const isAskedFor = !Number(BranchId) || branch.Id === Number(BranchId)
      return isAskedFor && day >= dayOf(StartDate) && day <= dayOf(EndDate)
    })
    .flatMap((document) =>
      document.lines.flatMap(({ ItemId, Qty, Amount }, index) => {
        const goods = goodsById(tenant, ItemId)
        if (!goods) return []
        // The cost comes from the goods as they stand when the report is asked for, not from the
        // document.
        const { CostPrice } = tell(goodsOf(tenant), goods, document.branch.Id)
        const day = dayOf(document.ApproveDate)
        const sold = { goods, qty: Qty, amount: Amount, cost: money(Qty * CostPrice) }
        // Just the first line counts as a bill, so a document of three lines adds 1 + 0 + 0 and
        // not 3. The hour is a filler: customerOf goes by the document here.
        return [{ ...sold, document, billNo: document.number, day, hour: 0, bills: index ? 0 : 1 }]
      }),
    )
}

const customers: Whose = {
  trade: 'wholesale',
  find: customerOf,
  kind: 'Customer',
  write: ({ SaleQty: Qty, SaleAmount: Amount, GrossProfit, GrossProfitPercent }) => ({
    Qty,
    Amount,
    ProfitAmount: GrossProfit,
    GrossProfitRate: `${GrossProfitPercent}%`,
  }),
}

/**
 * The part of the takings that the shop keeps: 150 of 1000, shown as 15%.
 */
const DEDUCTION = 0.15

/** Their goods are sold in the shops, which keep a part of the takings. */
const jointSuppliers: Whose = {
  find(tenant, { goods }) {
    const supplier = supplierOf(tenant, goods)
    // For suppliers of another Type the answer is undefined, which drops their sales from the
    // joint report.
    return supplier?.Type === 2 ? supplier : undefined
  },
  kind: 'Vendor',
  write: ({ SaleAmount: Amount }) => ({
    Amount,
    DeductionAmount: money(Amount * DEDUCTION),
    DeductionAmountPercentage: `${DEDUCTION * 100}%`,
  }),
}

const suppliers: Whose = {
  find: (tenant, { goods }) => supplierOf(tenant, goods),
  kind: 'Vendor',
  // The percentage is worked out against the size of the sales, so its sign follows the profit: a
  // profit of -20 on sales of -100 is set against 100.
  write: ({ SaleAmount, CostAmount, GrossProfit: ProfitAmount }) => ({
    SaleAmount,
    CostAmount,
    ProfitAmount,
    GrossProfitPercent: ratio(ProfitAmount, Math.abs(SaleAmount)),
  }),
}

/**
 * Gives operators the Id, Code and Name that listPartners reads from a partner.
 */
const workersOf = perTenant(({ operators }): Named[] =>
  operators.map(({ id, code, name }) => ({ Id: id, Code: code, Name: name })),
)

const wholesaleSalesmen: Whose = {
  trade: 'wholesale',
  find(tenant, sale) {
    // The document's own salesman comes first, then the one assigned to the customer. A sale whose
    // worker isn't among the operators drops out.
    const worker = sale.document?.header.WorkerId ?? customerOf(tenant, sale)?.WorkerId
    return workersOf(tenant).find(({ Id }) => Id === worker)
  },
  kind: 'Worker',
  // The commission is one percent, 2.5 for sales of 250. The sales stand under two names because
  // withCommission totals the list of salesmen by SaleAmountTotal and the list of goods by
  // SaleAmount.
  write: ({ Bills: SheetTotal, SaleQty: Qty, SaleAmount }) => ({
    SheetTotal,
    Qty,
    SaleAmount,
    SaleAmountTotal: SaleAmount,
    CommisionAmount: money(SaleAmount * 0.01),
    CommisionAmountTotal: money(SaleAmount * 0.01),
  }),
}

const shopSalesmen: Whose = {
  // The id of the goods settles the salesman, so one goods stays with one salesman: with 3 of
  // them, Id 7 goes to position 1.
  find: (_, { goods }) => salesmen[goods.Id % salesmen.length],
  kind: 'Salesman',
  write: ({ SaleQty, SaleAmount }) => ({
    SaleQty,
    SaleAmount,
    CommissionAmount: money(SaleAmount * 0.02),
  }),
}

/** The sales of one partner, or without an id of all, each with its partner. */
function salesOf({ tenant, params }: Ask<PartnerAsk>, { trade, find }: Whose, id?: number) {
  // Documents join in for the wholesale trade alone, and then pass through the same find as the
  // other sales.
  const documents = trade === 'wholesale' ? soldByDocument(tenant, params) : []
  return [...salesIn(tenant, params, trade), ...documents].flatMap((sale: PartnerSale) => {
    const partner = find(tenant, sale)
    return partner && (!id || partner.Id === id) ? [{ sale, partner }] : []
  })
}

const figuresOf = ({ write }: Whose, own: { sale: Sale }[]) =>
  write(sumOf(own.map(({ sale }) => sale)))

/**
 * The kind makes the field names, such as VendorId, on which sortSupplied relies.
 */
const listPartners = (ask: Ask<PartnerAsk>, whose: Whose, id?: number) =>
  groupBy(salesOf(ask, whose, id), ({ partner }) => partner).map(([{ Id, Code, Name }, own]) => ({
    [`${whose.kind}Id`]: Id,
    [`${whose.kind}Code`]: Code,
    [`${whose.kind}Name`]: Name,
    ...figuresOf(whose, own),
  }))

const listGoods = (ask: Ask<PartnerAsk>, whose: Whose, id?: number) =>
  groupBy(salesOf(ask, whose, id), ({ sale }) => sale.goods).map(([goods, own]) => ({
    Code: goods.Code,
    Name: goods.Name,
    ItemCode: goods.Code,
    ItemName: goods.Name,
    VendorId: goods.VendorId,
    ...figuresOf(whose, own),
  }))

/** What these rows have together. */
const total = (rows: object[], field: string) =>
  sum(rows.map((row) => Number((row as Record<string, number>)[field])))

function summariseWholesale(ask: Ask<PartnerAsk>) {
  const rows = listPartners(ask, customers)
  return {
    Amount: total(rows, 'Amount'),
    ProfitAmount: total(rows, 'ProfitAmount'),
    Details: olderPage(rows, ask.params),
  }
}

function summariseJointSales(ask: Ask<PartnerAsk>) {
  const List = listPartners(ask, jointSuppliers)
  // The percentage is the fixed part, or 0% when the list is empty.
  return ok({
    List,
    TotalAmount: total(List, 'Amount'),
    TotalDeductionAmount: total(List, 'DeductionAmount'),
    TotalDeductionAmountPercentage: `${List.length ? DEDUCTION * 100 : 0}%`,
  })
}

/** Suppliers, or goods, with the way in which they are bought in. */
function sortSupplied({ tenant, params }: Ask<PartnerAsk>, rows: object[], first: string) {
  const { VendorId: id, BusinessWay: way = -1, Sortoptions } = params
  const { suppliers: known } = partnersOf(tenant)
  // The cast holds because the rows come from lists that write VendorId: listPartners with the
  // kind Vendor, listGoods and listPurchases.
  const found = (rows as { VendorId: number }[])
    .map((row) => {
      // A supplier that can't be found counts as way 0.
      const BusinessWay = known.find(({ Id }) => Id === row.VendorId)?.Type ?? 0
      return { ...row, BusinessWay, BusinessWayDesc: nameIn(businessWays, BusinessWay) }
    })
    .filter(
      ({ VendorId, BusinessWay }) => (!id || VendorId === id) && [-1, BusinessWay].includes(way),
    )
  // Sorting comes before paging, so the order runs through all pages. Unless asked otherwise, it
  // goes by the code column that the caller names, in direction 1.
  const sorted = inOrder(found, Sortoptions ?? { Column: first, direction: 1 })
  return ok({ Details: olderPage(sorted, params) })
}

/**
 * Whole moments are compared as text, both ends included. An EndDate without a time would leave
 * out documents approved during that day.
 */
const isIn = ({ StartDate, EndDate }: SalesAsk, moment = '') =>
  moment >= StartDate && moment <= EndDate

/** What approved documents say that was bought from each supplier, and what was sent back. */
function listPurchases(ask: Ask<PartnerAsk>) {
  const { tenant, params } = ask
  const amountsOf = (sheets: Sheet[], VendorId: number) =>
    sheets
      .filter(({ header }) => header.VendorId === VendorId)
      .filter(({ branch, ApproveDate }) => {
        const isAskedFor = !params.BranchId || branch.Id === Number(params.BranchId)
        return isAskedFor && isIn(params, ApproveDate)
      })
      .flatMap(({ lines }) => lines)
  const rows = partnersOf(tenant).suppliers.flatMap(({ Id, Code, Name }) => {
    const bought = amountsOf(receipts.sheetsOf(tenant), Id)
    const returned = amountsOf(returns.sheetsOf(tenant), Id)
    // Tested by lines, not money: a supplier whose returns cancel the purchases stays in the list
    // with Amount 0.
    if (bought.length + returned.length === 0) return []
    const [PurchaseAmount, RetAmount] = [total(bought, 'Amount'), total(returned, 'Amount')]
    const Amount = money(PurchaseAmount - RetAmount)
    return [{ VendorId: Id, VendorCode: Code, VendorName: Name, PurchaseAmount, RetAmount, Amount }]
  })
  return sortSupplied(ask, rows, 'VendorCode')
}

/** With the sum of all pages. `counted` is what `Count` stands for. */
function withCommission(rows: object[], amount: string, counted: string, params: Paging) {
  // Count adds up the column named by the caller: bills in the list of salesmen, quantities in the
  // list of goods.
  return ok({
    Count: total(rows, counted),
    TotalAmount: total(rows, amount),
    Details: olderPage(rows, params),
  })
}

export const partnerSales: Area = {
  calls: {
    'api/Report/WhsleReport/QueryWholesaleSummary': (ask) => ok(summariseWholesale(ask)),
    'qvtool/clientqvtoolreport/QueryWholesaleSummary': (ask) => ok(summariseWholesale(ask)),
    'api/Report/WhsleReport/QueryWholesaleDetail': (ask: Ask<PartnerAsk>) =>
      ok({ Details: olderPage(listGoods(ask, customers, ask.params.CustomerId), ask.params) }),
    'api/Report/AssociatedAccount/AssociatedAccounts': summariseJointSales,
    'api/Report/AssociatedAccount/AssociatedAccountItems': (ask: Ask<PartnerAsk>) =>
      ok({ List: olderPage(listGoods(ask, jointSuppliers, ask.params.VendorId), ask.params) }),
    'api/Report/ExtraReport/VendorSale': (ask) =>
      sortSupplied(ask, listPartners(ask, suppliers), 'VendorCode'),
    'api/Report/ExtraReport/RptSaleGrossAnaltsisByItem': (ask) =>
      sortSupplied(ask, listGoods(ask, suppliers), 'ItemCode'),
    'api/Report/ExtraReport/PurchaseVendorQuery': listPurchases,
    'api/Report/ExtraReport/WholesaleCommission': (ask: Ask<PartnerAsk>) =>
      withCommission(
        listPartners(ask, wholesaleSalesmen, ask.params.WorkId),
        'SaleAmountTotal',
        'SheetTotal',
        ask.params,
      ),
    'api/Report/ExtraReport/WholesaleCommissionDetail': (ask: Ask<PartnerAsk>) =>
      withCommission(
        listGoods(ask, wholesaleSalesmen, ask.params.WorkId),
        'SaleAmount',
        'Qty',
        ask.params,
      ),
    'qvtool/ClientQVTool/GetRptSaleCommissionBySales': (ask) =>
      ok(null, { SaleCommissionList: listPartners(ask, shopSalesmen) }),
    'qvtool/ClientQVTool/GetRptSaleItemCommissionBySales': (ask: Ask<PartnerAsk>) =>
      ok(null, { SaleItemCommissionList: listGoods(ask, shopSalesmen, ask.params.SalesmanId) }),
  },
}
