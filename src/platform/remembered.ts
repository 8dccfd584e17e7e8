import type { CredentialStore } from './services'

const nothing = () => undefined

/** What the store can't keep lasts as long as the page does. */
export function remembered(store: CredentialStore): CredentialStore {
  const inMemory = new Map<string, string>()
  return {
    get: async (name) => inMemory.get(name) ?? (await store.get(name).catch(nothing)),

    async set(name, secret) {
      inMemory.set(name, secret)
      await store.set(name, secret).catch(nothing)
    },

    async remove(name) {
      inMemory.delete(name)
      await store.remove(name).catch(nothing)
    },
  }
}
