import { onWatcherCleanup, reactive, watch, type Ref } from 'vue'
import type { Choice } from '@/common/pickers'
import { isSameEntry } from '../shared/ChoiceButtons.vue'
import type { FilterRows, FilterValues } from './filterRows'

/**
 * What the lists of the drawer offer, asked for once the drawer opens, and again whenever a row
 * changes that a list depends on. A choice that is no longer on offer gives way to the first one.
 */
export function useFilterLists(rows: FilterRows, values: FilterValues, hasOpened: Ref<boolean>) {
  const lists = reactive<Record<string, readonly Choice[]>>({})
  const coming = new Map<string, Promise<void>>()

  for (const [name, row] of Object.entries(rows)) {
    if (row.kind !== 'list' && row.kind !== 'branches') continue
    const fill = async (asked: ReturnType<typeof row.list>) => {
      let isOvertaken = false
      onWatcherCleanup(() => (isOvertaken = true))
      const list = await asked
      if (isOvertaken) return
      lists[name] = list
      const isOffered = list.some((entry) => isSameEntry(entry, values[name] as Choice))
      if (!isOffered) values[name] = list[0] ?? row.none
    }
    watch(
      () => hasOpened.value && row.list(values),
      (asked) => asked && coming.set(name, fill(asked)),
      { immediate: true },
    )
  }

  /** Resolves when all lists have come. */
  const settled = () => Promise.all(coming.values())
  return { lists, settled }
}
