/*
 * Checks which screens open to whom, by putting rights into the session and asking `mayOpen` about
 * routes. The earlier tests log in to a test backend, set a grant and compare the routes that open
 * with those expected. The last two go through the screens found among the source files, edition
 * by edition, and compare the outcome with a full list. All tests share one session, so each sets
 * its rights after its own login or reset, and cases must run one after another.
 */
import { expect, test } from 'vitest'
import { loggedInBackend, tenants } from '../../backend/testing'
import { TenantType } from '@/common/enums'
import { resetSession, session, type OperatorGrant } from '@/common/session'
import { mayOpen } from './access'
import { getDefaultMenusObject, isOffered } from './authority'
import { getOperatorGrant } from './operatorGrant'
import { grantedReports } from './reportMenu'

/**
 * Leaves what `mayOpen` expects, as access.ts does with the same pattern: "/pages/a/b?x=1" becomes
 * "pages/a/b".
 */
const routeOf = (path = '') => path.replaceAll(/^\/|\?.*/g, '')
/**
 * Routes in the tests below go without "pages/" where they pass through here; `mayOpen` itself
 * needs it.
 */
const opens = (route: string, options = {}) => mayOpen(`pages/${route}`, options)

const operators = ['1001', '1002', '1003', '1004']
const editions = Object.keys(tenants) as (keyof typeof tenants)[]

// One case for each pair of edition and operator. `as const` keeps a pair a tuple, so that both
// parameters get their own type.
test.each(editions.flatMap((edition) => operators.map((operator) => [edition, operator] as const)))(
  'on %s, an address opens to %s what the menu or the reports tab offers, and nothing else',
  async (edition, operator) => {
    await loggedInBackend(edition, operator)
    // The grant must be asked for after the login, since it belongs to the operator who has just
    // logged in.
    session.operatorGrant = (await getOperatorGrant()) ?? null
    const entries = Object.values(getDefaultMenusObject()).filter(({ path }) => path)
    const offered = entries.filter((entry) => isOffered(entry, session.operatorGrant))
    // Routes, not entries, are compared: an entry that isn't offered still counts as reachable if
    // an offered one leads to the same screen.
    const roads = new Set([
      ...offered.map(({ path }) => routeOf(path)),
      ...grantedReports().map(({ url }) => routeOf(url)),
      // The form for spoken requisitions is that of all others.
      'pages/pageRequire/requireGoodsAdd/requireGoodsAdd',
      // Some menus hide posters from those who may make them.
      'pages/pagePoster/template/template',
    ])
    // Gives the names of the entries whose route passes, so that a failure tells which entries
    // differ rather than just that some do.
    const names = (may: (route: string) => boolean) =>
      entries.filter(({ path }) => may(routeOf(path))).map(({ name }) => name)
    // Equality works both ways: it catches a screen that opens without being offered as well as
    // one that is offered but stays closed.
    expect(names((route) => mayOpen(route))).toEqual(names((route) => roads.has(route)))
  },
)

