import { onlyOnceRun, throttleRun } from '@/common/adapter'
import { clearAppSharedData } from '@/common/appSharedData'
import { eventEmit } from '@/common/broadcast'
import { isDalvo, isOnlyVarsen, isRt } from '@/common/edition'
import { CacheType, TenantType } from '@/common/enums'
import { log } from '@/common/log'
import { getCacheSycn, purgeCache, removeCacheSync, setCacheSycn } from '@/common/newCache'
import { resetSession, session } from '@/common/session'
import {
  currentRoute,
  pause,
  platform,
  redirect,
  relaunch,
  showLoading,
  showMessage,
} from '@/common/wxp'
import { findTenant, requestLogin, type LoginReply, type TenantHome } from '@/services/account'
import { dropApiToken } from './apiToken'
import { setReportSelectBranch, setSessionSelectBranch } from './branch'
import { registerLogin } from './loginGate'
import { currentAccount, passwordOf, removeAccount, saveAccount } from './savedAccounts'
import { getSysSetting } from './sysSetting'
import { fillSession, type QvTenantInfo } from './tenantInfo'
import { uploadPoints } from './usagePoint'

const LOGIN_SCREEN = 'pages/login/login'
const LOGIN_RECORD = 'getLogin'

/**
 * True once somebody is logged in: in this run, by the stored login, or silently with the saved
 * account. Otherwise the login screen, or `target`, opens.
 */
export async function autoLogin(target = LOGIN_SCREEN): Promise<boolean> {
  if (await resumeLogin()) return true
  openLogin(redirect, target)
  return false
}

/** As `autoLogin`, but opens nothing. */
export function resumeLogin(): Promise<boolean> {
  if (isLoggedIn()) return Promise.resolve(true)
  const account = currentAccount()
  if (!account) return Promise.resolve(false)
  return onlyOnceRun('resumeLogin', () => {
    const release = showLoading()
    return replayLogin(account.TenantCode).finally(release)
  })
}

function isLoggedIn(): boolean {
  return session.tenantId > 0 && session.branchId > 0 && session.operatorId > 0
}

async function replayLogin(tenantCode: string): Promise<boolean> {
  const record = getCacheSycn<{ QvTenantInfo: QvTenantInfo }>(LOGIN_RECORD, CacheType.login)
  if (!record?.QvTenantInfo) return loginSilently()
  await enter(tenantCode, record.QvTenantInfo)
  // The back end may have said by now that this login no longer counts.
  return isLoggedIn()
}

/** Whoever is on the login screen already keeps what they have typed. */
function openLogin(open: typeof redirect, target = LOGIN_SCREEN) {
  if (currentRoute() !== LOGIN_SCREEN) throttleRun('redirectToLogin', () => open(target), 1000)
}

async function loginSilently(): Promise<boolean> {
  const account = currentAccount()
  const password = account && (await passwordOf(account))
  if (!account || !password) return false
  const { OperatorCode, TenantCode } = account
  const refused = (reply: LoginReply) => log.warn('自动登录失败', reply.Message)
  return login(OperatorCode, password, TenantCode, true, refused, false)
}

/**
 * Logs an operator in. With `keepsState` the session keeps what was chosen in it, as when the
 * same operator's login has merely run out. A refusal goes to `refused`, or is shown.
 */
export async function login(
  operatorCode: string,
  password: string,
  tenantCode: string,
  keepsState = false,
  refused: (reply: LoginReply) => void = tellRefusal,
  showsLoading = true,
): Promise<boolean> {
  const { operatorId } = session
  try {
    const home = await findHome(tenantCode, showsLoading)
    if (!home) return false
    const account = { OperatorCode: operatorCode, Password: password }
    const reply = await requestLogin(home, account, showsLoading)
    const info = reply?.QvTenantInfo
    if (reply?.Code !== 0 || !info) {
      if (reply) refused(reply)
      return false
    }
    // Renewing a login must not undo a logout or a change of accounts that came first.
    if (keepsState && session.operatorId !== operatorId) return false
    if (!keepsState) resetSession()
    await keepLogin(tenantCode, info, password)
    return true
  } catch {
    // The request layer has told the operator.
    return false
  }
}

