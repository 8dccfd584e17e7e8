/*
 * Builds what a request carries: its parameters, from the session and the caller's records, and
 * the headers that sign them. createParams reads the session only once autoLogin has succeeded,
 * and its callers must handle undefined, as pictureUpload does.
 */
import { bytesToHex, randomBytes } from '@noble/hashes/utils.js'
import { keys } from '@/common/config'
import { withoutGaps } from '@/common/copy'
import { isVarsen } from '@/common/edition'
import { session } from '@/common/session'
import { apiToken } from './apiToken'
import { loginGate } from './loginGate'
import { signature } from './signature'

export type Params = Record<string, unknown>

/**
 * The common parameters with the given records laid over them, so that a caller's own `BranchId`
 * wins. Nothing at all when nobody is logged in.
 */
export async function createParams(...records: (Params | false | undefined)[]) {
  if (!(await loginGate.autoLogin())) return undefined
  const common: Params = {
    Shopid: session.tenantId,
    BranchId: isVarsen() ? session.selectBranchId : session.branchId,
    OperatorId: session.operatorId,
  }
  // Later records win, so the fixed parameters that pictureUpload passes last override its
  // caller's; Object.assign skips a false or undefined record.
  return Object.assign(common, ...records.map((own) => own && withoutGaps(own))) as Params
}

export async function signedHeader(
  params: unknown,
  more: Record<string, string> = {},
  token?: string,
) {
  // The same three values must be signed and sent, hence one object.
  const signed = {
    apptoken: token ?? (await apiToken()),
    timestamp: String(Date.now()),
    noncestr: bytesToHex(randomBytes(16)),
  }
  return {
    'content-type': 'application/json',
    ...signed,
    sign: signature({ ...(params as Params | undefined), ...signed }, keys.signingKey),
    TenantId: String(session.tenantId || ''),
    ...more,
  }
}
