import { computed, nextTick, ref, watch, type Ref } from 'vue'

/**
 * The text of an input. What is being typed stays as it is until the operator leaves, or the value
 * changes by other means: a screen that keeps a number would swallow the "." of "1.5".
 */
export function useTypedText(value: Ref<string | number | null | undefined>) {
  const typed = ref<string>()
  let isTyping = false

  watch(value, () => {
    if (!isTyping) typed.value = undefined
  })

  const text = computed({
    get: () => typed.value ?? String(value.value ?? ''),
    set(entered) {
      typed.value = entered
      isTyping = true
      value.value = entered
      void nextTick(() => (isTyping = false))
    },
  })

  return {
    text,
    /** Begins with an empty input. The value stays until the first key. */
    startEmpty: () => (typed.value = ''),
    leave: () => (typed.value = undefined),
  }
}