async function findHome(
  tenantCode: string,
  showsLoading: boolean,
): Promise<TenantHome | undefined> {
  const reply = await findTenant(tenantCode, showsLoading)
  if (reply?.Code !== 0) {
    void showMessage(reply?.Message || '账号或密码错误')
    return undefined
  }
  // The platform also knows editions that have an app of their own, such as the one for catering.
  const isServedHere = Object.values<number>(TenantType).includes(reply.Data.ProductType)
  if (!isServedHere) void showMessage('暂不支持该版本的商户登录')
  return isServedHere ? reply.Data : undefined
}

function tellRefusal({ Message }: LoginReply) {
  void showMessage(Message || '账号或密码错误')
}

async function keepLogin(tenantCode: string, info: QvTenantInfo, password: string) {
  await enter(tenantCode, info)
  // The account before this one may have left a record.
  removeCacheSync(LOGIN_RECORD, CacheType.login)
  // These editions' back ends want a login of their own at each start.
  if (!isRt() && !isDalvo()) {
    setCacheSycn({ id: LOGIN_RECORD, type: CacheType.login, value: { QvTenantInfo: info } })
  }
  await saveAccount(tenantCode, info, password)
  eventEmit('loginSuccess', { operatorCode: info.OperatorCode, tenantCode })
  noteFirstLogin(`${info.OperatorCode}_${tenantCode}`)
}

/** Fills the session for an operator; choices made in it stay if it is the same one again. */
async function enter(tenantCode: string, info: QvTenantInfo) {
  const isSameOperator = session.operatorId === info.OperatorId
  fillSession(info, tenantCode)
  if (isSameOperator) return
  clearAppSharedData()
  restoreDeviceChoices()
  const { branchId: Id, branchName: Name, branchType: Type, branchAddress: Address } = session
  setSessionSelectBranch({ Id, Name, Type, Address })
  setReportSelectBranch(undefined, '')
  // The first screen already rounds by the tenant's number masks.
  await getSysSetting().catch((error: unknown) => log.error('获取系统设置失败', error))
}

function restoreDeviceChoices() {
  const stored = (key: string) => platform.storage.get(key)
  const asChosen = (key: string) => (stored(key) === null ? isOnlyVarsen() : stored(key) === 'true')
  session.isCheckInventory = asChosen('isCheckInventory')
  session.isGenerateAdjustment = asChosen('isGenerateAdjustment')
  session.scanAdd = stored('scanAdd') === 'true'
  const { tenantId, operatorId } = session
  session.productImageShow = stored(`${tenantId}_${operatorId}_productImageShow`) === 'true'
}

/** The workplace greets an account that logs in on this phone for the first time. */
function noteFirstLogin(account: string) {
  const { storage } = platform
  if (storage.get('lastLoginAccount') === account) return
  storage.set('shouldShowTip', 'true')
}

/** Logs out: forgets the account and everything that it left in the session and in storage. */
export async function unBind() {
  const release = showLoading()
  await uploadPoints()
  await pause(500)
  release()
  const { tenantCode: TenantCode, operatorCode: OperatorCode } = session
  relaunch(LOGIN_SCREEN)
  resetSession()
  clearAppSharedData()
  purgeCache([CacheType.login, CacheType.http])
  platform.storage.remove('lastLoginAccount')
  platform.storage.remove('shouldShowTip')
  await removeAccount({ TenantCode, OperatorCode })
  await dropApiToken()
}

/** At start-up: the request layer logs in through here. */
export function startAccount() {
  registerLogin({
    autoLogin,
    loginSilently,
    openLogin() {
      openLogin(relaunch)
      resetSession()
    },
  })
}
