/*
 * Checks which buttons the search bar shows for its flags, what the scan and clear buttons emit,
 * and how typed text reaches `modelValue`. The widget is mounted by `showWidget`, whose reactive
 * `props` serve both ways: they take what the widget emits, and a write to them acts as the
 * parent's.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { platform, usePlatform } from '@/platform/platform'
import { showWidget, tap, textsOf } from '../shared/testing'
import QvSearch from './qv-search.vue'

test.each([
  [{}, ['搜索', '查询']],
  [{ showRight: false, showRight2: true, useRightSlot: true }, ['搜索', '查询']],
  [{ showRight: false, showRight3: true, hideSearchName: true }, ['高级']],
  [{ showLeft: true, leftText: '扫码', showInput: false, showAIBtn: true }, ['扫码', '查询', 'Ai']],
  [{ showInput: false, showRight: false, showRight2: true, showAIBtn: true }, []],
])('the bar with %j', (given, texts) => {
  showWidget(QvSearch, given)
  // Buttons without a text, such as those with just an icon, are left out of the comparison.
  expect(textsOf('main button').filter(Boolean)).toEqual(texts)
})

test.each([
  [false, ['click', '6901234567892']],
  [true, ['open camera', 'click']],
])('the scan button, with a half-screen camera %s', async (halfScreenScan, heard) => {
  usePlatform({ camera: { ...platform.camera, scanCode: async () => '6901234567892' } })
  const events: string[] = []
  showWidget(QvSearch, {
    halfScreenScan,
    showScanBtn: true,
    onScan: ({ detail }: { detail: { ScanResultData: string } }) =>
      events.push(detail.ScanResultData),
    // Vue puts "on" before an event's name, so this hears the event `onScan`, while `onScan` above
    // hears `scan`.
    onOnScan: () => events.push('open camera'),
    onOnClick: () => events.push('click'),
  })
  await tap('[aria-label="扫码"]')
  // The code comes from a promise, after the tap has been told; comparing the whole array checks
  // that order too.
  await vi.waitFor(() => expect(events).toEqual(heard))
})

test('the clear button speaks even when there is nothing to clear', async () => {
  const { props } = showWidget(QvSearch)
  await tap('[aria-label="清空"]')
  // It was undefined before, so the empty text proves that the widget emitted.
  expect(props.modelValue).toBe('')
})

test.each([
  ['a word', false],
  ['a word that it still underlines', true],
])('what a keyboard types is searched for, but no blank after %s', async (_, isComposing) => {
  const { props } = showWidget(QvSearch)
  const input = document.querySelector('input')
  if (isComposing) input?.dispatchEvent(new Event('compositionstart'))
  if (input) input.value = '矿泉水 1.5L '
  input?.dispatchEvent(new InputEvent('input', { isComposing }))
  expect(props.modelValue).toBe('矿泉水 1.5L')
  // Whatever is written into the field would break the word off.
  props.modelValue = '苏打水'
  await nextTick()
  expect(input?.value).toBe(isComposing ? '矿泉水 1.5L ' : '苏打水')
})
