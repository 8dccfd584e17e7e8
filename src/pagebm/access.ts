import { isJN, isMorvel, isOnlyVarsen } from '@/common/edition'
import { session } from '@/common/session'
import type { Options } from '@/common/wxp'
import { getDefaultMenusObject, isGranted, isOffered, type MenuEntry } from './authority'
import type { MenuKey } from './menu'
import { getAllReportItem, grantedReports } from './reportMenu'

export const NO_RIGHT = '您暂无权限访问此页面！'

/** What opens a screen to an operator: an entry of the menu, or whatever else they may hold. */
export type Right = MenuKey | (() => boolean)

/** The right to a report, by the name under which the reports tab asks for it. */
export const report = (name: string) => () =>
  Boolean(session.operatorGrant?.OpertaorAnalysisList?.length) &&
  grantedReports().some(({ apiName }) => apiName === name)

/** The reports that lead to what a single goods has sold. */
const rankings = [report('ItemRank'), report('CategorySales'), report('BrandSales')]
const goodsReports = [...rankings, report('Stok'), report('ItemQuery')]

const isMemberLookedUp = () => holds('memberMarketing') || holds('memberCoupon')
const hasDeposits = () => !isMorvel() && session.hasDepositGrant
const hasProjects = () => !isMorvel() && !isJN() && isMemberLookedUp()

const mayMakePosters = () => isGranted(getDefaultMenusObject().poster, session.operatorGrant)

/**
 * Who may open the screens that neither the menu nor the reports tab names. They come with any entry
 * of their area, unless it has a row here; a folder's row goes before, and counts for its entries too.
 */
const comesWith: Record<string, Right[]> = {
  addCustomerType: ['wholesaleCustomer'],
  customerType: ['wholesaleCustomer'],
  supplierType: ['supplierList'],
  systemSet: [() => session.SystemSetting],
  'pageTenant/tenantInfo': [() => session.TenantInfo],
  // The reports tab says itself who may not see it.
  'index/index': [() => true],

  pageAdjust: ['priceAdjust'],
  'pageAdjust/adjustToday': [report('ItemQuery')],
  // Tenants with the older promotions can only look at them.
  pagePromotion: [() => session.isUseNewPromotion && holds('promotion')],
  'pagePromotion/promotionList': [report('ItemQuery')],

  // Labels are printed by whoever may gather them.
  pageLabelPrint: ['lableSetting', 'labelOrder', 'discountLabelOrder', 'freshLabelOrder'],
  // Every document is printed through them.
  'pageLabelPrint/ticketPrint': [() => true],
  pagePrint: [() => true],

  pageGoods: ['goodsAdd', 'goodsFiles'],
  'pageGoods/goods': ['goodsFiles'],
  'pageGoods/goodsApply': ['goodsApprove'],
  'pageGoods/goodsBatchEdit': ['goodsFiles'],
  // The report of a goods leads there in editions whose menu lacks the entry.
  'pageGoods/goodsEliminate': ['goodsEliminate', 'goodsFiles'],
  'pageGoods/goodsFilesNew': ['goodsFiles', 'newProductThisWeek'],
  'pageGoods/pass': ['goodsFiles'],

  'pageMarket/check': [hasDeposits],
  'pageMarket/checkadd': [hasDeposits],
  'pageMarket/checkdtl': [() => hasDeposits() && session.hasPickUpGrant],
  'pageMarket/coupons': [() => !isJN() && isMemberLookedUp()],
  'pageMarket/marketpush': ['memberCoupon'],
  'pageMarket/memberSaleDetail': [() => isOnlyVarsen() && isMemberLookedUp()],
  'pageMarket/myProject': [hasProjects],

  'pageMember/memberCategoryDetail': ['memberCategory'],
  'pageMember/pointsRuleDetail': ['pointRule'],
  'pageMember/rechargeDiscountRuleDetail': ['rechargeDiscountRule'],
  'pageMember/verificationDetail': ['ostrelVerification'],

  pageOCR: ['OCRProductAdd', 'OCRReceiveOrder', 'receiveOrder'],
  pagePOSheet: ['purchaseOrder'],
  'pagePOSheet/historyPurchasePrice': ['historyPurchasePrice'],
  pageReceive: ['receiveOrder', 'OCRReceiveOrder'],
  'pageReceive/receiveGoodsAdd': ['receiveOrder'],
  'pageRequire/requireGoodsAdd': ['requireOrder'],

  pagePoster: [mayMakePosters],
  // The menu hides posters from tenants with the newer promotions, who come by the address.
  'pagePoster/template': [mayMakePosters],
  pageVoice: ['voiceRequireOrder'],

  pageStock: ['stockInOrder', 'stockOutOrder'],
  'pageStock/stockDetail': ['stockQuery'],
  pageInventory: ['stockCountOrder'],
  pagetnInventory: ['stockCountOrder', 'inventoryBatch', 'quicklyInventoryQuery'],
  'pagetnInventory/inventoryList': ['quicklyInventoryQuery'],
  'pagetnInventory/differenceList': ['inventoryBatch'],
  'pagetnInventory/differenceDetail': ['inventoryVariance', 'inventoryBatch'],

  // Closed, unless the reports tab opens it or a row here names the report that leads there.
  pageReports: [],
  'pageReports/abnormalOperationOfCashierDetail': [report('CashierAbnormal')],
  'pageReports/categorySales/categorySales': [report('Business'), report('Branch')],
  'pageReports/customerCollection': ['customerCollection'],
  'pageReports/itemQuery': goodsReports,
  'pageReports/itemQueryDetail': goodsReports,
  'pageReports/itemQueryDetail2': rankings,
  'pageReports/jointSalesDetail': [report('AffiliateSales')],
  'pageReports/member': [report('Business')],
  'pageReports/operDetails': [report('CashierReconciliation')],
  'pageReports/pfSalesmanDetail': [report('WhosaleOperatorQuery')],
  'pageReports/report': [report('MonthlyReport')],
  // Links lead there in every edition, and the tab offers it in some.
  'pageReports/reportOfMonth': [report('MonthlyReport')],
  'pageReports/salemanSaleDetail': [report('SalespersonSales')],
  'pageReports/salesph/salesph': [report('CategorySales'), report('BrandSales')],
  'pageReports/salesph/pfsalesph': [report('WholesaleCategorySales')],
  'pageReports/storeDetail': [report('Stok')],
  'pageReports/supplierGoodSale': [report('VendorSale')],
  'pageReports/timeSaleOfCategory': [report('TimeSale')],
  'pageReports/tradingAnalyse': [report('Branch')],
  'pageReports/wholesaleGoods': [report('WholesaleInquiry')],
  'pageReports/yearReport': [report('MonthlyReport')],

  'pageSales/posclient': ['posclient'],
}

