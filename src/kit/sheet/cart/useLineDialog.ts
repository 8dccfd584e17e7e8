import { reactive } from 'vue'
import { Count, type DocumentLine } from '@/bll/product'
import { wholeQty } from '@/bll/product/arithmetic'

export type LineDialog = ReturnType<typeof useLineDialog>

/** The quantity dialog of a cart, opened with a line. */
export function useLineDialog(
  remove: (line: DocumentLine) => void,
  allowsNegative: boolean,
  /** Tells the operator what is wrong, and the dialog stays open. */
  isSound: (line: DocumentLine) => boolean,
) {
  const count = reactive(new Count())
  if (allowsNegative) count.enableNagative()
  let opened = {} as DocumentLine
  let editing: Promise<DocumentLine | undefined> | undefined
  let answer: (line?: DocumentLine) => void = () => undefined

  function close(line?: DocumentLine) {
    count.closeCount()
    count.showBoxesCount = false
    answer(line)
  }

  return {
    count,
    /** Resolves with the changed line, if there is one. */
    edit(line: DocumentLine) {
      opened = line
      count.editItem(line, () => (count.showExtraCount = false))
      editing = new Promise((resolve) => (answer = resolve))
      return editing
    },
    /** Resolves when no line is being edited. */
    closed: async () => void (await editing),
    cancel: () => close(),
    remove() {
      remove(opened)
      close()
    },
    confirm() {
      if (!count.isLegalPrice() || !(allowsNegative || count.isNagativeCount())) return
      if (!isSound({ ...count.countItem, Qty: wholeQty(count.countItem) })) return
      count.updateCountValues()
      close(count.countItem)
    },
  }
}
