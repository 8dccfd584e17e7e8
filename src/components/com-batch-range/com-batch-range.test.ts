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
    if (named) named.click()
    else await tap(name)
    await nextTick()
  }
  expect(closeTypePopup).toHaveBeenCalledOnce()
  return okEvent.mock.lastCall?.[0].detail.checkDetail.map(({ Code, Name }) => [Code, Name])
}

test('a category is picked with all below it, until one of them is taken out', async () => {
  await loggedInBackend()
  const unfold = '[aria-label=展开]'
  const whole = await pickOf(1, '生鲜', '确定')
  expect(whole).toEqual([
    ['03', '生鲜'],
    ['0301', '水果'],
    ['030101', '当季水果'],
    ['0302', '蔬菜'],
    ['030201', '叶菜'],
  ])
  const parts = await pickOf(1, '食品', unfold, '饮料', '乳品', '休闲食品', '粮油', '确定')
  expect(parts?.map(([, name]) => name)).toEqual(['方便食品', '方便面', '火腿肠', '调味品', '酱油'])
})

test('of suppliers there is one, of brands any number, and cancelling picks nothing', async () => {
  await loggedInBackend()
  expect(await pickOf(2, '山野', '清源', '确定')).toEqual([
    ['001', '清源'],
    ['002', '山野'],
  ])
  const suppliers = await pickOf(4, '杭州晨光食品批发有限公司', '自采供应商', '确定')
  expect(suppliers?.map(([, name]) => name)).toEqual(['自采供应商'])
  expect(await pickOf(4, '自采供应商', '取消')).toBeUndefined()
})
