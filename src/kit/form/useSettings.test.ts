/*
 * Runs a settings screen without a save button against a record held in `stored`, where `save`
 * decides how a change ends. Switches send their change at once, texts when their field is left.
 * The tests compare what the screen shows with what is stored while saves wait for each other,
 * fail or lose their answer, and when the operator leaves in between.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h, nextTick, reactive } from 'vue'
import { topScreen } from '@/common/wxp'
import { showScreens } from '@/components2/shared/testing'
import { operatorBack } from '@/platform/screens/stack'
import SettingRows from './SettingRows.vue'
import { enter, field, openScreen, rowOf } from '../testing'
import { useSettings } from './useSettings'

const ROUTE = 'pages/settings/settings'

interface Settings {
  title: string
  copies: number
  prints: boolean
  sells: boolean
}

/** What the back end holds, and how it answers. */
let stored: Settings
let save: (settings: Settings) => Promise<boolean>
const keep = async (settings: Settings) => {
  stored = settings
  return true
}
const refuse = async () => false
/**
 * Stores first and then rejects, so that only reading again can tell what became of the change.
 */
const loseAnswer = async (settings: Settings) => {
  stored = settings
  throw new Error('No answer')
}

const Screen = defineComponent(() => {
  // `reactive` unwraps the refs that `useSettings` returns. `save` is looked up at each call, so
  // tests can replace it later.
  const form = reactive(
    useSettings<Settings>({ read: async () => ({ ...stored }), save: (all) => save(all) }),
  )
  const rows = [
    { field: 'title', label: '标题' },
    { field: 'copies', label: '份数', kind: 'digit' },
    { field: 'prints', label: '打印', kind: 'switch' },
    { field: 'sells', label: '销售', kind: 'switch' },
  ] as const
  return () => h('div', [h(SettingRows<Settings>, { rows: [...rows], form })])
})

beforeAll(() => showScreens({ [ROUTE]: Screen }))
beforeEach(async () => {
  stored = { title: '旧', copies: 1, prints: false, sells: false }
  save = keep
  await openScreen(ROUTE, {}, '标题')
})

const switchOf = (label: string) => rowOf(label)?.querySelector<HTMLElement>('[role=switch]')
const isOn = (label: string) => switchOf(label)?.getAttribute('aria-checked') === 'true'

/** The next save ends like this; those after it succeed. */
function failOnce(answer: typeof save) {
  save = (settings) => {
    // Set back before the answer, so that a change already waiting in line succeeds.
    save = keep
    return answer(settings)
  }
}

/** Types, but stays in the field. */
async function type(text: string) {
  const input = field('标题')
  input.value = text
  input.dispatchEvent(new Event('input'))
  await nextTick()
}

test('a change is put into the record as it is by now, after the one before', async () => {
  stored = { ...stored, title: '别人改的' }
  switchOf('打印')?.click()
  // Tapped without waiting for the first save. If both read the record at the same time, the later
  // one would write `prints` back as false.
  switchOf('销售')?.click()
  await vi.waitUntil(() => stored.sells)
  expect(stored).toEqual({ title: '别人改的', copies: 1, prints: true, sells: true })
  await vi.waitUntil(() => field('标题').value === '别人改的')
})

test.each([
  ['is refused', refuse, false],
  ['has been made without an answer', loseAnswer, true],
])('after a change that %s, what is stored shows', async (_, answer, isKept) => {
  failOnce(answer)
  switchOf('打印')?.click()
  await nextTick()
  // A change lies over the stored record until its save has ended, so it shows at once.
  expect(isOn('打印')).toBe(true)
  switchOf('销售')?.click()
  // Saves run in order, so once this one is stored, the failed one before it has ended.
  await vi.waitUntil(() => stored.sells)
  await vi.waitUntil(() => isOn('打印') === isKept)
  expect(stored.prints).toBe(isKept)
})

test('a refused text stays, and goes out when its field is left again', async () => {
  failOnce(refuse)
  await enter('标题', '新')
  switchOf('打印')?.click()
  await vi.waitUntil(() => stored.prints)
  // The switch is put into the record as it was read, without the text that still waits in its
  // field.
  expect(stored.title).toBe('旧')
  expect(field('标题').value).toBe('新')
  await enter('标题', '新')
  await vi.waitUntil(() => stored.title === '新')
})

test('a number is stored as one, and stays when its field is emptied', async () => {
  await enter('份数', '2.50')
  await vi.waitUntil(() => stored.copies === 2.5)
  // An emptied number counts as the old 2.5. That is no news, so nothing is sent and the field
  // shows 2.5 again.
  await enter('份数', '')
  await vi.waitUntil(() => field('份数').value === '2.5')
  expect(stored.copies).toBe(2.5)
})

test('"back" saves what is being typed first; where that fails, another one leaves', async () => {
  await type('新')
  operatorBack()
  // The first "back" is still saving, so this one is held and starts nothing. If both counted, the
  // home screen would be left too.
  operatorBack()
  await vi.waitUntil(() => topScreen()?.route !== ROUTE)
  expect(stored.title).toBe('新')
  expect(topScreen()?.route).toBe('pages/home/home')

  save = refuse
  await openScreen(ROUTE, {}, '标题')
  // A tap on the bar leaves the field too.
  await enter('标题', '更新')
  operatorBack()
  // A failed save leaves no sign to wait for.
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(field('标题').value).toBe('更新')
  // The text is still the one that was refused at the last "back", so it no longer holds the
  // operator.
  operatorBack()
  expect(topScreen()?.route).not.toBe(ROUTE)
})
