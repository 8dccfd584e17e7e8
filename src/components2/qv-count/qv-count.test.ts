/*
 * Checks the quantity dialog's buttons, its delayed confirmation and its header. showDialog sends
 * all events to one spy by name, so a test can compare their order and see that no others came.
 */
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { showWidget, tap, textsOf } from '../shared/testing'
import QvCountItem from '../qv-count-item/qv-count-item.vue'
import QvCount from './qv-count.vue'

// Holds for the whole file: the delay before a confirmation passes only when a test moves the
// clock.
vi.useFakeTimers()

function showDialog(given: Record<string, unknown> = {}) {
  const heard = vi.fn()
  const listeners = Object.fromEntries(
    ['onCancel', 'onConfirm', 'onDelete', 'onSingleBottomBtnTap'].map((name) => [
      name,
      () => heard(name),
    ]),
  )
  const { operatorBack } = showWidget(QvCount, { title: '红富士苹果', ...given, ...listeners })
  return { operatorBack, heard }
}

test('a double tap confirms once, after the input has settled', async () => {
  const { heard } = showDialog()
  await tap('确定')
  vi.advanceTimersByTime(80)
  await tap('确定')
  // Nothing is heard 80 ms after the first tap. The later tap is answered within 100 ms, so the
  // delay lies between the two.
  expect(heard).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(400)
  expect(heard.mock.calls).toEqual([['onConfirm']])

  // A refused entry can be corrected and confirmed anew.
  await vi.advanceTimersByTimeAsync(100)
  await tap('确定')
  await vi.advanceTimersByTimeAsync(100)
  expect(heard).toHaveBeenCalledTimes(2)
})

test('nothing is confirmed while a field holds no number', async () => {
  const onConfirm = vi.fn()
  // The field stands in the dialog's slot, and its refused text still stops the confirmation and
  // brings the focus back to it.
  showWidget(() => h(QvCount, { onConfirm }, () => h(QvCountItem, { label: '数量' })))
  const input = document.querySelector('input')
  for (const text of ['5个', '5']) {
    if (input) input.value = text
    input?.dispatchEvent(new Event('input'))
    await tap('确定')
    // Long enough for the delay and the block on double taps to end before the next round.
    await vi.advanceTimersByTimeAsync(600)
    expect(onConfirm).toHaveBeenCalledTimes(text === '5' ? 1 : 0)
    if (text !== '5') expect(document.activeElement).toBe(input)
  }
})

test('"back" cancels, and the delete icon answers at once', async () => {
  const { operatorBack, heard } = showDialog()
  await tap('[aria-label=删除]')
  await tap('.van-overlay')
  expect(operatorBack()).toBe(true)
  // The tap on the overlay leaves no entry, and the deletion is there without the clock being
  // moved.
  expect(heard.mock.calls).toEqual([['onDelete'], ['onCancel']])
})

const head = {
  code: '20161',
  headAttributes: [[{ label: '单位：', value: 'kg' }, { label: '生鲜' }]],
}
// The attributes take the place of the code in the new header; switching off either isUseNewHead
// or isPrevent brings the code back.
test.each([
  [{}, '红富士苹果单位：kg生鲜取消确定'],
  [{ isUseNewHead: false }, '红富士苹果20161取消确定'],
  [{ isPrevent: false, singleBottomBtn: true }, '红富士苹果20161关闭'],
])('the header and buttons with %j', (form, text) => {
  showDialog({ ...head, ...form })
  expect(textsOf('.qv-count')).toEqual([text])
})
