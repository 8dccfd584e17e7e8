/*
 * Follows promotions from entry to storage and back. Some tests build them in code with `entered`,
 * send them through `planOf` and read them again with `loadPromotion`; others type them into the
 * mounted screens and look at what the back end received. A third group calls the checks and the
 * merging of edits directly. Where two people edit the same sheet, the other one is played by a
 * direct `editPmtSheet` between two steps on the screen. The edition matters throughout, since it
 * decides where excluded goods are kept.
 */
import { expect, test, vi } from 'vitest'
import { goodsOf } from '../../../backend/goods'
import { partnersOf } from '../../../backend/partners'
import type { Backend } from '../../../backend/server'
import { loggedInBackend } from '../../../backend/testing'
import { session } from '@/common/session'
import { useKnown } from '@/common/useKnown'
import { currentRoute, pause, relaunch } from '@/common/wxp'
import { pickDay, tap, textsOf } from '@/components2/shared/testing'
import { refreshBranches } from '@/kit/home/operatorData'
import {
  canApprove,
  element,
  enter,
  field,
  isOn,
  runScreens,
  shown,
  shows,
  tapAgain,
} from '@/kit/testing'
import { holdsUnsaved, operatorBack } from '@/platform/screens/stack'
import {
  commonCreatePromotionOrder,
  editPmtSheet,
  type PubPlanSheet,
  type RangeFlag,
} from '@/services/promotion'
import { getDate } from '@/utils/date'
import { loadPromotion, routes } from './family'
import { kindGroups, stepOf, termsOf } from './kinds'
import {
  asKnown,
  clashIn,
  excludesOnce,
  gapIn,
  planOf,
  promotionOnto,
  wholeDay,
  wholeShop,
  type Promotion,
  type PromotionPart,
} from './promotion'
import PromotionCenterSheetAdd from './promotionCenterSheetAdd/promotionCenterSheetAdd.vue'
import PromotionCenterSheetCommit from './promotionCenterSheetCommit/promotionCenterSheetCommit.vue'
import PromotionCenterSheetDetail from './promotionCenterSheetDetail/promotionCenterSheetDetail.vue'
import PromotionCenterSheetDiscount from './promotionCenterSheetDiscount/promotionCenterSheetDiscount.vue'
import PromotionCenterSheetSuccess from './promotionCenterSheetSuccess/promotionCenterSheetSuccess.vue'
import { terms as termRules, type Terms } from './terms'

/**
 * The list has a route here but no component, as no test below opens it.
 */
const { modal, told } = runScreens({
  [routes.list]: undefined,
  [routes.form]: PromotionCenterSheetAdd,
  [routes.goods]: PromotionCenterSheetCommit,
  [routes.part]: PromotionCenterSheetDiscount,
  [routes.detail]: PromotionCenterSheetDetail,
  [routes.success]: PromotionCenterSheetSuccess,
})

async function logIn(edition: 'quaden' | 'dalvo', operator?: string) {
  const backend = await loggedInBackend(edition, operator)
  await refreshBranches()
  return backend
}

/**
 * Flags that differ from their default are what shows a loss: `headerOf` sends '0' for a missing
 * one, so a forgotten MultipleFlag or OrgiCond would not come back as '1'. The week runs from
 * Monday, so '1111100' leaves out the weekend.
 */
const blank: Promotion = {
  Id: 0,
  ModifiedCount: 0,
  PlanNo: '',
  ApproveFlag: 0,
  RuleNo: 'DD',
  RangeFlag: 'A',
  PlanName: '新年特惠',
  PlanMemo: '元旦',
  BeginDate: '2099-01-01',
  EndDate: '2099-06-30',
  IsTime: '1',
  TimeBegin: '10:00:00',
  TimeEnd: '12:00:00',
  Week: '1111100',
  CardLimit: '0',
  VipList: [{ Id: 2, Code: '02', Name: '银卡会员' }],
  BranchList: [],
  MultipleFlag: '1',
  SectDis: '0',
  OverNodis: '0',
  OrgiCond: '1',
  OrgiCompute: '0',
  lines: [],
  parts: [],
  excluded: [],
}

/**
 * No two are alike, so a value that lands in the wrong field shows. The rates have three decimals,
 * which the rounding to four in `planOf` must leave as they are.
 */
