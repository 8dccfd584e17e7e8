import { computed, ref } from 'vue'
import { hiddenAtFirst, listModules } from './dataItems'
import type { FigureName } from './figures'
import { isFlag, useOperatorChoice } from '@/kit/useOperatorChoice'

/** Which data items show: those that the operator chose, or all of them. */
export function useDataItems() {
  const hidden = useOperatorChoice('workplaceHiddenItems', hiddenAtFirst, Array.isArray)
  const isExpanded = useOperatorChoice('workplaceSection3Expanded', false, isFlag)
  const isEditing = ref(false)
  /** What is to be hidden once the operator saves. */
  const draft = ref(new Set<FigureName>())

  const all = computed(() => listModules())
  const chosen = computed(() => listModules(hidden.value))
  const countItems = (modules: typeof all.value) => modules.flatMap(({ items }) => items).length

  return {
    modules: computed(() => (isEditing.value || isExpanded.value ? all.value : chosen.value)),
    isExpanded,
    /** With nothing hidden there is nothing to expand. */
    canExpand: computed(() => countItems(chosen.value) < countItems(all.value)),
    isEditing,
    isChosen: (key: FigureName) => !draft.value.has(key),
    edit() {
      draft.value = new Set(hidden.value)
      isEditing.value = true
    },
    toggle(key: FigureName) {
      if (!draft.value.delete(key)) draft.value.add(key)
    },
    save() {
      hidden.value = [...draft.value]
      isEditing.value = false
    },
  }
}
