/*
 * Runs the query form on a real screen stack, between a list screen and a stub picker that answers
 * at once. Each test relaunches the list, opens the form with given conditions and awaits what the
 * form closes with. The props travel through a shared variable that the form's route reads when it
 * renders, so they must be set before the form is opened. The date is frozen, because the marked
 * day depends on it.
 */
import { createApp, defineComponent, h } from 'vue'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { usePicker } from '@/common/pick'
import { pickerRoutes } from '@/common/pickers'
import { open, relaunch, topScreen } from '@/common/wxp'
import { pickDay, tap, textsOf } from '@/components2/shared/testing'
import { dialogState } from '@/platform/browser/dialogs'
import { registerScreens } from '@/platform/screens/registry'
import ScreenStack from '@/platform/screens/ScreenStack.vue'
import ComOrderQuery from './com-order-query.vue'
import type { OrderConditions, OrderQueryProps } from './conditions'

const LIST = 'pages/order/list'
const QUERY = 'pages/order/query'

const supplier = { Id: 31, Name: '晨光饮品', Code: '0031' }

/** Answers with the supplier as soon as it is tapped. */
const picker = defineComponent(() => {
  const { answer } = usePicker<'supplier'>()
  return () => h('button', { onClick: () => answer(supplier) }, '选择')
})

let form: OrderQueryProps = {}

beforeAll(() => {
  const files = {
    [LIST]: async () => ({ default: () => h('p', '订货单') }),
    [QUERY]: async () => ({ default: () => h(ComOrderQuery, form) }),
    [pickerRoutes.supplier]: async () => ({ default: picker }),
  }
  registerScreens({}, files, () => undefined)
  createApp(ScreenStack).mount(document.body.appendChild(document.createElement('main')))
})

/**
 * Gives the stack real time to load and show a screen; the fake clock below leaves setTimeout
 * alone.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 5))

async function openQuery(props: OrderQueryProps = {}, conditions: Partial<OrderConditions> = {}) {
  form = props
  relaunch(LIST)
  await settle()
  const { closed } = open(QUERY, conditions)
  await settle()
  // Wrapped in an object on purpose: an async function that returned the promise itself would not
  // resolve until the form had closed.
  return { closed }
}

const marked = () => textsOf('[aria-pressed=true]')

beforeEach(() => {
  // Faking just Date keeps settle working, which would hang on a fake setTimeout.
  vi.useFakeTimers({ toFake: ['Date'] })
  // A Sunday, on which weeks begin.
  vi.setSystemTime(new Date('2024-03-31T09:00:00'))
})

test('the list gets the conditions, which the next form begins with', async () => {
  const first = await openQuery({ showSupplier: true, showBranch: true })
  expect(marked()).toEqual(['今日', '全部'])
  await tap('昨天')
  await tap('未审核')
  await tap('.com-order-query section:last-of-type .value')
  await settle()
  await tap('选择')
  await settle()
  await tap('确定')
  const chosen = (await first.closed) as OrderConditions
  expect(chosen).toEqual({
    begin: '2024-03-30',
    end: '2024-03-30',
    state: 0,
    parties: { VendorId: supplier },
  })
  expect(topScreen()?.route).toBe(LIST)

  // The answer goes back in as it came: 2024-03-30 is the day before the frozen date, so 昨天 is
  // marked again without being tapped.
  const next = await openQuery({ showSupplier: true }, chosen)
  expect(marked()).toEqual(['昨天', '未审核'])
  expect(textsOf('.com-select-list .value')).toContain(supplier.Name)
  await tap('[aria-label=清除供应商]')
  await tap('确定')
  // Clearing the supplier removes its key altogether instead of leaving an empty value.
  expect(await next.closed).toEqual({ ...chosen, parties: {} })
})

// Both days start as 2024-03-31, so a beginning on 04-01 or an end on 03-30 would turn the range
// round. After the message the marks are as before.
test.each([
  [2, '开始时间必须小于结束时间！', ['2024', '04', '01']],
  [3, '结束时间必须大于开始时间！', ['2024', '03', '30']],
])('a day on the wrong side of the other is refused (row %i): %s', async (row, message, day) => {
  await openQuery()
  await tap(`.com-select-list:nth-child(${row}) .value`)
  await pickDay(...day)
  await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal).toMatchObject({ content: message, showCancel: false })
  dialogState.modal?.answer(true)
  expect(marked()).toEqual(['今日', '全部'])
})

// Columns are the props, the state put in, the name marked and the state handed back. An undefined
// state falls to 全部, whose value depends on curIndexPar, while 0 must stay 未审核 even where 全部 is an
// empty text.
test.each<[OrderQueryProps, number | '' | undefined, string, number | '']>([
  [{}, undefined, '全部', -1],
  [{}, 1, '已审核', 1],
  [{ curIndexPar: 2 }, 2, '全部', 2],
  [{ curIndexPar: ' ' }, '', '全部', ''],
  [{ curIndexPar: ' ' }, 0, '未审核', 0],
  [{ giftQuery: true }, 1, '启用', 1],
  [{ hasStopStatus: true }, 3, '已终止', 3],
])('with %j, the state %j shows as %s and comes back as %j', async (props, state, name, answer) => {
  const { closed } = await openQuery(props, { state })
  // The day's mark comes first, so the last one is the state.
  expect(marked().at(-1)).toBe(name)
  await tap('确定')
  expect(await closed).toMatchObject({ state: answer })
})
