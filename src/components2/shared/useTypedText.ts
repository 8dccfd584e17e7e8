import { computed, nextTick, ref, watch, type Ref } from 'vue'
import { halfWidth, numberFault, plainNumber, type NumberRule } from '@/common/numberEntry'

type Value = string | number | null | undefined

/** What tells a number field from one for texts. */
interface NumberField extends NumberRule {
  name: string
  /** Left empty, it gets its old value back. */
  required?: boolean
}

/**
 * The text of an input. What is being typed stays as it is until the operator leaves, or the value
 * changes by other means: a screen that keeps a number would swallow the "." of "1.5". A text that
 * a number field refuses doesn't reach the value, not even by its first digits, and stays until it is
 * corrected.
 */
export function useTypedText(value: Ref<Value>, numberField: () => NumberField | undefined) {
  const typed = ref<string>()
  /** What an empty input stands for: the old value until the first key, then nothing. */
  let behindEmpty: Value = ''
  /** The value before its first key. A refused text brings it back. */
  let former = value.value
  let isTyping = false

  watch(value, () => {
    if (isTyping) return
    typed.value = undefined
    former = value.value
  })

  const text = computed(() => typed.value ?? String(value.value ?? ''))

  const fault = computed(() => {
    const field = numberField()
    return field && typed.value
      ? numberFault(plainNumber(typed.value), field.name, field)
      : undefined
  })

  function enter(entered: Value, isUndone = false) {
    isTyping = true
    value.value = entered
    void nextTick(() => {
      isTyping = false
      // What a scanner typed here and took back may be the value that its screen has set since.
      if (isUndone && value.value !== entered) typed.value = undefined
    })
  }

  function onInput(event: Event) {
    const input = event.target as HTMLInputElement
    const entered = input.value
    const { isComposing, inputType } = event as InputEvent
    const field = numberField()
    const plain = field ? plainNumber(entered) : entered
    // The choice of a word would break off if its text changed.
    const shown = field && !isComposing ? halfWidth(entered) : entered
    if (shown === text.value) return
    if (shown !== entered) rewrite(input, shown)
    typed.value = shown
    // Undone is also what a scanner typed.
    const isUndone = inputType === 'historyUndo'
    const isErased = !isUndone && !field?.required
    if (plain === '' && isErased) behindEmpty = ''
    if (plain === '') enter(behindEmpty, isUndone)
    else if (fault.value) enter(former)
    else enter(field ? plain.replace(/\.$/, '') : plain)
  }

  return {
    text,
    fault,
    onInput,
    /** `startsEmpty` empties the input; the value stays until the first key. */
    arrive(startsEmpty: boolean) {
      if (fault.value) return
      behindEmpty = former = value.value
      if (startsEmpty) typed.value = ''
    },
    leave() {
      if (!fault.value) typed.value = undefined
    },
  }
}

/** Corrects characters, and leaves the cursor where it is: on its own it would go to the end. */
function rewrite(input: HTMLInputElement, text: string) {
  const cursor = input.value.slice(0, input.selectionEnd ?? undefined).trimStart().length
  input.value = text
  input.setSelectionRange(cursor, cursor)
}
