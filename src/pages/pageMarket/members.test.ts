/*
 * Runs the member screens against a test back end and checks what the operator sees and which
 * requests arrive. The screen tests log in, open a screen with show, then tap and type as an
 * operator would. Failures are staged through backend.trouble and loseAnswers, and sentTo reads
 * back the requests. Replies come asynchronously, so the steps wait for a text, a screen or a
 * message before they go on. The tests of conditions mostly call plain functions and need no
 * screen.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { memberById } from '../../../backend/members'
import { loggedInBackend, loseAnswers, type tenants } from '../../../backend/testing'
import { eventEmit } from '@/common/broadcast'
import { session } from '@/common/session'
import { back, open, pause, platform, topScreen, type Options } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { enter, field, isOn, runScreens, sentTo } from '@/kit/testing'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import { dialogState } from '@/platform/browser/dialogs'
import { operatorBack } from '@/platform/screens/stack'
import { getMemberTimesCards, getMGiftVoucher } from '@/services/member'
import { getDate } from '@/utils/date'
import Addtag from './addtag/addtag.vue'
import Check from './check/check.vue'
import Checkadd from './checkadd/checkadd.vue'
import Checkdtl from './checkdtl/checkdtl.vue'
import Coupons from './coupons/coupons.vue'
import Couponsdtl from './couponsdtl/couponsdtl.vue'
import Editmember from './editmember/editmember.vue'
import Marketing from './marketing/marketing.vue'
import Marketmember from './marketmember/marketmember.vue'
import Marketpush from './marketpush/marketpush.vue'
import Memberinfo from './memberinfo/memberinfo.vue'
import { faultIn, filtersOf, noEntries, type Entry } from './multicondition/conditions'
import Multicondition from './multicondition/multicondition.vue'

/**
 * Folder and file share a name: check becomes pages/pageMarket/check/check.
 */
const route = (screen: string) => `pages/pageMarket/${screen}/${screen}`

const { modal, told } = runScreens({
  [route('addtag')]: Addtag,
  [route('check')]: Check,
  [route('checkadd')]: Checkadd,
  [route('checkdtl')]: Checkdtl,
  [route('coupons')]: Coupons,
  [route('couponsdtl')]: Couponsdtl,
  [route('editmember')]: Editmember,
  [route('marketing')]: Marketing,
  [route('marketmember')]: Marketmember,
  [route('marketpush')]: Marketpush,
  [route('memberinfo')]: Memberinfo,
  [route('multicondition')]: Multicondition,
})

// Nothing is to fly into the cart.
beforeAll(() => void vi.stubGlobal('matchMedia', () => ({ matches: true })))

async function logIn(edition?: keyof typeof tenants, operator?: string) {
  const backend = await loggedInBackend(edition, operator)
  // Has to follow the login, because the grant belongs to the operator who is logged in.
  session.operatorGrant = (await getOperatorGrant()) ?? null
  // Empties the record in place, so that the counts in a test leave out the requests of the login.
  backend.received.length = 0
  return backend
}

/**
 * Covered screens stay in the document, and the last one is on top.
 */
const topOne = () => [...document.querySelectorAll('.screen')].at(-1)
/**
 * Looks at the top screen only, so a text on a covered screen doesn't end the wait.
 */
const seen = (text: string) => vi.waitUntil(() => topOne()?.textContent.includes(text))

/**
 * Waits for the route first and then for the text, which should be one that appears only when the
 * screen is ready for the test.
 */
async function show(screen: string, options: Options, text: string) {
  open(route(screen), options)
  await isOn(route(screen))
  await seen(text)
}

test('chosen members stay over reloads, and go with another group', async () => {
  const backend = await logIn()
  await show('marketing', { Type: 2 }, '李**')
  const boxes = document.querySelectorAll<HTMLElement>('.row .van-checkbox')
  // Picks the first and third rows, and the fourth twice, which takes it back. Two members remain.
  for (const place of [0, 2, 3, 3]) boxes[place]?.click()
  eventEmit('updateMemberList')
  // The first request came with the screen, the second from the event.
  await vi.waitUntil(() => sentTo(backend, 'MarketingGetMemberList').length === 2)
  await seen('已选择2个会员')
  const [tenant] = backend.world.tenants
  // The phone number changes after the member was chosen. The push below must carry the new one,
  // which shows that members are read again before they are handed over.
  Object.assign((tenant && memberById(tenant, 1)) ?? {}, { Phone: '13900139000' })
  await tap('推送')
  await isOn(route('marketpush'))
  expect(topScreen()?.options.memberlist).toEqual([
    { MemberId: 1, MemberName: '王小明', Phone: '13900139000' },
    { MemberId: 3, MemberName: '张建国', Phone: '0571-88001234' },
  ])
  back()
  await isOn(route('marketing'))
  // The box in the foot bar chooses everybody who matches, not just the rows loaded so far.
  await tap('.foot-bar .van-checkbox')
  await seen('已选择64个会员')
  await tap('老顾客')
  await seen('已选择0个会员')
})

