/*
 * Runs a small editor against a back end made of variables: `stored` is the record, `read` finds
 * it and `answer` ends a save. The tests type and tap as an operator would. They change these
 * variables once the screen is open, as a colleague or a bad connection would, so the editor meets
 * the change only when it catches up or saves. What counts is what ends up in `stored`, which
 * words were told and whether the editor is still there.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import type { ResponseEnvelope } from '@/common/records'
import { Validator } from '@/common/validator'
import { pause, showMessage, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { operatorBack } from '@/platform/screens/stack'
import { enter, field, openScreen, runScreens, shows } from '../testing'
import EditForm from './EditForm.vue'
import FormRows from './FormRows.vue'
import { useRecord } from './useRecord'

const ROUTE = 'pages/shop/shop'
const begun = { name: '旧', phone: '1', limit: 5, most: 9 }
type Shop = typeof begun

/** What the back end holds, and how it answers. */
let stored: Shop | null
let read: (known: Shop) => Promise<Shop | null | undefined>
let answer: () => Promise<ResponseEnvelope>
/** In place of leaving the editor. */
let done: (() => unknown) | undefined
const tell = vi.fn<() => void>()

const Screen = defineComponent(() => {
  const { form, editing, finish } = useRecord({
    blank: begun,
    // Looks the function up at each call, so that a test can replace it while the screen is open.
    read: (known) => read(known),
    formOf: (shop) => ({ ...shop }),
    tell,
  })
  const rows = (['name', 'phone', 'limit', 'most'] as const).map((name) => ({
    field: name,
    label: name,
  }))
  const save = () => {
    // The record changes before any answer comes, so one that is lost leaves the change stored.
    stored = { ...form }
    // While `done` is undefined, the default of `finish` applies: a word of success and the way
    // back.
    return finish(answer(), { done })
  }
  const check = () => {
    const checks = new Validator()
    // Compared as numbers, since among texts "10" would be less than "9".
    checks.add(Number(form.limit) > Number(form.most), 'isTurely', '超过上限')
    return checks
  }
  const change = (name: keyof Shop, value: unknown) => Object.assign(form, { [name]: value })
  return () =>
    h(EditForm, { saveText: '保存', ...editing, check, save }, () =>
      h(FormRows<keyof Shop>, { rows, record: form, onChange: change }),
    )
})

const { told } = runScreens({ [ROUTE]: Screen })

// The variables have to be set first, as the screen reads the record while it opens.
beforeEach(async () => {
  stored = begun
  read = async () => stored
  answer = async () => ({ Code: 0, Data: null })
  done = undefined
  tell.mockReset()
  await openScreen(ROUTE, {}, 'phone')
})

const save = async () => {
  await tap('保存')
  // A lost answer brings no message, so there the call of `tell` ends the wait.
  await vi.waitUntil(() => told().length > 0 || tell.mock.lastCall)
}

test.each<[string, mine: Partial<Shop>, theirs: Partial<Shop>, both: Partial<Shop>]>([
  ['two fields', { name: '新' }, { phone: '2' }, { name: '新', phone: '2' }],
  ['the same field', { name: '新' }, { name: '别人的' }, { name: '新' }],
])('what two people change stands in the record: %s', async (_, mine, theirs, both) => {
  for (const [name, text] of Object.entries(mine)) await enter(name, String(text))
  // The form was loaded before this, so it still shows the old values. Where both changed the
  // name, the one entered here wins.
  stored = { ...begun, ...theirs }
  await save()
  expect(stored).toEqual({ ...begun, ...both })
  expect(told()).toEqual(['保存成功'])
  await vi.waitUntil(() => topScreen()?.route !== ROUTE)
})

test.each<[string, now: () => Promise<Shop | null | undefined>, word: string[]]>([
  ['is gone', async () => null, ['该资料已不存在，无法保存']],
  ['can not be read', async () => Promise.reject(new Error('No answer')), []],
])('nothing is stored where the record %s', async (_, now, word) => {
  await enter('name', '新')
  // Null brings the message about a record that is gone. A rejection becomes undefined, and
  // `catchUp` then stops without a word of its own.
  read = now
  await tap('保存')
  // Nothing marks the end of a save that never began, so a fixed time has to do.
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect([stored, told(), tell.mock.calls]).toEqual([begun, word, []])
  expect(field('name').value).toBe('新')
})

test('where the two changes do not go together, the form shows both and nothing is stored', async () => {
  await enter('limit', '8')
  // A limit of 8 was fine below the 9 that the form was opened with, but not above the 7 of a
  // colleague. The check can only find this after catching up.
  stored = { ...begun, phone: '2', most: 7 }
  await save()
  expect(told()).toEqual(['超过上限'])
  expect(stored.limit).toBe(5)
  expect(['phone', 'limit', 'most'].map((name) => field(name).value)).toEqual(['2', '8', '7'])
})

test.each([
  ['nothing was entered', false, '2'],
  ['what stood there at first was entered again', true, '1'],
])('after a colleague has changed a record, and %s, leaving asks: %s', async (_, asks, phone) => {
  stored = { ...begun, phone: '2' }
  answer = async () => ({ Code: 1, Message: '系统繁忙', Data: null })
  // The save is refused, but its catching up has already brought phone 2 onto the form. From then
  // on 2 is no change, while 1 is one, although the form began with it.
  await save()
  await enter('phone', phone)
  operatorBack()
  await pause(0)
  expect(shows('是否要保存')).toBe(asks)
})

test('what is typed on while an editor saves goes with its next save', async () => {
  // Takes the place of leaving, so that the editor stays for a second save.
  done = () => showMessage('好')
  answer = async () => {
    await pause(0)
    // By now `finish` has copied what it sent, and settles only that. So phone 2 still counts as a
    // change, and the next catching up keeps it.
    await enter('phone', '2')
    return { Code: 0, Data: null }
  }
  await enter('name', '新')
  await save()
  // The button ignores a second tap for a while.
  await pause(500)
  await tap('保存')
  await vi.waitUntil(() => told().length > 1)
  expect(stored).toEqual({ ...begun, name: '新', phone: '2' })
})

test('after a lost answer the list hears of the change, and what was entered can be saved again', async () => {
  const answers = answer
  answer = async () => Promise.reject(new Error('No answer'))
  // The name that was entered may be the stored one by now.
  read = async ({ name }) => (stored?.name === name ? stored : null)
  await enter('name', '新')
  await save()
  // The list is told even without a reply, but `finish` ends before the word of success and the
  // way back.
  expect([told(), tell.mock.calls.length, field('name').value]).toEqual([[], 1, '新'])
  expect(topScreen()?.route).toBe(ROUTE)
  answer = answers
  // The button ignores a second tap for a while.
  await pause(500)
  // The record now goes by the new name, so asking for it by the old one gives null. `ask` goes on
  // to the state that was sent, and finds it.
  await tap('保存')
  await vi.waitUntil(() => told().length > 0)
  expect(told()).toEqual(['保存成功'])
})
