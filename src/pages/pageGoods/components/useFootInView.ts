import { nextTick, useTemplateRef, watch } from 'vue'
import type { LongForm } from './useLongForm'

/** Who reads the code on a shelf looks for stock and picture, which stand at the end of a form. */
export function useFootInView({ state, isFromShelf }: Pick<LongForm, 'state' | 'isFromShelf'>) {
  const foot = useTemplateRef<HTMLElement>('foot')
  watch(state, async () => {
    await nextTick()
    if (isFromShelf) foot.value?.scrollIntoView()
  })
}
