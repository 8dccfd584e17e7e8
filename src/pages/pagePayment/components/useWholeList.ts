/*
 * Loads the list as soon as it is called and filters the loaded rows in memory while someone
 * types, so a search sends no request.
 */
import { computed, reactive, ref } from 'vue'
import type { ResponseEnvelope } from '@/common/records'
import { usePagedList } from '@/common/usePagedList'

/** A list that comes whole, and is searched on the phone. */
export function useWholeList<Row extends object>(
  load: () => Promise<(ResponseEnvelope & { rows: Row[] }) | undefined>,
  textsOf: (row: Row) => (string | null | undefined)[],
) {
  const text = ref('')
  // The first text of a row is its key, so it has to tell the rows apart.
  const all = usePagedList<Row>(load, { pageSize: Infinity, keyOf: (row) => textsOf(row)[0] })
  const rows = computed(() => {
    const searched = text.value.trim().toLowerCase()
    return all.rows.value.filter((row) =>
      textsOf(row).some((field) => (field ?? '').toLowerCase().includes(searched)),
    )
  })
  // Counts what the search leaves, not what was loaded.
  const state = computed(() => ({ ...all.state.value, rowCount: rows.value.length }))
  void all.reload()
  return reactive({ text, rows, state, retry: all.retry, refresh: () => all.refresh() })
}