const values: Required<Terms> = {
  SpecialPrice: 1.5,
  LimitQty: 3,
  Qty: 2,
  Discount: 0.855,
  NewJointRate: 0.125,
  Amount: 100,
  OtherAmount: 9.5,
}

/** Two of whatever the range names, with goods that alone take part, or don't. */
function entered(backend: Backend, RuleNo: string, RangeFlag: RangeFlag): Promotion {
  const tenant = backend.world.tenants.find(({ id }) => id === session.tenantId)
  if (!tenant) throw new Error('No tenant')
  const { categories, brands, goods } = goodsOf(tenant)
  const named = { C: categories, B: brands, S: partnersOf(tenant).suppliers, I: goods, A: [] }
  const BranchList = tenant.branches.slice(1, 3).map(({ Id, Name }) => ({ Id, Name }))
  const promotion = {
    ...blank,
    RuleNo,
    RangeFlag,
    BranchList,
    CardLimit: RuleNo === 'PS' ? '2' : '0',
  }
  // Undefined where a range may name the same thing just once. Otherwise it is the field in which
  // the two rows below must differ.
  const by = stepOf(promotion)
  const two = named[RangeFlag].slice(4, 6)
  if (RangeFlag === 'I') {
    // The same goods in two steps, where that can be.
    const goodsOfLines = by ? [two[0], two[0]].flatMap((one) => one ?? []) : two
    // For DQ both lines name one goods, with Qty 2 and 3. The other kinds get two different goods
    // with equal terms.
    const lines = goodsOfLines.map(({ Id: ItemId, Code: ItemCode, Name: ItemName }, index) => ({
      ...values,
      ...(by && { [by]: values[by] + index }),
      MasterId: 0,
      ItemId,
      ItemCode,
      ItemName,
      SalePrice: 2,
      Memo: '特惠',
    }))
    return { ...promotion, lines }
  }

  // One goods goes to the first part and the remaining two to the second, so lists that get mixed
  // up differ in length too.
  const [first, ...others] = goods
    .slice(0, 3)
    .map(({ Id: ItemId, Code, Name }) => ({ ItemId, Code, Name }))
  const isApart = excludesOnce(RangeFlag)
  const fields = termsOf(promotion)
  const terms = Object.fromEntries(fields.map((term) => [term, values[term]])) as Terms
  // A whole shop without steps gets a single part. That is so for DD, whose goods travel in the
  // header, where there is room for one list.
  const whole = by ? [wholeShop(), wholeShop(1)] : [wholeShop()]
  const begun: PromotionPart[] =
    RangeFlag === 'A' ? whole : two.map(({ Id, Code, Name }) => ({ ...wholeShop(Id), Code, Name }))
  // Stepped rows count up from the common value: DQ gets Qty 2 and 3, FR for the whole shop Amount
  // 100 and 101. Where exclusions are kept per part, the first part names the goods that alone
  // take part and the second those that don't, so both flags, F and E, make the trip.
  const parts = begun.map((part, index) => ({
    ...part,
    ...terms,
    ...(by && { [by]: values[by] + index }),
    goods: index === 0 && first ? [first] : others,
    isOnlyGoods: isApart || index === 0,
  }))
  return { ...promotion, parts, excluded: isApart ? others : [] }
}

const kinds = kindGroups.flatMap((group) => group.kinds)
const all = kinds.flatMap(({ RuleNo, ranges }) =>
  [...ranges].map((range) => [RuleNo, range as RangeFlag] as const),
)

