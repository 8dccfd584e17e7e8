/*
 * Drives logging in, renewing, switching accounts and logging out against the local back end, then
 * checks the session, the saved accounts, the open screens and the dialogs. resetSession plays the
 * restart: the session is emptied while stored accounts remain. Clearing world.logins makes the
 * current token unknown, so that the next call, mostly getInfo, has to renew the login first.
 * Session, dialogs, screens and platform are shared by the tests, so services are swapped through
 * usePlatform and, where later steps need the real one, swapped back.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { alterAnswers, connectBackend, loggedInBackend, tenants } from '../../backend/testing'
import { resetSession, session } from '@/common/session'
import { dialogState } from '@/platform/browser/dialogs'
import { connectLocks } from '@/platform/browser/testing'
import { pause } from '@/platform/dialogs'
import { forbidsStorage, pageStorage } from '@/platform/pageStorage'
import { platform, usePlatform } from '@/platform/platform'
import { remembered } from '@/platform/remembered'
import type { Screen } from '@/platform/screens/screen'
import { open, relaunch, screens, setHome, topScreen } from '@/platform/screens/stack'
import { TransportError, type CredentialStore } from '@/platform/services'
import { getInfo } from '@/services/branch'
import { saveTenantContact } from '@/services/tenant'
import {
  autoLogin,
  login,
  refreshLogin,
  resumeEarly,
  resumeLogin,
  startAccount,
  unBind,
} from './account'
import { setSessionSelectBranch } from './branch'
import { passwordOf, removeAccount, savedAccounts } from './savedAccounts'
import { openAfterLogin } from './wayBack'

const LOGIN = 'pages/login/login'
const WORKPLACE = 'pages/workplace/workplace'
const CART = 'pages/pagePOSheet/buyOrderCommit/buyOrderCommit'
const nobody = { tenantId: 0, operatorId: 0, operatorCode: '', hasInPriceGrant: false }

// A modal left open by the test before is answered here. Otherwise checks that wait for a modal,
// or expect none, could see the old one.
beforeEach(() => {
  dialogState.modal?.answer(false)
  usePlatform({ network: { type: () => 'wifi', onChange: () => undefined } })
  setHome(WORKPLACE)
  relaunch(WORKPLACE)
})

type Backend = Awaited<ReturnType<typeof loggedInBackend>>

/**
 * Counts requests and not successes, so a refused login counts too. Tests that empty the received
 * list first count from that moment.
 */
const loginsOf = ({ received }: Backend) =>
  received.filter(({ path }) => /login$/i.test(path)).length

/**
 * Changes the back end alone. The password kept on the device is now out of date, so a renewal
 * with it is refused.
 */
function changePasswords({ world }: Backend) {
  for (const operator of world.tenants.flatMap(({ operators }) => operators)) {
    operator.password = 'new'
  }
}

