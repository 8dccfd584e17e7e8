import { cbc } from '@noble/ciphers/aes.js'
import { randomBytes, utf8ToBytes } from '@noble/ciphers/utils.js'
import { keys } from '@/common/config'
import { session } from '@/common/session'

/**
 * Who authorizes, and when, for a device that has the key too. The text is Base64: 16 bytes to
 * start the decryption with, then the encrypted record.
 */
export function authorizationText(): string {
  const { tenantId: TenantId, operatorId: OperatorId } = session
  const record = JSON.stringify({ TenantId, OperatorId, Time: Date.now() })
  const start = randomBytes(16)
  const encrypted = cbc(utf8ToBytes(keys.authorizationKey), start).encrypt(utf8ToBytes(record))
  return btoa(String.fromCharCode(...start, ...encrypted))
}
