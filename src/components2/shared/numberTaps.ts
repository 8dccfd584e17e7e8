/** A phone number is corrected, and not typed anew. */
const PHONE_NUMBER = /^\d{8,}$/

/** The field has the focus, but nothing has been tapped, typed or marked there since. */
let isNew = false

const hasMarked = ({ selectionStart, selectionEnd }: HTMLInputElement) =>
  selectionStart !== selectionEnd

/**
 * For the input of a number: the tap that leads into it marks the number, so that the first key
 * replaces it. Most fingers land before the digits of a number on the right, where 24 typed to a 0
 * would make 240.
 */
export const numberTaps = {
  focus: () => void (isNew = true),
  input: () => void (isNew = false),
  pointerdown({ currentTarget }: Event) {
    const field = currentTarget as HTMLInputElement
    if (field === document.activeElement && hasMarked(field)) isNew = false
  },
  mousedown({ currentTarget, button }: MouseEvent) {
    if (button !== 0) return
    const field = currentTarget as HTMLInputElement
    // After Tab has led elsewhere, the page still has it marked, and would take the click for a drag.
    if (field !== document.activeElement) getSelection()?.removeAllRanges()
    const isWhole = field.selectionStart === 0 && field.selectionEnd === field.value.length
    // Chromium sets no cursor where a finger taps on what is marked.
    if (isWhole) field.setSelectionRange(0, 0)
  },
  click({ currentTarget }: Event) {
    const field = currentTarget as HTMLInputElement
    const marks = isNew && !PHONE_NUMBER.test(field.value)
    isNew = false
    if (field.readOnly || hasMarked(field)) return
    const end = field.value.length
    if (marks) field.select()
    else if (field.selectionEnd === 0) field.setSelectionRange(end, end)
  },
}
