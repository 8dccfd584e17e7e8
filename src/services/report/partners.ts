/*
 * Brings reports on customers, suppliers and salespeople into common row shapes, though the back
 * end names the fields differently from one report to the next. Sales reports go through
 * `salesCall`, which takes a table of names, renames each row by it and makes the rate a
 * percentage. Reports on settled and open accounts go through `accountCall`, which builds key,
 * path and names from the kind of partner. Purchases from suppliers need neither and use
 * `reportCall` directly. The tables are built from small shared pieces, so a change to one of
 * these reaches several reports.
 */
import type { ListRow, PageAsk, Rows } from '@/bll/call'
import type { Numeric } from '@/common/numberFormat'
import type { ResponseEnvelope } from '@/common/records'
import {
  percentage,
  renamed,
  reportCall,
  sortedBy,
  type Names,
  type ReportQuery,
  type Subtotal,
} from './query'

/** What was sold with one partner or salesperson, or of one of the goods behind that. */
export interface PartnerSales {
  Id: number
  Code: string
  Name: string
  BusinessWayDesc: string
  /** Of goods, or of documents. */
  Qty: Numeric
  Amount: Numeric
  CostAmount: Numeric
  ProfitAmount: Numeric
  /** What was earned, in percent. */
  Rate: Numeric
  Commission: Numeric
}

type SalesRow<Sums> = ListRow<
  ReportQuery & PageAsk,
  ResponseEnvelope & Rows<PartnerSales> & { Data: Sums }
>

/** The function behind a report on such sales. `names` says what it calls the fields. */
const salesCall = <Sums = unknown>(names: Names<PartnerSales>, row: SalesRow<Sums>) =>
  reportCall<PartnerSales, Sums>({
    cacheTime: 10,
    rowsField: 'Details',
    ...row,
    // `answer` and `has` stand after the row's own fields, so a report can't replace them, while
    // it can replace `cacheTime` and `rowsField` above.
    answer: (reply) => ({
      ...reply,
      rows: reply.rows.map((sales) => {
        // A field in `names` overwrites its namesake even if the record lacks the source, which
        // leaves it undefined. The original fields stay on the row besides.
        const known = renamed(sales, names)
        // The field's name decides the conversion: 0.25 from `GrossProfitPercent` becomes 25,
        // while "25%" from another field is parsed to 25. A missing rate becomes 0, as for reports
        // that have none.
        return { ...known, Rate: rateOf(known.Rate, names.Rate) }
      }),
    }),
    has: { rows: [{ BusinessWayDesc: '', Qty: 0, Amount: 0, CostAmount: 0, ProfitAmount: 0 }] },
  })

/** Most rates come with their sign, and those of suppliers as fractions. */
const rateOf = (rate: Numeric, field?: string) =>
  field === 'GrossProfitPercent' ? percentage(rate) : Number.parseFloat(String(rate ?? 0))

/**
 * `partner('Vendor')` maps `Code` to `VendorCode`, and `Id` and `Name` likewise.
 */
const partner = (kind: string) => ({
  Id: `${kind}Id`,
  Code: `${kind}Code`,
  Name: `${kind}Name`,
})
const goods = { Code: 'ItemCode', Name: 'ItemName' }

const wholesale = { Rate: 'GrossProfitRate' }

export const getWholesaleSummary = salesCall<{ Amount: Numeric; ProfitAmount: Numeric }>(
  { ...partner('Customer'), ...wholesale },
  {
    name: '获取批发查询数据',
    key: 'getWholesaleSummary',
    newer: 'api/Report/WhsleReport/QueryWholesaleSummary',
    older: 'qvtool/clientqvtoolreport/QueryWholesaleSummary',
  },
)

/**
 * Just the rate is renamed, so the remaining fields must arrive under the names of `PartnerSales`.
 */
export const getWholesaleDetail = salesCall(wholesale, {
  name: '获取报表批发商品明细',
  key: 'getWholesaleDetail',
  newer: 'api/Report/WhsleReport/QueryWholesaleDetail',
})

/**
 * What is deducted from the sales counts as the profit in these reports.
 */
const joint = { ProfitAmount: 'DeductionAmount', Rate: 'DeductionAmountPercentage' }

interface JointSums {
  TotalAmount: Numeric
  TotalDeductionAmount: Numeric
  /** With its sign, such as "15%". */
  TotalDeductionAmountPercentage: string
}

export const getAssociatedAccounts = salesCall<JointSums>(
  { ...partner('Vendor'), ...joint },
  {
    name: '获取联营销售汇总数据',
    key: 'AssociatedAccounts',
    newer: 'api/Report/AssociatedAccount/AssociatedAccounts',
    rowsField: 'List',
  },
)

export const getAssociatedAccountItems = salesCall(
  { ...goods, ...joint },
  {
    name: '获取联营销售明细数据',
    key: 'AssociatedAccountItems',
    newer: 'api/Report/AssociatedAccount/AssociatedAccountItems',
    rowsField: 'List',
  },
)

/**
 * This name of the rate marks it as a fraction for `rateOf`; under another name it would stay a
 * hundred times too small.
 */
