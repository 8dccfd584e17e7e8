import { onlyOnceRun } from '@/common/adapter'
import { eventEmit } from '@/common/broadcast'
import { isDalvo, isOnlyVarsen, isRt } from '@/common/edition'
import { CacheType } from '@/common/enums'
import { toNothing } from '@/common/failures'
import { OFFLINE, QUIET_TIMEOUT } from '@/common/http'
import { log } from '@/common/log'
import { purgeCache } from '@/common/newCache'
import { resetSession, session } from '@/common/session'
import {
  currentRoute,
  hasActedSince,
  openGate,
  pause,
  platform,
  relaunch,
  setOwner,
  showLoading,
  showMessage,
  showModal,
  whileLoggingIn,
} from '@/common/wxp'
import { clearDrafts, hasDrafts } from '@/pagebm/pageCache'
import { requestLogin, type LoginReply } from '@/services/account'
import {
  checkAndSetDefaultBranch,
  setBranchs,
  setReportSelectBranch,
  setSessionSelectBranch,
} from './branch'
import { currentOperator } from './http'
import { registerLogin, type Renewal } from './loginGate'
import { requestAccess, tellRefusal } from './loginRequest'
import {
  accountNamed,
  currentAccount,
  keepLogin,
  keptLogin,
  nameOf,
  passwordOf,
  removeAccount,
  saveAccount,
  type AccountId,
  type Login,
} from './savedAccounts'
import { fillSession } from './tenantInfo'
import { uploadPoints } from './usagePoint'

const LOGIN_SCREEN = 'pages/login/login'
const PASSING = '浏览器不允许保存数据：关闭或刷新页面后需要重新登录，未保存的内容也会丢失'
/** Milliseconds that a window may take to keep a new login. */
const KEEPING_TIME = 1000

/**
 * True once somebody is logged in: in this run, by the login kept on the phone, silently with the
 * saved account, or on the login screen, which opens above all others. False when the operator
 * leaves that for something else, or the back end can't be reached.
 */
export async function autoLogin(target = LOGIN_SCREEN): Promise<boolean> {
  try {
    return (await resumeLogin()) || (await askOperator(target))
  } catch {
    // The request layer has told the operator.
    return false
  }
}

/** As `autoLogin`, but opens nothing, and rejects when the back end can't be reached. */
export function resumeLogin(): Promise<boolean> {
  if (isLoggedIn()) return Promise.resolve(true)
  const account = currentAccount()
  if (!account) return Promise.resolve(false)
  return onlyOnceRun('resumeLogin', () => {
    const release = showLoading()
    // What failed while nobody waited is tried again, and told.
    const begun = early?.catch(() => resume(account)) ?? resume(account)
    early = undefined
    return begun.finally(release)
  })
}

/** The login that was taken up while nobody waited for it. */
let early: Promise<boolean> | undefined

/** Takes the login up while the start screen shows, which no failure disturbs. */
export async function resumeEarly(): Promise<boolean> {
  const account = currentAccount()
  if (!account) return false
  early = resume(account, true)
  // Only a refusal is kept for whoever enters: the same password would be refused once more.
  let isRefused = false
  try {
    isRefused = !(await early)
    return !isRefused
  } finally {
    if (!isRefused) early = undefined
  }
}

function isLoggedIn(): boolean {
  return session.tenantId > 0 && session.branchId > 0 && session.operatorId > 0
}

async function resume(account: AccountId, isQuiet = false): Promise<boolean> {
  const kept = await keptLogin(account)
  if (!kept || isForWindows(kept)) return loginSilently(account, isQuiet)
  enter(account.TenantCode, kept)
  resumedToken = kept.token
  return true
}

/** At each start, rt's and dalvo's back ends want a new login: this one is for other windows. */
const isForWindows = ({ info }: Login) => isRt(info.ProductType) || isDalvo(info.ProductType)

/** The token of a login that was kept, and so knows the branch and the rights of its day. */
let resumedToken = ''

