/*
 * Tests member levels, recharge rules, points rules and their pickers, partly by calling the form
 * functions directly and partly by tapping through mounted screens. Tests that send requests first
 * call loggedInBackend, whose optional edition picks the tenant and with it the rules that apply.
 * Forms are sent, read back and compared, so that a field lost in either direction shows. Failures
 * are staged on the back end by refusing a path, altering an answer or losing it after the request
 * was made.
 */
import { expect, test, vi } from 'vitest'
import { alterAnswers, loggedInBackend, loseAnswers, type tenants } from '../../../backend/testing'
import { toNothing } from '@/common/failures'
import { pick } from '@/common/pick'
import { session } from '@/common/session'
import { open, pause, relaunch, topScreen, type Options } from '@/common/wxp'
import { holdsUnsaved, operatorBack } from '@/platform/screens/stack'
import { tap, textsOf } from '@/components2/shared/testing'
import { enter, isOn, runScreens, sentTo, shown } from '@/kit/testing'
import { refreshBranches } from '@/kit/home/operatorData'
import { addMemberMaintenanceRecords, getMemberCategoryDetail } from '@/services/member'
import { addPointsRule, getPointsRuleDetail } from '@/services/pointsRule'
import { addDiscountRule, getDiscountRuleDetail } from '@/services/rechargeRule'
import { checksOf as levelChecks, newLevel, nextCode, type LevelForm } from './level'
import MemberCategoryDetail from './memberCategoryDetail/memberCategoryDetail.vue'
import MemberCategoryList from './memberCategoryList/memberCategoryList.vue'
import MemberSelectBranch from './memberSelectBranch/memberSelectBranch.vue'
import MemberSelectCategory from './memberSelectCategory/memberSelectCategory.vue'
import * as points from './points'
import * as recharge from './recharge'

const route = (screen: string) => `pages/pageMember/${screen}/${screen}`

/**
 * Screens that a test opens have to be registered here by route. The messages shown to the
 * operator are collected in told, which the tests read instead of looking for them on the page.
 */
const { told } = runScreens({
  [route('memberCategoryDetail')]: MemberCategoryDetail,
  [route('memberCategoryList')]: MemberCategoryList,
  [route('memberSelectBranch')]: MemberSelectBranch,
  [route('memberSelectCategory')]: MemberSelectCategory,
})

type Edition = keyof typeof tenants

/**
 * Waiting for the route alone is not enough, as the screen may still be loading; the text should
 * be one that appears with the data.
 */
async function show(screen: string, options: Options, text: string) {
  open(route(screen), options)
  await isOn(route(screen))
  await shown(text)
}

// Levels

test.each([
  [['01', '02', 'A1', '7'], '08'],
  [['A1'], '01'],
  [['12', '99'], '99'],
])('after the levels %j comes %s', (codes, next) => {
  // Letters are passed over and the highest number counts: 7 beats 02 and gives 08, padded to two
  // digits. After 99 there is no further two-digit number, so 99 comes again.
  expect(nextCode(codes.map((Code) => ({ Code })))).toBe(next)
})

/**
 * Valid as it stands, so a fault in the table below stems from the fields that its row replaces.
 */
const level: LevelForm = { ...newLevel('09'), Name: '钻石会员' }