test.each(['quaden', 'dalvo'] as const)(
  'on %s, a promotion of each kind and range comes back as it was entered, and as it was changed',
  async (edition) => {
    const backend = await logIn(edition)
    // PS, PQ and PE have one range each, DD and FR five, DQ four: 3 + 5 + 5 + 4 = 17. A kind or
    // range that drops out of the table would otherwise go untested without a sound.
    expect(all).toHaveLength(17)
    for (const [RuleNo, range] of all) {
      const { lines, parts, excluded, ...header } = entered(backend, RuleNo, range)
      const plan = planOf({ ...header, lines, parts, excluded })
      // The parts of FR enter no discount, for which `planOf` has to send 1. A 0 would make the
      // till multiply prices by nothing.
      expect(plan.DetailList.filter(({ Discount }) => Discount === 0)).toEqual([])
      const created = await commonCreatePromotionOrder(plan)
      const stored = await loadPromotion(Number(created?.Data))
      if (!stored) throw new Error(`Not stored: ${RuleNo} ${range}`)
      // The number and the id are taken from the stored sheet, as they are given on storing. The
      // rest of the header is compared as entered, including ModifiedCount 0 and ApproveFlag 0: a
      // new sheet begins uncounted and unapproved.
      expect(stored).toMatchObject({
        ...header,
        Id: stored.Id,
        PlanNo: stored.PlanNo,
        parts: parts.map(loadedAnew),
        excluded,
        lines: lines.map((line) => ({ ...loadedAnew(line), MasterId: expect.any(Number) })),
      })

      // Turning the rows round also tests the exclusions, which travel with whichever part comes
      // first. The keys become matchers here, which does no harm in the plan that is sent, because
      // `planOf` leaves keys out. So the same object serves as input and as expectation.
      const changed = {
        lines: stored.lines.toReversed().map(loadedAnew),
        parts: stored.parts.toReversed().map((part) => ({ ...loadedAnew(part), Discount: 0.5 })),
      }
      await editPmtSheet(planOf({ ...stored, ...changed }))
      expect(await loadPromotion(stored.Id)).toMatchObject({ ...changed, excluded })
    }
  },
)

/** Each time a promotion is loaded, its rows get other keys. */
const loadedAnew = <Row extends object>(row: Row) => ({ ...row, key: expect.any(Number) })

test.each([
  [0.855, undefined, undefined],
  [8.5, '请输入0-1范围的折扣', '折扣请输入0-1之间的数字'],
  [0, '请输入大于0的折扣', '折扣请输入0-1之间的数字'],
])('a discount of %f is refused by %s, and for more than one goods by %s', (value, one, wide) => {
  expect(termRules.Discount.fault(value)).toBe(one)
  // `wideFault` is optional, and a term without it would yield undefined as well. The first row
  // can't tell that from an accepted value, but the two refused ones can.
  expect(termRules.Discount.wideFault?.(value)).toBe(wide)
})

/**
 * Ids count from 1, so a shorter list is always contained in a longer one: `goods(7)` and
 * `goods(9)` share the ids 1 to 7, of which the message names five.
 */
const goods = (count: number) =>
  Array.from({ length: count }, (_, id) => ({ ItemId: id + 1, Code: `${id + 1}`, Name: '' }))
const part = (Code: string, terms: Terms, of: number = 0) => ({
  ...wholeShop(),
  ...terms,
  Code,
  goods: goods(of),
})

test.each<[string, RangeFlag, Partial<Promotion>, string | undefined]>([
  ['DD', 'A', { parts: [wholeShop()] }, '请填写折扣。'],
  ['FR', 'B', { parts: [part('1', { OtherAmount: 1 })] }, '请填写买满金额。'],
  ['FR', 'A', { parts: [part('', { Amount: 100 })] }, '请填写减少金额'],
  ['DQ', 'A', {}, '请至少填写一个全场明细'],
  ['DQ', 'A', { Id: 7 }, '请至少填写一个明细'],
  ['DD', 'S', {}, '请选择至少一个供应商'],
  // Nobody has to edit a part.
  ['DQ', 'C', { parts: [part('1', { Discount: 1 }), part('2', { Discount: 1 })] }, undefined],
  [
    'DQ',
    'C',
    { parts: [part('1', { Qty: 2 }), part('2', { Qty: 2 }), part('1', { Qty: 2 })] },
    '第1、3行【买满数量】重复，请修改后再保存',
  ],
  [
    'FR',
    'A',
    { parts: [part('', { Amount: 9, OtherAmount: 1 }), part('', { Amount: 9, OtherAmount: 2 })] },
    '第1、2行【买满金额】重复，请修改后再保存',
  ],
  [
    'DD',
    'C',
    { parts: [part('1', { Discount: 1 }, 7)], excluded: goods(9) },
    '当前不参与促销商品和仅参与促销商品存在重复商品[1,2,3,4,5...]，请修改后再保存',
  ],
])('%s for %s with %j: %s', async (RuleNo, RangeFlag, changed, fault) => {
  // The last row depends on this edition: `clashIn` looks for goods on both sides only where
  // `excludesOnce` holds.
  await logIn('quaden')
  const promotion = { ...blank, RuleNo, RangeFlag, ...changed }
  // Gaps come before clashes, so a row that expects a clash must have its amounts filled in.
  expect(gapIn(promotion) ?? clashIn(promotion)).toBe(fault)
})

