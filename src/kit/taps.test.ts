/*
 * Two small screens are mounted in the test page and tapped with made-up clicks, to check that a
 * hasty second tap does nothing to a button that has just come under the finger, while an intended
 * tap still works. The buttons push their names into `heard`, removed codes and confirmed scans
 * land there too, and the tests empty it before the taps they count. `scanned`, `isAsking` and
 * `isListOpen` steer from outside what the goods screen draws. All of this is shared by the tests
 * in the file, so `beforeEach` opens the goods screen anew.
 */
import { createApp, defineComponent, h, nextTick, ref } from 'vue'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { usePagedList } from '@/common/usePagedList'
import {
  bringTyped,
  open,
  pause,
  relaunch,
  showLoading,
  showMessage,
  typeAhead,
} from '@/common/wxp'
import QvCount from '@/components2/qv-count/qv-count.vue'
import QvCountItem from '@/components2/qv-count-item/qv-count-item.vue'
import QvSelect from '@/components2/qv-select/qv-select.vue'
import Overlay from '@/components2/shared/Overlay.vue'
import { showScreens } from '@/components2/shared/testing'
import DialogHost from '@/platform/browser/DialogHost.vue'
import LongList from './LongList.vue'
import RemoveButton from './RemoveButton.vue'
import { useLoaded } from './useLoaded'

const GOODS = 'pages/goods/goods'
const COUPON = 'pages/goods/coupon'

const heard: string[] = []
const isAsking = ref(false)
const isListOpen = ref(false)
/** Codes that were scanned ahead. */
const scanned = ref<string[]>([])
let arrive: () => void = () => undefined

/**
 * The key gives a button of another name its own element. The name is noted before `act` runs, so
 * even a button without an action can be counted.
 */
const button = (name: string, act?: () => unknown) => {
  const onClick = () => {
    heard.push(name)
    act?.()
  }
  return h('button', { key: name, onClick }, name)
}

interface Row {
  Id: string
}

const goods = defineComponent(() => {
  // Drinks come first. Tapping "日用品" reloads the same list with soap and toothpaste, so that "香皂"
  // appears through a load.
  const { rows, reload } = usePagedList<Row, { kind: string }>(async ({ kind }) => {
    const names = kind === '饮料' ? ['可乐', '雪碧'] : ['香皂', '牙膏']
    return { Code: 0, Data: null, rows: names.map((Id) => ({ Id })) }
  })
  void reload({ kind: '饮料' })
  const takeAway = (row: Row) => (rows.value = rows.value.filter((one) => one !== row))
  // The codes are drawn with their position as key. Once "条码一" is gone, the same `RemoveButton`
  // shows "条码二", and a second tap would meet a component that was there all along.
  const codes = ref(['条码一', '条码二'])
  const takeCode = (code: string) => {
    heard.push(code)
    codes.value = codes.value.filter((one) => one !== code)
  }
  const close = () => (isListOpen.value = false)
  // Takes one code per confirmation. The next gets a `QvCount` of its own, as that is keyed by the
  // code; with none left, nothing is pushed.
  const confirm = () => heard.push(...scanned.value.splice(0, 1))
  return () => [
    button('日用品', () => reload({ kind: '日用品' })),
    h(
      LongList<Row>,
      { rows: rows.value, keyOf: ({ Id }) => Id },
      { default: ({ row }: { row: Row }) => button(row.Id, () => takeAway(row)) },
    ),
    codes.value.map((code, key) =>
      h(RemoveButton, { key, onRemove: () => takeCode(code) }, () => code),
    ),
    h(QvSelect, { modelValue: isListOpen.value, data: [{ Id: 1, Name: '指定' }], onSelect: close }),
    scanned.value
      .slice(0, 1)
      .map((code) =>
        h(QvCount, { key: code, onConfirm: confirm }, () =>
          h(QvCountItem, { label: '数量', focus: true }),
        ),
      ),
    button('优惠券', () => open(COUPON)),
    h(Overlay, { modelValue: isAsking.value }, () =>
      button('完成', () => (isAsking.value = false)),
    ),
  ]
})

const coupon = defineComponent(() => {
  // The load stays open until a test calls `arrive`, and "核销" isn't drawn before that. Each
  // opening of the screen replaces `arrive`.
  const { loaded } = useLoaded(() => new Promise<true>((resolve) => (arrive = () => resolve(true))))
  return () => [button('说明'), loaded.value && button('核销')]
})

showScreens({ [GOODS]: goods, [COUPON]: coupon })
createApp(DialogHost).mount(document.body.appendChild(document.createElement('main')))