describe('after a restart', () => {
  // Both orders are tried, so that the result can't come from a fixed preference for one of the
  // editions.
  test.each([
    ['varsen', 'rt'],
    ['rt', 'varsen'],
  ] as const)('the account used last is back, after %s the one of %s', async (first, last) => {
    await loggedInBackend(first)
    await login('1002', 'demo', tenants[last])
    resetSession()
    expect(await autoLogin()).toBe(true)
    expect(session).toMatchObject({ tenantId: Number(tenants[last]), operatorCode: '1002' })
  })

  test.each([
    ['is there at once, and is a new one', 'rt', 'demo', true],
    ['is there at once, and is a new one', 'dalvo', 'demo', true],
    ['is not tried twice with a password that was refused', 'rt', 'new', false],
  ] as const)('a login taken up early %s: %s', async (_, edition, password, isAccepted) => {
    const backend = await loggedInBackend(edition)
    if (password === 'new') changePasswords(backend)
    resetSession()
    // Left running on purpose: resumeLogin has to join this attempt. The single login request
    // counted below shows that it did, even where the password was refused.
    const early = resumeEarly()
    expect(await resumeLogin()).toBe(isAccepted)
    expect(await early).toBe(isAccepted)
    expect(loginsOf(backend)).toBe(1)
  })

  test.each([
    [
      'without a network',
      () => usePlatform({ network: { ...platform.network, type: () => 'none' } }),
    ],
    ['without a token', (backend: Backend) => (backend.trouble = { status: 500, path: 'Token' })],
    ['without an answer', (backend: Backend) => (backend.trouble = { status: 500 })],
    ['without its tenant', ({ world }: Backend) => (world.tenants = [])],
  ])('a login taken up early %s disturbs nobody, and whoever enters is told', async (_, fail) => {
    fail(await loggedInBackend('rt'))
    resetSession()
    // The first round has nobody waiting, so the failure is a rejection and no dialog may appear.
    // The second round repeats it with somebody entering, who must see a modal or a sheet.
    await expect(resumeEarly()).rejects.toThrow()
    expect([dialogState.modal, dialogState.sheet]).toEqual([null, null])
    // The handler is attached at once, because this promise may reject while the test is still
    // waiting for the dialog.
    const early = resumeEarly().catch(() => undefined)
    const entered = resumeLogin().catch(() => false)
    await vi.waitUntil(() => dialogState.modal ?? dialogState.sheet)
    // Where the failure shows a sheet, it has to be answered before entered can settle.
    dialogState.sheet?.answer(-1)
    expect(await entered).toBe(false)
    await early
  })

  test('whoever enters does not wait long for a lost answer to a login taken up early', async () => {
    await loggedInBackend('rt')
    resetSession()
    const { http } = platform
    const patience: number[] = []
    const send: typeof http.send = (message) => {
      // Notes how long each request is willing to wait and then sends it through the original
      // service, which was taken out beforehand so that the wrapper doesn't call itself.
      patience.push(message.timeout)
      return http.send(message)
    }
    usePlatform({ http: { ...http, send } })
    expect(await resumeEarly()).toBe(true)
    usePlatform({ http })
    // The longest wait counts, so a single request with a timeout of ten seconds or more fails the
    // test.
    expect(Math.max(...patience)).toBeLessThan(10_000)
  })

  test('the branch and the rights of today count', async () => {
    const backend = await loggedInBackend('varsen', '1002')
    const [tenant] = backend.world.tenants
    const operator = tenant?.operators[1]
    // The third branch, while operator 1002 starts at the second. For tenant 80001 the ids are
    // 800012 and 800011, so the session has to move from one to the other.
    const [, , store] = tenant?.branches ?? []
    if (!operator || !store) throw new Error('The local tenant has changed')
    resetSession()
    await autoLogin()
    expect(session).toMatchObject({ branchName: '文三路店', hasInPriceGrant: true })
    // Changed after the automatic login, so what the session holds is outdated until refreshLogin
    // asks again.
    Object.assign(operator, { role: 'clerk', branch: store })
    await refreshLogin()
    const { branchId, selectBranchId, hasInPriceGrant } = session
    expect([branchId, selectBranchId, hasInPriceGrant]).toEqual([store.Id, store.Id, false])
  })

  test.each([
    ['a busy service leaves the login that was kept', '系统繁忙，请稍后再试', WORKPLACE],
    ['a locked account ends at the login screen', '该账号已被锁定，请联系管理员', LOGIN],
    ['so does one that is locked for a while', '密码错误次数过多，账号已锁定，请稍后再试', LOGIN],
  ])('%s', async (_, Message, route) => {
    await loggedInBackend()
    resetSession()
    await autoLogin()
    alterAnswers('login', (reply: object) => Object.assign(reply, { Code: 1, Message }))
    void refreshLogin()
    // The refresh isn't awaited. In the busy case nothing should happen, which leaves no event to
    // wait for, so a short pause stands in for all three.
    await pause(50)
    expect(topScreen()?.route).toBe(route)
    expect(dialogState.modal?.content).toBe(route === LOGIN ? Message : undefined)
  })

  test('the account of the restored screen is back, whatever its codes hold', async () => {
    const { world } = await loggedInBackend('morvel')
    // The tenant code now contains the character that also separates it from the operator code.
    // Cutting HZ_01_1002 at the first underscore would look for a tenant called HZ.
    Object.assign(world.tenants[0] ?? {}, { code: 'HZ_01' })
    await login('1002', 'demo', 'HZ_01')
    // Makes another account the last one used, so that only the name given to startAccount can
    // lead back to the first.
    await login('1001', 'demo', tenants.morvel)
    resetSession()
    startAccount('HZ_01_1002')
    expect(await resumeLogin()).toBe(true)
    expect(session).toMatchObject({ tenantCode: 'HZ_01', operatorCode: '1002' })
  })

  test('nobody is back where there was no room to note the last login', async () => {
    await loggedInBackend()
    const { storage } = platform
    // Each write reports failure and keeps nothing, as when storage is full.
    usePlatform({ storage: { ...storage, set: () => false } })
    await login('1003', 'demo', tenants.morvel)
    // Reading works again from here on, so the refusal below comes from what couldn't be noted and
    // not from a broken read.
    usePlatform({ storage })
    resetSession()
    expect(await resumeLogin()).toBe(false)
  })
})

