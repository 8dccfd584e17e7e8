/*
 * Mounts the range popup against a test backend, taps through it by visible names and compares
 * what it hands over on confirming. The same helper serves categories, brands and suppliers, which
 * differ by the type number passed in. Expected codes show how picks spread down a category tree
 * and how suppliers exclude each other.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import type { CheckDetailEntry } from '@/bll/inventoryRange'
import { showWidget, tap } from '@/components2/shared/testing'
import ComBatchRange from './com-batch-range.vue'

async function pickOf(curType: number, ...taps: string[]) {
  const okEvent = vi.fn<(event: { detail: { checkDetail: CheckDetailEntry[] } }) => void>()
  const closeTypePopup = vi.fn()
  showWidget(ComBatchRange, { curType, onOkEvent: okEvent, onCloseTypePopup: closeTypePopup })
  await vi.waitUntil(() => document.querySelector('[role=checkbox]'))
  for (const name of taps) {
    const named = [...document.querySelectorAll<HTMLElement>('[role=checkbox]')].find(
      ({ textContent }) => textContent.trim() === name,
    )
    // A row is matched by its exact trimmed name and clicked directly; buttons and selectors go
    // through tap.
    if (named) named.click()
    else await tap(name)
    await nextTick()
  }
  expect(closeTypePopup).toHaveBeenCalledOnce()
  // Undefined when nothing was handed over, which is how a cancel is told from an empty pick.
  return okEvent.mock.lastCall?.[0].detail.checkDetail.map(({ Code, Name }) => [Code, Name])
}

test('a category is picked with all below it, until one of them is taken out', async () => {
  await loggedInBackend()
  const whole = (await pickOf(1, '食品', '确定')) ?? []
  const codes = whole.map(([code]) => code)
  expect(codes.slice(0, 3)).toEqual(['01', '0101', '010101'])
  expect(codes).toEqual(codes.toSorted())

  const parts = await pickOf(1, '食品', '[aria-label=展开]', '饮料', '确定')
  // Taking out 0101 removes everything below it and also 01 above, which is no longer whole; the
  // other categories under 01 stay.
  expect(parts).toEqual(whole.filter(([code = '']) => !/^(01|0101.*)$/.test(code)))
})

test('of suppliers there is one, of brands any number, and cancelling picks nothing', async () => {
  await loggedInBackend()
  // Tapped in reverse, yet returned in the order of their codes.
  expect(await pickOf(2, '山野', '清源', '确定')).toEqual([
    ['001', '清源'],
    ['002', '山野'],
  ])
  const suppliers = await pickOf(4, '杭州晨光食品批发有限公司', '自采供应商', '确定')
  expect(suppliers?.map(([, name]) => name)).toEqual(['自采供应商'])
  expect(await pickOf(4, '自采供应商', '取消')).toBeUndefined()
})