test('a salesman finds the own members', async () => {
  await logIn('varsen', '1006')
  await show('marketing', {}, '共21个会员')
  expect(textsOf('.member-item').every((text) => text.includes('马超'))).toBe(true)
})

/**
 * In the order of the buttons, since the table below cuts it with slice: the first three are all
 * but 购买记录.
 */
const everything = ['优惠券', '寄存', '服务项目', '购买记录']

// Each row has an edition, the buttons expected there and how many push buttons the member's
// screen shows.
test.each<[keyof typeof tenants, ways: string[], pushes: number]>([
  ['varsen', everything, 1],
  ['dalvo', everything.slice(0, 3), 1],
  ['morvel', ['优惠券'], 1],
  ['quaden', ['优惠券'], 1],
  ['rt', everything.slice(0, 3), 0],
])('on %s a member has %j and %i pushes', async (edition, ways, pushes) => {
  await logIn(edition)
  await show('memberinfo', { memberid: 1 }, 'VIP000001')
  expect(textsOf('.ways button')).toEqual(ways)
  expect(textsOf('.memberinfo .qv-button')).toHaveLength(pushes)
})

test('a call is noted as a visit, unless the back end refuses', async () => {
  const backend = await logIn()
  // Keeps the test from really opening the phone link, and records the address for the last check.
  const call = vi.spyOn(platform.system, 'openUrl').mockImplementation(() => undefined)
  await show('memberinfo', { memberid: 2 }, '无回访记录')
  // The first call can't be noted, so a message comes and the screen still shows no visit. After
  // the trouble is cleared, the same button notes it.
  backend.trouble = { path: 'MemberVisitedTimeUpdate', status: 404 }
  await tap('.call-head button')
  await vi.waitUntil(() => told().length === 1)
  await seen('无回访记录')
  backend.trouble = {}
  await tap('.call-head button')
  await seen(`上次回访：${getDate()}`)
  expect(call).toHaveBeenCalledWith('tel:13800138037')
})

// Member 3 has a landline number. Changing only the name must pass with it, while a landline that
// is too short is refused.
test.each([
  [{ 姓名: ' ' }, '请输入姓名'],
  [{ 电话: '' }, '请输入电话'],
  [{ 电话: '0571-880012' }, '请输入正确的手机号'],
  [{ 姓名: '张大国' }, undefined],
])('a member with a landline and %j: %s', async (entries, fault) => {
  const backend = await logIn()
  await show('editmember', { memberid: 3 }, '性别')
  for (const [label, text] of Object.entries(entries)) await enter(label, text)
  await tap('保存')
  // Either way there is something to wait for, so the counts below are not read too early.
  if (fault) await vi.waitUntil(() => told().length === 1)
  else await vi.waitUntil(() => sentTo(backend, 'MemberUpdate').length === 1)
  // Without a fault no dialog was opened, and the optional chain gives the undefined that the
  // table expects.
  expect(modal.mock.calls[0]?.[0].content).toBe(fault)
  expect(sentTo(backend, 'MemberUpdate')).toHaveLength(fault ? 0 : 1)
})

test('a member that has not loaded can not be replaced', async () => {
  const backend = await logIn()
  // The details fail to load, so the form has nothing of the member to show. Saving from it could
  // overwrite the member with blanks, hence no save button.
  backend.trouble = { path: 'GetMemberDetail', status: 404 }
  open(route('editmember'), { memberid: 3 })
  await seen('重新加载')
  expect(topOne()?.textContent).not.toContain('保存')
})

test('a new label needs a name, and can be attached once', async () => {
  const backend = await logIn()
  await show('addtag', { MemberId: 2 }, '常用标签')
  await tap('[aria-label=新增标签]')
  await enter('input[aria-label=标签名称]', '早市常客')
  await tap('确定')
  await seen('早市常客')
  await vi.waitUntil(() => told().includes('保存成功'))
  // The first tap attaches the label. The second, once it is attached, must send nothing, so one
  // update remains.
  await tap('早市常客')
  await vi.waitUntil(() => textsOf('.attached').length === 1)
  await tap('早市常客')
  expect(sentTo(backend, 'MemberLabelUpdate')).toHaveLength(1)
  await tap('[aria-label=新增标签]')
  // Two spaces count as no name.
  await enter('input[aria-label=标签名称]', '  ')
  await tap('确定')
  await vi.waitUntil(() => told().includes('友情提示：请输入标签名'))
})

