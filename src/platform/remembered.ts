import type { CredentialStore } from './services'

const nothing = () => undefined

/** What the store can't keep lasts as long as the page does. */
export function remembered(store: CredentialStore): CredentialStore {
  const inMemory = new Map<string, string>()
  // Sealing takes a while: a secret that is still being kept mustn't outlast its removal.
  let last: Promise<unknown> = Promise.resolve()
  function inTurn<T>(step: () => Promise<T>): Promise<T | undefined> {
    const end = last.then(step).catch(nothing)
    last = end
    return end
  }

  return {
    get: async (name) => inMemory.get(name) ?? (await inTurn(() => store.get(name))),

    async set(name, secret) {
      inMemory.set(name, secret)
      await inTurn(() => store.set(name, secret))
    },

    async remove(name) {
      inMemory.delete(name)
      await inTurn(() => store.remove(name))
    },
  }
}
