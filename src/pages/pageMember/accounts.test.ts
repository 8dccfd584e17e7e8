/*
 * Drives the member screens as an operator would: it types, taps, scans and leaves, against a
 * backend that records what it receives. Most tests log in first, since the screens ask that
 * backend for their data, then open a screen with show and wait for a text before they act.
 * Results are checked from three sides: what the screen shows, which messages were told, and what
 * was sent or is stored afterwards. Trouble, delays and lost answers are set only after the login,
 * on the backend that it returned or through loseAnswers.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend, loseAnswers, type tenants } from '../../../backend/testing'
import { bindSalesman } from '@/bll/boundSalesman'
import { open, pause, platform, relaunch, type Options } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import {
  connectScanner,
  enter,
  field,
  isOn,
  runScreens,
  sentTo,
  shown,
  tapAgain,
} from '@/kit/testing'
import { operatorBack } from '@/platform/screens/stack'
import {
  getMemberList,
  getMemberSet,
  marketingGetMemberList,
  saveMemberSet,
  updateScore,
  type MemberSetting,
} from '@/services/member'
import { lineOf, withPieces } from './gift'
import MemberCard from './memberCard/memberCard.vue'
import MemberSet from './memberSet/memberSet.vue'
import PointsChange from './pointsChange/pointsChange.vue'
import PointsExchange from './pointsExchange/pointsExchange.vue'
import VerificationDetail from './verificationDetail/verificationDetail.vue'
import VerificationList from './verificationList/verificationList.vue'

/**
 * Has to give the same path for registering a screen, opening it and waiting for it, so the three
 * uses share this one helper.
 */
const route = (screen: string) => `pages/pageMember/${screen}/${screen}`

/**
 * Both are shared by the tests: modal is the mock that answers the dialogs a screen asks, told
 * gives the list of messages so far.
 */
const { modal, told } = runScreens({
  [route('memberCard')]: MemberCard,
  [route('memberSet')]: MemberSet,
  [route('pointsChange')]: PointsChange,
  [route('pointsExchange')]: PointsExchange,
  [route('verificationDetail')]: VerificationDetail,
  [route('verificationList')]: VerificationList,
})
const scan = connectScanner()

/**
 * Waits for the route first and for the text second, so that a text still standing on the previous
 * screen can't let a test go on too early.
 */
async function show(screen: string, options: Options, text: string) {
  open(route(screen), options)
  await isOn(route(screen))
  await shown(text)
}

/**
 * The messages are a list, so this matches a whole message; for a part of one, use some with
 * includes, as the test of lost answers does.
 */
const said = (text: string) => vi.waitUntil(() => told().includes(text))
/**
 * Asks the service directly and not the screen, so pointsOf tells what is really booked even if
 * the display is behind.
 */
const find = async (MemberCode: string) => getMemberList({ MemberCode, isQueryGift: true })
const pointsOf = async (code: string) => (await find(code))?.RemainScore

/**
 * The text to wait for may also stand for a failed search, such as 未知 for a number that nobody
 * has.
 */
async function query(code: string, text: string) {
  await enter('.qv-member-card input', code)
  await tap('查询')
  await shown(text)
}

// Points

test('points are rounded and booked once, however often the operator taps', async () => {
  const backend = await loggedInBackend()
  await show('pointsChange', {}, '当前积分')
  await query('VIP000001', '王小明')
  await enter('输入冲减积分值：', '12.345')
  await tap('减')
  // Not awaited, so that the second tap comes while the first is still being handled.
  void tap('确认调整')
  await tap('确认调整')
  await said('【王小明】已减少 12.35积分')
  // An array in toMatchObject must also agree in length, so this proves a single request. The
  // typed 12.345 is rounded to 12.35, negative because of 减, and goes out with the balance it was
  // based on: 471 - 12.35 = 458.65.
  expect(sentTo(backend, 'MemberScoreUpdate')).toMatchObject([{ Score: -12.35, RemainScore: 471 }])
  expect(await pointsOf('VIP000001')).toBe(458.65)
  await shown('458.65')

  await enter('输入冲减积分值：', '8.65')
  // Leaving with an amount still entered asks whether to save it. Saving from that dialog books
  // 458.65 - 8.65 = 450 and only then leads home.
  operatorBack()
  await shown('是否保存')
  await tap('保存')
  await isOn('pages/home/home')
  expect(await pointsOf('VIP000001')).toBe(450)
})