// 1e8 is one more than the highest amount allowed. The limit for moving down is checked on quaden
// but not on varsen, and not where IsUpgradeOrDemote is N.
test.each<[Edition, Partial<LevelForm>, fault: string | undefined]>([
  ['varsen', {}, undefined],
  ['varsen', { Code: '9' }, '类别编号只能为2位数字或字母'],
  ['varsen', { Name: '' }, '类别名称 字段是必须的'],
  ['varsen', { DiscountRate: '' }, '折扣率 只能在0~100之间'],
  ['varsen', { DiscountRate: '0' }, undefined],
  ['varsen', { DiscountRate: '100.5' }, '折扣率 只能在0~100之间'],
  ['varsen', { UpgradeWay: 1, UpgradeCondition: 1e8 }, '金额/积分只能在0~99999999之间'],
  ['varsen', { DemoteWay: 1, DemoteCondition: 1e8 }, undefined],
  ['quaden', { DemoteWay: 1, DemoteCondition: 1e8 }, '降级金额/积分只能在0~99999999之间'],
  ['quaden', { DemoteWay: 1, DemoteCondition: 1e8, IsUpgradeOrDemote: 'N' }, undefined],
])('on %s a level with %j: %s', async (edition, entered, fault) => {
  await loggedInBackend(edition)
  expect(levelChecks({ ...level, ...entered }).start()?.errMsg).toBe(fault)
})

test('a price that is not offered any more goes back unchanged, and the list hears of the change', async () => {
  await loggedInBackend('morvel')
  // Taken before the editor opens, to compare the whole record afterwards and not just the name.
  const before = (await getMemberCategoryDetail({ Id: 3 }))?.Data
  await show('memberCategoryList', {}, '金卡会员')
  await show('memberCategoryDetail', { Id: 3 }, '启用积分')
  await enter('类别名称', '白金会员')
  await tap('保存')
  await isOn(route('memberCategoryList'))
  await shown('白金会员')
  expect(told()).toEqual(['保存成功'])
  // Any field that the form rounded, defaulted or dropped on its way through would fail here.
  expect((await getMemberCategoryDetail({ Id: 3 }))?.Data).toEqual({ ...before, Name: '白金会员' })
})

test('whoever saves on leaving is back on the list', async () => {
  await loggedInBackend()
  await show('memberCategoryList', {}, '金卡会员')
  await show('memberCategoryDetail', { Id: 2 }, '启用积分')
  await enter('类别名称', '白金会员')
  // Leaving with a changed name raises a dialog instead of closing the editor; the last button in
  // its footer saves.
  operatorBack()
  await pause(0)
  await tap('[role=dialog] footer button:last-child')
  await shown('白金会员')
  // Gives the editor time to close, so that the route checked next is the final one.
  await pause(0)
  expect(topScreen()?.route).toBe(route('memberCategoryList'))
})

test('a deletion whose answer was lost leaves nothing to save', async () => {
  await loggedInBackend()
  await show('memberCategoryDetail', { Id: 2 }, '启用积分')
  // The deletion is carried out but its reply never arrives, so the editor cannot tell whether the
  // level still exists.
  loseAnswers('memberCategory/delete')
  await tap('[aria-label=删除]')
  await vi.waitUntil(() => told().includes('网络错误'))
  await pause(0)
  // The editor stays open after the failure, yet leaving it must not offer to save a level that
  // may be gone.
  expect(holdsUnsaved()).toBe(false)
})

// The editor needs all three answers. Each row withholds one of them, and the form must stay away
// until a reload brings it, or defaults could be saved over stored values.
test.each(['api/v1/item/setting', 'memberCategory/2', 'MemberSetting/index'])(
  'a level can not be changed before %s has come',
  async (path) => {
    const backend = await loggedInBackend()
    backend.trouble = { path, status: 404 }
    await show('memberCategoryDetail', { Id: 2 }, '重新加载')
    expect(textsOf('.edit-form')).toEqual([])
    backend.trouble = {}
    await tap('重新加载')
    await shown('按累计消费积分')
  },
)

test('a level keeps its way up where the settings tell none', async () => {
  await loggedInBackend()
  // The answer still succeeds but lacks UpgradeWay, so the text awaited below has to come from the
  // level itself.
  alterAnswers<{ Data: object }>('MemberSetting/index', ({ Data }) =>
    Object.assign(Data, { UpgradeWay: undefined }),
  )
  await show('memberCategoryDetail', { Id: 2 }, '按累计消费积分')
})

