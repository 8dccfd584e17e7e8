import { computed } from 'vue'
import { isJN, isMorvel, isOnlyVarsen } from '@/common/edition'
import { session } from '@/common/session'
import { platform, showMessage, topScreen, type Options } from '@/common/wxp'
import { mayCreate } from '@/utils/permControl/sheetRights'
import { getDefaultMenusObject, isGranted, isOffered, type MenuEntry } from './authority'
import type { MenuKey } from './menu'
import { getAllReportItem, grantedReports } from './reportMenu'

/** Resolves once the operator has read it, or has left for another address. */
export async function tellNoRight() {
  const unload = topScreen()?.hooks.unload
  const close = () => void platform.dialogs.dismiss()
  unload?.add(close)
  await showMessage('您暂无权限访问此页面！')
  unload?.delete(close)
}

const menu = computed(getDefaultMenusObject)

/** What opens a screen to an operator: an entry of the menu, or whatever else they may hold. */
export type Right = MenuKey | (() => boolean)

/** The right to a report, by the name under which the reports tab asks for it. */
export const report = (name: string) => () =>
  Boolean(session.operatorGrant?.OpertaorAnalysisList?.length) &&
  grantedReports().some(({ apiName }) => apiName === name)

/** The reports that lead to the ranking of goods, and from there to what a single one has sold. */
const rankings = ['ItemRank', 'CategorySales', 'BrandSales', 'Business', 'Branch'].map(report)
/** Those that lead to the report of a goods, and to the promotions and prices that explain it. */
const goodsReports = [...rankings, report('Stok'), report('ItemQuery')]

const isMemberLookedUp = () => holds('memberMarketing') || holds('memberCoupon')
const hasDeposits = () => !isMorvel() && session.hasDepositGrant
const hasProjects = () => !isMorvel() && !isJN() && isMemberLookedUp()

const mayMakePosters = () => isGranted(menu.value.poster, session.operatorGrant)

/** Areas, and folders in others, that are meant for everybody. */
const forAll = [
  'goodsBrand',
  'goodsType',
  'home',
  // The reports tab says itself who may not see it.
  'index',
  'mine',
  'moreUserChange',
  'pageAdvertise',
  'pageFixService',
  // Every document is printed through them.
  'pageLabelPrint/ticketPrint',
  'pagePrint',
  'pageTenant/agentHonor',
  'pushMessageTip',
  'saleMan',
  'share',
  'undone',
  'userType',
  'voiceInput',
  'workplace',
]

/**
 * Who may open the screens that neither the menu nor the reports tab names. They come with any entry
 * of their area, unless it has a row here; a folder's row goes before, and counts for its entries too.
 */
const comesWith: Record<string, Right[]> = {
  addCustomerType: ['wholesaleCustomer'],
  customerType: ['wholesaleCustomer'],
  supplierType: ['supplierList'],
  systemSet: [() => session.SystemSetting],
  // Where the address is missing, whatever needs it leads everybody there.
  fillAddress: [() => session.TenantInfo],
  'pageTenant/tenantInfo': [() => session.TenantInfo],

  pageAdjust: ['priceAdjust'],
  'pageAdjust/adjustToday': goodsReports,
  // Tenants with the older promotions can only look at them.
  pagePromotion: [() => session.isUseNewPromotion && holds('promotion')],
  'pagePromotion/promotionList': goodsReports,

  // Labels are printed by whoever may gather them.
  pageLabelPrint: ['lableSetting', 'labelOrder', 'discountLabelOrder', 'freshLabelOrder'],

  pageGoods: ['goodsAdd', 'goodsFiles'],
  'pageGoods/goods': ['goodsFiles'],
  'pageGoods/goodsApply': ['goodsApprove'],
  'pageGoods/goodsBatchEdit': ['goodsFiles'],
  // The applications tab offers it to whoever may add goods, to file them by photo.
  'pageGoods/goodsEdit': [() => menu.value.OCRProductAdd.open],
  // The report of a goods leads there in editions whose menu lacks the entry.
  'pageGoods/goodsEliminate': ['goodsEliminate', 'goodsFiles'],
  'pageGoods/goodsFilesNew': ['goodsFiles', 'newProductThisWeek'],
  'pageCloth/clothFiles': ['styleEdit'],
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

  // Some menus lead elsewhere, but messages may still lead here.
  pageDBOrder: ['transferOrder', 'transferReceiveOrder'],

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
  'pageReports/salesph/salesph': rankings,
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
  typeof right === 'function' ? right() : isOffered(menu.value[right], session.operatorGrant)

/** What begins a new file, in an editor that others open with the code of a stored one. */
const forNew: Record<string, MenuKey | undefined> = {
  'pages/pageCloth/clothFiles/clothFiles': 'styleAdd',
  'pages/pageGoods/goodsFilesNew/goodsFilesNew': 'goodsAdd',
}

/** Whether the operator may open this screen, by whatever road. */
export function mayOpen(route: string, options: Options = {}): boolean {
  // It goes with the screen that offers it. A link can't say so, since it brings nothing but texts.
  if (options.isOffered === true) return true
  const beginning = options.code || options.scene ? undefined : forNew[route]
  return (beginning ? [beginning] : rightsTo(route)).some(holds)
}

/** Likewise, but a new document begins only for those who may create one. */
export const admits = async ({ route, options }: { route: string; options: Options }) =>
  mayOpen(route, options) && (options.isOffered === true || mayCreate(route, options))

const isWithin = (route: string) => (place: string) => `${route}/`.startsWith(`pages/${place}/`)

/** Any of them suffices. A screen without any is closed. */
function rightsTo(route: string): Right[] {
  if (forAll.some(isWithin(route))) return [() => true]
  const known = openings.value
  const folder = Object.keys(comesWith)
    .filter((place) => place.includes('/'))
    .find(isWithin(route))
  const own = known.filter(({ path }) => path === route).map(({ right }) => right)
  if (folder) own.push(...(comesWith[folder] ?? []))
  if (own.length > 0) return own
  const [, area = ''] = route.split('/')
  const further = known.filter(({ path }) => path.startsWith(`pages/${area}/`))
  return comesWith[area] ?? further.map(({ right }) => right)
}

/** The routes that the menu and the reports tab open, each with its right. */
const openings = computed(() =>
  [
    ...(Object.entries(menu.value) as [MenuKey, MenuEntry][]).map(
      ([key, { path, group, apiName = '' }]) => ({
        path,
        // The menu has some of the reports too; their rights are those of the tab.
        right: group === 'reportList' ? report(apiName) : key,
      }),
    ),
    ...getAllReportItem().map(({ url, apiName }) => ({ path: url, right: report(apiName) })),
  ].map(({ path = '', right }) => ({ path: path.replaceAll(/^\/|\?.*/g, ''), right })),
)