test('points that others have changed since, and those that a clerk changes, are refused', async () => {
  await loggedInBackend()
  await show('pointsChange', {}, '当前积分')
  await query('VIP000001', '王小明')
  // Books 5 points past the open screen, which still holds the 471 it queried. Its own change is
  // then based on a balance that is out of date, and must be refused.
  await updateScore({ MemberId: 1, Score: 5, RemainScore: 471 })
  await enter('输入冲减积分值：', '1')
  await tap('确认调整')
  await said('会员积分已变动，请重新查询')
  // The refused entry stays in its field, so the operator needn't type it again after a new query.
  expect(field('输入冲减积分值：').value).toBe('1')

  await loggedInBackend('varsen', '1003')
  expect(await updateScore({ MemberId: 1, Score: 5, RemainScore: 471 })).toMatchObject({ Code: 1 })
})

test('a member goes as soon as the number is another one, and comes by a scan', async () => {
  const backend = await loggedInBackend()
  await show('pointsExchange', {}, '兑换商品')
  await query('VIP000001', '10积分')
  // Changing the number alone must remove the gifts of the member shown before, ahead of any new
  // query; otherwise they could be exchanged for the wrong person.
  await enter('.qv-member-card input', 'VIP9')
  await vi.waitUntil(() => !textsOf('article').length)
  await tap('查询')
  await said('会员不存在')
  expect(textsOf('dd').join('')).toBe('')

  // The answer for the first is overtaken.
  backend.trouble = { delay: 100, path: 'GetByMemberCode' }
  // This query is answered 100 ms late. Meanwhile the number is edited and another card scanned,
  // so the late answer for VIP000001 must not replace 李丽华.
  await enter('.qv-member-card input', 'VIP000001')
  await tap('查询')
  await enter('.qv-member-card input', 'VIP00000')
  scan('VIP000002')
  await shown('李丽华')
  expect(textsOf('dd')[1]).toBe('李丽华')
})

test('a number that nobody has is told as such, and gets nothing', async () => {
  await loggedInBackend()
  // A reply that succeeds by its Code but carries no member, unlike the 会员不存在 of the test before.
  const body = JSON.stringify({ Code: 0, MemberId: null, MemberGifts: null })
  // Takes the place of the transport itself, so whatever the screens ask from here on gets this
  // same body.
  vi.spyOn(platform.http, 'send').mockResolvedValue({ status: 200, body })
  await show('pointsExchange', {}, '兑换商品')
  await query('VIP9', '未知')
  await said('暂无商品可以兑换')

  relaunch('pages/home/home')
  await show('pointsChange', {}, '当前积分')
  await query('VIP9', '未知')
  // The unknown number left no member to book on, so confirming must ask for a query first.
  await tap('确认调整')
  await said('请先查询会员')
})

test.each([
  [3, 10],
  [4, 13.33],
  [1, 3.33],
  [2, 6.67],
])('%i pieces of what costs 10 for 3 cost %f', (pieces, cost) => {
  // One piece costs 10 / 3 = 3.3333, kept to four places. Four cost 13.3332, rounded to 13.33, and
  // two cost 6.6666, rounded to 6.67; three are the offer itself and cost exactly 10, not 9.9999.
  const line = lineOf({ Id: 1, ItemName: '', Qty: 3, Score: 10, LimiteQty: 6 })
  expect(withPieces(line, pieces).Points).toBe(cost)
})

test('gifts cost the member points, as far as there are any, and within their limit', async () => {
  const backend = await loggedInBackend()
  await show('pointsExchange', {}, '兑换商品')
  await query('VIP000001', '10积分')
  // The same buttons stand in each gift, so they are looked up within the article at the given
  // index. 兑换 is found by its class, the others by their aria-label.
  const press = (name: string, line: number) =>
    [...document.querySelectorAll('article')][line]
      ?.querySelector<HTMLElement>(name === '兑换' ? '.qv-button' : `[aria-label=${name}]`)
      ?.click()
  press('兑换', 1)
  await said('积分不足，无法兑换！')
  press('增加', 2)
  await said('该商品最多允许兑换2个')
  // Raises the first gift from the 3 pieces offered to 4, which now cost 13.33 instead of 10.
  press('增加', 0)
  await shown('13.33积分')
  press('兑换', 0)
  await said('【王小明】已花费了13.33积分值兑换4个【清源天然矿泉水原味350ml】商品！')
  expect(sentTo(backend, 'MemberScoreExchange')).toMatchObject([
    { MemberId: 1, MemberGifts: [{ Id: 1, PerScore: 3.3333, Qty: 4, Score: 13.33 }] },
  ])
  // Only the last exchange was booked: 471 - 13.33 = 457.67. The two refused presses cost nothing.
  expect(await pointsOf('VIP000001')).toBe(457.67)
})

