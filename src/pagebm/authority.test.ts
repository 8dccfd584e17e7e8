/*
 * Exercises the menu registry from end to end: a session is set up, the menu is built from it, and
 * the outcome is checked as names, open flags, routes or tabs. Conditions are read whenever a menu
 * is built, so each case has to log in before it asks for entries. Grants are passed in as plain
 * lists, while the edition and its switches come from the shared session. The last checks follow
 * taps, screen names and tabs through the same session.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { settings } from '@/common/config'
import { TenantType } from '@/common/enums'
import type { GrantEntry } from '@/common/records'
import { resetSession, session, type OperatorGrant, type Session } from '@/common/session'
import { topScreen } from '@/common/wxp'
import {
  filterByAuthority,
  flattenObject,
  getCenterIndex,
  getDefaultMenuList,
  getDefaultMenusObject,
  getTaBarList,
  menuNameOf,
  registerMenuActions,
  type MenuEntry,
} from './authority'
import type { MenuKey } from './menu'
import { getAllReportItem } from './reportMenu'

/**
 * Changes the shared session in place, because the registry keeps a reference to that very object.
 * The reset comes first, so that switches of an earlier case do not linger.
 */
function login(edition: keyof typeof TenantType, more: Partial<Session> = {}) {
  resetSession()
  Object.assign(session, { tenantType: TenantType[edition], ...more })
}

beforeEach(() => login('varsen'))

describe('the grants of an operator', () => {
  // Id 0 and an empty name stand for a grant that matches no entry by itself, so each case shows
  // only the field it sets.
  const held = (grant: Partial<GrantEntry>): GrantEntry => ({ Id: 0, Name: '', ...grant })

  // Runs the whole path from registry through filter to flat list. Groups whose list is left out
  // count as holding no grants.
  function offered(lists: Partial<OperatorGrant>) {
    const menu = getDefaultMenuList().typeList
    return flattenObject(filterByAuthority(menu, { Code: 0, Data: null, ...lists })).map(
      ({ name }) => name,
    )
  }

  // Each row names one entry that its grant gives and one that it must not. Id -256 gives 要货
  // because the sign is dropped before comparing with 256, while 调拨 needs 512. A purchase grant of
  // 64 reaches 拍照收货 in the AI group, but AI管家 has no right of its own and wants a grant in AIList
  // itself. In the last row Id 4 is discarded on the way, so just the name TimeSale counts.
  test.each<[string, Partial<OperatorGrant>, yes: string, no: string]>([
    [
      'ids beyond 32 bits',
      { OpertaorStockList: [held({ Id: 2 ** 48 })] },
      '快速盘点',
      '成本调价单',
    ],
    ['ids with a sign', { OperatorDeliveryList: [held({ Id: -256 })] }, '要货', '调拨'],
    ['KeyIds', { OpertaorStockList: [held({ KeyId: 83 })] }, '库位管理', '商品库位'],
    ['names', { OperatorItemList: [held({ Name: 'ItemInsert' })] }, '商品新增', '商品档案'],
    ['receiving, by photo too', { OperatorPurchaseList: [held({ Id: 64 })] }, '拍照收货', 'AI管家'],
    ['any of the group', { OperatorFinanceList: [held({ Id: 1 })] }, '收入', '批发订单'],
    [
      'single reports',
      { OpertaorAnalysisList: [held({})], OpertaorReportList: [held({ Id: 4, Name: 'TimeSale' })] },
      '时段销售',
      '库存查询',
    ],
  ])('give entries by %s', (_, lists, yes, no) => {
    expect(offered(lists)).toContain(yes)
    expect(offered(lists)).not.toContain(no)
  })

  test('are not asked for where an entry needs none', () => {
    // The right to TimeSale has no effect here, since the list of the reports group itself is
    // missing.
    expect(offered({ OpertaorReportList: [held({ Name: 'TimeSale' })] })).toEqual(['故障报修'])
    login('jn')
    expect(offered({})).toEqual(['保质期预警', '故障报修'])
    login('rt')
    expect(offered({})).toEqual(['标签', '故障报修'])
  })
})

