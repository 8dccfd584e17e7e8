/*
 * Runs a screen of goods lines the way an operator uses it: searching, scanning, ticking in the
 * panel, and editing in the dialog. The rules look goods up in a fixed stock of five, and a test
 * may override some of them before the screen starts. Searches go through useGoodsLines, which
 * either joins a goods and opens its dialog or opens the panel; the tests then read the line names
 * and the messages told.
 */
import { h } from 'vue'
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { pause, relaunch } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { connectScanner, enter, runScreens, shown, shows } from '@/kit/testing'
import { dialogState } from '@/platform/browser/dialogs'
import GoodsLines from './GoodsLines.vue'
import type { LineRules, NamedGoods } from './lineRules'
import { useGoodsLines } from './useGoodsLines'

type Line = NamedGoods & { Value: number }

const goods = (ItemId: number): NamedGoods => ({
  ItemId,
  ItemCode: `690${ItemId}`,
  ItemName: `商品${ItemId}`,
})
const stock = [1, 2, 3, 4, 5].map(goods)

const rules: LineRules<NamedGoods, Line> = {
  // An empty text matches all five goods, as in a search by category alone. Pages after the first
  // are empty, so the list comes to an end.
  async find({ text, PageIndex }) {
    const rows = stock.filter(({ ItemName }) => ItemName.includes(text))
    return { Code: 0, Data: null, rows: PageIndex === 0 ? rows : [] }
  },
  begin: (found) => ({ ...found, Value: 0 }),
  limit: 3,
  // A line begins at 0 and is therefore refused until the raise button has added 1.
  fault: ({ Value }) => (Value > 0 ? undefined : '请输入数值'),
  words: {
    removal: '删除？',
    clearing: '全部删除？',
    again: { ticked: '已在列表中', found: '已经在列表中' },
  },
}

const SCREEN = 'pages/goods/lines'
const save = vi.fn(async () => true)
let current: LineRules<NamedGoods, Line>
const { told } = runScreens({
  [SCREEN]: {
    setup() {
      const entry = useGoodsLines(current)
      return () =>
        h(
          GoodsLines<NamedGoods, Line>,
          { entry, save, saveText: '保存', hasChanges: () => false },
          {
            line: ({ line }: { line: Line }) => `值${line.Value}`,
            dialog: ({ line }: { line: Line }) =>
              h('button', { id: 'raise', onClick: () => line.Value++ }),
          },
        )
    },
  },
})

const read = connectScanner()

async function show(own: Partial<typeof rules> = {}) {
  // Has to come before the relaunch, because setup reads the rules when the screen is built. Words
  // given here replace the whole set, not single entries.
  current = { ...rules, ...own }
  relaunch(SCREEN)
  await shown('开始添加商品吧')
}

async function find(text: string) {
  await enter('[type=search]', text)
  await tap('搜索')
}

const names = () => textsOf('.goods-lines article h2')
const confirm = () => tap('.qv-count footer button:last-child')
/** Of quick taps the dialog hears only the first. */
const closed = () =>
  vi.waitUntil(
    async () => {
      // Looks again every 150 ms and confirms only while the dialog is there. A line still at 0
      // would keep it open until the wait times out.
      if (!document.querySelector('.qv-count')) return true
      await confirm()
      return false
    },
    { interval: 150, timeout: 5000 },
  )

test('several goods are ticked at once, each once and no more than there is room for', async () => {
  await show()
  await find('商品')
  await shown('选好了')
  // The fourth tap is refused: no lines, 3 ticked and 1 more make 4, over the limit of 3.
  for (const { ItemName } of stock.slice(0, 4)) await tap(ItemName)
  expect(told()).toEqual(['单据明细数量超出3项'])
  await pause(0)
  await tap('全选')
  await tap('选好了')
  expect(told()).toHaveLength(2)
  await pause(0)
  // The refused join kept the ticks, so this second tap clears them before two goods are picked
  // singly.
  await tap('全选')
  await tap('商品2')
  await tap('商品1')
  await tap('选好了')
  await vi.waitUntil(() => names().length === 2)
  expect(names()).toEqual(['商品1', '商品2'])

  await find('商品')
  await shown('选好了')
  await tap('.goods-panel .row')
  expect(told().at(-1)).toBe('已在列表中')
  await pause(0)
  await tap('清空')
  expect(told().at(-1)).toBe('全部删除？')
  await vi.waitUntil(() => names().length === 0)
})

