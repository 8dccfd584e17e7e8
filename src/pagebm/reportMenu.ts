/*
 * Lists the reports, decides which of them the operator sees, and sorts their names into
 * categories. getAllReportItem builds the list anew on each call, because some urls and open flags
 * depend on the edition and the session. grantedReports then filters it by open and by the
 * operator's rights. Categories and first favourites refer to reports by name alone, so a name
 * must be spelled the same in each place. getCategories applies its own edition checks and looks
 * at neither open nor rights.
 */
import {
  isDalvo,
  isJN,
  isMorvel,
  isOnlyMorvel,
  isOnlyQuaden,
  isOnlyVarsen,
  isQuaden,
  isRt,
  isSolvane,
  isVarsenSelf,
} from '@/common/edition'
import { session } from '@/common/session'
import { reports } from './menu/reports'
import { mayReadYear, supportVendorly } from './modules'

/**
 * Two fields link it to other data: name to the categories and favourites, apiName to the entries
 * of session.reportAuthority.
 */
export interface ReportMenuItem {
  /** Favourites are stored by it, so it never changes. */
  name: string
  /** The right to the report; some share one. */
  apiName: string
  /**
   * May carry a query, since some pages serve other menus too: goodsEdit opens with from=report
   * here and with type=newProductThisWeek from the to-do menu.
   */
  url: string
  /** False where the tenant doesn't have it. */
  open?: boolean
}

/** A report that the menu of functions has too. */
function known(key: Exclude<keyof typeof reports, 'reportMain'>): ReportMenuItem {
  // Copies three fields and nothing else. A condition on the menu entry doesn't come along, so it
  // has to be added at the call, as reportJointSales does with supportVendorly().
  const { name, apiName, path } = reports[key]
  return { name, apiName, url: path }
}

/** Every report, in the order in which the tab shows them. */
export const getAllReportItem = (): ReportMenuItem[] => [
  known('reportSalesfx'),
  known('reportOtherml'),
  known('reportOthermd'),
  known('reportTradingAnalyse'),
  known('reportSalesph'),
  { name: '款式排行', apiName: 'ItemRank', url: '/pages/pageReports/stylesph/stylesph' },
  known('reportCategorySales'),
  known('reportBrandSales'),
  known('reportItemGrossProfit'),
  known('reportTimeSale'),
  {
    name: '弱加盟查询',
    apiName: 'WeakFranchise',
    url: '/pages/pageReports/weakJoinQuery/weakJoinQuery',
    open: isOnlyVarsen() || (isMorvel() && session.functionGrants.includes('Cloud_ShowJoin')),
  },
  isSolvane()
    ? { ...known('reportMonreport'), url: '/pages/pageReports/reportOfMonth/reportOfMonth' }
    : known('reportMonreport'),
  {
    name: '年报',
    apiName: 'MonthlyReport',
    url: '/pages/pageReports/reportOfYear/reportOfYear',
    open: mayReadYear(),
  },
  known('reportSupplycx'),
  { name: '报损查询', apiName: 'BSQuery', url: '/pages/pageReports/bsQuery/bsQuery' },
  known('rptStockAdjustmentQuery'),
  known('rptStmIODetail'),
  {
    name: '商品查询',
    apiName: 'ItemQuery',
    url: '/pages/pageGoods/goodsEdit/goodsEdit?from=report',
  },
  {
    name: '调价查询',
    apiName: 'ChangePriceQuery',
    url: '/pages/pageAdjust/adjustToday/adjustToday?from=report',
  },
  {
    name: '促销查询',
    apiName: 'PromotionQuery',
    url: '/pages/pagePromotion/promotionList/promotionList?type=report',
  },
  {
    name: '负毛利查询',
    apiName: 'ItemProfitDev',
    url: '/pages/pageReports/grossProfitDev/grossProfitDev',
  },
  { name: '滞销查询', apiName: 'NoSaleQuery', url: '/pages/pageReports/noSale/noSale' },
  { name: '低库存', apiName: 'LowStock', url: '/pages/pageReports/lowStock/lowStock' },
  { name: '高库存', apiName: 'HighStock', url: '/pages/pageReports/highStock/highStock' },
  known('reportSalesdz'),
  {
    name: '交易明细查询',
    apiName: 'TransactionDetails',
    url: isRt()
      ? '/pages/pageReports/transactionDetails/transactionDetails'
      : '/pages/pageReports/transactionDetails/transactionDetailsNew',
  },
  known('reportAbnormalOperationOfCashier'),
  {
    name: '批发订单汇总',
    apiName: 'WhosaleSheetTotal',
    url: '/pages/pageReports/whosaleSheetTotal/whosaleSheetTotal',
  },
  {
    name: '门店要货汇总',
    apiName: 'YHSheetTotal',
    url: '/pages/pageReports/yhSheetTotal/yhSheetTotal',
  },
  {
    name: '采购订单汇总',
    apiName: 'PurchaseSheetTotal',
    url: '/pages/pageReports/purchaseSheetTotal/purchaseSheetTotal',
  },
  known('reportMember'),
  {
    name: '储值明细',
    apiName: 'MemberSavingDetail',
    url: '/pages/pageReports/memberStored/memberStored',
  },
  known('rptMemberConsumptionDetail'),
  known('rptMemberScoreDetail'),
  {
    name: '营业员销售查询',
    apiName: 'SalespersonSales',
    url: '/pages/pageReports/salemanSaleQuery/salemanSaleQuery',
    open: isOnlyVarsen() || isQuaden(),
  },
  {
    name: '项目充值明细',
    apiName: 'MemberSavingDetail',
    url: '/pages/pageReports/projectRechargeDetail/projectRechargeDetail',
  },
  known('reportWholesale'),
  known('reportPfsalesph'),
  known('reportPfcategorySales'),
  {
    name: '批发业务员查询',
    apiName: 'WhosaleOperatorQuery',
    url: '/pages/pageReports/pfSalesmanQuery/pfSalesmanQuery',
  },
  {
    name: '批发账款',
    apiName: 'WhosaleAccountSheet',
    url: '/pages/pageReports/customerFunds/customerFunds',
  },
  { ...known('reportJointSales'), open: supportVendorly() },
  {
    name: '供应商销售',
    apiName: 'VendorSale',
    url: '/pages/pageReports/supplierSale/supplierSale',
  },
  {
    name: '供应商采购退货',
    apiName: 'VendorPurchaseOut',
    url: '/pages/pageReports/supplierPurchaseReturn/supplierPurchaseReturn',
  },
  {
    name: '供应商账款',
    apiName: 'VendorAccountSheet',
    url: '/pages/pageReports/supplierFunds/supplierFunds',
  },
  {
    name: '专项储值明细',
    apiName: 'MemberSpecialSaving',
    url: '/pages/pageReports/specialStored/specialStored',
  },
]

