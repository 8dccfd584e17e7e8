/*
 * Runs the requisition calls against the test back end after a login. The first test goes through
 * finding, reading and deleting in three editions, which must all give the same shapes. The second
 * checks on one edition that recognised goods become lines and that a purchase receipt lists its
 * goods.
 */
import { expect, test } from 'vitest'
import { loggedInBackend } from '../../backend/testing'
import { session } from '@/common/session'
import { getDate } from '@/utils/date'
import { getPISheetList } from './piSheet'
import { getQueryPISheetDetail } from './psReceiveSheet'
import {
  branchIds,
  getDeltetYHSheets,
  getQueryYhSheetDetail,
  getRequireYhSheetList,
  yhGeneraSheetDetail,
} from './requireSheet'

/**
 * A function, so that each call gets a record of its own with the date of that moment.
 */
const today = () => ({ PageIndex: 0, SheetNo: '', Status: 0, begin: getDate(), end: getDate() })

test.each(['varsen', 'quaden', 'rt'] as const)(
  '%s: requisitions are found, read alike, and deleted until they are approved',
  async (edition) => {
    await loggedInBackend(edition, '1003')
    const open = (await getRequireYhSheetList(today()))?.rows ?? []
    const approved = (await getRequireYhSheetList({ ...today(), Status: 1 }))?.rows ?? []
    const [first, done] = [open[0], approved[0]]
    // Stops with a clear message when the test data is lacking, and lets the compiler take both as
    // defined below.
    if (!first || !done) throw new Error('There are no requisitions')

    const sheet = await getQueryYhSheetDetail({ SheetId: first.Id })
    // `BranchId` must be the asking branch and `shipping` the other in each edition, although the
    // back ends name them the opposite way round.
    expect(sheet).toMatchObject({
      header: {
        BranchId: session.branchId,
        BranchName: '文三路店',
        shipping: { Id: session.tenantId * 10, Name: '总部' },
        ValidDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
      },
    })
    expect(sheet?.lines[0]).toMatchObject({ ItemName: expect.any(String), Qty: expect.any(Number) })

    expect((await getDeltetYHSheets({ Id: done.Id }))?.Code).not.toBe(0)
    expect((await getDeltetYHSheets({ Id: first.Id }))?.Code).toBe(0)
    // Same query as at the start, so a reply kept from then would still have the old length. One
    // fewer also shows that the refused deletion removed nothing.
    expect((await getRequireYhSheetList(today()))?.rows).toHaveLength(open.length - 1)
  },
)

test('recognised goods become lines, and a purchase receipt tells its goods', async () => {
  await loggedInBackend('varsen', '1003')
  // On this edition the shipping branch becomes `BranchId`, so this gives { BranchId: 800010,
  // DBranchId: 800011 }.
  const branches = branchIds({ BranchId: 800011, shipping: { Id: 800010, Name: '总部' } })
  const lines = await yhGeneraSheetDetail({ ...branches, Items: [{ Id: 30, Code: '', Qty: 3 }] })
  expect(lines?.Data).toMatchObject([{ ItemId: 30, ItemName: '乐泡汽水可乐味500ml', Qty: 3 }])

  const [receipt] = (await getPISheetList({ ...today(), BranchId: 0 }))?.rows ?? []
  const goods = await getQueryPISheetDetail({ SheetId: receipt?.Id ?? 0 })
  expect(goods?.StockSheetDetailList[0]).toMatchObject({ SalePrice: expect.any(Number) })
})