// Each row grants only the lists it names. With TimeSale, timeSaleOfCategory opens too, because
// its row in access.ts asks for that report, while salesph needs one of the rankings, and TimeSale
// is none. The last row lacks OpertaorAnalysisList, without which no right to a report holds,
// whatever the report list says.
test.each<[right: string, lists: Partial<OperatorGrant>, open: string[], closed: string[]]>([
  [
    'orders',
    { OperatorPurchaseList: [{ Id: 32, Name: 'OrderItem' }] },
    [
      'pagePOSheet/buyOrderCommit/buyOrderCommit',
      'pagePOSheet/checkOrderDetail/checkOrderDetail',
      'pageReceive/purchaseSet/purchaseSet',
      'pageLabelPrint/ticketPrint/printSetting',
      'pagePrint/xpyun/cloudPrint/cloudPrint',
      'goodsBrand/goodsBrand',
      'mine/mine',
    ],
    [
      'pagePOSheet/historyPurchasePrice/detail',
      'pageReceive/receiveGoodsAdd/receiveGoodsAdd',
      'pageReceive/receiveGoodsCommit/receiveGoodsCommit',
      'pageSupplier/supplierDetail/supplierDetail',
      'supplierType/supplierType',
      'customerType/customerType',
      'addCustomerType/addCustomerType',
      'pageCustomer/customerAppointPrice/customerAppointPrice',
      'pageGoods/goodsFilesNew/goodsFilesNew',
      'pageTenant/tenantInfo/tenantInfo',
      'pageUser/userAddOrEdit/userAddOrEdit',
      'systemSet/systemSet',
    ],
  ],
  [
    'new goods',
    { OperatorItemList: [{ Id: 0, Name: 'ItemInsert' }] },
    ['pageGoods/goodsFilesNew/goodsFilesNew', 'pageGoods/goodsFiles/goodsFiles'],
    ['pageGoods/goodsBatchEdit/goodsBatchEdit', 'pageAdjust/addProduct/addProduct'],
  ],
  [
    'quick counts',
    { OpertaorStockList: [{ Id: 2 ** 48, Name: '' }] },
    ['pageQuiklyInventory/inventoryListCommit/inventoryListCommit'],
    ['pagetnInventory/differenceDetail/differenceDetail', 'pageStock/stockDetail/stockDetail'],
  ],
  [
    'one report, and what it leads on to',
    {
      OpertaorAnalysisList: [{ Id: 4, Name: '' }],
      OpertaorReportList: [{ Id: 0, Name: 'TimeSale' }],
    },
    [
      'pageReports/timeSale/timeSale',
      'pageReports/timeSaleOfCategory/timeSaleOfCategory',
      'index/index',
    ],
    ['pageReports/salesph/salesph', 'pageReports/supplycx/supplycx', 'pageReports/oper/oper'],
  ],
  [
    'the monthly report',
    {
      OpertaorAnalysisList: [{ Id: 4, Name: '' }],
      OpertaorReportList: [{ Id: 0, Name: 'MonthlyReport' }],
    },
    ['pageReports/report/report', 'pageReports/yearReport/yearReport'],
    ['pageReports/timeSale/timeSale'],
  ],
  [
    'the stock report, and what explains it',
    {
      OpertaorAnalysisList: [{ Id: 4, Name: '' }],
      OpertaorReportList: [{ Id: 0, Name: 'Stok' }],
    },
    [
      'pageReports/supplycx/supplycx',
      'pageReports/storeDetail/storeDetail',
      'pageReports/itemQuery/itemQuery',
      'pageReports/itemQueryDetail/itemQueryDetail',
    ],
    ['pageReports/itemQueryDetail2/itemQueryDetail2', 'pageReports/bsQuery/bsQuery'],
  ],
  [
    'a comparison of stores, and what it leads on to',
    {
      OpertaorAnalysisList: [{ Id: 4, Name: '' }],
      OpertaorReportList: [{ Id: 0, Name: 'Branch' }],
    },
    [
      'pageReports/othermd/othermd',
      'pageReports/categorySales/categorySales',
      'pageReports/tradingAnalyse/tradingAnalyse',
    ],
    ['pageReports/salesfx/salesfx', 'pageReports/member/member'],
  ],
  [
    'a report without the tab',
    { OpertaorReportList: [{ Id: 0, Name: 'TimeSale' }] },
    [],
    ['pageReports/timeSale/timeSale'],
  ],
])('the right to %s opens no more than it is for', async (_, lists, open, closed) => {
  await loggedInBackend()
  // Replaces the grant as a whole, so that no list from the login can open a screen that the row
  // expects to be closed.
  session.operatorGrant = { Code: 0, Data: null, ...lists }
  // Set along with the grant, and emptied where a row names no reports, lest those of an earlier
  // row remain.
  session.reportAuthority = lists.OpertaorReportList ?? []
  // The routes that fail are collected and compared with an empty list, so that the message names
  // them.
  expect(open.filter((route) => !opens(route))).toEqual([])
  expect(closed.filter((route) => opens(route))).toEqual([])
})

test('whoever may add goods gets where they are filed by photo', async () => {
  await loggedInBackend('dalvo')
  const OperatorItemList = [{ Id: 0, Name: 'ItemInsert' }]
  session.operatorGrant = { Code: 0, Data: null, OperatorItemList }
  // The grant is the same in both rounds, so only the flag can make the difference. An answer
  // remembered from the first round would fail the second.
  const opened = [true, false].map((goodAddUse) => {
    session.goodAddUse = goodAddUse
    return opens('pageGoods/goodsEdit/goodsEdit')
  })
  expect(opened).toEqual([true, false])
})