// Rows check `open` alone, which ignores both grants and `useType`. Several differ in a single
// switch: promotion on dalvo is closed until isSaleModule is set, whereas passScaleOrder on jn
// stays closed even with it.
test.each<[MenuKey, keyof typeof TenantType, Partial<Session>, boolean]>([
  ['shelfLifeWarning', 'quaden', {}, true],
  ['shelfLifeWarning', 'quadenPro', {}, false],
  ['OCRProductAdd', 'varsen', { goodAddUse: true, branchType: 'J' }, false],
  [
    'OCRProductAdd',
    'varsen',
    { goodAddUse: true, branchType: 'J', isFranchiseeAddItems: 'Y' },
    true,
  ],
  ['OCRProductAdd', 'morvel', { goodAddUse: true, branchType: 'J' }, true],
  ['OCRProductAdd', 'rt', { goodAddUse: true }, false],
  ['styleAdd', 'gw', { IndustryId: 42 }, true],
  ['promotion', 'dalvo', {}, false],
  ['promotion', 'dalvo', { isSaleModule: true }, true],
  ['passScaleOrder', 'jn', { isSaleModule: true }, false],
  ['passScaleOrder', 'rt', {}, true],
  ['transferOrder', 'varsen', { isUseNewDelivery: true }, false],
  ['transferOrder', 'quaden', { isUseNewDelivery: true }, true],
  ['switchOrder', 'quaden', { branchId: 1, selectBranchId: 2 }, false],
  ['switchOrder', 'rt', {}, false],
  ['LSOrder', 'rt', {}, false],
  ['JGOrder', 'varsen', { IndustryId: 10217 }, true],
  ['JGOrder', 'jn', { IndustryId: 10217 }, false],
  ['memberCoupon', 'dalvo', { hasMemberCouponGrant: true }, true],
  ['memberCoupon', 'rt', { hasMemberCouponGrant: true }, false],
  ['reportWholesale', 'jn', { hasInPriceGrant: true }, false],
  [
    'reportWholesale',
    'gw',
    { hasInPriceGrant: true, functionGrants: ['EnableWholesaleModule'] },
    true,
  ],
  ['reportJointSales', 'dalvo', { hasInPriceGrant: true }, false],
  ['reportJointSales', 'dalvo', { hasInPriceGrant: true, functionGrants: ['vendorly'] }, true],
  ['reportJointSales', 'jn', { hasInPriceGrant: true, functionGrants: ['vendorly'] }, false],
])('%s on %s with %o is open: %s', (key, edition, more, isOpen) => {
  // Has to precede the lookup, because `open` is a plain boolean worked out when the entry is
  // created.
  login(edition, more)
  expect(getDefaultMenusObject()[key].open).toBe(isOpen)
})

test('names tell the entries of a group apart, as favourites need', () => {
  // The list is unfiltered, so entries closed in this edition are compared too. The same name in
  // two different groups would pass.
  for (const entries of Object.values(getDefaultMenuList().typeList)) {
    const names = entries.map(({ name }) => name)
    expect(names).toEqual([...new Set(names)])
  }
})

test('each entry and each report has a right of its own, but for those that belong together', () => {
  type Entry = Pick<MenuEntry, 'name' | 'id' | 'KeyId' | 'apiName'>
  // The truthiness check keeps two entries that both lack a field from matching as undefined ===
  // undefined.
  const isOpenedBy = (one: Entry, other: Entry) =>
    (['id', 'KeyId', 'apiName'] as const).some((key) => one[key] && one[key] === other[key])
  // Rights are compared within one list only, as each group reads its own grants: 256 serves both
  // 要货 and 生鲜语音要货 without a clash.
  const lists: Entry[][] = [...Object.values(getDefaultMenuList().typeList), getAllReportItem()]
  // Both sides of a clash are collected, so 款式新增 and 款式编辑, which share id 2, each appear.
  const sharing = lists.flatMap((entries) =>
    entries.filter((one) => entries.some((other) => other !== one && isOpenedBy(one, other))),
  )
  expect(sharing.map(({ name }) => name).join(' ')).toBe(
    '款式新增 款式编辑 商品排行 款式排行 我的月报 年报 储值明细 项目充值明细',
  )
})

test('a tap opens the screen, runs an action of its own, or tells that the edition lacks it', () => {
  const toFixService = vi.fn<() => void>()
  registerMenuActions({ toFixService })
  // Builds the entry afresh for each tap and reports the screen on top afterwards, whether or not
  // this tap opened it.
  const tap = (key: MenuKey) => {
    getDefaultMenusObject()[key].tap()
    return { route: topScreen()?.route, options: topScreen()?.options }
  }
  expect(tap('OCRProductAdd')).toEqual({
    route: 'pages/pageGoods/goodsEdit/goodsEdit',
    options: { openPhotoDialog: '1' },
  })
  login('rt')
  const refusal = { route: 'pages/undone/undone', options: { name: '客户收款' } }
  expect(tap('customerCollection')).toEqual(refusal)
  // The action opens no screen, so the refusal left by the tap before is still on top. The call
  // count proves that the action ran.
  expect(tap('fixService')).toEqual(refusal)
  expect(toFixService).toHaveBeenCalledOnce()
})

test('a screen is named after the entry that opens it in this edition', () => {
  const transfers = 'pages/pageDOOrder/DOOrderList/DOOrderList'
  // On varsen 调拨 leads to dbOrderList, so no entry has this path; on quaden the same entry
  // resolves to it.
  expect(menuNameOf(transfers)).toBeUndefined()
  login('quaden')
  expect(menuNameOf(transfers)).toBe('调拨')
  // Two entries open it, each with its option.
  expect(menuNameOf('pages/pageStock/stockOrder/stockOrder')).toBeUndefined()
})

test('app stores see no AI tab', () => {
  expect(getTaBarList()[getCenterIndex()]?.pagePath).toBe('AI')
  // Tabs are computed on each call, so the change shows at once without another login.
  session.tenantCode = settings.reviewAccounts[0] ?? ''
  expect(getTaBarList().map(({ text }) => text)).toEqual(['首页', '应用', '报表', '我的'])
  expect(getCenterIndex()).toBe(-1)
})