describe('a login that ends while a document is open', () => {
  /** The password has changed, and the document wants something of the back end. */
  async function endLogin() {
    const backend = await loggedInBackend('varsen', '1002')
    open(CART)
    // An unknown token forces a renewal, and the changed passwords make that renewal fail. Both
    // are needed to end up at the login screen.
    backend.world.logins.clear()
    changePasswords(backend)
    const answer = getInfo()
    await vi.waitUntil(() => topScreen()?.route === LOGIN)
    expect(loginsOf(backend)).toBe(1)
    // The pending answer travels inside an object. Returned bare from an async function it would
    // be awaited first, and it can't settle before somebody has logged in.
    return { answer, loginScreen: topScreen() as Screen }
  }

  // For the same operator the waiting call is finished and gives Code 0. For another one the
  // document is closed and the call ends as undefined, so nothing of it runs in the wrong name.
  test.each([
    ['finds it as it was', '1002', [WORKPLACE, CART], 0],
    ['is somebody else and finds the workplace', '1003', [WORKPLACE], undefined],
  ])('whoever logs in above it %s', async (_, operator, routes, code) => {
    const { answer, loginScreen } = await endLogin()
    await login(operator, 'new', tenants.varsen, true)
    openAfterLogin(loginScreen)
    expect(screens.map(({ route }) => route)).toEqual(routes)
    expect((await answer)?.Code).toBe(code)
    expect(session.operatorCode).toBe(operator)
  })

  test('stays open when the renewal finds no network', async () => {
    const backend = await loggedInBackend()
    open(CART)
    backend.world.logins.clear()
    // The renewal looks up the tenant, and that look-up fails before the save itself can be sent
    // again.
    backend.trouble = { status: 404, path: 'GetTenantByCode' }
    await expect(saveTenantContact({ Contact: '林', Phone: '1' })).rejects.toThrow()
    await vi.waitUntil(() => dialogState.modal)
    // Nothing has been stored, so nothing is unknown.
    expect(dialogState.modal?.content).toBe('服务器错误（404）')
    expect(topScreen()?.route).toBe(CART)
  })
})

