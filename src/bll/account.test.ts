import { beforeEach, describe, expect, test, vi } from 'vitest'
import { loggedInBackend, tenants } from '../../backend/testing'
import { resetSession, session } from '@/common/session'
import { dialogState } from '@/platform/browser/dialogs'
import { usePlatform } from '@/platform/platform'
import { relaunch, topScreen } from '@/platform/screens/stack'
import { getInfo } from '@/services/branch'
import { autoLogin, login, unBind } from './account'
import { setSessionSelectBranch } from './branch'
import { savedAccounts } from './savedAccounts'

const LOGIN = 'pages/login/login'
const nobody = { tenantId: 0, operatorId: 0, operatorCode: '', hasInPriceGrant: false }

beforeEach(() => {
  dialogState.modal?.answer(false)
  usePlatform({ network: { type: () => 'wifi', onChange: () => undefined } })
  relaunch('pages/workplace/workplace')
})

type Backend = Awaited<ReturnType<typeof loggedInBackend>>

const loginsOf = ({ received }: Backend) =>
  received.filter(({ path }) => /login$/i.test(path)).length

function changePasswords({ world }: Backend) {
  for (const operator of world.tenants.flatMap(({ operators }) => operators)) {
    operator.password = 'new'
  }
}

describe('after a restart', () => {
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

  test('a login that has run out is renewed, or else the operator is asked, once', async () => {
    const backend = await loggedInBackend()
    for (const isAccepted of [true, false]) {
      if (!isAccepted) changePasswords(backend)
      backend.world.logins.clear()
      backend.received.length = 0
      resetSession()
      expect(await autoLogin(`${LOGIN}?from=shelfLife`)).toBe(isAccepted)
      expect(loginsOf(backend)).toBe(1)
    }
    const shown = topScreen()
    expect(shown?.route).toBe(LOGIN)
    expect(session).toMatchObject(nobody)
    // What has been typed there stays when something else wants a login.
    expect(await getInfo()).toBeUndefined()
    expect(topScreen()).toBe(shown)
  })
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
  if (kind === 'no network') usePlatform({ network: { type: () => 'none', onChange: vi.fn() } })
  expect(await login(operator, password, tenant)).toBe(false)
  await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal?.content).toBe(message)
  expect(session).toMatchObject({ tenantCode: tenants.morvel, operatorCode: '1001' })
})

test('choices survive when a login is renewed, but not a change of accounts', async () => {
  const backend = await loggedInBackend()
  const [, store] = backend.world.tenants[0]?.branches ?? []
  if (store) setSessionSelectBranch(store)
  backend.world.logins.clear()
  await getInfo()
  expect(session.selectBranchName).toBe('文三路店')
  await login('1001', 'demo', tenants.morvel)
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
    expect(await autoLogin()).toBe(false)
  })

  test.each([
    ['an answer', 'QVToolBranch'],
    ['a renewed login', 'login'],
  ])('is not undone by %s that comes later', async (_, path) => {
    const backend = await loggedInBackend()
    if (path === 'login') backend.world.logins.clear()
    backend.trouble = { path, delay: 700 }
    const late = getInfo()
    await unBind()
    expect(await late).toBeUndefined()
    expect(session).toMatchObject(nobody)
    expect(savedAccounts()).toEqual([])
    expect(dialogState.modal).toBeNull()
  })
})
