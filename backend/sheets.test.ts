/*
 * Tests `createSheets` with a small family that has both newer and older paths. Handlers are
 * called directly, so neither login nor signature matters. Most tests share one tenant and its
 * stock, so each creates its own receipt; the last makes a new world.
 */
import { expect, test, vi } from 'vitest'
import { goodsOf } from './goods'
import type { Answer, Ask } from './server'
import { createSheets } from './sheets'
import { createWorld, type Tenant } from './world'

const receipts = createSheets({
  code: 'PI',
  newer: 'pi/',
  linesField: 'Lines',
  older: {
    list: 'PIList',
    rowsField: 'Rows',
    detail: 'PIDetail',
    save: 'PISave',
    approve: 'PIApprove',
    remove: 'PIDelete',
  },
  fields: ['VendorId', 'Memo'],
  names: () => ({}),
  // Goods come from a second branch id, so that an approval shows both an increase and a decrease.
  stock: ({ branch }) => ({ to: branch.Id, from: branch.Id + 1 }),
  price: 'PurcPrice',
  example: () => ({}),
})

const [tenant] = createWorld().tenants as [Tenant]
const [operator] = tenant.operators
const BranchId = tenant.branches[0]?.Id ?? 0

/**
 * Refusals come back as answers here, because `createSheets` wraps its calls in `refusing`.
 */
const ask = (path: string, params: object) =>
  receipts.calls[path]?.({ tenant, operator, params } as unknown as Ask<never>) as Answer

/**
 * Quantities are texts, as in a request, and the save turns them into numbers.
 */
const line = (ItemId: number, Qty: string, RowNo: number) => ({ ItemId, Qty, RowNo, Amount: '0' })

/** A receipt with the same goods on two lines. */
function createReceipt() {
  const Lines = [line(1, '3.00', 0), line(1, '5.00', 1), line(2, '7.00', 2)]
  const { Id } = ask('pi/create', { BranchId, Memo: '急', Lines }).Data as { Id: number }
  const sheet = receipts.sheetsOf(tenant).find((one) => one.Id === Id)
  if (!sheet) throw new Error('Nothing was stored')
  const [first, , last] = sheet.lines
  return { sheet, Id, first: first?.Id, last: last?.Id }
}

test.each([
  [
    'newer',
    ({ Id, first, last }: ReturnType<typeof createReceipt>) =>
      ask('pi/edit', {
        Id,
        BranchId,
        ModifiedCount: 0,
        Lines: [line(3, '1.50', 1), { ...line(1, '4.00', 2), Id: first }, { Id: last, ItemId: 0 }],
      }),
  ],
  [
    'older',
    ({ Id, first, last }: ReturnType<typeof createReceipt>) =>
      ask('PISave', {
        Master: { Id, BranchId, ModifiedCount: 0 },
        AddedItems: [line(3, '1.50', 1)],
        ModifiedItems: [{ ...line(1, '4.00', 2), Id: first }],
        DeletedItems: [{ Id: last }],
      }),
  ],
])('the %s back end adds, changes and deletes the lines that a save names', (_, save) => {
  const receipt = createReceipt()
  expect(save(receipt)).toMatchObject({ Code: 0 })
  const { lines, header, ModifiedCount } = receipt.sheet
  // The new line and the untouched one both have `RowNo` 1. Sorting is stable, so the stored line
  // stays ahead; the changed one moved to 2.
  expect(lines.map(({ ItemId, Qty }) => [ItemId, Qty])).toEqual([
    [1, 5],
    [3, 1.5],
    [1, 4],
  ])
  // The memo wasn't sent, so the stored one stays.
  expect({ ...header, ModifiedCount }).toEqual({ Memo: '急', ModifiedCount: 1 })
})

test('lines that name no place come last, also where others have left', () => {
  const { Id, sheet } = createReceipt()
  const [one, another] = sheet.lines
  const edit = (ModifiedCount: number, Lines: object[]) =>
    ask('pi/edit', { Id, BranchId, ModifiedCount, Lines })
  edit(
    0,
    [one, another].map((gone) => ({ Id: gone?.Id, ItemId: 0 })),
  )
  // The line left has `RowNo` 2, so the new one gets 3. Counting the lines instead would give 1
  // and put it first.
  edit(1, [{ ItemId: 3, Qty: '1.00' }])
  expect(sheet.lines.map(({ ItemId }) => ItemId)).toEqual([2, 3])
})

test('an approval moves the goods with the gifts, once', () => {
  const { Id, sheet } = createReceipt()
  const water = goodsOf(tenant).goods[0]?.Stock ?? {}
  // The approval changes the stock object in place, so the comparison needs a copy.
  const before = { ...water }
  Object.assign(sheet.lines[0] ?? {}, { OtherQty: 2 })
  expect(ask('pi/approve', { Id, ModifiedCount: 0 }).Code).toBe(0)
  expect(ask('pi/approve', { Id, ModifiedCount: 1 }).Message).toBe('单据已被其他人审核')
  // The two lines hold 3 and 5, and the gifts add 2, which makes 10.
  expect(water).toEqual({
    ...before,
    [BranchId]: (before[BranchId] ?? 0) + 10,
    [BranchId + 1]: (before[BranchId + 1] ?? 0) - 10,
  })
})

test('there are documents of today, even just after midnight', () => {
  // One minute past midnight, going back up to 12 minutes would reach yesterday, so those
  // documents are set to the start of the day. The world is created after the clock is set,
  // because the examples take their dates from it.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 0, 2, 0, 1) })
  const [another] = createWorld().tenants as [Tenant]
  const query = { tenant: another, params: { PageIndex: 0, BeginDate: '2027-01-02' } }
  expect(receipts.list(query)).toHaveLength(12)
  vi.useRealTimers()
})
