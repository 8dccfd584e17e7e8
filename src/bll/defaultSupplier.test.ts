/*
 * Checks that the default supplier is picked by its code, kept both in the session and in storage
 * under the tenant's id, and not replaced once known.
 */
import { beforeEach, expect, test } from 'vitest'
import { session } from '@/common/session'
import { getDefalutSupplier, setDefalutSupplier } from './defaultSupplier'

const other = { Id: 1, Code: '001', Name: '杭州晨光' }
const first = { Id: 2, Code: '000', Name: '默认供应商' }

beforeEach(() => {
  localStorage.clear()
  Object.assign(session, { tenantId: 80001, defalutSuplier: null })
})

test('the supplier "000" becomes the default, and outlives the run of the app', () => {
  setDefalutSupplier([other])
  expect(getDefalutSupplier()).toBeUndefined()
  setDefalutSupplier([other, first])
  session.defalutSuplier = null
  expect(getDefalutSupplier()).toEqual(first)
  // Reading did not refill the session, so the stored supplier is what wins over Id 3 here.
  setDefalutSupplier([{ ...first, Id: 3 }])
  expect(session.defalutSuplier).toEqual(first)
  Object.assign(session, { tenantId: 80002, defalutSuplier: null })
  expect(getDefalutSupplier()).toBeUndefined()
})
