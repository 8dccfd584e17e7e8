/*
 * Mounts the quantity input on a reactive `Count` and reads the labels of its fields, to see when
 * it asks for packages and when for a plain quantity. Each test logs in to a backend of the
 * edition it needs before it builds the count.
 */
import { reactive } from 'vue'
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { Count } from '@/bll/product'
import { showWidget, tap } from '@/components2/shared/testing'
import WholesaleQuantity from './WholesaleQuantity.vue'

const inputs = () =>
  [...document.querySelectorAll('input')].map((input) => input.getAttribute('aria-label'))

test('nothing is added to a quantity that was only just entered in packages', async () => {
  await loggedInBackend('varsen')
  const count = reactive(new Count())
  count.editItem({ ItemId: 2, ItemCode: '', ItemName: '', Qty: 0, Price: 3 })
  showWidget(WholesaleQuantity, { count })
  await tap('箱数')
  await vi.waitUntil(() => document.querySelector('.packages button'))
  await tap('.packages button')
  count.packageCountValue = 2
  expect(inputs()).toEqual(['箱数', '包装比例', '数量'])
  await tap('数量')
  await vi.waitUntil(() => !document.querySelector('.packages'))
  // Two packages of 12 make 24. Going back to "数量" must keep that number, not add one to it.
  expect([count.countItem.Qty, inputs()]).toEqual([24, ['数量']])
})

test('goods that were found by their package are counted in it', async () => {
  await loggedInBackend('morvel')
  const count = reactive(new Count())
  const line = { ItemId: 2, ItemCode: '', ItemName: '', Qty: 0, Price: 3 }
  count.editItem({ ...line, PackageUnit: '箱', PackageFactor: 12 })
  showWidget(WholesaleQuantity, { count })
  expect(inputs()).toEqual(['包装数量', '包装比例', '数量'])
})