test('two taps add one level, and a code that is taken is told', async () => {
  const backend = await loggedInBackend()
  await show('memberCategoryDetail', { nextCode: '03' }, '类别编号')
  await enter('类别名称', '钻石会员')
  // Not awaited, so that the second tap falls while the first save is still under way.
  void tap('保存')
  await tap('保存')
  await vi.waitUntil(() => told().length > 0)
  expect(told()).toEqual(['类别编号已存在'])
  // The refusal alone would not prove this: two requests could both be refused for the same code.
  expect(sentTo(backend, 'memberCategory/create')).toHaveLength(1)
})

// Recharges

const rule: recharge.RechargeForm = {
  ...recharge.newRule(),
  PayAmount: '100',
  branches: [{ Id: 0, Name: '所有门店' }],
}

// With a payment of 100, the first two rows sit on either side of the limit of 300.
test.each<[Partial<recharge.RechargeForm>, fault: string | undefined]>([
  [{ DonateAmount: '300' }, undefined],
  [{ DonateAmount: '300.01' }, '赠送金额不能大于充值金额的300%'],
  [{ PayAmount: '' }, '充值金额不能小于1'],
  [{ branches: [] }, '请选择至少一个生效门店'],
])('a recharge rule with %j: %s', (entered, fault) => {
  expect(recharge.checksOf({ ...rule, ...entered }).start()?.errMsg).toBe(fault)
})

// In the last row the rule begins on its end day, 30 days ahead, so today lies before its period
// and it reads as not in force.
test.each<[Partial<recharge.RechargeForm>, title: string, period: string]>([
  [{ DonateScore: 50 }, '充值规则：充100元再送50积分', `${rule.BeginTime} 至 ${rule.EndTime}`],
  [{ isActive: false }, '充值规则：充100元', '已停用'],
  [{ BeginTime: rule.EndTime, DonateAmount: 20 }, '充值规则：充100元送20元', '已失效'],
])('a recharge rule with %j comes back as it was, and reads %s', async (entered, title, period) => {
  await loggedInBackend()
  await refreshBranches()
  const [, store] = session.Branchs
  const form = {
    ...rule,
    PayAmount: 100,
    branches: [{ Id: store?.Id ?? 0, Name: store?.Name ?? '' }],
    level: { Id: 2, Name: '银卡会员' },
    ...entered,
  }
  await addDiscountRule(recharge.recordOf(form, 0))
  // Sent with id 0 and read back under the id that the test back end assigns, so 13 depends on the
  // rules it starts with.
  const stored = (await getDiscountRuleDetail({ Id: 13 }))?.Data
  if (!stored) throw new Error('Nothing was stored')
  expect(recharge.formOf(stored)).toEqual(form)
  expect(recharge.titleOf(stored)).toBe(title)
  expect(recharge.factsOf(stored).生效日期).toBe(period)
})

// Points

const pointsForm = (): points.PointsForm => ({
  ...points.newPoints(),
  level: { Id: 1, Name: '普通会员' },
  Consume: 10,
  Score: 1,
})

const drinks = { Id: 2, Name: '饮料', Consume: 5, Score: 2 }

// Days are sent as a sum of powers of two: 2 and 6 give 4 + 64 = 68. The third column names just
// the fields of interest, while the form read back must match in full.
test.each<[Edition, Partial<points.PointsForm>, sent: object]>([
  ['varsen', { days: [2, 6], TimesEveryweek: 2 }, { DaysOfWeek: 68, IsAddScoreEveryweek: 'Y' }],
  ['rt', { WhichDayOfWeek: 5, TimesEveryweek: 2 }, { WhichDayOfWeek: 5 }],
  ['quaden', { ScoreWay: 3, parts: [drinks] }, { ScoreWayDetails: [{ CategoryId: 2 }] }],
  [
    'dalvo',
    { IsPaidByScore: 'Y', ExchangeScoreForPaying: '100', ExchangeScoreWorthAmount: 1.5 },
    { MaximumUsageRatio: 0 },
  ],
])('on %s a points rule with %j comes back as it was', async (edition, entered, sent) => {
  await loggedInBackend(edition)
  const form = { ...pointsForm(), ...entered }
  // A form that fails its own checks would make the round trip meaningless.
  expect(points.checksOf(form).start()).toBeUndefined()
  const record = points.recordOf(form, 0)
  expect(record).toMatchObject(sent)
  await addPointsRule(record)
  const stored = (await getPointsRuleDetail({ Id: 3 }))?.Data
  expect(stored && points.formOf(stored)).toEqual(form)
})

