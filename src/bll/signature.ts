import { md5, sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/**
 * The proof that a request comes from the app: upper-case MD5 over the sorted parameters and the
 * app's key. The local back end checks it with this same function.
 */
export function signature(params: Record<string, unknown>, key: string): string {
  const signed = Object.keys(params)
    .filter((name) => !isLeftOut(params[name]))
    .toSorted()
    .map((name) => `${name}=${textOf(params[name])}`)
  return bytesToHex(md5(utf8ToBytes([...signed, `key=${key}`].join('&')))).toUpperCase()
}

/** What is no number is sent as null. */
const isLeftOut = (value: unknown) => value == null || value === '' || Number.isNaN(value)

function textOf(value: unknown): string {
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

/** The same for the account at the service of the cloud printers. */
export const accountSignature = (user: string, key: string, timestamp: number) =>
  bytesToHex(sha1(utf8ToBytes(`${user}${key}${timestamp}`)))
