/*
 * Opens the list of promotions against a logged-in test back end and compares the queries that
 * arrive there with what the screen shows. `start` has to log in and load the branches and the
 * operator's grant before it opens the screen, and hands back readers of the queries. The editions
 * ask through different paths, so each test names the one it is about. The last test does without
 * the screen and goes through the service calls alone.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { session } from '@/common/session'
import { relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { refreshBranches } from '@/kit/home/operatorData'
import { runScreens, shown } from '@/kit/testing'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import {
  commonCreatePromotionOrder,
  commonQueryPromotionOrder,
  type PubPlanSheet,
} from '@/services/promotion'
import { dateStrAddDays, getDate } from '@/utils/date'
import PromotionList from './promotionList.vue'

const ROUTE = 'pages/pagePromotion/promotionList/promotionList'
runScreens({ [ROUTE]: PromotionList })

async function start(edition: 'varsen' | 'dalvo', options: object) {
  const backend = await loggedInBackend(edition)
  await Promise.all([refreshBranches(), getOperatorGrant()])
  relaunch(ROUTE, { ...options })
  const path = edition === 'dalvo' ? 'qvpubplan' : 'ItemPromotionQuery'
  // Filtered anew at each call, so that `asked` and `count` also see queries that are sent after
  // `start` has returned.
  const queries = () => backend.received.filter((one) => one.path.endsWith(path))
  return { asked: () => queries().at(-1)?.params, count: () => queries().length }
}

const column = () => textsOf('.qv-category-left button')

test.each([
  [{ type: 'promotionToday' }, '今日促销', 0, -1, '全部 直接特价 直接折 买满M送N元'],
  [{ type: 'willExpirePromotion' }, '将过期促销', 1, 0, '全部 直接折'],
  [{}, '促销', 0, -1, '全部 直接特价 直接折 买满M送N元'],
])('older promotions with %j: %s', async (options, title, days, OperDateType, kinds) => {
  // The screen isn't awaited in `start`: each test first waits for a text that comes with the
  // answer, or `asked` might still find nothing.
  const { asked } = await start('varsen', options)
  await shown('没有更多了')
  const day = dateStrAddDays(days)
  expect(asked()).toMatchObject({
    OperDateBegin: day,
    OperDateEnd: day,
    OperDateType,
    pageIndex: 1,
  })
  expect(topScreen()?.bar.title).toBe(`${title}-总部`)
  expect(column().join(' ')).toBe(kinds)
})

test('newer promotions are narrowed by their kind, until other conditions are set', async () => {
  const { asked } = await start('dalvo', { type: 'report' })
  await shown('开业周年庆')
  expect(asked()).toMatchObject({ OperDateBegin: getDate(), CategoryCode: '', pageIndex: 0 })
  expect(column()).toEqual([
    '全部',
    '直接特价',
    '件数特价',
    '偶数特价',
    '直接折扣',
    '件数折（量贩促销）',
    '买满N元减M元',
  ])
  await tap('.qv-category-left button:nth-child(4)')
  // The tap just starts the query, and cards of several kinds may stand there until it is
  // answered. One distinct name left means that the narrowed list has come.
  await vi.waitUntil(() => new Set(textsOf('.card strong')).size === 1)
  expect(asked()).toMatchObject({ ModelType: 'PE' })
  expect(textsOf('.card strong')).toEqual(['偶数特价', '偶数特价'])
  await tap('高级')
  await tap('确定')
  await vi.waitUntil(() => !('ModelType' in (asked() ?? {})))
})

test('the promotions of one goods are those of its branch, until other conditions are set', async () => {
  const about = { itemId: 21, itemCode: '6901000021009' }
  const { asked, count } = await start('varsen', { type: 'promotionToday', ...about })
  await shown('原价：￥4.50')
  expect(asked()).toMatchObject({ ItemId: 21, Query: about.itemCode, BranchId: session.branchId })
  // Pins the count before the dialog is confirmed: the wait for 2 below would prove nothing if
  // opening the screen had asked twice.
  expect(count()).toBe(1)
  await tap('高级')
  await tap('确定')
  await vi.waitUntil(() => count() === 2)
  expect(asked()).toMatchObject({ Query: about.itemCode })
  expect(asked()).not.toHaveProperty('ItemId')
})

test('a promotion shows in its branch and on its days, once it is approved', async () => {
  await loggedInBackend('dalvo')
  // Another branch than that of the session, where the poster must not be found.
  const store = session.branchId + 1
  const [today, tomorrow] = [getDate(), dateStrAddDays(1)]
  const poster: PubPlanSheet = {
    PlanName: '电子海报',
    PlanMemo: '电子海报',
    BeginDate: tomorrow,
    EndDate: tomorrow,
    TimeBegin: '00:00:00',
    TimeEnd: '23:59:59',
    Week: '1111111',
    CardLimit: '0',
    VipList: [{ Id: -1, Code: '无', Name: '无' }],
    BranchList: [{ Id: store }],
    RangeFlag: 'I',
    RuleNo: 'PS',
    DetailList: [{ ItemId: 5, Code: '', SpecialPrice: 1.5 }],
  }
  await commonCreatePromotionOrder({ ...poster, ApproveSheet: true })
  // The same poster without approval. If it were found as well, the first count below would be 2
  // instead of 1.
  await commonCreatePromotionOrder(poster)
  const found = async (day: string, BranchId: number) => {
    const days = { OperDateBegin: day, OperDateEnd: day, OperDateType: -1 }
    const query = { ...days, BranchId, ItemId: 5, ModelType: 'PS', PageIndex: 0 }
    return (await commonQueryPromotionOrder(query))?.rows.length
  }
  expect(await found(tomorrow, store)).toBe(1)
  expect(await found(tomorrow, session.branchId)).toBe(0)
  expect(await found(today, store)).toBe(0)
})