// The first row has two faults, and the level is told because it is checked first. Way 2 needs
// neither amount nor score, whereas way 4 needs at least one part.
test.each<[Partial<points.PointsForm>, fault: string | undefined]>([
  [{ level: { Id: 0, Name: '' }, Consume: '' }, '请选择会员类别'],
  [{ Consume: '0' }, '请正确输入消费金额'],
  [{ ScoreWay: 2, Consume: '', Score: '' }, undefined],
  [{ ScoreWay: 4 }, '请选择至少一个品牌'],
  [{ ScoreWay: 3, parts: [{ ...drinks, Consume: '' }] }, '类别/品牌列表中的金额必须大于0'],
  [{ TimesOnBirthday: '1.5' }, '会员生日当天倍数只能为大于0的整数'],
  [{ TimesEveryweek: '2' }, '每周至少选择一天'],
  [{ IsPaidByScore: 'Y' }, '积分付款中的积分只能为大于0的整数'],
  [
    {
      IsPaidByScore: 'Y',
      ExchangeScoreForPaying: 1,
      ExchangeScoreWorthAmount: 1,
      MaximumUsageRatio: 101,
    },
    '积分付款设置中的最大使用比例必须为0-100的整数!',
  ],
])('a points rule with %j: %s', async (entered, fault) => {
  await loggedInBackend()
  expect(points.checksOf({ ...pointsForm(), ...entered }).start()?.errMsg).toBe(fault)
})

test.each([
  ['MemberTopUpGift/create', () => addDiscountRule(recharge.recordOf(rule, 0))],
  ['ScoreSetting/create', () => addPointsRule(points.recordOf(pointsForm(), 0))],
  [
    'AddMemberMaintenanceRecords',
    () => addMemberMaintenanceRecords({ MemberId: 1, Content: '周末来取' }),
  ],
])('what may be there already goes to %s again only after a question', async (path, add) => {
  await loggedInBackend()
  relaunch('pages/home/home')
  // One answer is lost, so the first attempt fails although the record may have been stored. The
  // second gets its answer, but not before the operator is asked.
  loseAnswers(path, 1)
  await add().catch(toNothing)
  await add()
  expect(told().at(-1)).toContain('再次提交可能会重复')
})

test('the comma of a Chinese keyboard parts the days of the month, too', async () => {
  await loggedInBackend()
  // The days are typed with a full-width comma, which has to become a plain one in the record.
  const record = points.recordOf({ ...pointsForm(), WhichDayOfMonth: '1，10' }, 0)
  expect(record.WhichDayOfMonth).toBe('1,10')
})