describe.each(['varsen', 'rt', 'dalvo'] as const)('a second window, on %s', (edition) => {
  const account = { TenantCode: tenants[edition], OperatorCode: '1002' }
  let backend: Backend
  let goThere: () => void
  let comeBack: () => void

  beforeEach(async () => {
    // Both windows write to this one map, while each wraps it in its own memory. What one window
    // remembers can therefore be older than what the other has stored.
    const kept = new Map<string, string>()
    const store: CredentialStore = {
      get: async (name) => kept.get(name),
      set: async (name, secret) => void kept.set(name, secret),
      remove: async (name) => void kept.delete(name),
    }
    // Each window has a memory of its own.
    const [here, there] = [remembered(store), remembered(store)]
    backend = connectBackend()
    usePlatform({ credentials: here })
    await login('1002', 'demo', tenants[edition])
    // There is a single session object for both windows, so the first window's values are copied
    // here and put back by comeBack. Without that it would go on with the session of the second.
    const own = { ...session }
    goThere = () => usePlatform({ credentials: there })
    comeBack = () => {
      usePlatform({ credentials: here })
      Object.assign(session, own)
    }
  })

  test('a login that was renewed there serves here too', async () => {
    goThere()
    await login('1002', 'demo', tenants[edition])
    comeBack()
    backend.received.length = 0
    // The token of this window is older than the one stored. The call has to pick up the newer
    // login from the store, hence no login request at all.
    expect((await getInfo())?.Code).toBe(0)
    expect(loginsOf(backend)).toBe(0)
    expect(dialogState.modal).toBeNull()
  })

  test('of two windows whose login runs out at once, only one renews it', async () => {
    // Holds the lock under the name that a renewal of this account uses, such as
    // renewal_80001_1002. The call below gets stuck there until free is called.
    const free = connectLocks()(`renewal_${account.TenantCode}_1002`)
    backend.world.logins.clear()
    backend.received.length = 0
    const late = getInfo()
    await pause(50)
    goThere()
    await login('1002', 'demo', tenants[edition])
    comeBack()
    free()
    expect((await late)?.Code).toBe(0)
    // The one login is that of the other window. After the lock is freed this window must look at
    // the store again before it asks for a login of its own.
    expect(loginsOf(backend)).toBe(1)
  })

  test.each(['before', 'while'])(
    'a logout there holds, %s the login here is renewed',
    async (when) => {
      const logOutThere = () => {
        goThere()
        // Not awaited: removeAccount runs up to its first wait as the other window, and then this
        // window is back at once, as if both were working side by side.
        void removeAccount(account)
        comeBack()
      }
      backend.world.logins.clear()
      backend.received.length = 0
      // Holds back the answers, which leaves a gap between the arrival of the login request and
      // its answer. The logout in the "while" case falls into that gap.
      backend.trouble = { delay: 100 }
      if (when === 'before') logOutThere()
      void getInfo()
      if (when === 'while') {
        await vi.waitUntil(() => loginsOf(backend) > 0)
        logOutThere()
      }
      await vi.waitUntil(() => topScreen()?.route === LOGIN)
      // The renewal may finish after the logout, but it must bring back neither the account nor
      // its password.
      expect(savedAccounts()).toEqual([])
      expect(await passwordOf(account)).toBeUndefined()
    },
  )
})

describe('nobody works in the name of another', () => {
  test('whose number is the same in another tenant', async () => {
    const { world } = await loggedInBackend()
    const [owner] = world.tenants.find(({ code }) => code === tenants.morvel)?.operators ?? []
    // Gives an operator of the other tenant the number of the current one. Comparing operator
    // numbers alone would then take the switch for a renewal and keep the old supplier and
    // settings.
    Object.assign(owner ?? {}, { id: session.operatorId })
    session.defalutSuplier = { Id: 1, Code: '000', Name: '默认供应商' }
    await login('1001', 'demo', tenants.morvel, true)
    expect(session).toMatchObject({ tenantCode: tenants.morvel, sysSetting: null })
    expect(session.defalutSuplier).toBeNull()
  })

  test('who has logged in in a second window: the own login is renewed', async () => {
    const backend = await loggedInBackend('varsen', '1002')
    const own = { ...session }
    await login('1001', 'demo', tenants.morvel)
    // The session is the first account's again, while the login made last belongs to the other
    // tenant. The renewal has to follow the session and not the last login.
    Object.assign(session, own)
    backend.world.logins.clear()
    backend.received.length = 0
    expect((await getInfo())?.Code).toBe(0)
    const asked = backend.received.find(({ path }) => path.endsWith('login'))
    expect(asked?.params).toMatchObject({ TenantId: 80001, OperatorCode: '1002' })
  })

  test('whose login got no answer', async () => {
    const backend = await loggedInBackend('varsen', '1003')
    const { http } = platform
    const send: typeof http.send = async (message) => {
      // The request does reach the back end, and just its answer is lost. The back end may thus
      // know a new login that the app never hears of.
      const answer = await http.send(message)
      if (message.url.endsWith('login')) throw new TransportError('网络连接失败')
      return answer
    }
    usePlatform({ http: { ...http, send } })
    const switched = login('1001', 'demo', tenants.varsen)
    await vi.waitUntil(() => dialogState.sheet)
    dialogState.sheet?.answer(-1)
    expect(await switched).toBe(false)
    // The token in the session must still lead to operator 1003, so a half-finished switch hasn't
    // replaced it.
    expect(backend.world.logins.get(session.apiToken)?.operator.code).toBe('1003')
  })

  test('when the passport service refuses a token', async () => {
    await loggedInBackend('varsen', '1003')
    const { http } = platform
    // A refusal inside a successful answer, which is a different path from a failed connection:
    // its own message has to be shown.
    const refusal = { status: 200, body: '{"Code":1,"Message":"服务繁忙"}' }
    const send: typeof http.send = async (message) =>
      message.url.endsWith('Token') ? refusal : http.send(message)
    usePlatform({ http: { ...http, send } })
    expect(await login('1001', 'demo', tenants.varsen)).toBe(false)
    await vi.waitUntil(() => dialogState.modal)
    expect(dialogState.modal?.content).toBe('服务繁忙')
    expect(session.operatorCode).toBe('1003')
  })
})

