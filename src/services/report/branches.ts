/*
 * Fetches how the branches did and turns the answers of two back ends into one shape, with a row
 * for each branch and the sums in `Data`. The reply first loses its closed branches, then goes
 * through `fromNewer` or `fromOlder`, depending on which back end answered. The two calls about
 * joined tenants stand apart from that: they have only an older path, and nothing here reshapes
 * their answers.
 */
import { call, listCall, type PageAsk } from '@/bll/call'
import { isZB } from '@/common/edition'
import type { Numeric } from '@/common/numberFormat'
import { session } from '@/common/session'
import { percentage, reportCall, type ReportQuery } from './query'

/** How a branch did, or all of them together. */
export interface BranchFigures {
  /** What was sold, less what came back. */
  PayAmt: Numeric
  BillCount: Numeric
  PerCustomerTransaction: Numeric
  GrossProfit: Numeric
}

export interface BranchAnalysis extends BranchFigures {
  BranchId: number
  Name: string
  Status: string
  SaleAmount: Numeric
  ReturnAmount: Numeric
  ReturnCount: Numeric
  /** Percent. */
  GrossRate: Numeric
}

interface NewerSums {
  TotalPayAmt: Numeric
  TotalBillCount: Numeric
  PerCustomerTransaction: Numeric
  TotalGrossProfit: Numeric
}

interface OlderSums {
  TotalSaleAmount: Numeric
  SaleBillCount: Numeric
  TotalPerCustomerTransaction: Numeric
  TotalGrossProfit: Numeric
}

type OlderRow = BranchAnalysis & { TotalReturn: Numeric; GrossSaleAmount: Numeric }

/**
 * Stands in for the sums when a store's operator has no row of their own.
 */
const nothing: BranchFigures = {
  PayAmt: 0,
  BillCount: 0,
  PerCustomerTransaction: 0,
  GrossProfit: 0,
}

/**
 * The sums get the names of `BranchFigures`. Rates arrive as fractions, so 0.25 becomes 25.
 */
const fromNewer = (sums: NewerSums, rows: BranchAnalysis[]) => ({
  Data: {
    PayAmt: sums.TotalPayAmt,
    BillCount: sums.TotalBillCount,
    PerCustomerTransaction: sums.PerCustomerTransaction,
    GrossProfit: sums.TotalGrossProfit,
  },
  rows: rows.map((row) => ({ ...row, GrossRate: percentage(row.GrossRate) })),
})

/**
 * The older back end calls what was sold `PayAmt`, and what is left after returns `SaleAmount`. It
 * tells every operator of all branches: those of a store are shown their own.
 */
function fromOlder(sums: OlderSums, olderRows: OlderRow[]) {
  // Both amounts are read from the untouched row, so they can trade places: `SaleAmount` 80 and
  // `PayAmt` 100 come out as `PayAmt` 80 and `SaleAmount` 100. A profit of 30 on gross sales of
  // 120 gives 25 percent; gross sales of zero give 0 instead of a division by zero.
  const rows = olderRows.map((row) => ({
    ...row,
    PayAmt: row.SaleAmount,
    SaleAmount: row.PayAmt,
    ReturnAmount: row.TotalReturn,
    GrossRate: Number(row.GrossSaleAmount)
      ? percentage(Number(row.GrossProfit ?? 0) / Number(row.GrossSaleAmount))
      : 0,
  }))
  // The sums cover all branches, so a store's operator gets their own row in place of them.
  if (!isZB()) {
    const own = rows.filter(({ BranchId }) => BranchId === session.branchId)
    return { Data: own[0] ?? nothing, rows: own }
  }
  const Data = {
    PayAmt: sums.TotalSaleAmount,
    BillCount: sums.SaleBillCount,
    PerCustomerTransaction: sums.TotalPerCustomerTransaction,
    GrossProfit: sums.TotalGrossProfit,
  }
  return { Data, rows }
}

/** Branches that have closed are left out. */
export const getBranchAnalysis = reportCall<BranchAnalysis, BranchFigures>({
  name: '获取门店分析数据',
  key: 'getBranchAnalysis',
  newer: 'api/Report/BranchReport/BranchAnalysis',
  older: 'qvtool/ClientQVTool/QVBranchAnalysis',
  cacheTime: 180,
  rowsField: 'BranchInfoList',
  answer({ Data, rows, ...reply }, isNewer) {
    // This runs before the reshaping, so a store whose own branch has closed ends up with
    // `nothing`. The sums of the back end are not reckoned again.
    const open = rows.filter(({ Status }) => Status === '营业中')
    return {
      ...reply,
      ...(isNewer
        ? fromNewer(Data as unknown as NewerSums, open)
        : fromOlder(Data as unknown as OlderSums, open as OlderRow[])),
    }
  },
  has: { rows: [{ ...nothing, SaleAmount: 0, ReturnAmount: 0, ReturnCount: 0 }], Data: nothing },
})

/** A tenant that has joined this one, and stays its own master. */
export interface WeakTenant {
  ChildTenantId: number
  Name: string
}

export const getWeakJoiningTenants = listCall<ReportQuery & PageAsk, WeakTenant, { Data: unknown }>(
  {
    name: '获取弱加盟商户名称',
    key: 'GetWeakJoiningTenants',
    older: 'qvtool/clientqvtool/GetWeakJoiningTenants',
    cacheTime: 10,
    firstPage: 0,
  },
)

export interface WeakTenantSales {
  SaleAmt: Numeric
  BillCount: Numeric
  PerCustomerTransaction: Numeric
}

export const getWeakJoining = call<ReportQuery, unknown, { weaks?: WeakTenantSales[] }>({
  name: '获取弱加盟数据',
  key: 'GetWeakJoining',
  older: 'qvtool/clientqvtool/GetWeakJoining',
  cacheTime: 10,
})