export const holds = (right: Right) =>
  typeof right === 'function'
    ? right()
    : isOffered(getDefaultMenusObject()[right], session.operatorGrant)

/** Whether the operator may open this screen, by whatever road. */
export function mayOpen({ route, options }: { route: string; options: Options }): boolean {
  // It goes with the screen that offers it. A link can't say so, since it brings nothing but texts.
  if (options.isOffered === true) return true
  return rightsTo(route)?.some(holds) ?? true
}

/** Any of them suffices. A screen without any is open to everybody. */
function rightsTo(route: string): Right[] | undefined {
  const known = openings()
  const folder = Object.keys(comesWith).find(
    (place) => place.includes('/') && `${route}/`.startsWith(`pages/${place}/`),
  )
  const own = known.filter(({ path }) => path === route).map(({ right }) => right)
  if (folder) own.push(...(comesWith[folder] ?? []))
  if (own.length > 0) return own
  const [, area = ''] = route.split('/')
  const further = known.filter(({ path }) => path.startsWith(`pages/${area}/`))
  return comesWith[area] ?? (further.length > 0 ? further.map(({ right }) => right) : undefined)
}

/** The routes that the menu and the reports tab open, each with its right. */
function openings(): { path: string; right: Right }[] {
  const menu = Object.entries(getDefaultMenusObject()) as [MenuKey, MenuEntry][]
  return [
    ...menu.map(([key, { path, group, apiName = '' }]) => ({
      path,
      // The menu has some of the reports too; their rights are those of the tab.
      right: group === 'reportList' ? report(apiName) : key,
    })),
    ...getAllReportItem().map(({ url, apiName }) => ({ path: url, right: report(apiName) })),
  ].map(({ path = '', right }) => ({ path: path.replaceAll(/^\/|\?.*/g, ''), right }))
}
