import { computed, ref } from 'vue'
import type { DocumentLine } from '@/bll/product'
import { onlyApply } from '@/common/adapter'
import { changedOnto } from '@/common/changedOnto'
import { deepClone } from '@/common/copy'
import { toNothing } from '@/common/failures'
import { succeeded } from '@/common/succeeded'
import { tellUnknownResult } from '@/common/unknownResult'
import { redirect, showMessage, useOptions, useUndisturbed } from '@/common/wxp'
import { useChanges } from '@/kit/form/useChanges'
import { enteredOnto } from '@/kit/goods/enteredOnto'
import { useStoredSheet } from '@/kit/sheet/detail/useStoredSheet'
import type { SheetDraft } from '@/kit/sheet/save'
import { queryPackageSplitItemDetail, type ProcessingHeader } from '@/services/packageSplitSheet'
import { componentsFor } from './composition'
import { processing } from './processing'

type Draft = Pick<SheetDraft<ProcessingHeader>, 'header' | 'lines'>

/**
 * A document that is read and changed in one place: a stored one, or a new one as soon as the
 * components of its finished goods are known.
 */
export function useProcessing() {
  const { header: begun } = useOptions<{ header: ProcessingHeader }>()
  const undisturbed = useUndisturbed()
  const stored = useStoredSheet(processing)
  const { sheet, load } = stored
  /** What is being changed. The stored document stays as it is until this has been saved. */
  const draft = ref<Draft>()
  const { hasChanges, settle } = useChanges(() => draft.value)
  const shown = computed<Draft | undefined>(() => draft.value ?? sheet.value)
  const isEditingMemo = ref(false)
  const hasNoComposition = ref(false)

  /** The quantity and the components change together, and not before the composition has come. */
  const make = (Qty: number) =>
    onlyApply(async () => {
      const header = draft.value?.header ?? begun
      if (!header) return
      hasNoComposition.value = false
      const reply = await queryPackageSplitItemDetail({ itemId: header.ItemId }).catch(toNothing)
      if (succeeded(reply)) {
        const isNew = !draft.value
        const lines = componentsFor(reply.Data, draft.value?.lines ?? [], Qty)
        draft.value = { header: { ...header, Qty }, lines }
        if (isNew) settle()
      } else hasNoComposition.value = !draft.value
    })
  const begin = () => begun && make(begun.Qty)
  void begin()

  function edit() {
    if (!sheet.value) return
    draft.value = deepClone(sheet.value)
    settle()
  }

  /** What the dialog has reckoned besides would be saved, and soon be wrong. */
  function change(index: number, { Qty, Memo }: DocumentLine) {
    const line = draft.value?.lines[index]
    if (line) Object.assign(line, { Qty, Memo })
  }

  /** Somebody else may have changed the document: what was entered goes on with it as it is now. */
  async function refresh({ header, lines }: Draft) {
    const before = sheet.value
    if (!before) return
    await load()
    const now = sheet.value
    if (!now || now.header.ModifiedCount === before.header.ModifiedCount) return
    draft.value = {
      header: changedOnto(now.header, header, before.header),
      lines: enteredOnto(now.lines, lines, before.lines, ({ ItemId }) => ItemId),
    }
  }

  const save = (changed = draft.value) =>
    onlyApply(async () => {
      if (!changed) return
      const { saving, routes } = processing
      const record = saving.record({ ...changed, stored: [], amount: 0 })
      const send = changed.header.Id ? saving.edit : saving.add
      const reply = await undisturbed(() => send(record).catch(toNothing))
      if (!succeeded(reply)) {
        // Without anything else that has been changed, it was a memo.
        if (draft.value) await refresh(draft.value)
        else isEditingMemo.value = await stored.canRetryMemo(changed.header.Memo)
        return
      }
      const { SheetId: sheetId } = reply.Data
      if (!sheetId) return tellUnknownResult()
      isEditingMemo.value = false
      if (!changed.header.Id) {
        // At once: after a restart, this screen would offer the new document for saving again.
        redirect(routes.detail, { sheetId })
        return showMessage('保存成功!')
      }
      await Promise.all([showMessage('保存成功!'), load()])
      draft.value = undefined
    })

  /** Takes along whatever else has been changed. The memo stays if it is refused. */
  function saveMemo(Memo: string) {
    if (draft.value) draft.value.header.Memo = Memo
    const { header, lines } = shown.value ?? {}
    return header && lines && save({ header: { ...header, Memo }, lines })
  }

  return {
    ...stored,
    shown,
    draft,
    isEditingMemo,
    hasNoComposition,
    hasChanges: () => Boolean(draft.value) && hasChanges(),
    begin,
    make,
    edit,
    change,
    save,
    saveMemo,
  }
}
