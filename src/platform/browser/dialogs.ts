import { reactive } from 'vue'
import type { Dialogs, ModalContent } from '../services'

/** What `DialogHost.vue` draws. */
export const dialogState = reactive({
  modal: null as (Required<ModalContent> & { answer: (confirmed: boolean) => void }) | null,
  sheet: null as { items: string[]; title: string; answer: (index: number) => void } | null,
  toast: '',
  loading: '',
})

export const browserDialogs: Dialogs = {
  modal: (modal) =>
    new Promise((resolve) => {
      dialogState.modal = {
        ...modal,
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
        answer(index) {
          dialogState.sheet = null
          resolve(index)
        },
      }
    }),

  toast(text) {
    dialogState.toast = text
  },

  loading(title) {
    dialogState.loading = title
  },

  dismiss() {
    if (dialogState.modal) dialogState.modal.answer(!dialogState.modal.showCancel)
    else if (dialogState.sheet) dialogState.sheet.answer(-1)
    else return false
    return true
  },
}