/** Asks for the present branch and rights, once the token has proved good. */
export async function refreshLogin() {
  const { apiToken: token, tenantType: ProductType = 0, tenantId: TenantId } = session
  const account = currentAccount()
  if (!token || token !== resumedToken || !account) return
  resumedToken = ''
  const Password = await passwordOf(account)
  if (!Password) return
  const { OperatorCode } = account
  // Without an answer soon, what was kept serves until the next start.
  const how = { token, isQuiet: true, timeout: QUIET_TIMEOUT }
  const reply = await requestLogin(
    { ProductType, TenantId },
    { OperatorCode, Password },
    how,
  ).catch(toNothing)
  if (!reply || reply.Code === OFFLINE) return
  if ((await isForgotten(account)) || session.apiToken !== token) return
  if (reply.Code !== 0 || !reply.QvTenantInfo) {
    // A busy service has judged nobody. Every other refusal counts: back ends may go on taking the
    // token of an account that has been locked.
    if (reply.Message?.includes('稍后') && !/密码|锁定|冻结|停用|禁用/.test(reply.Message)) return
    tellRefusal(reply)
    await askOperator()
    return
  }
  const refreshed = { info: reply.QvTenantInfo, token }
  enter(account.TenantCode, refreshed)
  setBranchs(session.Branchs)
  checkAndSetDefaultBranch()
  keep(account, refreshed)
}

/** Whoever is on the login screen already keeps what they have typed. */
function askOperator(target = LOGIN_SCREEN): Promise<boolean> {
  return onlyOnceRun('askOperator', async () => {
    if (currentRoute() === LOGIN_SCREEN) return false
    const isDone = await whileLoggingIn(async () => (await openGate(target).closed) === true)
    if (isDone) asked = { token: session.apiToken, at: performance.now() }
    return isDone
  })
}

/** Without a word of a refused password. With `isQuiet`, it also rejects without one. */
async function loginSilently(account: AccountId, isQuiet = false): Promise<boolean> {
  const before = currentOperator()
  const Password = await passwordOf(account)
  if (!Password) return false
  const refused = (reply: LoginReply) => log.warn('自动登录失败', reply.Message)
  const given = await requestAccess({ ...account, Password }, refused, isQuiet)
  // Last of all who is there now: they may log out while the store answers.
  if (!given || (await isForgotten(account)) || currentOperator() !== before) return false
  takeUp(account.TenantCode, Password, given, true)
  return true
}

/** Its operator has logged out, perhaps in another window. */
const isForgotten = async (account: AccountId) => !(await passwordOf(account))

/**
 * Another window of the same operator may have logged in just now. Its login is still on its way to
 * the store if that holds the one which has been refused.
 */
async function untilKept(refused: string) {
  const account = currentAccount()
  const kept = account && (await keptLogin(account))
  if (kept?.token === refused) await pause(KEEPING_TIME)
}

/** The last login by the login screen, while something waited for it. */
let asked = { token: '', at: -Infinity }
const isResuming = () => session.apiToken === asked.token && !hasActedSince(asked.at)

/** See `LoginGate`. */
async function renewLogin(
  refused: string,
  isElsewhere: boolean,
  isQuiet = false,
): Promise<Renewal> {
  // Another request may have renewed it while this one was on its way.
  if (session.apiToken !== refused) return session.apiToken === asked.token ? 'asked' : 'silent'
  const renewed = () =>
    onlyOnceRun('renewSilently', () => renewSilently(refused, isElsewhere, isQuiet))
  if (isQuiet) return (await renewed()) && 'silent'
  return onlyOnceRun('renewLogin', async () => {
    if (await renewed()) return 'silent'
    if (!currentAccount()) return false
    if (isElsewhere) await showMessage('您的账号已在其他设备登录，请重新登录！')
    return (await askOperator()) && 'asked'
  })
}

/** The token whose login only its operator can renew. Each further try might lock the account. */
let lostToken = ''

/** So often a window asks, a few times a second, whether another one is done. */
const MOST_CLAIMS = 30

/** One window at a time renews its login, or they would throw each other out. */
async function renewSilently(...how: Parameters<typeof findOrRenew>) {
  const account = currentAccount()
  if (!account) return false
  const name = `renewal_${nameOf(account)}`
  let giveBack = await platform.storage.claim(name)
  for (let claims = 1; !giveBack && claims < MOST_CLAIMS; claims++) {
    giveBack = await platform.storage.claim(name)
  }
  try {
    return await findOrRenew(...how)
  } finally {
    void keeping.then(giveBack)
  }
}

async function findOrRenew(refused: string, isElsewhere: boolean, isQuiet: boolean) {
  if (isElsewhere) await untilKept(refused)
  const account = currentAccount()
  if (!account) return false
  const before = currentOperator()
  // Another window of the same operator may have renewed it, too.
  const kept = await keptLogin(account)
  if (currentOperator() !== before) return false
  if (kept && kept.token !== refused) {
    enter(account.TenantCode, kept)
    return true
  }
  const mayTry = !isElsewhere && refused !== lostToken
  const isRenewed = mayTry && (await loginSilently(account, isQuiet))
  if (!isRenewed) lostToken = refused
  return isRenewed
}

