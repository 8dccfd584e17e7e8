/*
 * Plays an operator who changes two goods at once, and checks what is sent, what is refused and
 * what happens on leaving or after a failure. Most cases are short scripts that `follow` turns
 * into taps, choices and typing before it saves; `sent` then reads the request that reached the
 * backend. The last two tables need no screen and check `readIds` and the offered prices directly.
 * Dialogs, timers and `backend` are shared, so `beforeEach` clears what the test before left, and
 * `openScreen` logs in anew.
 */
import { nextTick } from 'vue'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { goodsById } from '../../../../backend/goods'
import type { Backend } from '../../../../backend/server'
import { loggedInBackend, type tenants } from '../../../../backend/testing'
import { eventOn } from '@/common/broadcast'
import { currentRoute, open, relaunch } from '@/common/wxp'
import { confirmMessage, showScreens, tap } from '@/components2/shared/testing'
import { dialogState } from '@/platform/browser/dialogs'
import { operatorBack } from '@/platform/screens/stack'
import { readIds } from './change'
import GoodsBatchEdit from './goodsBatchEdit.vue'
import { basePrices, changeablePrices } from './prices'

const HOME = 'pages/home/home'
const SCREEN = 'pages/pageGoods/goodsBatchEdit/goodsBatchEdit'
const PATH = 'api/v1/item/batchedit'

let backend: Backend

beforeAll(() => {
  // The faked timeouts still advance with real time, so ordinary waits come to an end, while
  // `beforeEach` can skip three seconds at once.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  showScreens({ [SCREEN]: GoodsBatchEdit })
})
afterAll(() => void vi.useRealTimers())

beforeEach(async () => {
  // A toast keeps the next one waiting for a second.
  await vi.advanceTimersByTimeAsync(3000)
  // A leftover toast with the same text would satisfy the next refusal before its script had any
  // effect.
  dialogState.toast = ''
  // Not awaited, as the test before may have left no modal to answer.
  void confirmMessage()
  relaunch(HOME)
})

/**
 * Each call brings a new backend, so `sent` can't find a request of an earlier test. Goods 1 and 2
 * are the chosen ones throughout.
 */
async function openScreen(edition?: keyof typeof tenants, operator?: string) {
  backend = await loggedInBackend(edition, operator)
  open(SCREEN, { ItemIds: [1, 2] })
  await vi.waitUntil(() => document.querySelector('.goods-batch-edit'))
}

const find = (selector: string) => {
  const element = document.querySelector<HTMLElement>(selector)
  if (!element) throw new Error(`Not on the screen: ${selector}`)
  return element
}

/** Chooses a value in the row with this label. */
async function choose(label: string, option: string) {
  // If no row has the label, nothing is clicked and the wait for the picker fails.
  const rows = [...document.querySelectorAll('.qv-form-row')]
  rows
    .find((row) => row.querySelector('label')?.textContent === label)
    ?.querySelector('button')
    ?.click()
  await vi.waitUntil(() => document.querySelector('.van-picker'))
  await tap(option)
  find('.van-picker__confirm').click()
  // The next step must not tap into a picker that is still closing.
  await vi.waitUntil(() => !document.querySelector('.van-picker'))
}

async function type(text: string) {
  // Takes the first input that isn't a checkbox, so a script can type only into that one.
  const input = find('.form input:not([type=checkbox])') as HTMLInputElement
  input.value = text
  // Setting `value` from code fires no event, so the form would not learn of the text without
  // this.
  input.dispatchEvent(new Event('input'))
  await nextTick()
}

/** "修改项→产地" chooses, ":5" types, and anything else is tapped. */
async function follow(steps: string) {
  // Steps are parted by spaces, so no label or value in a script may contain one. "价格信息 :１０
  // 结果尾数→四舍五入到元" taps the tab, types "１０" and then chooses the rounding.
  for (const step of steps.split(' ')) {
    // ":30" splits into an empty target and "30", "修改项→产地" into a label and its option. A selector
    // has neither sign and stays whole.
    const [target = '', value = ''] = step.split(/[→:]/)
    // The colon is tested before the value, so that a lone ":" types an empty text instead of
    // being tapped.
    if (step.startsWith(':')) await type(value)
    else if (value) await choose(target, value)
    else await tap(target)
  }
  await tap('完成')
}

