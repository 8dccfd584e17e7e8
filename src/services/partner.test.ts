/*
 * Runs the supplier, customer and staff lists in two editions, to check which path is asked, what
 * is sent and that rows come back.
 */
import { expect, test } from 'vitest'
import { loggedInBackend } from '../../backend/testing'
import { session } from '@/common/session'
import {
  GetAllVendor,
  getAreaList,
  getCustomerList,
  getOperatorList,
  getSaleManList,
  getVendorList,
  getWhslePriceList,
} from './partner'

test.each([
  ['varsen', 'qvtool/ClientQVTool/GetQvVendorList', true],
  ['rt', 'qvtool/ClientQVTool/GetAllVendor', false],
] as const)('partners of the %s edition', async (edition, vendorPath, IsWorkerId) => {
  const backend = await loggedInBackend(edition, '1002')
  // Set in both editions, so that only the edition decides whether customers are narrowed to the
  // operator's own.
  session.isSalesman = true
  const asked = () => backend.received.at(-1)

  const page = await GetAllVendor({ Search: '茶业', PageIndex: 0, PageSize: 3 })
  // Callers count pages from 0, the service from 1.
  expect(asked()).toMatchObject({ path: vendorPath, params: { PageIndex: 1 } })
  expect(page?.rows).toHaveLength(3)

  const customers = await getCustomerList({ IsSelectAll: 'Y' })
  // Outside that edition the field is left out altogether, hence undefined and not false.
  expect(asked()?.params.IsWorkerId).toBe(IsWorkerId || undefined)
  const isOwn = ({ WorkerId }: { WorkerId: number | '' }) => WorkerId === session.operatorId
  // In the rt edition this also needs at least one customer of somebody else.
  expect(customers?.rows.every(isOwn)).toBe(IsWorkerId)

  for (const list of [getVendorList({}), getOperatorList(), getSaleManList(), getAreaList()]) {
    const reply = await list
    expect(reply?.rows[0]).toMatchObject({ Name: expect.any(String) })
  }

  // A page is passed on purpose, to see that `ask` drops it.
  await getWhslePriceList({ CustomerId: 1, BranchId: 2, PageIndex: 3, PageSize: 20 })
  expect(asked()?.params).not.toHaveProperty('PageIndex')
  expect(asked()?.params).not.toHaveProperty('PageSize')
})
