import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import type { RecognizedProduct } from '@/bll/recognition/products'
import { showWidget, tap } from '@/components2/shared/testing'
import ProductEdit from './ProductEdit.vue'

const cola: RecognizedProduct = {
  Id: 1,
  name: '可乐 ',
  readName: '米花糖',
  code: '01',
  barcode: '01',
  qty: 24,
  price: 4.17,
  amount: 100,
}

/** Taps into a field, types into it unless there is nothing to type, and leaves it. */
function visit(label: string, text?: string) {
  const row = [...document.querySelectorAll('.qv-form-row')].find((one) =>
    one.textContent.includes(label),
  )
  const input = row?.querySelector('input') ?? document.createElement('input')
  input.dispatchEvent(new Event('focus'))
  if (text) input.value = text
  if (text) input.dispatchEvent(new Event('input'))
  input.dispatchEvent(new Event('blur'))
}

test.each<[typed: Record<string, string>, expected: object, read?: object]>([
  // Its amount alone stands on the paper.
  [{ 数量: '25' }, { price: 4, amount: 100, doubts: undefined }, { doubts: { price: 'reckoned' } }],
  [{ 单价: '5' }, { price: 5, amount: 120 }, { doubts: { price: 'reckoned' } }],
  [
    {},
    { doubts: { price: 'unread' } },
    { price: undefined, amount: undefined, doubts: { price: 'unread' } },
  ],
  // Amounts on paper aren't always what the prices come to, and no field keeps a blank at the end.
  [{}, cola],
  [{ 数量: '10' }, { Id: 1, amount: 41.7 }],
  [{ 金额: '96' }, { price: 4 }],
  [{ 货号: '697' }, { Id: undefined, code: '697', name: '米花糖' }],
  // From then on, that's its name.
  [
    { 货号: '697', 品名: '芝麻糖' },
    { name: '芝麻糖', readName: undefined },
  ],
])('with %j typed', async (typed, expected, read) => {
  await loggedInBackend()
  const onChange = vi.fn()
  showWidget(ProductEdit, { product: { ...cola, ...read }, onChange })
  for (const label of ['数量', '单价', '金额']) visit(label)
  for (const [label, text] of Object.entries(typed)) visit(label, text)
  await tap('确定')
  await vi.waitUntil(() => onChange.mock.calls.length > 0)
  expect(onChange.mock.lastCall?.[0]).toMatchObject(expected)
})