/**
 * Takes the first such request, even after a retry. Being undefined until then, it also serves as
 * a condition to wait for.
 */
const sent = () => backend.received.find(({ path }) => path === PATH)?.params

// The expected data show the conversions: full-width "１０" arrives as the number 10, and a rate of
// 5 as 0.05. A flag tapped twice is sent as "N", so having been touched counts, not only being on.
// The untouched price tab reckons the sale price from the purchase price, the first entry of each
// list.
test.each([
  ['修改项→保质期 :30', 'BaseInfo', { ValidityDays: 30 }],
  ['修改项→产地 :杭州', 'BaseInfo', { Producer: '杭州' }],
  [
    '价格信息 :１０ 结果尾数→四舍五入到元',
    'PriceInfo',
    {
      Price: 'SalePrice',
      BasePrice: 'PurcPrice',
      PriceType: 'P',
      PriceWay: 0,
      PricePrecision: 3,
      PriceValue: 10,
    },
  ],
  [
    '价格信息 修改项→销项税率 :0.13',
    'PriceInfo',
    { Price: 'SaleTax', PriceValue: 0.13, ChangeType: 1 },
  ],
  [
    '价格信息 修改项→最低售价 [role=switch] :5',
    'PriceInfo',
    { Price: 'MinPrice', PriceValue: 5, ChangeType: 1 },
  ],
  ['状态信息 计重 淘汰', 'StatusInfo', { MeasureFlag: 'Z', Status: 3 }],
  ['商品标志 [aria-label=允许赠送] [aria-label=允许赠送]', 'FlagInfo', { Give: 'N' }],
  ['商品标志 [aria-label=是否积分] :2', 'FlagInfo', { Score: 'Y', ScoreValue: 2 }],
  ['其它信息 提成方式→按比率 :5', 'OtherInfo', { DeductType: 'R', DeductValue: 0.05 }],
  ['其它信息 修改项→库存低位 :0', 'OtherInfo', { LowerStock: 0 }],
])('%s is sent as %s', async (steps, Code, Data) => {
  await openScreen()
  await follow(steps)
  await vi.waitUntil(sent)
  // The envelope may hold more fields, but `Data` is compared in full below, so a stray field
  // there fails.
  expect(sent()).toMatchObject({ ItemIds: [1, 2], Code })
  expect(sent()?.Data).toEqual(Data)
})

// "1e3" would be 1000 and within the range, so its refusal shows that exponents don't count as
// numbers. Zero is refused as the upper stock limit, though the table above accepts it as the
// lower one.
test.each([
  ['修改项→保质期 :.', '保质期只能输入数字'],
  ['修改项→进货规格 :', '请先设定当前项再保存！'],
  ['价格信息 :1e3', '调整的比例或金额值只能在0~99999999的范围之间'],
  ['价格信息 :.', '调整的比例或金额值只能在0~99999999的范围之间'],
  ['价格信息 修改项→销项税率 :1.3', '销项税率只能输入0-1之间的小数'],
  ['状态信息', '请先设定当前项再保存！'],
  ['商品标志 [aria-label=是否积分]', '请填写积分值'],
  ['其它信息 提成方式→按金额 :150', '请输入正确的提成比率(0~100之间的数字)!'],
  ['其它信息 修改项→库存高位 :0', '输入值必须介于0.01~99999999之间!'],
  ['其它信息 修改项→库存低位 :.', '库存低位只能输入数字'],
])('%s is refused: %s', async (steps, reason) => {
  await openScreen()
  await follow(steps)
  await vi.waitUntil(() => dialogState.toast === reason)
  // Means something only after the toast, which shows that the save has been dealt with.
  expect(sent()).toBeUndefined()
})

test('whoever leaves with a change is asked first', async () => {
  await openScreen()
  // Looking at other tabs is no change, so the first way back leads home without a question.
  for (const tab of ['价格信息', '其它信息']) await tap(tab)
  operatorBack()
  await vi.waitUntil(() => currentRoute() === HOME)
  await openScreen()
  await choose('修改项', '产地')
  await type('杭州')
  operatorBack()
  await vi.waitUntil(() => document.body.textContent.includes('是否要保存修改'))
  await tap('退出')
  await vi.waitUntil(() => currentRoute() === HOME)
})