// Cards

test.each<[keyof typeof tenants, tabs: string[], asked: string | undefined]>([
  ['varsen', ['Ostrel', '手工开卡'], 'DownloadMiniProgramCode'],
  ['morvel', ['电子会员', '手工开卡'], 'KstMemberMiniProgram'],
  ['quaden', ['手工开卡'], undefined],
])('on %s cards are opened by %j', async (edition, tabs, asked) => {
  const backend = await loggedInBackend(edition)
  await show('memberCard', {}, '会员类型')
  expect(textsOf('[role=tab]')).toEqual(tabs)
  // Gathers the requests for either kind of code, so that a request for the wrong kind, or one
  // where no code belongs, fails the test too.
  const codes = backend.received.filter(({ path }) => /MiniProgram$|ProgramCode/.test(path))
  expect(codes.map(({ path }) => path.split('/').at(-1))).toEqual(asked ? [asked] : [])
})

test('the code of a former salesman goes with them, even if there is no other', async () => {
  const backend = await loggedInBackend()
  bindSalesman({ Id: 2, Name: '马超' })
  await show('memberCard', {}, '绑定营业员【马超】')
  await vi.waitUntil(() => document.querySelector('.code-picture'))
  expect(sentTo(backend, 'DownloadMiniProgramCode')).toMatchObject([{ SalemanId: 2 }])
  // Set only after the first picture has loaded, so it is the request that follows the unbinding
  // that fails. The old picture must go all the same, because it still carries the former
  // salesman's id.
  backend.trouble = { path: 'DownloadMiniProgramCode', status: 404 }
  await tap('解绑')
  await shown('未绑定营业员')
  expect(document.querySelector('.code-picture')).toBeNull()
  await shown('重新加载')
})

/**
 * Name and phone are fixed and only the card number varies: 13800138000 is taken in these tests,
 * 13900001111 is free.
 */
async function fillCard(Code: string) {
  const card = { 会员号: Code, 姓名: '周新', 手机号: '13900001111' }
  for (const [label, text] of Object.entries(card)) await enter(label, text)
}

test('a new card is in the archive, and a number that is taken leaves the form as it is', async () => {
  const backend = await loggedInBackend()
  bindSalesman({ Id: 2, Name: '马超' })
  await show('memberCard', {}, '会员类型')
  await fillCard('13800138000')
  // Blanks alone must count as no name, although the field isn't empty.
  await enter('姓名', '  ')
  await tap('保存')
  await said('姓名不能为空，请填写')
  // The button takes no second tap at once.
  await pause(500)
  await fillCard('13800138000')
  await tap('保存')
  await said('会员号已存在')
  expect(field('姓名').value).toBe('周新')
  await pause(500)
  await fillCard('13900001111')
  await enter('卡号', 'K7')
  await enter('地址', '文三路8号')
  await tap('保存')
  await said('【周新】开卡成功！')
  // A stored card empties the form, whereas the refused one above left the name in place.
  await vi.waitUntil(() => field('姓名').value === '')
  // Looks the new member up by name through the service, to prove that the card was stored and not
  // merely announced.
  const ask = { MemberCondition: '周新', GroupId: 0, isAll: 0, PageIndex: 0 } as const
  expect((await marketingGetMemberList(ask))?.rows).toMatchObject([
    { MemberCategoryName: '普通会员' },
  ])
  // Takes the latest request, whatever the earlier attempts have sent. The salesman's id comes
  // from the binding at the start, not from a field of the form.
  expect(sentTo(backend, 'OpenCrad').at(-1)).toMatchObject({
    Code: '13900001111',
    Name: '周新',
    Phone: '13900001111',
    CardNo: 'K7',
    Address: '文三路8号',
    SalemanId: 2,
  })
})

