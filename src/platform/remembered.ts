import type { CredentialStore } from './services'

/**
 * What the store can't keep, or for once can't read, lasts as long as the page does. Else the store
 * has the say: another window may have changed the secret, or removed it.
 */
export function remembered(store: CredentialStore): CredentialStore {
  const inMemory = new Map<string, string>()
  const kept = new Set<string>()
  // Sealing takes a while: a secret that is still being kept mustn't outlast its removal.
  let last: Promise<unknown> = Promise.resolve()
  function inTurn<T>(step: () => Promise<T>): Promise<T> {
    const end = last.then(step)
    last = end.catch(() => undefined)
    return end
  }

  return {
    async get(name) {
      const secret = inMemory.get(name)
      if (secret !== undefined && !kept.has(name)) return secret
      return inTurn(() => store.get(name)).catch(() => secret)
    },

    async set(name, secret) {
      inMemory.set(name, secret)
      kept.delete(name)
      try {
        await inTurn(() => store.set(name, secret))
        if (inMemory.get(name) === secret) kept.add(name)
      } catch {
        // It lasts in memory.
      }
    },

    async remove(name) {
      inMemory.delete(name)
      await inTurn(() => store.remove(name)).catch(() => undefined)
    },
  }
}
