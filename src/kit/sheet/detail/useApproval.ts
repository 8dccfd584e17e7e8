/*
 * Runs an approval from the question to the next screen, relying on the stored document for the
 * sending and the reloading.
 */
import { onlyApply } from '@/common/adapter'
import { open, showModal, topScreen, useScreen } from '@/common/wxp'
import type { SheetHeader } from '@/services/sheetCalls'
import type { SheetFamily } from '../family'
import type { useStoredSheet } from './useStoredSheet'

/** Asks, approves the document, and goes on to where its family leads from there. */
export function useApproval<Header extends SheetHeader>(
  { routes, detail }: Pick<SheetFamily<Header>, 'routes' | 'detail'>,
  stored: Pick<ReturnType<typeof useStoredSheet<Header>>, 'sheet' | 'asShown' | 'approve'>,
) {
  const screen = useScreen()
  const { sheet, asShown, approve } = stored
  return async () => {
    // Taken before the question, because the document may be loaded again while that stands open.
    const isAsShown = asShown()
    if (!(await showModal({ content: '确认审核？' }))) return
    await onlyApply(async () => {
      if (!(await approve(isAsShown)) || !sheet.value) return
      const next = (await detail.approved?.(sheet.value)) ?? routes.success
      // The family's own step has run by now, but an operator who has left this screen isn't
      // pulled away.
      if (next && topScreen() === screen) open(next, { type: 'approve', sheet: sheet.value })
    })
  }
}
