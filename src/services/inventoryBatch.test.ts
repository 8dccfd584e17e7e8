/*
 * Runs the count-sheet calls and goods recognition against a logged-in test back end. The first
 * test looks at the requests that arrived there, the other two at the answers handed back. Each
 * test logs in before it calls anything.
 */
import { expect, test } from 'vitest'
import { alterAnswers, loggedInBackend } from '../../backend/testing'
import { session } from '@/common/session'
import { CRImportItem } from './crSheet'
import { getQueryAllSheet, getQueryBatchNoDetail } from './inventoryBatch'

// Where the branch is undefined, the session's own is expected, as only varsen sends the one
// chosen for reports.
test.each([
  ['varsen', 7],
  ['rt', undefined],
] as const)('%s: lists are those of the reports’ branch: %s', async (edition, branch) => {
  const backend = await loggedInBackend(edition)
  session.reportselectBranchId = 7
  const days = { begin: '2026-03-01', end: '2026-03-02' }
  await getQueryAllSheet({ SheetNo: '', Status: -1, PageIndex: 0, ...days })
  await getQueryBatchNoDetail({ SheetId: 1, PageIndex: 1 })
  const [sheets, differences] = backend.received.map(({ params }) => params)
  // Status -1 goes out as 2, page 0 as page 1, and the end day runs to its last moment.
  expect(sheets).toMatchObject({
    BranchId: branch ?? session.branchId,
    Status: 2,
    PageIndex: 1,
    StartDate: '2026-03-01',
    EndDate: '2026-03-02 23:59:59.997',
  })
  expect(differences).toMatchObject({ PageIndex: 2, PageSize: 20 })
})

test('an answer without the batch is damaged, unless it comes from behind the last page', async () => {
  await loggedInBackend()
  alterAnswers<{ Data?: object }>('QueryBatchNoDetail', (reply) => {
    Object.assign(reply, { Code: 0, Data: undefined })
  })
  const ask = (PageIndex: number) => getQueryBatchNoDetail({ SheetId: 1, PageIndex })
  // Page 0 without a batch fails, while page 1 passes with no rows because its index is above 0.
  expect([await ask(0), await ask(1)]).toMatchObject([
    { Message: '加载失败' },
    { Code: 0, rows: [] },
  ])
})

test('recognised goods become lines that a range can be tested on', async () => {
  await loggedInBackend()
  const Items = [{ Id: 1, Code: '6901000001001', Qty: 3, Price: 0 }]
  const reply = await CRImportItem({ BranchId: session.branchId, Items })
  expect(reply?.Data).toMatchObject([
    { ItemId: 1, ItemCode: '6901000001001', Qty: 3, CategoryCode: '010101', BrandCode: '001' },
  ])
  // What goods cost isn't for everybody who counts.
  expect(reply?.Data?.[0]?.Price).toBe(2)
})