const supplied = { Amount: 'SaleAmount', Rate: 'GrossProfitPercent' }

/**
 * Goes out sorted by the supplier's code, highest first, unless the query brings its own
 * `SortOptions`.
 */
export const supplierSalesSummary = salesCall(
  { ...partner('Vendor'), ...supplied },
  {
    name: '供应商销售',
    key: 'supplierSalesSummary',
    newer: 'api/Report/ExtraReport/VendorSale',
    ask: sortedBy('VendorCode'),
  },
)

export const supplierGoodSalesSummary = salesCall(
  { ...goods, ...supplied },
  {
    name: '供应商商品销售',
    key: 'supplierGoodSalesSummary',
    newer: 'api/Report/ExtraReport/RptSaleGrossAnaltsisByItem',
    ask: sortedBy('ItemCode'),
  },
)

/**
 * `Qty` counts documents here, not goods. The names must match the answer to the letter, and this
 * one writes `Commision` with a single s, unlike the reports in `served`.
 */
export const pfSalesmanQuery = salesCall<Subtotal>(
  {
    ...partner('Worker'),
    Qty: 'SheetTotal',
    Amount: 'SaleAmountTotal',
    Commission: 'CommisionAmountTotal',
  },
  {
    name: '批发业务员查询',
    key: 'pfSalesmanQuery',
    newer: 'api/Report/ExtraReport/WholesaleCommission',
  },
)

export const pfSalesmanDetail = salesCall<Subtotal>(
  { ...goods, Amount: 'SaleAmount', Commission: 'CommisionAmount' },
  {
    name: '批发业务员详情',
    key: 'pfSalesmanDetail',
    newer: 'api/Report/ExtraReport/WholesaleCommissionDetail',
  },
)

const served = { Qty: 'SaleQty', Amount: 'SaleAmount', Commission: 'CommissionAmount' }

/**
 * The explicit undefined for `hostType` has an effect: it overrides the `RootType.report` that
 * `reportCall` sets before spreading the row. Without that line the default would return.
 */
export const getSaleManSaleQuery = salesCall(
  { ...partner('Salesman'), ...served },
  {
    name: '营业员销售查询',
    key: 'getSaleManSaleQuery',
    hostType: undefined,
    older: 'qvtool/ClientQVTool/GetRptSaleCommissionBySales',
    rowsField: 'SaleCommissionList',
  },
)

export const getSaleManSaleDetail = salesCall(
  { ...goods, ...served },
  {
    name: '营业员销售明细',
    key: 'getSaleManSaleDetail',
    hostType: undefined,
    older: 'qvtool/ClientQVTool/GetRptSaleItemCommissionBySales',
    rowsField: 'SaleItemCommissionList',
  },
)

/** What was bought from a supplier, and what of that was sent back. */
interface SupplierPurchases {
  VendorCode: string
  VendorName: string
  BusinessWayDesc: string
  PurchaseAmount: Numeric
  RetAmount: Numeric
  Amount: Numeric
}

export const supplierPurchaseReturn = reportCall<SupplierPurchases>({
  name: '供应商采购退货',
  key: 'supplierPurchaseReturn',
  newer: 'api/Report/ExtraReport/PurchaseVendorQuery',
  cacheTime: 10,
  rowsField: 'Details',
})

/** What is owed to a partner, or by them. */
interface PartnerAccount {
  Code: string
  Name: string
  /** Who to talk to. */
  Contracts?: string
  Phone?: string
  Amount: Numeric
}

interface AccountSums {
  Amount: Numeric
  /** Of the partners. */
  Count: Numeric
}

/**
 * `kind` and `state` must fit the back end's paths exactly: 'Customer' with 'Expire' gives the
 * path's end `CustomerSettlementExpire` and the key `customerSettlementExpire`.
 */
const accountCall = (kind: 'Customer' | 'Vendor', state: string, name: string) =>
  reportCall<PartnerAccount, AccountSums>({
    name,
    key: `${kind.toLowerCase()}Settlement${state}`,
    newer: `api/Report/ExtraReport/${kind}Settlement${state}`,
    cacheTime: 10,
    rowsField: 'Details',
    // `reportCall` has already filled `Data`, with the reply itself if need be, so there is a
    // record to rename. For customers, `CustomerCount` becomes `Count` in the sums, and
    // `CustomerCode` becomes `Code` in the rows.
    answer: (reply) => ({
      ...reply,
      Data: renamed(reply.Data, { Count: `${kind}Count` }),
      rows: reply.rows.map((row) => renamed(row, partner(kind))),
    }),
  })

export const customerSettlementAccount = accountCall('Customer', 'Account', '客户账款-未对账')
export const customerSettlementExpire = accountCall('Customer', 'Expire', '客户账款-待结算')
export const customerSettlementReal = accountCall('Customer', 'Real', '客户账款-已结算')

export const vendorSettlementAccount = accountCall('Vendor', 'Account', '供应商账款-未对账')
export const vendorSettlementExpire = accountCall('Vendor', 'Expire', '供应商账款-待结算')
export const vendorSettlementReal = accountCall('Vendor', 'Real', '供应商账款-已结算')