test('whoever saves a card on leaving has left once it is stored', async () => {
  await loggedInBackend()
  await show('memberCard', {}, '会员类型')
  await fillCard('13800138000')
  operatorBack()
  // Gives the dialog a turn to appear before its button is looked for.
  await pause(0)
  // Addresses the button by its place in the dialog, since the form below has a 保存 of its own.
  await tap('[role=dialog] footer button:last-child')
  await said('会员号已存在')
  // A save that was refused on leaving keeps the operator on the screen with the entries intact.
  expect(field('姓名').value).toBe('周新')
  await pause(500)
  await fillCard('13900001111')
  operatorBack()
  await pause(0)
  await tap('[role=dialog] footer button:last-child')
  await isOn('pages/home/home')
  expect(told()).toContain('【周新】开卡成功！')
})

test('levels that can not be had give way to the usual two', async () => {
  const backend = await loggedInBackend('quaden')
  // The levels can't be loaded, yet the form must still offer one to choose.
  backend.trouble = { path: 'QuryMemberCategorys', status: 404 }
  await show('memberCard', {}, '会员类型')
  await shown('普通')
})

// Recharges that went wrong

test('a recharge is credited once, and then gone from the list', async () => {
  const backend = await loggedInBackend()
  // Reads the stored value from the archive and not from a screen, so that it can be compared
  // before and after the recharge.
  const balance = async () => {
    const reply = await marketingGetMemberList({
      MemberCondition: 'VIP000001',
      GroupId: 0,
      isAll: 0,
      PageIndex: 0,
    })
    return (reply?.rows[0] as { SavingRemainAmt?: number } | undefined)?.SavingRemainAmt
  }
  const before = (await balance()) ?? 0
  await show('verificationList', {}, '礼品卡充值')
  await tap('会员：（13800138000）VIP000001')
  await isOn(route('verificationDetail'))
  await shown('异常单号')
  // Crediting and voiding are tapped without waiting in between. The second must do nothing while
  // the first is on its way, and the later tap on 失效 nothing once it is done.
  void tap('生效')
  void tap('失效')
  await said('核销成功')
  await tap('失效')
  expect(sentTo(backend, 'writeoff/WriteOff')).toEqual([
    expect.objectContaining({ QueryWriteId: '700' }),
  ])
  // The recharge is for 100, and the balance rises by it once.
  expect(await balance()).toBe(before + 100)
  await tap('查询')
  await shown('储值充值')
  relaunch('pages/home/home')
  await show('verificationList', {}, '礼品卡充值')
  expect(textsOf('.record-row')).toHaveLength(4)
})

test('a recharge that was credited without an answer is not credited or voided again', async () => {
  const backend = await loggedInBackend()
  // Declines whatever the screen asks from here on.
  modal.mockResolvedValue(false)
  await show('verificationDetail', { QueryWriteId: 700, TransType: 1 }, '异常单号')
  loseAnswers('writeoff/WriteOff')
  await tap('生效')
  // After the lost answer the screen asks for the state of the recharge. Waiting for that request,
  // and a little longer for its reply, makes sure the next tap meets the settled screen.
  await vi.waitUntil(() => sentTo(backend, 'QueryWriteOff').length > 0)
  await pause(100)
  await tap('失效')
  expect(sentTo(backend, 'CancelWriteOff')).toEqual([])
})

test.each([
  [701, 1, '用户支付成功，余额充值失败'],
  [703, 3, '用户支付失败或取消了支付'],
])('recharge %i of type %i can not be credited: %s', async (QueryWriteId, TransType, reason) => {
  await loggedInBackend('rt')
  await show('verificationDetail', { QueryWriteId, TransType }, '异常单号')
  await tap('生效')
  // The operator reads the wording of reasonOf, which differs for type 3, and not the message of
  // the backend.
  await said(reason)
  // A recharge that can't be credited must still be open to voiding.
  await tap('失效')
  await said('作废成功')
})

// Settings

const stored = async () => (await getMemberSet())?.Data
/**
 * Finds the row by part of its text and clicks its switch. A row that isn't there is passed over
 * silently, so each test has to check an effect afterwards.
 */
const turn = (label: string) =>
  [...document.querySelectorAll('.qv-form-row')]
    .find((row) => row.textContent.includes(label))
    ?.querySelector<HTMLElement>('[role=switch]')
    ?.click()