test('a credential store that never answers holds nobody up', async () => {
  connectBackend()
  // Neither resolves nor rejects, so a login that waited for the store without a limit would hang
  // here.
  const never = () => new Promise<never>(() => undefined)
  usePlatform({ credentials: { get: never, set: never, remove: never } })
  expect(await login('1001', 'demo', tenants.varsen)).toBe(true)
})

test('where a browser forbids storage, the app works for as long as it is open, and says so once', async () => {
  const { storage } = platform
  // The ban lasts just long enough for forbidsStorage to notice it. pageStorage has to manage
  // without the browser's storage afterwards, although the stub is gone by then.
  vi.stubGlobal('localStorage', undefined)
  expect(forbidsStorage()).toBe(true)
  usePlatform({ storage: pageStorage })
  vi.unstubAllGlobals()
  await loggedInBackend()
  await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal?.content).toContain('不允许保存数据')
  dialogState.modal?.answer(true)
  resetSession()
  // The session was emptied, so the account can only come from what pageStorage has kept since.
  // The second login stores again, and the absent modal shows that the warning isn't repeated.
  expect(await autoLogin()).toBe(true)
  expect(await login('1002', 'demo', tenants.varsen)).toBe(true)
  expect(dialogState.modal).toBeNull()
  usePlatform({ storage })
})

test.each([
  ['a wrong password', '1002', 'wrong', tenants.varsen, '账号或密码错误'],
  ['a locked account', '1005', 'demo', tenants.varsen, '该账号已被锁定，请联系管理员'],
  ['an unknown tenant', '1002', 'demo', '1', '商户编号不存在'],
  ['the catering edition', '1001', 'demo', '80005', '暂不支持该版本的商户登录'],
  ['no network', '1002', 'demo', tenants.varsen, '当前网络不可用'],
])('%s is refused with its message, and leaves the login as it is', async (kind, ...rest) => {
  const [operator, password, tenant, message] = rest
  await loggedInBackend('morvel')
  // Set after the first login, which needs the network itself.
  if (kind === 'no network') usePlatform({ network: { type: () => 'none', onChange: vi.fn() } })
  expect(await login(operator, password, tenant)).toBe(false)
  await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal?.content).toBe(message)
  // The login before was to another tenant, so a refused attempt that had already touched the
  // session would show here.
  expect(session).toMatchObject({ tenantCode: tenants.morvel, operatorCode: '1001' })
})

// Yes comes as a boolean, a number or a word. The texts "false" and "0" are the traps: both would
// count as true if merely tested for being non-empty.
test.each([
  [true, true],
  ['true', true],
  ['Y', true],
  [1, true],
  ['N', false],
  ['false', false],
  ['0', false],
  [undefined, false],
])('where a login answers %o, whether somebody may see prices is %s', async (told, isGranted) => {
  await loggedInBackend()
  const grants = { HasInPriceGrant: told, HasDeliveryPriceGrant: told }
  alterAnswers<{ QvTenantInfo: object }>('login', (reply) =>
    Object.assign(reply.QvTenantInfo, grants),
  )
  await login('1001', 'demo', tenants.varsen)
  const { hasInPriceGrant, hasDeliveryPriceGrant } = session
  expect([hasInPriceGrant, hasDeliveryPriceGrant]).toEqual([isGranted, isGranted])
})

test('a look-up without a tenant is told too', async () => {
  await loggedInBackend()
  // Removes the tenant from an otherwise unchanged answer, so the app has to notice the gap itself
  // instead of relying on a refusal.
  alterAnswers<{ Data: unknown }>('GetTenantByCode', (reply) => (reply.Data = null))
  expect(await login('1001', 'demo', tenants.varsen)).toBe(false)
  await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal?.content).toBe('账号或密码错误')
})

