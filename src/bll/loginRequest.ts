import { TenantType } from '@/common/enums'
import { toNothing } from '@/common/failures'
import { failure, OFFLINE, QUIET_TIMEOUT } from '@/common/http'
import type { ResponseEnvelope } from '@/common/records'
import { showMessage } from '@/common/wxp'
import { findTenant, requestLogin, type LoginReply, type TenantHome } from '@/services/account'
import { loginToken, spareToken } from './apiToken'
import type { AccountId, Login } from './savedAccounts'

type Found = ResponseEnvelope<TenantHome | null> | undefined
/** A question about a tenant, on the token of the login that it is for. */
let ahead: { code: string; token: Promise<string>; found: Promise<Found> } | undefined

/** Asks where a tenant is at home while the operator is still typing. */
export function findTenantAhead(code: string) {
  const token = spareToken()
  if (!code || !token || (ahead?.code === code && ahead.token === token)) return
  const how = { showLoading: false, isQuiet: true, timeout: QUIET_TIMEOUT }
  const found = token
    .then((given) => (given ? findTenant(code, { ...how, token: given }) : undefined))
    .catch(toNothing)
  ahead = { code, token, found }
}

/** What has been found ahead for this login. */
async function foundAhead(code: string, token: string): Promise<Found> {
  if (ahead?.code !== code || (await ahead.token) !== token) return undefined
  const found = await ahead.found
  return found?.Data ? found : undefined
}

/** The login that the back end gives the account; nothing where it has been refused. */
export async function requestAccess(
  { TenantCode, OperatorCode, Password }: AccountId & { Password: string },
  refused: (reply: LoginReply) => void,
  isQuiet = false,
): Promise<Login | undefined> {
  const token = await loginToken({ isQuiet })
  const timeout = isQuiet ? QUIET_TIMEOUT : undefined
  const how = { token, showLoading: false, isQuiet, timeout }
  const found =
    (await foundAhead(TenantCode, token)) ?? reached(await findTenant(TenantCode, how), isQuiet)
  const home = homeOf(found, isQuiet)
  if (!home) return undefined
  const reply = reached(await requestLogin(home, { OperatorCode, Password }, how), isQuiet)
  const info = reply?.QvTenantInfo
  if (reply?.Code === 0 && info) return { info, token }
  if (reply) refused(reply)
  return undefined
}

function reached<Reply extends ResponseEnvelope>(reply: Reply | undefined, isQuiet: boolean) {
  if (reply?.Code === OFFLINE) throw failure(reply.Message ?? '', isQuiet)
  return reply
}

function homeOf(reply: Found, isQuiet: boolean): TenantHome | undefined {
  const home = reply?.Code === 0 ? reply.Data : undefined
  if (!home) {
    const reason = reply?.Code === 0 ? '' : reply?.Message
    const message = reason || '账号或密码错误'
    if (isQuiet) throw failure(message, isQuiet)
    void showMessage(message)
    return undefined
  }
  // The platform also knows editions that have an app of their own, such as the one for catering.
  const isServedHere = Object.values<number>(TenantType).includes(home.ProductType)
  if (!isServedHere) void showMessage('暂不支持该版本的商户登录')
  return isServedHere ? home : undefined
}

export function tellRefusal({ Message }: LoginReply) {
  void showMessage(Message || '账号或密码错误')
}