test('only tenants with the newer promotions can make any', async () => {
  const open: string[] = []
  // The logins run in turn, because each of them changes the same session.
  for (const edition of editions) {
    await loggedInBackend(edition)
    session.operatorGrant = (await getOperatorGrant()) ?? null
    if (opens('pagePromotion/promotionCenterSheetAdd/promotionCenterSheetAdd')) open.push(edition)
  }
  // The order is that of the keys of `tenants`, so rearranging those changes this list.
  expect(open).toEqual(['quaden', 'dalvo'])
})

test('no address opens what an edition does not do for members', async () => {
  // Within this test the name hides the list of all screens that the walks below use.
  const screens = ['check', 'checkadd', 'memberSaleDetail', 'marketpush', 'coupons']
  const open: Record<string, string[]> = {}
  for (const edition of ['varsen', 'morvel', 'rt'] as const) {
    await loggedInBackend(edition)
    session.operatorGrant = (await getOperatorGrant()) ?? null
    open[edition] = screens.filter((screen) => opens(`pageMarket/${screen}/${screen}`))
  }
  // In morvel `hasDeposits` is false, which closes check and checkadd, and memberSaleDetail asks
  // for another edition. That leaves two of the five.
  expect(open).toEqual({
    varsen: screens,
    morvel: ['marketpush', 'coupons'],
    rt: ['check', 'checkadd', 'coupons'],
  })
})

test('what a screen offers on its way goes with it, but no address can say so', async () => {
  await loggedInBackend('varsen', '1003')
  session.operatorGrant = (await getOperatorGrant()) ?? null
  // Nothing, a text and a real `true`: a link can bring only the text, and `mayOpen` compares
  // strictly, so just the last one opens the screen.
  const opened = [{}, { isOffered: 'true' }, { isOffered: true }].map((options) =>
    opens('pageUser/userRoleList/userRoleList', options),
  )
  expect(opened).toEqual([false, false, true])
})

// What comes before the login asks for no right.
const files = import.meta.glob([
  '../pages/**/*.vue',
  '!**/components/**',
  '!../pages/{start,login,passportLogin,webview,pageDebug,pageGallery}/**',
])
/**
 * Only the keys are used, so no screen is loaded. "../pages/mine/mine.vue" loses "../" and ".vue"
 * and becomes the route "pages/mine/mine".
 */
const screens = Object.keys(files).map((file) => file.slice(3, -4))
/**
 * The second part of a route, by which `rightsTo` also finds an area:
 * "pages/pageGoods/goodsEdit/goodsEdit" gives "pageGoods".
 */
const areaOf = (route: string) => route.split('/')[1] ?? ''

/** The editions in which screens answer so. An area stands for its screens where all of them do. */
async function walk(answer: boolean, prepare: () => unknown) {
  const places: Record<string, string[]> = {}
  for (const [edition, tenantType] of Object.entries(TenantType)) {
    // Only the edition is switched here, without a login to a tenant of it. Answers can therefore
    // differ from those after a login: dalvo opens promotionCenterSheetAdd in the test above, yet
    // is among the closed ones in the owner's walk.
    session.tenantType = tenantType
    // Runs after the switch, so that whatever it asks for is asked in the new edition.
    await prepare()
    const found = screens.filter((route) => mayOpen(route) === answer)
    // Areas with at least one screen that answers otherwise. This is worked out anew for each
    // edition, so an area may stand as a whole in one and screen by screen in another.
    const mixed = new Set(screens.filter((route) => !found.includes(route)).map(areaOf))
    // Without rights, ticketPrint opens but other parts of pageLabelPrint don't, so its screen
    // appears as "printSetting", whereas pagePrint opens entirely and appears under its own name.
    const nameOf = (route: string) =>
      mixed.has(areaOf(route)) ? (route.split('/').at(-1) ?? '') : areaOf(route)
    // Screens that share a name fall together. The set keeps an edition from being entered twice
    // under it, which the count below relies on.
    for (const name of new Set(found.map(nameOf))) (places[name] ??= []).push(edition)
  }
  // A name that has gathered this many editions is given as "all"; fewer are listed in the order
  // of `TenantType`, as in "jn gw".
  const every = Object.keys(TenantType).length
  return Object.fromEntries(
    Object.entries(places).map(([place, names]) => [
      place,
      names.length === every ? 'all' : names.join(' '),
    ]),
  )
}