test('choices survive when a login is renewed, but not a change of accounts', async () => {
  const backend = await loggedInBackend()
  const [, store] = backend.world.tenants[0]?.branches ?? []
  if (store) setSessionSelectBranch(store)
  backend.world.logins.clear()
  // The token is unknown by now, so this call renews the login, and the chosen branch has to
  // outlast that.
  await getInfo()
  expect(session.selectBranchName).toBe('文三路店')
  await login('1001', 'demo', tenants.morvel)
  // Operator 1001 belongs to the head office, so a new account starts at its own branch and not at
  // the one chosen before.
  expect(session.selectBranchName).toBe('总部')
})

describe('logging out', () => {
  test('forgets the account and nothing else', async () => {
    await loggedInBackend('varsen', '1002')
    await login('1001', 'demo', tenants.rt)
    await unBind()
    expect(topScreen()?.route).toBe(LOGIN)
    expect(session).toMatchObject(nobody)
    expect(savedAccounts().map(({ OperatorCode }) => OperatorCode)).toEqual(['1002'])
    // Another account is still saved with its password, yet logging out mustn't slip into it.
    expect(await autoLogin()).toBe(false)
  })

  test.each([
    ['an answer', 'QVToolBranch'],
    ['a renewed login', 'login'],
  ])('is not undone by %s that comes later', async (_, path) => {
    const backend = await loggedInBackend()
    // Makes the pending call start with a renewal, so that the delayed answer is the one to the
    // login. In the other case the token is good and the answer to the call itself is late.
    if (path === 'login') backend.world.logins.clear()
    backend.trouble = { path, delay: 700 }
    const late = getInfo()
    await unBind()
    // The late answer is dropped, so the caller gets undefined, and no dialog disturbs whoever is
    // now at the login screen.
    expect(await late).toBeUndefined()
    expect(session).toMatchObject(nobody)
    expect(savedAccounts()).toEqual([])
    expect(dialogState.modal).toBeNull()
  })

  test.each(['password', 'login'])(
    'is not undone by a renewal that the phone keeps waiting for the %s',
    async (kind) => {
      const backend = await loggedInBackend()
      const { credentials } = platform
      const before = session.apiToken
      // Two ways into a renewal. Either a second login leaves a newer token in the store while the
      // session goes back to the old one, or the token becomes unknown and the password is needed.
      if (kind === 'login') await login('1001', 'demo', tenants.varsen)
      else backend.world.logins.clear()
      session.apiToken = before
      let isOut: () => void = () => undefined
      const out = new Promise<void>((resolve) => (isOut = resolve))
      const get = vi.fn(async (name: string) => {
        const secret = await credentials.get(name)
        // The list already includes the current call, so a length of 2 means that this is the
        // second read of that kind.
        const reads = get.mock.calls.filter(([read]) => read.startsWith(kind))
        // The secret was read before the wait and is handed over after the logout. The renewal
        // thus holds something that no longer exists in the store and has to notice that by
        // itself.
        if (name.startsWith(kind) && reads.length === 2) await out
        return secret
      })
      usePlatform({ credentials: { ...credentials, get } })
      const late = getInfo()
      await unBind()
      // Opens the gate once the logout is complete, and not earlier, so the order is the same in
      // each run.
      isOut()
      expect(await late).toBeUndefined()
      expect(session).toMatchObject(nobody)
      expect(savedAccounts()).toEqual([])
      usePlatform({ credentials })
    },
  )

  test('leaves no doubt about what was still being stored', async () => {
    const backend = await loggedInBackend()
    backend.trouble = { path: 'SaveTenantContact', delay: 700 }
    // The handler turns the rejection into a value at once, since it may come while unBind is
    // still running.
    const late = saveTenantContact({ Contact: '林', Phone: '1' }).catch(() => 'told')
    await unBind()
    expect(await late).toBe('told')
    await vi.waitUntil(() => dialogState.modal)
    // The save had been sent and its answer was cut off by the logout. Unlike a read it can't be
    // dropped in silence, because it may have been carried out.
    expect(dialogState.modal?.content).toContain('提交结果未知')
  })
})
