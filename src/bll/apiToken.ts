import { onlyOnceRun } from '@/common/adapter'
import { getHost } from '@/common/config'
import { RootType } from '@/common/enums'
import { HttpRequest } from '@/common/http'
import type { ResponseEnvelope } from '@/common/records'
import { session } from '@/common/session'
import { platform } from '@/common/wxp'

const CREDENTIAL = 'apiToken'

/** The token that every request carries: the session's, else the phone's, else a new one. */
export async function apiToken(isQuiet = false): Promise<string> {
  session.apiToken ||= (await platform.credentials.get(CREDENTIAL)) ?? (await fetchToken(isQuiet))
  return session.apiToken
}

/** The next request asks for a new token. */
export async function dropApiToken() {
  session.apiToken = ''
  await platform.credentials.remove(CREDENTIAL)
}

function fetchToken(isQuiet: boolean): Promise<string> {
  return onlyOnceRun('fetchToken', async () => {
    const reply = await new HttpRequest({
      name: '获取接口令牌',
      key: 'Token',
      host: getHost(RootType.passport),
      url: 'Token',
      isCache: false,
      showLoading: false,
      isQuiet,
    }).request<ResponseEnvelope<string>>()
    const token = reply?.Code === 0 ? reply.Data : ''
    if (token) await platform.credentials.set(CREDENTIAL, token)
    return token
  })
}
