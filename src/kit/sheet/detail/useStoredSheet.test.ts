/*
 * Mounts a detail screen against a test back end with slow answers, and checks what can be done
 * while the document loads for the first time and again.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { pause } from '@/common/wxp'
import { showScreen } from '@/kit/home/testing'
import { dialogState } from '@/platform/browser/dialogs'
import { getPOSheetDetails, getPOSheetList } from '@/services/poSheet'
import type { SheetFamily } from '../family'
import { useStoredSheet } from './useStoredSheet'

test('whoever comes back reads on, and changes nothing until the document is there again', async () => {
  const backend = await loggedInBackend()
  const query = { SheetNo: '', Status: 0, begin: '2000-01-01', end: '2999-01-01', PageIndex: 0 }
  const row = (await getPOSheetList(query))?.rows[0]
  const edit = vi.fn<() => Promise<object>>(async () => ({ Code: 0 }))
  const saving = { load: getPOSheetDetails, record: () => ({}), edit }
  const family = { lines: {}, saving, detail: {} }
  let paper: ReturnType<typeof useStoredSheet> | undefined
  const { hooks } = showScreen(
    {
      setup() {
        paper = useStoredSheet(family as unknown as SheetFamily)
        return () => null
      },
    },
    { sheetId: row?.Id },
  )
  const show = () => {
    for (const hook of hooks.show) hook()
    return pause(100)
  }
  // Answers take longer than the pause of 100 in `show`, so the checks that follow it meet a load
  // still under way.
  backend.trouble = { delay: 200 }
  await show()
  expect(dialogState.loading).not.toBe('')
  await vi.waitUntil(() => paper?.canChange.value)
  await pause(100)

  await show()
  expect(dialogState.loading).toBe('')
  // The document from the first load stays open to look at, but can't be changed yet.
  expect([paper?.isOpen.value, paper?.canChange.value]).toEqual([true, false])
  // Called during the load, this starts another one and waits for it, so `edit` isn't reached
  // after 100.
  const isSaved = paper?.saveMemo('下午三点送货')
  await pause(100)
  expect(edit).not.toHaveBeenCalled()
  expect(await isSaved).toBe(true)
})