/** What the tenant has and the operator may see. */
export function grantedReports(): ReportMenuItem[] {
  // flagsOf fills this from the ordinary and the long report list of the grant, joined into one
  // array.
  const { reportAuthority } = session
  // An undefined reportAuthority lets each report pass, while an empty array lets none pass: some
  // gives false there, and ?? replaces only null and undefined. Reports with the same apiName pass
  // together, as 储值明细 and 项目充值明细 do with MemberSavingDetail.
  const isGranted = ({ apiName }: ReportMenuItem) =>
    reportAuthority?.some(({ Name }) => Name === apiName) ?? true
  // Only an explicit false hides a report. Most leave open undefined, and that counts as
  // available.
  return getAllReportItem().filter((report) => report.open !== false && isGranted(report))
}

/**
 * Splits at each single space, so a name can't contain one, and a doubled space would yield an
 * empty name.
 */
const list = (names: string) => names.split(' ')
/**
 * Gives an empty array when the condition fails, so spreading it adds nothing to the category.
 */
const when = (holds: boolean, names: string) => (holds ? list(names) : [])

/** The reports of each category, by name. One that stands in none can still be a favourite. */
export function getCategories(): Record<string, string[]> {
  // Both parts must hold: the edition check, and an IndustryId that is the number 42 or 49.
  const sellsStyles = isVarsenSelf() && [42, 49].includes(session.IndustryId)
  // Fails for either edition. Where isDalvo() holds and isJN() doesn't, 异常查询 keeps its first three
  // reports but loses 滞销查询.
  const hasAll = !isJN() && !isDalvo()
  // A category stays in the result even when it is empty: where isJN() holds, 异常查询, 订单查询, 批发查询 and
  // 供应商查询 are all empty arrays. 营业员销售查询 stands under 收银查询 if isQuaden() holds and under 会员查询 if
  // not, so it never appears twice. A name listed here may still be closed by its report: 年报
  // depends on isSolvane() here, but on mayReadYear() in the list.
  return {
    营业分析: [
      ...list('营业分析 毛利分析 门店分析 笔单分析 商品排行 类别销售 品牌销售 商品毛利 我的月报'),
      ...when(!isJN(), '时段销售 弱加盟查询'),
      ...when(isSolvane(), '年报'),
      ...when(sellsStyles, '款式排行'),
    ],
    商品查询: [
      ...list('库存查询'),
      ...when(!isJN(), '商品查询'),
      ...when(!isDalvo(), '库存调整查询 出入库明细'),
      ...when(hasAll, '报损查询 调价查询'),
      ...when(isOnlyQuaden() || isVarsenSelf() || isOnlyMorvel(), '促销查询'),
    ],
    异常查询: [...when(!isJN(), '负毛利查询 低库存 高库存'), ...when(hasAll, '滞销查询')],
    收银查询: [
      ...list('收银对账 交易明细查询 收银员异常操作'),
      ...when(isQuaden(), '营业员销售查询'),
    ],
    订单查询: when(!isJN(), '批发订单汇总 门店要货汇总 采购订单汇总'),
    会员查询: [
      ...list('会员分析'),
      ...when(!isDalvo(), '储值明细 会员消费明细 会员积分明细'),
      ...when(!isQuaden(), '营业员销售查询'),
      ...when(isVarsenSelf(), '项目充值明细 专项储值明细'),
    ],
    批发查询: when(!isJN(), '批发查询 批发商品排行 批发类别销售 批发业务员查询 批发账款'),
    供应商查询: [
      ...when(!isJN(), '供应商采购退货 供应商账款'),
      ...when(hasAll, '联营销售查询 供应商销售'),
    ],
  }
}

/** The favourites of an operator who hasn't chosen any. */
export const firstFavourites = list(
  '收银对账 报损查询 我的月报 高库存 时段销售 促销查询 营业分析 品牌销售 库存查询',
)