test('ticks stay while others are looked for, until the operator turns away', async () => {
  await show()
  await find('商品')
  await shown('选好了')
  await tap('商品1')
  await find('无此商品')
  await shown('未查询到相关商品')
  await tap('选好了')
  // Nothing was found, but 商品1 is still ticked, so the panel opened again. Joining alone, it gets
  // its dialog.
  await shown('确定')
  await tap('#raise')
  await closed()

  await find('商品')
  await shown('选好了')
  await tap('商品2')
  // Turning away empties the ticks, so 商品2 never becomes a line.
  await tap('.mask')
  await find('商品')
  await shown('选好了')
  await tap('商品3')
  // Found alone, it joins with what was ticked before.
  await find('商品4')
  await shown('确定')
  expect(names()).toEqual(['商品4', '商品3', '商品1'])
})

test('of a category with a single goods nothing joins before it is ticked', async () => {
  await show({ find: async () => ({ Code: 0, Data: null, rows: stock.slice(0, 1) }) })
  // Without a text the search goes through narrow, which opens the panel even for one row, where a
  // typed text would have joined it.
  await tap('搜索')
  await shown('选好了')
  expect(names()).toEqual([])
})

test('what is typed while others are still looked for stands alone', async () => {
  let answer: () => void = () => undefined
  const held = new Promise<void>((resolve) => (answer = resolve))
  await show({
    // Holds back only the search without text, so that the later one for 商品3 is answered first.
    async find(query) {
      if (!query.text) await held
      return rules.find(query)
    },
  })
  await tap('搜索')
  await find('商品3')
  await shown('确定')
  // The typed search has raised the count of searches from 1 to 2, so the late answer no longer
  // opens the panel.
  answer()
  await pause(0)
  expect([names(), shows('选好了')]).toEqual([['商品3'], false])
})

test('a code that nobody knows hides no category', async () => {
  await loggedInBackend()
  await show()
  // The code stays behind as the search text. Choosing a category has to drop it, or 6999 would be
  // looked for within 食品 and the panel would stay closed.
  read('6999')
  await vi.waitUntil(() => dialogState.toast === '未查询到相关商品')
  await tap('筛选')
  await shown('食品')
  await tap('食品')
  await tap('确定')
  await shown('选好了')
})

test('a goods found alone opens its dialog, which stays until its line is sound', async () => {
  await show()
  await find('商品3')
  await shown('确定')
  // The value is still 0, so confirming brings the message and leaves the dialog open.
  await confirm()
  await vi.waitUntil(() => told().includes('请输入数值'))
  await tap('#raise')
  await closed()
  await shown('值1')
  await find('商品3')
  await vi.waitUntil(() => dialogState.toast === '已经在列表中')
  expect(names()).toEqual(['商品3'])

  // Ticked with others it has no dialog, so saving asks for what is missing.
  await find('商品')
  await shown('选好了')
  // With 商品3 already a line, these two just fill the limit of 3.
  await tap('商品4')
  await tap('商品5')
  await tap('选好了')
  await tap('保存')
  await shown('确定')
  expect(told().at(-1)).toBe('商品4：请输入数值')
  expect(save).not.toHaveBeenCalled()
})

// With repeats a second line begins at 0. Without the words for a repeated goods, its one line
// opens again and goes from 1 to 2.
test.each([
  { repeats: true, lines: ['商品1', '商品1'] },
  { words: { removal: '' }, lines: ['商品1'] },
])('a goods that is found again has the lines $lines', async ({ lines, ...own }) => {
  await show(own)
  for (const _ of [1, 2]) {
    await find('商品1')
    await shown('确定')
    await tap('#raise')
    await closed()
  }
  expect(names()).toEqual(lines)
})
