/*
 * Checks that the figures of an `ItemReference` are dots until an answer comes and numbers
 * afterwards. The services are mocked, so each test sets a reply, calls a loading method and reads
 * `data`. Failed or overtaken answers must leave the figures alone.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { showMessage } from '@/common/wxp'
import * as service from '@/services/product'
import { ItemReference } from './itemReference'

vi.mock(import('@/services/product'))
// Only `showMessage` is replaced; the module's other exports stay real for the code that imports
// them.
vi.mock(import('@/common/wxp'), async (original) => ({
  ...(await original()),
  showMessage: vi.fn(),
}))
const { getDeliverySheetItem, getItemDetails, queryItemInfo } = vi.mocked(service)
const path = 'api/v1/chain/sheet/yh/queryiteminfo'

beforeEach(() => vi.clearAllMocks())

test('the older figures: only what is given is asked for, and empty figures are 0', async () => {
  const reference = reactive(new ItemReference(true))
  expect(reference.data.WeekSaleQty).toBe('...')
  const ItemData = { WeekSaleQty: '', QuantityStock: 7 }
  getDeliverySheetItem.mockResolvedValue({ Code: 0, Data: null, ItemData })
  await reference.getItemReferenceForPs('690100', 3, undefined, 80001)
  expect(getDeliverySheetItem).toHaveBeenCalledWith(
    { ItemCode: '690100', BranchId: 3, SelectTenantId: 80001 },
    true,
  )
  // The empty text becomes 0 through `figure || 0`; `MonthSaleQty`, absent from the reply, gets
  // its 0 from `filled`.
  expect(reference.data).toMatchObject({ WeekSaleQty: 0, QuantityStock: 7, MonthSaleQty: 0 })

  getItemDetails.mockResolvedValue({ Code: 1, Message: '商品不存在', Data: null, ItemData })
  await reference.getItemReference({ ItemCode: '690101' })
  // `load` doesn't wait for the message, so the expectation is retried until it holds.
  await vi.waitFor(() => expect(showMessage).toHaveBeenCalledWith('商品不存在'))
  getItemDetails.mockRejectedValue(new Error('offline'))
  await reference.getItemReference({ ItemCode: '690102' })
  expect(reference.data.QuantityStock).toBe(7)
})

test('the newer figures: those of the sales win', async () => {
  const reference = new ItemReference(true)
  const Data = { result: { MonthSaleQty: 1, StockQty: 5 }, saleResult: { MonthSaleQty: 30 } }
  queryItemInfo.mockResolvedValue({ Code: 0, Data })
  await reference.getItemReferenceNew({ ItemId: 1 }, '')
  expect(queryItemInfo).not.toHaveBeenCalled()
  await reference.getItemReferenceNew({ ItemId: 1 }, path)
  // `saleResult` is spread after `result`, so its 30 replaces the 1. `DStockQty` is in neither and
  // becomes 0.
  expect(reference.data).toMatchObject({ MonthSaleQty: 30, StockQty: 5, DStockQty: 0 })
})

test('an answer for the line before comes too late', async () => {
  // Through `reactive`, `data` reads back as a proxy. `load` therefore has to compare with what it
  // read back, not with the plain object it assigned.
  const reference = reactive(new ItemReference(true))
  const answers: ((StockQty: number) => void)[] = []
  queryItemInfo.mockImplementation(
    () =>
      new Promise((resolve) => {
        answers.push((StockQty) =>
          resolve({ Code: 0, Data: { result: { StockQty }, saleResult: {} } }),
        )
      }),
  )
  const first = reference.getItemReferenceNew({ ItemId: 1 }, path)
  reference.initItemReferenceNew()
  const second = reference.getItemReferenceNew({ ItemId: 2 }, path)
  // Goods 1 answer after `data` was replaced, so their 1 is dropped and the dots stay for goods 2.
  answers[0]?.(1)
  await first
  expect(reference.data.StockQty).toBe('...')
  answers[1]?.(2)
  await second
  expect(reference.data.StockQty).toBe(2)
})
