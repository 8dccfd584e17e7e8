/*
 * Mounts the list of document cards with hand-made rows and checks its texts, the events its taps
 * send and its scroll notices. Handlers are passed in as props and get their payload under detail.
 * Changing the returned props afterwards switches the same mounted list from opening documents to
 * quoting them.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { showWidget, tap, textsOf } from '@/components2/shared/testing'
import ComOrderRow from './com-order-row.vue'

const row = { Id: 7, Status: 0, SheetNo: 'PO1', SheetNoFormat: 'PO-1', OperDate: '2026-03-08' }

// Status 2 has no text of its own: it needs one of the two flags to read as approved or stopped.
// Deleting is offered at status 0 alone.
test.each([
  [0, {}, '未审核'],
  [1, {}, '已审核'],
  [2, {}, undefined],
  [2, { isTransferScale: true }, '已审核'],
  [2, { isPromotionCenterSheet: true }, '已终止'],
  [3, {}, '已终止'],
])('status %i with %o reads %s', (Status, given, state) => {
  showWidget(ComOrderRow, { list: [{ ...row, Status }], ...given })
  expect(textsOf('.state')[0]).toBe(state)
  expect(textsOf('[aria-label=删除]')).toHaveLength(Status === 0 ? 1 : 0)
})

test('a card names its partner, and is sealed when paid', () => {
  // The empty InfoName is skipped and VendorName wins over BranchName. Of the two pay statuses,
  // one brings the seal.
  const list = [
    { ...row, InfoName: '', VendorName: '供应商', BranchName: '门店', PayStatus: 2 },
    { ...row, Id: 8, PayStatus: 1 },
  ]
  showWidget(ComOrderRow, { list, content: '已付款' })
  expect(textsOf('strong')).toEqual(['供应商', '已付款'])
})

test('a tap opens the document, picks it when quoting, or deletes it', async () => {
  const heard = { onToDetial: vi.fn(), onBindSelOrder: vi.fn(), onOnDelete: vi.fn() }
  const { props } = showWidget(ComOrderRow, { list: [row], ...heard })
  const detail = { item: row, index: 0 }
  await tap('[aria-label=删除]')
  expect(heard.onOnDelete.mock.calls).toEqual([[{ detail }]])
  // Deleting must not open the document as well.
  expect(heard.onToDetial).not.toHaveBeenCalled()
  await tap('PO-1')
  expect(heard.onToDetial.mock.calls).toEqual([[{ detail }]])

  props.isQuote = true
  await nextTick()
  await tap('PO-1')
  expect(heard.onToDetial).toHaveBeenCalledOnce()
  expect(heard.onBindSelOrder.mock.calls).toEqual([
    [{ detail: { sheetId: 7, sheetNo: 'PO1', sheetNoFormat: 'PO-1', begindate: '' } }],
  ])
})

test('each arrival at an end of the list is told once', () => {
  const heard = { onScrolltolower: vi.fn(), onScrolltoupper: vi.fn() }
  showWidget(ComOrderRow, { list: [row], ...heard })
  const list = document.querySelector('.com-order-row')
  if (!list) throw new Error('There is no list')
  // With these sizes the furthest scroll position is 900 - 300 = 600.
  Object.defineProperties(list, { scrollHeight: { value: 900 }, clientHeight: { value: 300 } })
  // 592 and 600 amount to one call for the bottom, and 5, 9 and 0 to one for the top.
  for (const top of [5, 300, 592, 600, 300, 9, 0]) {
    list.scrollTop = top
    list.dispatchEvent(new Event('scroll'))
  }
  expect(heard.onScrolltolower).toHaveBeenCalledOnce()
  expect(heard.onScrolltoupper).toHaveBeenCalledOnce()
})
