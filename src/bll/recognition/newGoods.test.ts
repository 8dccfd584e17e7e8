/*
 * Runs `fileGoods` against a test backend for several tenants and operators. Each case compares
 * the result, the text of the first dialog and the items sent to `batchcreate`. The dialog mock
 * and `session` are shared by the tests, so each sets or clears what it relies on.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { loggedInBackend, type tenants } from '../../../backend/testing'
import { session } from '@/common/session'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { usePlatform } from '@/platform/platform'
import type { Dialogs } from '@/platform/services'
import { fileGoods } from './newGoods'

const modal = vi.fn<Dialogs['modal']>(async () => true)
// `void` keeps the mock from being returned: Vitest would take a returned function for a cleanup
// and call it after the test.
beforeEach(() => void modal.mockClear())

const cake = { Code: '6970', Name: '米花糖', UnitName: '袋', PurcPrice: 7, SalePrice: 12 }

// `goods` is laid over `cake`; an empty `message` means that filing succeeds. A sale price of 6 is
// below the cost of 7 and refused, while 7 passes, as equal prices are allowed.
test.each<[keyof typeof tenants, operator: string, goods: object, message: string, filed: object]>([
  // The unit is the one that was read, and its id goes with it.
  ['varsen', '1001', {}, '', { UnitName: '袋', CategoryId: 3, SalePrice: 12 }],
  ['varsen', '1001', { UnitName: '坛' }, '', { UnitName: '瓶', UnitId: 1 }],
  ['varsen', '1001', { SalePrice: 6 }, '商品设置了零售价必须大于或等于进价！', {}],
  ['varsen', '1001', { SalePrice: 7 }, '', {}],
  ['morvel', '1001', {}, '', { SelfCode: '6970' }],
  ['quaden', '1001', {}, '请为商品[6970]选择供应商', {}],
  ['quaden', '1001', { VendorId: 2 }, '', { VendorId: 2 }],
  ['varsen', '1003', {}, '您暂无权限访问此页面！', {}],
  // Its stores get their goods from the head office.
  ['quaden', '1002', { VendorId: 2 }, '您暂无权限访问此页面！', {}],
])('%s, %s: %o', async (edition, operator, goods, message, filed) => {
  const { received } = await loggedInBackend(edition, operator)
  usePlatform({ dialogs: { ...browserPlatform.dialogs, modal } })
  // Operator 1002 has this right too, so that refusal has to come from elsewhere.
  session.goodAddUse = operator !== '1003'
  expect(await fileGoods([{ ...cake, ...goods }])).toBe(!message)
  expect(modal.mock.calls[0]?.[0].content ?? '').toContain(message)
  const sent = received.find(({ path }) => path.endsWith('batchcreate'))?.params.Items
  if (message) expect(sent).toBeUndefined()
  else expect(sent).toMatchObject([filed])
})

test('nothing is filed unchecked while the settings are unknown', async () => {
  const backend = await loggedInBackend()
  usePlatform({ dialogs: { ...browserPlatform.dialogs, modal } })
  session.goodAddUse = true
  // Without settings the rules can't be checked, so `fileGoods` has to stop before it sends
  // anything.
  backend.trouble = { path: 'item/setting', status: 404 }
  expect(await fileGoods([cake])).toBe(false)
  expect(backend.received.some(({ path }) => path.endsWith('batchcreate'))).toBe(false)
})