const sent = ({ received }: Backend, call: string) =>
  received
    .filter(({ path }) => path.endsWith(`PubPlanSheet/${call}`))
    .map(({ params }) => params as unknown as PubPlanSheet)

async function nameIt() {
  await element('[placeholder=请输入方案名称]')
  // The blanks around the name are meant to be cut off: the first test below expects it without
  // them in what is sent.
  await enter('方案名称', ' 新年特惠 ')
  await enter('方案摘要', '元旦')
}

async function discount(value: string) {
  // Limited to the last screen, because those below it in the stack may have an edit button too.
  const edit = '.screen:last-of-type [aria-label=编辑]'
  await element(edit)
  await tap(edit)
  await shown('仅以下商品参与促销')
  await enter('折扣', value)
  await tap('完成')
  // Compares with a plain product, so use values that floating point multiplies exactly: 0.85
  // gives 85, but 0.57 would give 56.99999999999999 and wait for a text that never comes.
  await shown(`${Number(value) * 100}(%)`)
}

test('a new promotion is stored once, and approved as it is stored', async () => {
  const backend = await logIn('quaden')
  relaunch(routes.form, { ruleNo: 'DD' })
  await nameIt()
  await discount('0.85')
  await tap('保存单据')
  // A second tap straight after the first. The list compared below has one element, and its length
  // counts, so a second Create would fail the test.
  await tap('保存单据')
  await isOn(routes.detail)
  await shown('新年特惠')
  expect(sent(backend, 'Create')).toMatchObject([
    { ...wholeDay, IsTime: '0', PlanName: '新年特惠' },
  ])

  // The same again is no change.
  await discount('0.85')
  expect(holdsUnsaved()).toBe(false)
  // Entered but not saved. The approval warns that this will be lost, and the 85 that is shown
  // afterwards proves that the stored value was approved.
  await discount('0.5')
  await canApprove()
  await tap('审核单据')
  await isOn(routes.success)
  expect(told()).toEqual(['单据明细的修改尚未保存，审核后将丢失。确认审核？'])
  await shown('总部')
  operatorBack()
  await isOn(routes.detail)
  await shown('85(%)')
  await shown('终止')
  await tap('终止')
  await shown('终止人')
  // The form below has begun anew.
  operatorBack()
  await isOn(routes.form)
  expect(field('方案名称').value).toBe('')
})

test('what somebody else has changed meanwhile is not overwritten, and nothing entered is lost', async () => {
  const backend = await logIn('quaden')
  const created = await commonCreatePromotionOrder(planOf(entered(backend, 'DD', 'A')))
  const sheetId = Number(created?.Data)
  relaunch(routes.detail, { ruleNo: 'DD', sheetId })
  await shown('85.5(%)')
  await discount('0.5')
  const stored = await loadPromotion(sheetId)
  // The other person's change. It raises the count that the back end keeps, so the sheet held by
  // the screen is out of date from here on.
  if (stored) await editPmtSheet(planOf({ ...stored, PlanName: '改名' }))
  await tap('保存单据')
  await vi.waitUntil(() => told().includes('单据已被其他人修改，请退出重试'))
  expect(shows('50(%)')).toBe(true)
  // The refused save must not have written anything: the stored discount is still the one from
  // `values`.
  expect((await loadPromotion(sheetId))?.parts[0]?.Discount).toBe(0.855)

  modal.mockResolvedValue(false)
  operatorBack()
  await shown('退出当前页面将不保存您所做的更改')
  await tap('[role=dialog]:not([inert]) footer .right')
  await vi.waitUntil(() => told().at(-1) === '保存成功')
  // Both changes survive. The name comes from the stored sheet, while the discount was altered
  // here alone and is laid over it.
  expect(await loadPromotion(sheetId)).toMatchObject({
    PlanName: '改名',
    parts: [{ Discount: 0.5 }],
  })
})