test('after a write-off without an answer, the used coupons tell', async () => {
  await logIn()
  await show('coupons', { memberid: 1 }, '全场八五折')
  await tap('.coupon')
  await seen('直接核销')
  // Read while the coupon's screen is still on top, as the write-off leaves it.
  const code = String(topScreen()?.options.CodeNo)
  // The write-off reaches the back end and only its answer is lost, so the coupon is found among
  // the used ones below.
  loseAnswers('CancelGiftVoucher', 1)
  await tap('直接核销')
  await isOn(route('coupons'))
  // The screen opens on the used coupons, where the operator can see whether it worked.
  expect(topScreen()?.options.Status).toBe(1)
  const used = await getMGiftVoucher({ PageIndex: 0, MemberId: 1, Status: 1 })
  expect(used?.rows.map(({ CodeNo }) => CodeNo)).toContain(code)
})

test('a push reaches everybody once, and the coupons of the first member tell after a lost answer', async () => {
  const backend = await logIn()
  // Only the ids matter to these pushes, so names and phones stay blank.
  const member = (MemberId: number) => ({ MemberId, MemberName: '', Phone: '' })
  await show('marketpush', {}, '鲜奶九折')
  // Opened without members, the screen refuses to push and asks for them first.
  await tap('推送')
  await vi.waitUntil(() => told().includes('请先选择会员'))
  back()
  await isOn('pages/home/home')
  await show('marketpush', { memberlist: [member(12), member(24)] }, '鲜奶九折')
  loseAnswers('GiftVoucherPush', 1)
  const [other, button] = document.querySelectorAll<HTMLElement>('.marketpush article button')
  // Two clicks in a row stand for an impatient operator. Only one request may go out.
  button?.click()
  button?.click()
  await isOn(route('coupons'))
  // Of members 12 and 24 the first is taken to look up whether the coupon arrived.
  expect(topScreen()?.options.memberid).toBe(12)
  await seen('鲜奶九折')
  // The match also compares the length of the array, so a second push would fail here.
  expect(sentTo(backend, 'CouponPutInGiftVoucherPush')).toMatchObject([
    { PushType: 0, TenantCode: '80001', MemberList: [{ MemberId: 12 }, { MemberId: 24 }] },
  ])

  // Another coupon goes out unasked.
  back()
  await isOn(route('marketpush'))
  other?.click()
  // Two messages came before this one, so the answer to the second push is the third.
  await vi.waitUntil(() => told().length === 3)
  expect(told()[2]).toContain('推送成功')
})

test('nobody gets a blank text', async () => {
  const backend = await logIn()
  await show('marketpush', { memberlist: [{ MemberId: 1, MemberName: '', Phone: '' }] }, '短信')
  await tap('短信')
  // A space and a line break are not empty as a string, but hold nothing to read.
  await enter('[aria-label=短信内容]', ' \n')
  await tap('推送')
  await vi.waitUntil(() => told().length === 1)
  expect(sentTo(backend, 'CouponPutInGiftVoucherPush')).toEqual([])
})

// This operator can open the screen and pick a member; the refusal comes only with the push
// itself.
test('a clerk may choose whom to push to, and is refused', async () => {
  await logIn('varsen', '1003')
  await show('marketpush', { memberlist: [{ MemberId: 1, MemberName: '', Phone: '' }] }, '饮料八折')
  await tap('.marketpush article button')
  await vi.waitUntil(() => told().length === 1)
  expect(told()).toEqual(['您没有该功能的权限'])
})

test('goods are booked in without a dialog, and taken out as far as there are any', async () => {
  const backend = await logIn()
  await show('check', { memberid: 2 }, '暂无寄存')
  await tap('新增寄存')
  await seen('开始添加商品吧')
  await enter('.search-cart [type=search]', '山野茶饮料绿茶500ml')
  await tap('搜索')
  // The only one that was found is in the cart at once.
  await seen('共1件商品')
  expect(sentTo(backend, 'GetProductSelectItem')).toMatchObject([{ TransNo: 'MS' }])
  // The article entered the cart with one piece, and this makes it the two that are left below.
  await tap('[aria-label=增加]')
  await tap('保存')
  await isOn(route('check'))
  await seen('剩余：2瓶')
  await tap('.line')
  await seen('领取数量')
  // More than the two that are there: the entry is cleared and nothing is taken out.
  await enter('领取数量', '2.5')
  await tap('确定')
  expect(field('领取数量').value).toBe('')
  await pause(500)
  await enter('领取数量', '0.5')
  // Leaving with an amount still entered asks whether to save, and saving from that question takes
  // the goods out.
  operatorBack()
  await seen('是否保存')
  await tap('保存')
  await isOn(route('check'))
  await seen('领取：0.5瓶')
  await tap('存取记录')
  // The history has the newest entry first, so the take-out stands before the deposit.
  await vi.waitUntil(() => textsOf('.line em').join('') === '取存')
})

