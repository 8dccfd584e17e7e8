import { ref } from 'vue'

/** Binds the lists of a form, each by its name, so that one at a time is open. */
export function useOneOpen() {
  const opened = ref('')
  return (name: string) => ({
    open: opened.value === name,
    'onUpdate:open': (isOpen: boolean) => (opened.value = isOpen ? name : ''),
  })
}