/** What is taken off a category, and the goods left out; each time with rows as they are loaded. */
const offer = (Qty: number | undefined, Discount: number, ...ids: number[]): Promotion => {
  const left = ids.map((ItemId) => ({ ItemId, Code: '', Name: '' }))
  const drinks = { ...wholeShop(7), Code: '01', Qty, Discount, goods: left }
  return { ...blank, RuleNo: 'DQ', RangeFlag: 'C', parts: [drinks] }
}

/**
 * Reduces each part to quantity, discount and the ids of its goods, which leaves out the keys, as
 * they are random.
 */
const offersIn = ({ parts }: Promotion) =>
  parts.map(({ Qty, Discount, goods: left }) => [
    Qty,
    Discount,
    ...left.map(({ ItemId }) => ItemId),
  ])

// Each row gives the states the back end may hold, what was entered here, what is stored now, and
// the one offer due. In the first, the quantity became 200 there and the discount 50 here. Terms
// stay together, so the entered pair of 100 and 50 wins whole, while the lists of goods are merged
// into 1, 2, 3. In the last, a missing quantity and 0 count as the same step, so the two offers
// meet.
test.each([
  ['by two', [offer(100, 10, 1)], offer(100, 50, 1, 2), offer(200, 10, 1, 3), [[100, 50, 1, 2, 3]]],
  ['in its step by both', [offer(100, 10)], offer(200, 10), offer(150, 10), [[200, 10]]],
  [
    'twice by one, who heard nothing in between',
    [offer(100, 10), offer(200, 10)],
    offer(300, 10),
    offer(200, 10),
    [[300, 10]],
  ],
  [
    'from nothing by both',
    [{ ...offer(0, 0), parts: [] }],
    offer(200, 10),
    offer(200, 30),
    [[200, 10]],
  ],
  [
    'from nothing, without a quantity,',
    [{ ...offer(0, 0), parts: [] }],
    offer(undefined, 10),
    offer(0, 30),
    [[undefined, 10]],
  ],
])('an offer that was changed %s is one', (_, states, here, now, due) => {
  const [read] = states
  // Gives the rows the keys of those first read, as editing keeps them. Rows that were added to an
  // empty promotion have no such key and keep their own.
  const edited = (one: Promotion): Promotion => ({
    ...one,
    parts: one.parts.map((row, index) => ({ ...row, key: read?.parts[index]?.key ?? row.key })),
  })
  const known = useKnown(states.map(edited))
  const mine = edited(here)
  // The same steps as in `catchUp`. `now` keeps the fresh keys of a loaded sheet, so `asKnown`
  // must find its rows by code and step, or by code alone, before the merge can pair them. Without
  // that, the offer would stand there twice.
  const merged = known.takeOver(asKnown(now, known.states, mine), mine, promotionOnto)
  expect(offersIn(merged)).toEqual(due)
})

test('an approval waits for another look at what somebody else has changed', async () => {
  const backend = await logIn('quaden')
  const created = await commonCreatePromotionOrder(planOf(entered(backend, 'DD', 'C')))
  const sheetId = Number(created?.Data)
  relaunch(routes.detail, { ruleNo: 'DD', sheetId })
  await shown('85.5(%)')
  await canApprove()
  await discount('0.5')
  const stored = await loadPromotion(sheetId)
  const parts = stored?.parts.map((one) => ({ ...one, Discount: 0.1 })) ?? []
  // The other person saves while the question is still open, and the answer is yes. This is the
  // latest moment at which the sheet can change unseen before the approval. It holds for one
  // question; later ones get the usual answer.
  modal.mockImplementationOnce(async () => {
    if (stored) await editPmtSheet(planOf({ ...stored, parts }))
    return true
  })
  await tap('审核单据')
  await vi.waitUntil(() => told().at(-1) === '内容已有变化，请核对后再审核')
  // What was entered here stays.
  expect([shows('50(%)'), shows('10(%)'), shows('85.5(%)')]).toEqual([true, true, false])
  expect((await loadPromotion(sheetId))?.ApproveFlag).toBe(0)

  await tapAgain('审核单据')
  await isOn(routes.success)
  // What is approved is the stored sheet, with 0.1 in every part. The 0.5 entered here was never
  // saved and is gone, as in the first test.
  expect(await loadPromotion(sheetId)).toMatchObject({
    ApproveFlag: 1,
    parts: parts.map(loadedAnew),
  })
})

