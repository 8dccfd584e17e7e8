import { createStore, del, get, set } from 'idb-keyval'
import type { CredentialStore } from '../services'

interface Sealed {
  iv: Uint8Array<ArrayBuffer>
  secret: ArrayBuffer
}

const KEY = 'key'
const store = () => createStore('credentials', 'sealed')

/**
 * Secrets are encrypted with a key that the browser keeps and never hands out. Pages without
 * a secure context have no such keys: there, secrets last as long as the page.
 */
const canSeal = () => typeof indexedDB !== 'undefined' && globalThis.crypto?.subtle !== undefined
const inMemory = new Map<string, string>()

async function ownKey(): Promise<CryptoKey> {
  const stored = await get<CryptoKey>(KEY, store())
  if (stored) return stored
  const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ])
  await set(KEY, key, store())
  return key
}

export const browserCredentials: CredentialStore = {
  async get(name) {
    if (!canSeal()) return inMemory.get(name)
    const sealed = await get<Sealed>(`secret:${name}`, store())
    if (!sealed) return undefined
    try {
      const algorithm = { name: 'AES-GCM', iv: sealed.iv }
      const plain = await crypto.subtle.decrypt(algorithm, await ownKey(), sealed.secret)
      return new TextDecoder().decode(plain)
    } catch {
      return undefined
    }
  },

  async set(name, secret) {
    if (!canSeal()) {
      inMemory.set(name, secret)
      return
    }
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const algorithm = { name: 'AES-GCM', iv }
    const bytes = new TextEncoder().encode(secret)
    const sealed: Sealed = {
      iv,
      secret: await crypto.subtle.encrypt(algorithm, await ownKey(), bytes),
    }
    await set(`secret:${name}`, sealed, store())
  },

  async remove(name) {
    inMemory.delete(name)
    if (canSeal()) await del(`secret:${name}`, store())
  },
}
