import { createStore, del, get, set, update } from 'idb-keyval'
import { remembered } from '../remembered'

interface Sealed {
  iv: Uint8Array<ArrayBuffer>
  secret: ArrayBuffer
}

const KEY = 'key'
const store = createStore('credentials', 'sealed')

/**
 * Secrets are encrypted with a key that the browser keeps and never hands out. Without a secure
 * context it has none.
 */
export const browserCredentials = remembered({ get: unseal, set: seal, remove: forget })

async function seal(name: string, secret: string) {
  const iv = crypto.getRandomValues(new Uint8Array(12))
  const bytes = new TextEncoder().encode(secret)
  const sealed: Sealed = {
    iv,
    secret: await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await ownKey(), bytes),
  }
  await set(`secret:${name}`, sealed, store)
}

async function unseal(name: string): Promise<string | undefined> {
  const sealed = await get<Sealed>(`secret:${name}`, store)
  if (!sealed) return undefined
  const algorithm = { name: 'AES-GCM', iv: sealed.iv }
  const bytes = await crypto.subtle.decrypt(algorithm, await ownKey(), sealed.secret)
  return new TextDecoder().decode(bytes)
}

async function forget(name: string) {
  await del(`secret:${name}`, store)
}

async function ownKey(): Promise<CryptoKey> {
  const stored = await get<CryptoKey>(KEY, store)
  if (stored) return stored
  let key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ])
  // Another secret, or another window, may have made one meanwhile.
  await update<CryptoKey>(KEY, (other) => (key = other ?? key), store)
  return key
}
