/*
 * Checks that a tap on the memo's label moves the focus into its input.
 */
import { expect, test } from 'vitest'
import { showWidget, tap } from '../shared/testing'
import QvMemo from './qv-memo.vue'

test('a tap beside the field leads into it', async () => {
  showWidget(QvMemo)
  await tap('备注')
  expect(document.activeElement?.tagName).toBe('INPUT')
})
