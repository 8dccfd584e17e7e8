import { onlyOnceRun } from '@/common/adapter'
import { getHost } from '@/common/config'
import { RootType } from '@/common/enums'
import { failure, HttpRequest, QUIET_TIMEOUT } from '@/common/http'
import { session } from '@/common/session'
import { unconfirmed } from './unconfirmed'

/** For requests that concern no operator. Nobody ever logs in on it. */
let ownToken = ''

/** The token of whoever is logged in, else the app's own; never the one that has been refused. */
export async function apiToken({ isQuiet = false, refused = '' } = {}): Promise<string> {
  const known = [session.apiToken, ownToken].find((token) => token && token !== refused)
  return known ?? (ownToken = await onlyOnceRun('apiToken', () => newToken({ isQuiet })))
}

const SPARE_LIFE = 10 * 60_000
let spare = { token: Promise.resolve(''), until: 0 }

/** Asks for the token of a login while the operator is still typing. */
export function fetchLoginToken() {
  const token = newToken({ isQuiet: true }).catch(() => '')
  spare = { token, until: Date.now() + SPARE_LIFE }
}

/** The token that waits for the next login. */
export const spareToken = () => (Date.now() < spare.until ? spare.token : undefined)

/** A token for one login. */
export async function loginToken(how = { isQuiet: false }): Promise<string> {
  const { token, until } = spare
  spare = { token, until: 0 }
  return (Date.now() < until && (await token)) || newToken(how)
}

/** A token on which nobody has logged in yet. Rejects, once that has been told, without one. */
async function newToken({ isQuiet = false } = {}): Promise<string> {
  const reply = await new HttpRequest({
    name: '获取接口令牌',
    key: 'Token',
    host: getHost(RootType.passport),
    url: unconfirmed.token,
    isCache: false,
    showLoading: false,
    isQuiet,
    timeout: isQuiet ? QUIET_TIMEOUT : undefined,
  }).request<{ Code: number; Message?: string; Data?: string }>()
  if (reply?.Code === 0 && reply.Data) return reply.Data
  const message = reply?.Message || '获取接口令牌失败'
  throw failure(message, isQuiet)
}