/**
 * Logs an operator in. With `keepsState` the session keeps what was chosen in it if it is the same
 * operator, as when a login has merely run out. A refusal goes to `refused`, or is shown.
 */
export async function login(...how: Parameters<typeof tryLogin>): Promise<boolean> {
  const release = showLoading(undefined, { needsNoLogin: true })
  return tryLogin(...how)
    .catch(() => false)
    .finally(release)
}

/** Rejects when the back end can't be reached. The login there was stays until this one stands. */
async function tryLogin(
  operatorCode: string,
  password: string,
  tenantCode: string,
  keepsState = false,
  refused: (reply: LoginReply) => void = tellRefusal,
): Promise<boolean> {
  const before = currentOperator()
  const account = { OperatorCode: operatorCode, TenantCode: tenantCode, Password: password }
  const given = await requestAccess(account, refused)
  // Renewing a login must not undo a logout or a change of accounts that came first.
  if (!given || (keepsState && currentOperator() !== before)) return false
  takeUp(tenantCode, password, given, keepsState)
  if (platform.storage.isPassing) tellPassing()
  return true
}

let hasToldPassing = false

function tellPassing() {
  if (!hasToldPassing) void showMessage(PASSING)
  hasToldPassing = true
}

/** Makes a new login the session's, and keeps its account on the phone. */
function takeUp(tenantCode: string, password: string, given: Login, keepsState: boolean) {
  const { info } = given
  enter(tenantCode, given, keepsState)
  saveAccount(tenantCode, info, password)
  keep({ TenantCode: tenantCode, OperatorCode: info.OperatorCode }, given)
  eventEmit('loginSuccess', { operatorCode: info.OperatorCode, tenantCode })
  noteFirstLogin(`${info.OperatorCode}_${tenantCode}`)
}

/** Ends once other windows can find the latest login. */
let keeping: Promise<unknown> = Promise.resolve()

function keep(account: AccountId, given: Login) {
  keeping = keepLogin(account, given)
}

/**
 * Makes this login the session's. Choices made there stay if the same operator stands in the same
 * branch as before; another one finds nothing of them, and none of their screens.
 */
function enter(tenantCode: string, { info, token }: Login, keepsState = true) {
  const isSameOperator = keepsState && currentOperator() === `${info.TenantId}_${info.OperatorId}`
  const isSamePlace = isSameOperator && session.branchId === info.BranchId
  setOwner(nameOf({ TenantCode: tenantCode, OperatorCode: info.OperatorCode }))
  if (!isSameOperator) resetSession()
  fillSession(info, tenantCode)
  session.apiToken = token
  if (isSamePlace) return
  restoreDeviceChoices()
  const { branchId: Id, branchName: Name, branchType: Type, branchAddress: Address } = session
  setSessionSelectBranch({ Id, Name, Type, Address })
  setReportSelectBranch(undefined, '')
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

/** Logs out if the operator confirms it, and says so where counts would be lost. */
export async function offerLogout() {
  const content = hasDrafts() ? '退出登录？未保存的盘点数据将会丢失！' : '退出登录？'
  if (await showModal({ content })) await unBind()
}

/** Logs out: forgets the account and everything that it left in the session and in storage. */
export async function unBind() {
  const release = showLoading()
  await uploadPoints()
  await pause(500)
  release()
  const { tenantCode: TenantCode, operatorCode: OperatorCode } = session
  setOwner('')
  relaunch(LOGIN_SCREEN)
  clearDrafts()
  resetSession()
  purgeCache([CacheType.login, CacheType.http, CacheType.lastGood])
  platform.storage.remove('lastLoginAccount')
  platform.storage.remove('shouldShowTip')
  await removeAccount({ TenantCode, OperatorCode })
}

/**
 * At start-up: the request layer logs in through here. `owner` is whoever the restored screen
 * belongs to: another window may have logged somebody else in since.
 */
export function startAccount(owner = '') {
  registerLogin({ autoLogin, renewLogin, isResuming })
  const account = accountNamed(owner)
  if (account) {
    Object.assign(session, { tenantCode: account.TenantCode, operatorCode: account.OperatorCode })
  }
  setOwner(owner)
}
