import { expect, test } from 'vitest'
import { loggedInBackend, tenants } from '../../backend/testing'
import { session, type OperatorGrant } from '@/common/session'
import { mayOpen } from './access'
import { getDefaultMenusObject, isOffered } from './authority'
import { getOperatorGrant } from './operatorGrant'
import { grantedReports } from './reportMenu'

const routeOf = (path = '') => path.replaceAll(/^\/|\?.*/g, '')
const opens = (route: string, options = {}) => mayOpen(`pages/${route}`, options)

const operators = ['1001', '1002', '1003', '1004']
const editions = Object.keys(tenants) as (keyof typeof tenants)[]

test.each(editions.flatMap((edition) => operators.map((operator) => [edition, operator] as const)))(
  'on %s, an address opens to %s what the menu or the reports tab offers, and nothing else',
  async (edition, operator) => {
    await loggedInBackend(edition, operator)
    session.operatorGrant = (await getOperatorGrant()) ?? null
    const entries = Object.values(getDefaultMenusObject()).filter(({ path }) => path)
    const offered = entries.filter((entry) => isOffered(entry, session.operatorGrant))
    const roads = new Set([
      ...offered.map(({ path }) => routeOf(path)),
      ...grantedReports().map(({ url }) => routeOf(url)),
      // The form for spoken requisitions is that of all others.
      'pages/pageRequire/requireGoodsAdd/requireGoodsAdd',
      // Some menus hide posters from those who may make them.
      'pages/pagePoster/template/template',
    ])
    const names = (may: (route: string) => boolean) =>
      entries.filter(({ path }) => may(routeOf(path))).map(({ name }) => name)
    expect(names((route) => mayOpen(route))).toEqual(names((route) => roads.has(route)))
  },
)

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
  session.operatorGrant = { Code: 0, Data: null, ...lists }
  session.reportAuthority = lists.OpertaorReportList ?? []
  expect(open.filter((route) => !opens(route))).toEqual([])
  expect(closed.filter((route) => opens(route))).toEqual([])
})

test('only tenants with the newer promotions can make any', async () => {
  const open: string[] = []
  for (const edition of editions) {
    await loggedInBackend(edition)
    session.operatorGrant = (await getOperatorGrant()) ?? null
    if (opens('pagePromotion/promotionCenterSheetAdd/promotionCenterSheetAdd')) open.push(edition)
  }
  expect(open).toEqual(['quaden', 'dalvo'])
})

test('no address opens what an edition does not do for members', async () => {
  const screens = ['check', 'checkadd', 'memberSaleDetail', 'marketpush', 'coupons']
  const open: Record<string, string[]> = {}
  for (const edition of ['varsen', 'morvel', 'rt'] as const) {
    await loggedInBackend(edition)
    session.operatorGrant = (await getOperatorGrant()) ?? null
    open[edition] = screens.filter((screen) => opens(`pageMarket/${screen}/${screen}`))
  }
  expect(open).toEqual({
    varsen: screens,
    morvel: ['marketpush', 'coupons'],
    rt: ['check', 'checkadd', 'coupons'],
  })
})

test('what a screen offers on its way goes with it, but no address can say so', async () => {
  await loggedInBackend('varsen', '1003')
  session.operatorGrant = (await getOperatorGrant()) ?? null
  const opened = [{}, { isOffered: 'true' }, { isOffered: true }].map((options) =>
    opens('pageUser/userRoleList/userRoleList', options),
  )
  expect(opened).toEqual([false, false, true])
})
