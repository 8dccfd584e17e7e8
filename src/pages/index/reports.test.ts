/*
 * Checks which reports a tenant's edition, the session's fields and the granted rights leave on
 * the report screen. Each case sets up the shared session, then reads the groups or the default
 * favourites afresh, since both are worked out from the session when called. A last test holds the
 * names in the categories against the full list of reports.
 */
import { beforeEach, expect, test } from 'vitest'
import { TenantType } from '@/common/enums'
import { resetSession, session, type Session } from '@/common/session'
import { firstFavourites, getAllReportItem, getCategories } from '@/pagebm/reportMenu'
import { reportFavourites, reportGroups } from './reports'

// The session is one shared object, so what a case assigned to it would otherwise leak into the
// next.
beforeEach(() => {
  resetSession()
  session.operatorCode = '1001'
})

const namesOf = (items: { name: string }[] = []) => items.map(({ name }) => name).join(' ')

test.each<[keyof typeof TenantType, Partial<Session>, category: string, names: string]>([
  ['varsen', {}, '异常查询', '负毛利查询 滞销查询 低库存 高库存'],
  ['varsen', {}, '供应商查询', '供应商销售 供应商采购退货 供应商账款'],
  [
    'varsen',
    { IndustryId: 49 },
    '营业分析',
    '营业分析 毛利分析 门店分析 笔单分析 商品排行 款式排行 类别销售 品牌销售 商品毛利 时段销售 弱加盟查询 我的月报 年报',
  ],
  [
    'varsen',
    {},
    '会员查询',
    '会员分析 储值明细 会员消费明细 会员积分明细 营业员销售查询 项目充值明细 专项储值明细',
  ],
  ['dalvo', {}, '会员查询', '会员分析'],
  ['dalvo', { functionGrants: ['vendorly'] }, '供应商查询', '供应商采购退货 供应商账款'],
  ['jn', {}, '商品查询', '库存查询 库存调整查询 出入库明细'],
  ['jn', {}, '批发查询', ''],
  [
    'jn',
    { operatorCode: '1002' },
    '营业分析',
    '营业分析 毛利分析 门店分析 笔单分析 商品排行 类别销售 品牌销售 商品毛利 我的月报',
  ],
  ['quaden', {}, '收银查询', '收银对账 交易明细查询 收银员异常操作 营业员销售查询'],
  ['quaden', {}, '会员查询', '会员分析 储值明细 会员消费明细 会员积分明细'],
  ['rt', {}, '订单查询', '批发订单汇总 门店要货汇总 采购订单汇总'],
])('%s with %o lists under %s: %s', (edition, more, category, names) => {
  // The case's own fields come last, so that they win, as operatorCode 1002 does over the 1001 set
  // before.
  Object.assign(session, { tenantType: TenantType[edition], ...more })
  // A category without tiles is left out of the groups, so find gives undefined and namesOf turns
  // that into ''. That is how 批发查询 on jn is expected to be empty.
  expect(namesOf(reportGroups().find(({ title }) => title === category)?.tiles)).toBe(names)
})

test('only granted reports are offered, and a right may be for several', () => {
  session.tenantType = TenantType.varsen
  // Both rights have Id 0, so nothing but the name tells them apart.
  session.reportAuthority = ['MonthlyReport', 'HighStock'].map((Name) => ({ Id: 0, Name }))
  expect(reportGroups().map(({ title, tiles }) => `${title}: ${namesOf(tiles)}`)).toEqual([
    '营业分析: 我的月报 年报',
    '异常查询: 高库存',
  ])
  expect(namesOf(reportFavourites.defaults())).toBe('我的月报 高库存')
})

test('categories name reports that exist', () => {
  const all = getAllReportItem()
  const known = new Set(all.map(({ name }) => name))
  // Favourites are stored by it.
  expect(known.size).toBe(all.length)
  for (const tenantType of Object.values(TenantType)) {
    session.tenantType = tenantType
    // A name that matches no report would simply be missing from the screen, because tiles are
    // picked by filtering.
    const listed = [...Object.values(getCategories()).flat(), ...firstFavourites]
    expect(listed.filter((name) => !known.has(name))).toEqual([])
  }
})
