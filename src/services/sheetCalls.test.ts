import { expect, test } from 'vitest'
import { loggedInBackend } from '../../backend/testing'
import { session } from '@/common/session'
import { calls } from './poSheet'

test('try', async () => {
  for (const edition of ['varsen', 'rt'] as const) {
    await loggedInBackend(edition)
    const { branchId } = session
    const list = await calls.list({ PageIndex: 0, SheetNo: '', Status: -1, begin: '2020-01-01', end: '2090-01-01', VendorId: 0, BranchId: branchId })
    console.log(list?.rows.length, list?.rows[0])
    const detail = await calls.detail({ SheetId: list?.rows[0]?.Id ?? 0 })
    console.log(detail?.QvToolStockSheetModel, detail?.StockSheetDetailList[0])
    console.log(await calls.approve({ Id: list?.rows[0]?.Id ?? 0, ModifiedCount: 4, BranchId: 3 }))
  }
})
