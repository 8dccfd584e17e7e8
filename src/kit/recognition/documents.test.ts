/*
 * Runs the entries of `documentImports` against the test back end, one cart and edition at a time.
 * The first test checks both directions: which parties of the header reach the request, and that
 * the reply holds the line. The second switches the session's price grants and asks `takesPrices`
 * again.
 */
import { expect, test } from 'vitest'
import { loggedInBackend, type tenants } from '../../../backend/testing'
import { session } from '@/common/session'
import { documentImports } from './documents'

const supplied = { VendorId: 2 }
const sold = { CustomerId: 3 }
const asked = { BranchId: 2, shipping: { Id: 1, Name: '总部' } }

test.each<[cart: string, edition: keyof typeof tenants, header: object, sent: object]>([
  ['buyOrderCommit', 'varsen', supplied, supplied],
  ['buyOrderCommit', 'rt', supplied, supplied],
  ['receiveGoodsCommit', 'quaden', supplied, supplied],
  ['returnGoodsCommit', 'morvel', supplied, supplied],
  // The branch that ships comes first.
  ['requireGoodsCommit', 'dalvo', asked, { BranchId: 1, DBranchId: 2 }],
  ['DOOrderCommit', 'varsen', { BranchId: 1, DBranchId: 2 }, { BranchId: 1, DBranchId: 2 }],
  ['pfOrderCommit', 'varsen', sold, sold],
  ['pfSaleOrderCommit', 'dalvo', sold, sold],
  ['pfReturnOrderCommit', 'varsen', sold, sold],
  ['inventoryListCommit', 'varsen', { BranchId: 2 }, { BranchId: 2 }],
])('%s of %s gets its lines', async (cart, edition, header, sent) => {
  // The carts are found by the end of their route, and an unknown name leaves `reply` undefined,
  // which fails the first expectation.
  const { received } = await loggedInBackend(edition)
  const [, found] = Object.entries(documentImports).find(([route]) => route.endsWith(cart)) ?? []
  const Items = [{ Id: 246, Code: '20246', Qty: 3, Price: 0 }]
  const reply = await found?.send({ BranchId: 9, Memo: '', ...header }, Items)
  expect(reply?.Data).toMatchObject([{ ItemId: 246, ItemName: '香蕉', Qty: 3 }])
  // `sent` comes after `BranchId: 9` and overrides it: a supplier's document keeps 9, while the
  // requisition expects 1 as branch and 2 as `DBranchId`.
  expect(received.at(-1)?.params).toMatchObject({ BranchId: 9, ...sent, Items })
})

test('prices go along where the operator may see and change them', async () => {
  await loggedInBackend()
  const takes = (cart: string) =>
    Object.entries(documentImports)
      .find(([route]) => route.endsWith(cart))?.[1]
      .takesPrices()
  for (const isAllowed of [true, false]) {
    Object.assign(session, { hasInPriceGrant: isAllowed, hasDeliveryPriceGrant: isAllowed })
    expect(await takes('receiveGoodsCommit')).toBe(isAllowed)
    expect(await takes('requireGoodsCommit')).toBe(isAllowed)
  }
  // The stock count passes no price rule, so the default of `importWith` answers false.
  expect(await takes('inventoryListCommit')).toBe(false)
})
