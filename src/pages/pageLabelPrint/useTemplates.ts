/*
 * Loads the label templates, reloads them on a broadcast and opens the designer to add or edit
 * one.
 */
import { computed } from 'vue'
import { eventOn } from '@/common/broadcast'
import type { LabelViewConfig } from '@/common/labelTemplate'
import { open, showMessage } from '@/common/wxp'
import { useLoaded } from '@/kit/useLoaded'
import { loadTemplates, MOST_TEMPLATES } from './labelConfig'

const DESIGNER = '/pages/pageLabelPrint/templateSet/templateSet'

/** The tenant's templates, and the ways to the designer. They come anew when it has changed any. */
export function useTemplates() {
  let mayComeFromStorage = true
  const { loaded, state, load } = useLoaded(async () => {
    const templates = await loadTemplates(mayComeFromStorage)
    // Only a list that arrived empty is announced; an undefined one is not.
    if (templates?.length === 0) void showMessage('暂无模板')
    return templates
  })
  eventOn<boolean>('updateLabelViewConfig', (useCache) => {
    // Must be set before load, which reads it; later loads keep the last value.
    mayComeFromStorage = useCache
    void load()
  })

  function add() {
    // A list that hasn't loaded counts as 0.
    if ((loaded.value?.length ?? 0) < MOST_TEMPLATES) open(DESIGNER)
    else void showMessage(`模板最多只能添加${MOST_TEMPLATES}个`)
  }

  return {
    templates: computed(() => loaded.value ?? []),
    state,
    load,
    add,
    edit: (data: LabelViewConfig) => open(DESIGNER, { data }),
  }
}