/** A finger, or a key where `detail` is 0. All buttons stand in one place unless it says otherwise. */
async function tap(name: string, clientX = 100, detail = 1) {
  const buttons = () => [...document.querySelectorAll('button, [role=status]')]
  // The last match in the document wins. The loading indicator is no button, which is why elements
  // with the role "status" are searched as well.
  const target = await vi.waitUntil(() => buttons().findLast((one) => one.textContent === name))
  const how = { bubbles: true, cancelable: true, clientX, clientY: 100, detail }
  const click = new MouseEvent('click', how)
  // By the clock of the test, where it has one.
  Object.defineProperty(click, 'timeStamp', { value: performance.now() })
  target.dispatchEvent(click)
  await pause(0)
}

beforeEach(async () => {
  scanned.value = []
  relaunch(GOODS)
  await vi.waitUntil(() => document.body.textContent.includes('可乐'))
  // A key press stands between the last tap of one test and the first of the next, which hit the
  // same spot.
  dispatchEvent(new Event('keydown'))
})

test.each([
  ['a question uncovers', '确定', '可乐', () => void showMessage('已兑换')],
  ['a dialog uncovers', '完成', '可乐', () => void (isAsking.value = true)],
  ['a drop-down list uncovers', '指定', '可乐', () => void (isListOpen.value = true)],
  ['a screen brings', '优惠券', '说明'],
  ['has loaded', '日用品', '香皂'],
  ['takes the place of a row', '可乐', '雪碧'],
  ['takes the place of a removed row', '条码一', '条码二'],
])('a double tap does nothing to what %s', async (_, first, second, begin = () => undefined) => {
  begin()
  await nextTick()
  await tap(first)
  // The first tap is meant to work, and only what follows it counts. The same spot must stay dead
  // for two more taps; 100 pixels further on, the tap is heard.
  heard.length = 0
  await tap(second)
  await tap(second)
  expect(heard).toEqual([])
  await tap(second, 200)
  expect(heard).toEqual([second])
})

test('whoever means what they tap is never held up', async () => {
  await tap('优惠券')
  // Parts the tap that opened the screen from the next one, which falls on what that tap brought.
  await pause(650)
  await tap('说明')
  heard.length = 0
  arrive()
  await nextTick()
  // By a key, and the same button again.
  await tap('核销', 100, 0)
  await tap('说明')
  expect(heard).toEqual(['核销', '说明'])
  for (const code of ['6901000001001', '6901000002008']) {
    dispatchEvent(new Event('keydown'))
    const answer = showMessage(code)
    await nextTick()
    await tap('确定')
    // Settles only once the message is answered, so a swallowed tap would leave the test hanging
    // here.
    await answer
  }
})

test('whoever confirms what was scanned ahead is only kept from a double tap', async () => {
  // However busy the machine is, the taps come in this time.
  vi.useFakeTimers({ toFake: ['performance'] })
  // Brings the real clock back even if an expectation fails. Only `performance` is faked, so the
  // pauses below still take real time.
  onTestFinished(() => void vi.useRealTimers())
  scanned.value = ['一', '二', '三']
  heard.length = 0
  await tap('确定')
  // Waiting moves this clock, too.
  await vi.waitUntil(() => heard.length === 1, { interval: 5 })
  await tap('确定')
  // Leaves a wrongly accepted second tap time to show up; without the pause the check could pass
  // too early.
  await pause(200)
  expect(heard).toEqual(['一'])
  for (const count of [2, 3]) {
    // After 350 ms on the faked clock a tap counts again: the second confirmation takes "二", the
    // third "三".
    vi.advanceTimersByTime(350)
    await tap('确定')
    await vi.waitUntil(() => heard.length === count)
  }
})

test.each([
  ['a typed quantity', '24', false, 1],
  ['none that confirms itself', '24', true, 0],
  ['no empty field', '', false, 0],
])('after a tap on the loading indicator, "确定" takes %s', async (_, text, hasEnded, times) => {
  const stopLoading = showLoading()
  await tap('加载中..')
  stopLoading()
  // The typed text is set by hand instead of by key events, and handed over before the field
  // exists. The scanned code then brings the field that receives it.
  const ahead = typeAhead(() => true)
  Object.assign(ahead, { text, hasEnded })
  bringTyped(ahead)
  heard.length = 0
  scanned.value = ['一']
  await vi.waitUntil(() => document.querySelector('input')?.value === text)
  await tap('确定')
  // Two of the cases expect no confirmation, which only means something after a wait.
  await pause(150)
  expect(heard).toHaveLength(times)
})