test('an unanswered change stays, and the lists ask anew, as they do after a successful one', async () => {
  const onChange = vi.fn()
  eventOn('updateStatus', onChange)
  await openScreen('morvel')
  // The backend records the request and answers with 400, so the screen can't tell whether the
  // goods were changed.
  backend.trouble = { path: PATH, status: 400 }
  // Taking goods out of batch management leaves nothing to change.
  await follow('商品标志 [aria-label=批次管理] [aria-label=批次管理]')
  await vi.waitUntil(() => dialogState.modal)
  // "去查看" would lead to the goods.
  await confirmMessage(false)
  expect(sent()?.Data).toEqual({})
  // The event goes out even after the failure, since the change may have been made; the successful
  // retry brings the count to 2.
  expect(onChange).toHaveBeenCalledTimes(1)

  backend.trouble = {}
  await tap('[aria-label=生鲜商品]')
  await new Promise((resolve) => setTimeout(resolve, 1600))
  await tap('完成')
  await vi.waitUntil(() => dialogState.modal?.content.startsWith('2个商品已成功修改'))
  await confirmMessage()
  await vi.waitUntil(() => currentRoute() === HOME)
  expect(onChange).toHaveBeenCalledTimes(2)
  // Looks into the backend's own data, to prove that the change arrived there. Without the tenant
  // the value is undefined and the expectation fails.
  const tenant = backend.world.tenants.find(({ code }) => code === '80002')
  expect(tenant && goodsById(tenant, 2)).toMatchObject({ IsFresh: true })
})

test('a price that may have risen by a part of itself rises again only after a question', async () => {
  // Whoever may not see purchase prices reckons from sale prices.
  await openScreen('varsen', '1003')
  // After this failure the price may have risen already. As it is reckoned from itself, a repeat
  // would raise the raised price, hence the question.
  backend.trouble = { path: PATH, status: 400 }
  await follow('价格信息 :10')
  await vi.waitUntil(() => dialogState.modal)
  await confirmMessage(false)
  await new Promise((resolve) => setTimeout(resolve, 1600))
  await tap('完成')
  await vi.waitUntil(() => dialogState.modal?.content.includes('再次提交可能会重复'))
})

// "12,abc,-3,0,7" isn't JSON, so it is split, and NaN, -3 and 0 fail the test for being above
// zero. "5" is valid JSON but no array, so it names no goods. Undefined becomes an empty text,
// whose only part counts as 0 and is dropped.
test.each([
  [
    [12, 34],
    [12, 34],
  ],
  ['[12,34]', [12, 34]],
  ['12,abc,-3,0,7', [12, 7]],
  ['5', []],
  [undefined, []],
])('the goods in %j are %j', (given, ids) => {
  expect(readIds(given)).toEqual(ids)
})

/**
 * Nothing is said of wholesale levels, so that price appears once.
 */
const levels = { IsAllowMultiVipPrice: 'Y', MultiVipPriceCount: 3 } as const

// The quaden row has tax rates to change but no member levels to reckon from. Operator 1003 sees
// neither purchase nor delivery prices in either list.
test.each<[keyof typeof tenants, string, prices: string, bases: string]>([
  [
    'rt',
    '1001',
    '零售价 进货价 配送价 会员价 会员价2 会员价3 最低售价 批发价',
    '进货价 零售价 配送价 批发价 会员价 会员价2 会员价3',
  ],
  [
    'quaden',
    '1001',
    '零售价 进货价 配送价 会员价 会员价2 会员价3 最低售价 批发价 进项税率 销项税率',
    '进货价 零售价 配送价 批发价 会员价',
  ],
  [
    'rt',
    '1003',
    '零售价 会员价 会员价2 会员价3 最低售价 批发价',
    '零售价 批发价 会员价 会员价2 会员价3',
  ],
])('%s offers %s these prices', async (edition, operator, prices, bases) => {
  // The login alone is enough, as the lists read the session and not a screen.
  await loggedInBackend(edition, operator)
  const names = (list: { Name: string }[]) => list.map(({ Name }) => Name).join(' ')
  expect([names(changeablePrices(levels)), names(basePrices(levels))]).toEqual([prices, bases])
})