test('without any right, only what is meant for everybody opens', async () => {
  // Clears what earlier tests left in the session, which could otherwise open more screens.
  resetSession()
  // A grant without any list, and the same for all editions, as `prepare` does nothing here.
  // Differences such as "rt fennic" thus come from the edition alone.
  session.operatorGrant = { Code: 0, Data: null }
  session.reportAuthority = []
  expect(await walk(true, () => undefined)).toEqual({
    agentHonor: 'all',
    goodsBrand: 'all',
    goodsType: 'all',
    home: 'all',
    index: 'all',
    labelSet: 'rt fennic',
    mine: 'all',
    moreUserChange: 'all',
    pageAdvertise: 'all',
    pageFixService: 'all',
    pagePrint: 'all',
    pageTitle: 'rt fennic',
    printSet: 'rt fennic',
    printSetting: 'all',
    pushMessageTip: 'all',
    saleMan: 'all',
    share: 'all',
    shelfLife: 'jn gw',
    templateSet: 'rt fennic',
    undone: 'all',
    userType: 'all',
    voiceInput: 'all',
    workplace: 'all',
  })
})

test('the owner gets everywhere, except to what an edition lacks and to pickers', async () => {
  const backend = await loggedInBackend()
  // A login that is renewed brings back its own edition.
  backend.isKind = true
  // Lists what stays closed. A report such as oper, which has no row of its own in access.ts, ends
  // at the empty row for pageReports and is closed even to the owner. A new screen that nothing
  // leads to would turn up here as well.
  expect(await walk(false, () => getOperatorGrant())).toEqual({
    DIXYOrderList: 'quaden pb quadenPro',
    DOXYOrderList: 'quaden pb quadenPro',
    check: 'morvel quaden pb quadenPro',
    checkadd: 'morvel quaden pb quadenPro',
    checkdtl: 'morvel quaden pb quadenPro',
    coupons: 'jn gw',
    detail: 'rt fd fennic',
    jointSales: 'rt fd fennic',
    jointSalesDetail: 'rt fd fennic',
    list: 'rt fd fennic',
    marketpush: 'rt fd fennic jn pb gw quadenPro',
    memberCategory: 'all',
    memberQuery: 'all',
    memberSaleDetail: 'rt fd morvel fennic dalvo quaden pb quadenPro',
    myProject: 'morvel jn quaden pb gw quadenPro',
    oper: 'all',
    pageBS: 'rt fd fennic jn gw',
    pageCloth: 'all',
    pageDIOrder: 'rt fd varsen morvel fennic dalvo jn gw',
    pageDOOrder: 'rt fd varsen morvel fennic dalvo jn gw',
    pageJG: 'rt fd morvel fennic dalvo jn quaden pb gw quadenPro',
    pageLSOrder: 'rt fd fennic',
    pageMoney: 'jn gw',
    pageSwitch: 'rt fd varsen morvel fennic dalvo jn gw',
    pageTransferScale: 'jn gw',
    pageVoice: 'rt fd fennic',
    pointsChange: 'rt fd fennic',
    pointsExchange: 'rt fd fennic',
    promotionCenter: 'rt fd varsen morvel fennic dalvo jn gw',
    promotionCenterSheet: 'rt fd varsen morvel fennic dalvo jn gw',
    promotionCenterSheetAdd: 'rt fd varsen morvel fennic dalvo jn gw',
    promotionCenterSheetCommit: 'rt fd varsen morvel fennic dalvo jn gw',
    promotionCenterSheetDetail: 'rt fd varsen morvel fennic dalvo jn gw',
    promotionCenterSheetDiscount: 'rt fd varsen morvel fennic dalvo jn gw',
    promotionCenterSheetQuery: 'rt fd varsen morvel fennic dalvo jn gw',
    promotionCenterSheetSuccess: 'rt fd varsen morvel fennic dalvo jn gw',
    salemanSaleDetail: 'rt fd morvel fennic dalvo',
    salemanSaleQuery: 'rt fd morvel fennic dalvo',
    shelfLife: 'rt fd morvel fennic pb quadenPro',
    supplierSelect: 'rt fd varsen morvel fennic dalvo jn gw',
    transNoType: 'all',
    transactionDetails: 'fd varsen morvel dalvo jn quaden pb gw quadenPro',
    transactionDetailsNew: 'rt fennic',
    weakJoinQuery: 'rt fd morvel fennic dalvo quaden pb quadenPro',
  })
})
