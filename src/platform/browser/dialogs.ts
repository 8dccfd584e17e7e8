/*
 * Asks and tells the user things through shared reactive state. A question fills its field of
 * `dialogState`, and its `answer` empties the field and settles the promise. Toasts and the
 * loading notice are plain values that nobody waits for.
 */
import { reactive, watch } from 'vue'
import type { Dialogs, ModalContent } from '../services'
import { noteShown } from './taps'

interface Question<Answer> {
  id: number
  answer: (answer: Answer) => void
}

/** What `DialogHost.vue` draws. */
export const dialogState = reactive({
  modal: null as (Required<ModalContent> & Question<boolean | undefined>) | null,
  sheet: null as ({ items: string[]; title: string } & Question<number>) | null,
  toast: '',
  loading: '',
  mayLeave: false,
})

// With 'sync', `noteShown` runs at the change itself and not with the next rendering. Closing a
// dialog counts as a change too.
watch(() => [dialogState.modal, dialogState.sheet], noteShown, { flush: 'sync' })

/**
 * Grows with each question, so two that follow one another in the same field can be told apart.
 */
let lastId = 0

export const browserDialogs: Dialogs = {
  modal: (modal) =>
    new Promise((resolve) => {
      dialogState.modal = {
        ...modal,
        id: ++lastId,
        answer(confirmed) {
          dialogState.modal = null
          resolve(confirmed)
        },
      }
    }),

  actionSheet: (items, title) =>
    new Promise((resolve) => {
      dialogState.sheet = {
        items,
        title,
        id: ++lastId,
        answer(index) {
          dialogState.sheet = null
          resolve(index)
        },
      }
    }),

  toast(text) {
    dialogState.toast = text
  },

  loading(title, mayLeave) {
    Object.assign(dialogState, { loading: title, mayLeave })
  },

  dismiss() {
    // A modal without a cancel button can only be confirmed, so dismissing it means true. For a
    // sheet, -1 is the index of no item.
    if (dialogState.modal) dialogState.modal.answer(dialogState.modal.showCancel ? undefined : true)
    else if (dialogState.sheet) dialogState.sheet.answer(-1)
    else return false
    return true
  },
}