test('after a deposit or a take-out without an answer, the history tells, and what is left', async () => {
  await logIn()
  // Serves both screens: the deposit and, with the id added, the take-out.
  const options = { memberId: 2, itemid: 7, remainnum: 2, itemcode: '6901000007003' }
  await show('checkadd', options, '开始添加商品吧')
  await enter('.search-cart [type=search]', '山野茶饮料绿茶500ml')
  await tap('搜索')
  await seen('共1件商品')
  await tap('[aria-label=增加]')
  loseAnswers('StorageSave', 1)
  await tap('保存')
  await isOn(route('check'))
  await seen('存2瓶')
  // The id exists only once the deposit is stored, so it is read from the back end before the
  // take-out can be opened.
  const [line] = (await getMemberTimesCards({ MemberId: 2, PageIndex: 0 }))?.rows ?? []
  await show('checkdtl', { ...options, checkid: line?.timesCardsid }, '剩余 2')
  await enter('领取数量', '1')
  loseAnswers('TakeOut', 1)
  await tap('确定')
  await isOn(route('check'))
  await seen('取1瓶')
  back()
  // Back on the screen below, the rest is 2 less the 1 taken, although that answer was lost too.
  await seen('剩余 1')
})

/**
 * The usual entry for a condition, already ticked. The cast is needed because a lookup by code may
 * find nothing.
 */
const both = (Code: string) => ({ ...noEntries()[Code], isTicked: true }) as Entry

test('conditions are sent as they were entered, by their kinds', () => {
  // Period 3 in the second list is 上月 and goes out as Type 4 with Range 1. The text 100 becomes a
  // number, and the empty upper bound becomes the usual 9999.
  const filters = filtersOf({
    ...noEntries(),
    MemberCreateDate: { ...both('MemberCreateDate'), period: 3 },
    CumulativeSaleAmount: { ...both('CumulativeSaleAmount'), period: 1, least: '100', most: '' },
  })
  expect(faultIn(filters)).toBeUndefined()
  // The groups keep their own order, so BySale comes first although its condition was entered
  // last.
  expect(filters).toMatchObject([
    {
      Code: 'BySale',
      Items: [
        {
          RangeText: { BeginValue: 100, EndValue: 9999, ValueUnit: '元' },
          Date: { Type: 2, Range: 0 },
        },
      ],
    },
    { Code: 'ByMember', Items: [{ Date: { Type: 4, Range: 1 } }] },
  ])
})

test.each<[entered: Record<string, Partial<Entry>>, fault: string]>([
  [{}, '请选择条件'],
  [{ MemberCategory: {}, MemberScore: {} }, '请添加会员类别'],
  [{ Saleman: {} }, '请添加营业员'],
  [{ MemberScore: { least: 500, most: 100 } }, '会员积分最小值不能大于会员积分最大值'],
])('members with %j are not looked for: %s', (entered, fault) => {
  // Every code listed is ticked with its usual entry, and the table overrides single fields. An
  // empty object therefore means ticked but not filled in.
  const entries = Object.entries(entered).map(([code, own]) => [code, { ...both(code), ...own }])
  expect(faultIn(filtersOf({ ...noEntries(), ...Object.fromEntries(entries) }))).toBe(fault)
})

test('nobody is looked for while a condition on another tab is refused', async () => {
  await logIn()
  await show('multicondition', {}, '累计消费金额')
  await tap('累计消费金额')
  // The space inside makes it no number. Changing the tab afterwards hides the field, and the
  // fault must still stop the search.
  await enter('[aria-label=累计消费金额最小值]', '5 0')
  await tap('按账户')
  await tap('确定')
  await vi.waitUntil(() => dialogState.toast === '累计消费金额最小值只能输入数字')
})

test('a group gets everybody who was found, not only the first page', async () => {
  const backend = await logIn()
  // The usual upper bound of 999 is raised, so that members with higher scores are found as well.
  const score = { ...both('MemberScore'), most: '9999' }
  const post_data = filtersOf({ ...noEntries(), MemberScore: score })
  await show('marketmember', { post_data }, '已筛选64个会员')
  await tap('创建分组')
  await enter('input[aria-label=分组名称]', '全员')
  await tap('确定')
  await vi.waitUntil(() => sentTo(backend, 'MemberGroupCreate').length === 1)
  const [group] = sentTo(backend, 'MemberGroupCreate')
  // Counted as a set, so that an id sent twice can't make up for one left out.
  expect(new Set(group?.MemberIdList as number[]).size).toBe(64)
})