test('what a way or a switch rules out is emptied and locked', async () => {
  await loggedInBackend()
  const full = { ...pointsForm(), parts: [drinks], TimesOnBirthday: 2, ChildScore: 5 }
  // Collects the fields of locked rows; an unlocked row yields an empty list, which flatMap drops.
  const locked = (form: points.PointsForm) =>
    Object.values(points.pointsRows(form))
      .flat()
      .flatMap(({ field, isLocked }) => (isLocked ? field : []))

  const receipt = points.changed(full, { ScoreWay: 5 })
  expect(receipt).toMatchObject({ parts: [], Consume: '', TimesOnBirthday: '', ChildScore: 5 })
  expect(receipt).toMatchObject({ ChangePriceOneAddScore: 'N', NoScorePaidByScore: 'N' })
  const { times, laterTimes } = points.pointsRows(receipt)
  // Every row of both groups of times is locked, and eight rows besides. A row added to the form
  // elsewhere may change that eight.
  expect(locked(receipt)).toHaveLength(times.length + laterTimes.length + 8)

  // This way fixes Consume at 1 rather than emptying it, and locks it at that value.
  const purchases = points.changed(full, { ScoreWay: 1 })
  expect(purchases).toMatchObject({ Consume: 1, ChangePriceOneAddScore: 'Y' })
  expect(locked(purchases)).toContain('Consume')

  const byPayment = points.changed(full, { IsAddScoreByPayment: 'Y' })
  expect(byPayment.NoScorePaidByScore).toBe('N')
  expect(locked(byPayment)).toContain('NoScorePaidByScore')
  // Also what a colleague has turned on meanwhile.
  const theirs = { ...full, NoStoredValuePaymentScore: 'Y' as const }
  // The arguments are the rule as it is now, the form here and the form as it was. A plain merge
  // would keep the colleague's Y, since that field was on N before, so the exclusion has to be
  // applied again after merging.
  expect(points.pointsOnto(theirs, byPayment, full).NoStoredValuePaymentScore).toBe('N')
})

// The message depends on which end was changed. Equal times pass when the end is moved to 09:00,
// and a window over midnight, 22:00 to 02:00, survives a change that touches neither time.
test.each<[window: string[], change: Partial<points.PointsForm>, clash: string | undefined]>([
  [['00:00', '00:00'], { BeginTime: '09:00' }, '开始时间不能大于结束时间'],
  [['09:00', '11:00'], { EndTime: '08:59' }, '结束时间不能小于开始时间'],
  [['09:00', '11:00'], { EndTime: '09:00' }, undefined],
  [['22:00', '02:00'], { Score: 2 }, undefined],
])('between %j, %j clashes: %s', ([BeginTime = '', EndTime = ''], change, clash) => {
  expect(points.clashOf({ ...pointsForm(), BeginTime, EndTime }, change)).toBe(clash)
})

// Pickers

test('branches of others stay with a rule, unless it is to hold everywhere', async () => {
  await loggedInBackend()
  await refreshBranches()
  const [everywhere, own, store, foreign] = session.controlReportBranchs
  if (!everywhere || !own || !store || !foreign) throw new Error('Too few branches')
  // Leaves the fourth branch out of what this operator may choose, while a rule can still hold it.
  session.controlReportBranchs = [everywhere, own, store]
  const choose = async (current: { Id: number; Name: string }[], ...taps: string[]) => {
    const answer = pick('ruleBranches', { current })
    await vi.waitUntil(() => textsOf('.list button').length > 0)
    for (const text of [...taps, '确定']) await tap(text)
    // Dismissing the picker or confirming nothing may give no answer, hence the optional chaining.
    return (await answer)?.map(({ Name }) => Name)
  }
  // The foreign branch is not on offer, yet it must survive, or saving would silently take the
  // rule away from it.
  expect(await choose([foreign, own], store.Name)).toEqual([foreign.Name, own.Name, store.Name])
  expect(await choose([foreign, own], '[role=checkbox]')).toEqual(['所有门店'])
  // Choosing a single branch replaces the entry for everywhere instead of joining it.
  expect(await choose([{ Id: 0, Name: '所有门店' }], own.Name)).toEqual([own.Name])
})

test('a level is chosen by the operator alone', async () => {
  await loggedInBackend()
  const answer = pick('ruleLevel', { current: { Id: 0, Name: '' }, IsCountScore: 'Y' })
  await vi.waitUntil(() => textsOf('.list button').length > 0)
  expect(textsOf('.list button')).toEqual(['普通会员', '银卡会员'])
  // Id 0 matches no level, so none may be ticked beforehand; confirming then answers undefined
  // rather than the first level.
  expect(textsOf('[aria-checked=true]')).toEqual([])
  await tap('确定')
  expect(await answer).toBeUndefined()
})