test('goods join at their own terms, and none is given away', async () => {
  const backend = await logIn('dalvo', '1002')
  relaunch(routes.form, { ruleNo: 'PS' })
  await nameIt()
  await tap('下一步')
  await isOn(routes.goods)
  const closeDialog = async (button: string) => {
    await tap(button)
    // Waits until the dialog has gone, as `find` and `price` look for the same selector and could
    // otherwise meet the old one.
    await vi.waitUntil(() => !document.querySelector('.qv-count'))
  }
  const price = async (value: string) => {
    await enter('.qv-count [aria-label=特价]', value)
    await closeDialog('.qv-count footer button:last-child')
  }
  const find = async (code: string) => {
    await enter('[type=search]', code)
    await tap('搜索')
    await element('.qv-count')
  }
  // Of this one nobody knows what it costs.
  await find('6901000052003')
  // Cancelling leaves the goods in the list without a price, which is why submitting is refused
  // further down.
  await closeDialog('取消')
  await find('红富士苹果')
  await price('9.9')
  await tap('提交')
  await vi.waitUntil(() => told().includes('牧歌纯牛奶低脂200ml：请输入大于0的价格'))
  expect(sent(backend, 'Create')).toEqual([])

  // Nothing is tapped in between: the refusal itself has opened the dialog for the goods that lack
  // a price.
  await price('3')
  // Declines one question, the one about a special price above the retail price. The second
  // attempt gets the usual answer and goes through.
  modal.mockResolvedValueOnce(false)
  operatorBack()
  await shown('是否要保存单据')
  await tap('保存')
  await vi.waitUntil(() => told().at(-1)?.includes('是否继续'))
  // Gives a request that was sent in spite of the refusal the chance to arrive before the check
  // that there is none.
  await pause(0)
  expect(sent(backend, 'Create')).toEqual([])
  operatorBack()
  await shown('是否要保存单据')
  await tap('保存')
  await isOn(routes.detail)
  expect(told().at(-1)).toContain('【特价】高于【零售价】！是否继续？')
  // The goods found last stands first, here as well as on the screen, although the milk was looked
  // up before the apples.
  expect(sent(backend, 'Create')[0]?.DetailList).toMatchObject([
    { SpecialPrice: 9.9, NewJointRate: 0.125, Memo: '直接特价9.9元' },
    { SpecialPrice: 3, NewJointRate: 0, Memo: '直接特价3元' },
  ])
  await shown('审核单据')
  expect(textsOf('article h3')).toEqual(['红富士苹果', '牧歌纯牛奶低脂200ml'])
  operatorBack()
  await isOn(routes.form)
  await vi.waitUntil(() => field('方案名称').value === '')
})

test('goods that are entered past midnight get a new first day, and no header is lost unasked', async () => {
  const backend = await logIn('dalvo')
  relaunch(routes.form, { ruleNo: 'PS' })
  await nameIt()
  operatorBack()
  await shown('已填写的内容将丢失')
  await tap('留下')
  await tap('下一步')
  await isOn(routes.goods)
  await enter('[type=search]', '红富士苹果')
  await tap('搜索')
  await element('.qv-count')
  await tap('.qv-count footer button:last-child')
  await vi.waitUntil(() => !document.querySelector('.qv-count'))
  // Moves the date on by a day, so that the first day filled in by the form is yesterday. Only
  // `Date` is faked: the waits need timers that really run.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 24 * 3600 * 1000 })
  await tap('提交')
  await shown('修改起止日期')
  expect([told().at(-1), sent(backend, 'Create')]).toEqual(['起止日期不能小于今天', []])
  await tap('.qv-count [aria-label=开始日期]')
  await pickDay()
  await tap('.qv-count footer button:last-child')
  await vi.waitUntil(() => !document.querySelector('.qv-count'))
  // The faked clock stands still, so it is moved by hand to let the second 提交 come later than the
  // first.
  vi.setSystemTime(Date.now() + 2000)
  await tap('提交')
  await isOn(routes.detail)
  // Compared while the clock is still faked, since `getDate` has to name the same day as the
  // picker did.
  expect(sent(backend, 'Create')).toMatchObject([{ BeginDate: getDate() }])
  vi.useRealTimers()
})