test('names are hidden with numbers, and what the app does not know stays', async () => {
  await loggedInBackend()
  const before = await stored()
  await show('memberSet', {}, '前台会员号')
  turn('前台会员号*号隐私显示')
  await shown('前台会员名称*号隐私显示')
  await vi.waitUntil(async () => (await stored())?.HideMemberNo === 'Y')
  // Comparing with the whole former record proves that fields without a row on the screen are sent
  // back unchanged.
  expect(await stored()).toEqual({ ...before, HideMemberNo: 'Y', HideMemberName: 'Y' })
})

test.each([
  ['10.5', '9.5'],
  ['0', '0'],
  ['', '10'],
])('a discount of %j becomes %j', async (typed, kept) => {
  await loggedInBackend()
  await show('memberSet', {}, '前台会员号')
  await enter('前台会员日享受零售价优惠', typed)
  await vi.waitUntil(() => field('前台会员日享受零售价优惠').value === kept)
  // The stored discount may be a number, while the field holds text, so both are compared as text.
  await vi.waitUntil(async () => String((await stored())?.Discount ?? '') === kept)
  // Only 10.5 lies outside the limits and is asked about; 0 is a valid discount, and an empty
  // field turns into 10 without a question.
  expect(modal).toHaveBeenCalledTimes(typed === '10.5' ? 1 : 0)
})

test('where no discount was ever set, members pay the full price', async () => {
  await loggedInBackend()
  // Removes the field altogether, as a record would look in which no discount was ever entered.
  const { Discount: _, ...settings } = (await stored()) as MemberSetting
  await saveMemberSet(settings as MemberSetting)
  await show('memberSet', {}, '前台会员号')
  expect(field('前台会员日享受零售价优惠').value).toBe('10')
  // Any change saves the whole record, so turning an unrelated switch also stores the full price
  // that was only shown until then.
  turn('前台会员号*号隐私显示')
  await vi.waitUntil(async () => (await stored())?.HideMemberNo === 'Y')
  expect((await stored())?.Discount).toBe(10)
})

test('stores only see what holds for all, and who may switch functions', async () => {
  const backend = await loggedInBackend('varsen', '1002')
  await show('memberSet', {}, '前台会员号')
  // This row is locked without a reason to tell, so the tap passes in silence; the function switch
  // below has a reason and tells it.
  turn('前台会员号*号隐私显示')
  expect(told()).toEqual([])
  turn('启用会员储值功能')
  await said('请联系1001管理员账号开启')
  expect(sentTo(backend, 'MemberSetting/save')).toEqual([])
})

test('settings that came without a record close their screen with a word', async () => {
  const backend = await loggedInBackend()
  backend.trouble = { path: 'MemberSetting', terse: true }
  // Opened without show, because the screen closes by itself and its usual text might not appear.
  open(route('memberSet'))
  await said('加载失败')
  await isOn('pages/home/home')
})

test.each([true, false])('a lost answer shows what was booked, looked for: %s', async (looks) => {
  await loggedInBackend()
  // The answer to the dialog after the lost reply: true looks up what was booked, false declines.
  modal.mockResolvedValue(looks)
  await show('pointsChange', {}, '当前积分')
  await query('VIP000001', '王小明')
  loseAnswers('MemberScoreUpdate')
  await enter('输入冲减积分值：', '9')
  await tap('确认调整')
  // Either way the new balance appears, 471 + 9 = 480, since the points were booked and only the
  // answer was lost.
  await shown('480')
  if (looks) return
  await tapAgain('确认调整')
  await vi.waitUntil(() => told().some((text) => text.includes('再次提交可能会重复')))
  // The repeated attempt met a warning, which the mock declines again, so the 9 points aren't
  // booked twice.
  expect(await pointsOf('VIP000001')).toBe(480)
})

test("a lost answer asks nothing of the next member's points", async () => {
  await loggedInBackend()
  await show('pointsChange', {}, '当前积分')
  await query('VIP000001', '王小明')
  // Loses one answer only, so that the booking for the next member gets through.
  loseAnswers('MemberScoreUpdate', 1)
  await enter('输入冲减积分值：', '9')
  await tap('确认调整')
  await shown('480')
  await query('VIP000002', '李丽华')
  await tapAgain('确认调整')
  await said('【李丽华】已增加 9积分')
  // One message for the lost answer and one for the success; a warning about repeating would make
  // a third.
  expect(told()).toHaveLength(2)
})
