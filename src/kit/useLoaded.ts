import { ref, shallowRef } from 'vue'
import { toNothing } from '@/common/failures'
import { noteLoaded } from '@/common/wxp'

/**
 * What a screen can't do without. It loads when the screen opens and whenever `load` is called;
 * only while the state is "loaded" may it be changed and saved. Of several loads the last counts.
 */
export function useLoaded<Loaded>(ask: () => Promise<Loaded | undefined>) {
  const loaded = shallowRef<Loaded>()
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  let latest = 0

  async function load() {
    const own = ++latest
    state.value = 'loading'
    const answer = await ask().catch(toNothing)
    if (own !== latest) return
    noteLoaded()
    if (answer) loaded.value = answer
    state.value = answer ? 'loaded' : 'failed'
  }
  void load()

  return { loaded, state, load }
}
