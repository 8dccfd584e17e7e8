/*
 * Keeps one setting for each operator, as JSON under a key made of tenant, operator and name. A
 * login changes the key, and the watcher then reads the choice again. Writing goes to the ref, and
 * to storage only while there is a key.
 */
import { computed, shallowRef, watch } from 'vue'
import { session } from '@/common/session'
import { platform } from '@/common/wxp'

/** What an operator chose on this phone. It changes with the login, and nobody's isn't kept. */
export function useOperatorChoice<T>(
  name: string,
  initial: T,
  isKnown: (stored: unknown) => boolean,
) {
  const key = computed(() => {
    const { tenantId, operatorId } = session
    return tenantId && operatorId ? `${tenantId}_${operatorId}_${name}` : ''
  })
  const choice = shallowRef(initial)

  watch(
    key,
    () => {
      const stored = readStored(key.value)
      choice.value = isKnown(stored) ? (stored as T) : initial
    },
    { immediate: true },
  )

  return computed({
    get: () => choice.value,
    set(chosen) {
      choice.value = chosen
      if (key.value) platform.storage.set(key.value, JSON.stringify(chosen))
    },
  })
}

export const isFlag = (stored: unknown) => typeof stored === 'boolean'

/**
 * A missing entry gives null and broken JSON undefined; `isFlag` refuses both, so the initial
 * value applies.
 */
function readStored(key: string): unknown {
  try {
    return JSON.parse(platform.storage.get(key) ?? 'null')
  } catch {
    return undefined
  }
}
