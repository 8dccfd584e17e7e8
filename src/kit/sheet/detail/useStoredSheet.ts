import { computed, ref, shallowRef, triggerRef } from 'vue'
import { toNothing } from '@/common/failures'
import { behindScreen } from '@/common/http'
import { succeeded } from '@/common/succeeded'
import { onShow, showModal, useOptions, useStillness, useUndisturbed } from '@/common/wxp'
import { asSeen } from '@/kit/asSeen'
import type { SheetHeader, StoredSheet } from '@/services/sheetCalls'
import { totalsOf } from '../cart/useSheetCart'
import { cartLine } from '../cart/line'
import type { SheetFamily } from '../family'

/**
 * The document that a detail screen was opened with, loaded whenever the screen shows. Until it
 * has loaded, and after a load that failed, nothing of it is saved or approved.
 */
export function useStoredSheet<Header extends SheetHeader>({
  lines: { keepsAmounts },
  saving,
  detail,
}: Pick<SheetFamily<Header>, 'lines' | 'saving' | 'detail'>) {
  const undisturbed = useUndisturbed()
  const stillness = useStillness()
  const {
    sheetId,
    orderCode,
    header: begun,
  } = useOptions<{ sheetId: number; orderCode: string; header: SheetHeader }>()
  const SheetId = Number(sheetId)
  const sheet = shallowRef<StoredSheet<Header>>()
  // A new document has nothing to load yet; a damaged link names none at all.
  const state = ref<'loading' | 'loaded' | 'failed'>(SheetId || begun ? 'loading' : 'failed')
  /** Whoever comes back may look on while it is loaded again, and see what can be done with it. */
  const isOpen = computed(() => state.value !== 'failed' && sheet.value?.header.Status === 0)
  const canChange = computed(() => state.value === 'loaded' && isOpen.value)
  let latest = 0

  async function load() {
    if (!SheetId) return
    const own = ++latest
    state.value = 'loading'
    const reply = await saving.load({ SheetId }).catch(toNothing)
    // Other buttons take the place of those that the operator may be about to tap.
    if (reply?.Code === 0 && isOpen.value && reply.header.Status !== 0) await stillness()
    if (own !== latest) return
    if (succeeded(reply, '请求订单数据失败')) {
      const { header, lines } = reply
      // Some back ends name the number only in their lists.
      sheet.value = {
        header: { ...header, Id: SheetId, SheetNo: header.SheetNo || orderCode || '' },
        lines,
      }
      state.value = 'loaded'
    } else state.value = 'failed'
  }
  onShow(() => behindScreen(load, Boolean(sheet.value)))

  /** Sends the whole document again, with another memo. Tells whether that was saved. */
  async function saveMemo(Memo: string): Promise<boolean> {
    if (state.value !== 'loaded') await load()
    if (!sheet.value || !canChange.value) return false
    const { header, lines } = sheet.value
    const written = lines.map((line) => cartLine(line, keepsAmounts))
    const write = (detail.memo && detail.memo.record) || saving.record
    const record = write({
      header: { ...header, Memo },
      lines: written,
      stored: lines,
      amount: totalsOf(written).totalPrice,
    })
    return succeeded(await saving.edit(record).catch(toNothing))
  }

  /**
   * Loads the document again after its memo was refused: somebody else may have changed or approved
   * it, or only the answer was lost. Tells whether the memo can still be saved.
   */
  async function canRetryMemo(memo: string): Promise<boolean> {
    await load()
    const header = sheet.value?.header
    return header?.Status === 0 && header.Memo !== memo
  }

  /** While a question stands open, the document may have been loaded again, or still be loading. */
  const asShown = () =>
    asSeen(
      () => [sheet.value?.header.Status, sheet.value?.header.ModifiedCount],
      async () => {
        while (state.value === 'loading') await load()
        return state.value === 'loaded'
      },
    )

  /** Tells whether the document was approved. Otherwise it shows as the back end has it now. */
  async function approve(
    isAsShown: ReturnType<typeof asShown>,
    isConfirmed = false,
  ): Promise<boolean> {
    const doubt = !isConfirmed && sheet.value && detail.doubt?.(sheet.value)
    if (doubt && !(await showModal({ content: doubt }))) return false
    if (!(await undisturbed(isAsShown)) || !sheet.value) return false
    const { header } = sheet.value
    const reply = await undisturbed(async () =>
      detail.approve?.(header, isConfirmed).catch(toNothing),
    )
    if (reply && !isConfirmed && detail.isWarning?.(reply)) {
      return (
        (await showModal({ content: `${reply.Message}是否继续审核` })) && approve(isAsShown, true)
      )
    }
    const isApproved = succeeded(reply)
    if (isApproved) {
      // Even if it can't be loaded again.
      header.Status = 1
      triggerRef(sheet)
    }
    await load()
    return isApproved
  }

  return { sheet, state, isOpen, canChange, load, saveMemo, canRetryMemo, asShown, approve }
}
