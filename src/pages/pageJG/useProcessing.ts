import { computed, ref } from 'vue'
import type { DocumentLine } from '@/bll/product'
import { onlyApply } from '@/common/adapter'
import { changedOnto } from '@/common/changedOnto'
import { deepClone } from '@/common/copy'
import { toNothing } from '@/common/failures'
import { succeeded } from '@/common/succeeded'
import { tellUnknownResult } from '@/common/unknownResult'
import { useKnown } from '@/common/useKnown'
import { redirect, showMessage, useOptions, useUndisturbed } from '@/common/wxp'
import { useChanges } from '@/kit/form/useChanges'
import { enteredOnto } from '@/kit/goods/enteredOnto'
import { useStoredSheet } from '@/kit/sheet/detail/useStoredSheet'
import type { SheetDraft } from '@/kit/sheet/save'
import { queryPackageSplitItemDetail, type ProcessingHeader } from '@/services/packageSplitSheet'
import { componentsFor } from './composition'
import { processing } from './processing'

type Draft = Pick<SheetDraft<ProcessingHeader>, 'header' | 'lines'>

const countsOf = ({ header, lines }: Draft) =>
  [header, ...lines].map(({ Qty }) => Number(Qty)).join()

function draftOnto(now: Draft, here: Draft, was: Draft): Draft {
  const header = changedOnto(now.header, here.header, was.header)
  const lines = enteredOnto(now.lines, here.lines, was.lines, ({ ItemId }) => ItemId)
  if (Number(now.header.Qty) === Number(here.header.Qty)) return { header, lines }
  // Components were counted for the quantity that they stand with. Memos stand for themselves.
  const counted = countsOf(here) === countsOf(was) ? now : here
  const memos = new Map(lines.map(({ ItemId, Memo }) => [ItemId, Memo]))
  return {
    header: { ...header, Qty: counted.header.Qty },
    lines: counted.lines.map((line) => ({ ...line, Memo: memos.get(line.ItemId) ?? line.Memo })),
  }
}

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
  const known = useKnown<Draft>([])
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
    known.settle(sheet.value)
    settle()
  }

  /** What the dialog has reckoned besides would be saved, and soon be wrong. */
  function change(index: number, { Qty, Memo }: DocumentLine) {
    const line = draft.value?.lines[index]
    if (line) Object.assign(line, { Qty, Memo })
  }

  /**
   * Somebody else may have changed the document: what was entered goes on with it as it is now. Tells
   * whether that can be had.
   */
  async function catchUp(): Promise<boolean> {
    if (!sheet.value || !draft.value) return true
    await load()
    if (stored.state.value !== 'loaded') return false
    draft.value = deepClone(known.takeOver(sheet.value, draft.value, draftOnto))
    settle(sheet.value)
    return true
  }

  const save = () =>
    onlyApply(async () => {
      if (known.isUnsure() && !(await undisturbed(catchUp))) return
      const changed = draft.value
      if (!changed) return
      const { saving, routes } = processing
      const record = saving.record({ ...changed, stored: [], amount: 0 })
      const send = changed.header.Id ? saving.edit : saving.add
      const reply = await undisturbed(() => known.send(changed, () => send(record)))
      if (!succeeded(reply)) {
        if (!known.isUnsure()) await catchUp()
        if (sheet.value?.header.Status) {
          // Somebody else has approved it: it can only be looked at.
          draft.value = undefined
          isEditingMemo.value = false
        }
        return
      }
      const { SheetId: sheetId } = reply.Data
      if (!sheetId) return tellUnknownResult()
      known.settle(changed)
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
    if (!draft.value) edit()
    if (draft.value) draft.value.header.Memo = Memo
    return save()
  }

  return {
    ...stored,
    shown,
    draft,
    isEditingMemo,
    hasNoComposition,
    hasChanges: () => Boolean(draft.value) && (known.isUnsure() || hasChanges()),
    begin,
    make,
    edit,
    change,
    save,
    saveMemo,
  }
}