test('a part makes exceptions for goods of its own category alone', async () => {
  const backend = await logIn('dalvo')
  const begun = entered(backend, 'DQ', 'C')
  const created = await commonCreatePromotionOrder(planOf(begun))
  relaunch(routes.detail, { ruleNo: 'DQ', sheetId: Number(created?.Data) })
  await element('[aria-label=编辑]')
  await tap('[aria-label=编辑]')
  await shown('+添加商品')
  await tap('以下商品不参与促销')
  await tap('+添加商品')
  await shown('开始添加商品吧～')
  await tap('搜索')
  await shown('选好了')
  const found = textsOf('.goods-panel h3')
  // Lists the strays rather than counting them, so a failure names the goods from another
  // category.
  expect(found.filter((name) => !name.includes('果汁'))).toEqual([])
  await tap('全选')
  // What is looked for next takes no tick away.
  await enter('[type=search]', '矿泉水')
  await tap('搜索')
  await shown('未查询到相关商品')
  await tap('选好了')
  await isOn(routes.part)
  await tap('完成')
  // The part began with one goods, which stays when the list turns from taking part to not taking
  // part. Those ticked are added to it, hence the 1.
  await shown(`不参加活动商品（${found.length + 1}）项`)
})

test('the special price of a poster holds as soon as it is stored', async () => {
  await logIn('quaden')
  const created = await commonCreatePromotionOrder({
    TenantId: session.tenantId,
    ApproveOperId: session.operatorId,
    ApproveSheet: true,
    PlanName: '电子海报',
    PlanMemo: '电子海报',
    BeginDate: '2099-01-01',
    EndDate: '2099-01-07',
    ...wholeDay,
    Week: '1111111',
    RangeFlag: 'I',
    RuleNo: 'PS',
    CardLimit: '0',
    VipList: [{ Id: -1, Code: '无', Name: '无' }],
    BranchList: [{ Id: session.branchId }],
    DetailList: [{ ItemId: 1, SpecialPrice: 1.5, Code: '6901000001001' }],
  })
  relaunch(routes.detail, { ruleNo: 'PS', sheetId: Number(created?.Data) })
  await shown('25.00%')
  // Ending is offered without an approval on this screen, because `ApproveSheet` has approved the
  // sheet on storing.
  await shown('终止')
})

test('prices that somebody else has changed meanwhile stay, unless another one was entered', async () => {
  const backend = await logIn('dalvo')
  const created = await commonCreatePromotionOrder(planOf(entered(backend, 'PS', 'I')))
  const sheetId = Number(created?.Data)
  relaunch(routes.goods, { ruleNo: 'PS', sheetId })
  await shown('共计：2')
  await tap('article')
  await element('.qv-count')
  await enter('.qv-count [aria-label=特价]', '1.2')
  await tap('.qv-count footer button:last-child')
  await vi.waitUntil(() => !document.querySelector('.qv-count'))
  const stored = await loadPromotion(sheetId)
  // Changes both lines, though just the first was edited here. So one line is in conflict and the
  // other is not.
  const lines = stored?.lines.map((line) => ({ ...line, SpecialPrice: 1.7 })) ?? []
  if (stored) await editPmtSheet(planOf({ ...stored, lines }))
  await tap('提交')
  await vi.waitUntil(() => told().includes('单据已被其他人修改，请退出重试'))
  await shown('1.70')
  expect(holdsUnsaved()).toBe(true)
  await tapAgain('提交')
  await vi.waitUntil(() => currentRoute() !== routes.goods)
  const prices = (await loadPromotion(sheetId))?.lines.map(({ SpecialPrice }) => SpecialPrice)
  // Both prices began at 1.5. The first is 1.2 here and 1.7 there, and the entered one wins; the
  // second was changed there alone and stays 1.7.
  expect(prices).toEqual([1.2, 1.7])
})
