/*
 * Runs the login screen against a test backend, by phone, e-mail or QQ account and by tenant and
 * operator code. The tests type into fields found by their placeholders, tap the login button and
 * wait for either a dialog or a filled session. Dialog state is shared, so a dialog left open is
 * answered before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { connectBackend } from '../../../backend/testing'
import { session } from '@/common/session'
import { tap } from '@/components2/shared/testing'
import { showScreen } from '@/kit/home/testing'
import { dialogState } from '@/platform/browser/dialogs'
import LoginPage from './login.vue'

const field = (placeholder: string) =>
  document.querySelector<HTMLInputElement>(`[placeholder="${placeholder}"]`)

/**
 * Setting value from a script fires no event, so one is sent for the screen to take the text over.
 */
function type(placeholder: string, text: string) {
  const input = field(placeholder)
  if (!input) throw new Error(`No field ${placeholder}`)
  input.value = text
  input.dispatchEvent(new Event('input'))
}

beforeEach(() => dialogState.modal?.answer(true))

test('a phone number, an e-mail address or a QQ account leads to its operator', async () => {
  connectBackend()
  showScreen(LoginPage)
  await nextTick()
  await tap('快捷登录')
  await nextTick()
  type('手机号/邮箱/QQ号', '13900000000')
  type('请输入密码', 'demo')
  await tap('登录')
  await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal?.content).toBe('该账号尚未绑定')
  expect(field('手机号/邮箱/QQ号')?.value).toBe('13900000000')
  dialogState.modal?.answer(true)

  // Just the account is retyped: the password must have survived the refusal, or this login would
  // fail.
  type('手机号/邮箱/QQ号', 'lin80002@example.com')
  await tap('登录')
  await vi.waitUntil(() => session.operatorCode)
  expect(session).toMatchObject({ tenantCode: '80002', operatorCode: '1001' })
})

test('a link fills in who is to log in, and what was typed outlives a refusal', async () => {
  connectBackend()
  // Has to be stubbed before the screen is shown, for the warning about a page without https to
  // appear.
  vi.stubGlobal('isSecureContext', false)
  showScreen(LoginPage, { TenantCode: '80003', OperatorCode: '1003' })
  expect(document.body.textContent).toContain('此网址不是https')
  vi.unstubAllGlobals()
  type('请输入密码', 'wrong')
  await tap('登录')
  await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal?.content).toBe('账号或密码错误')
  const typed = ['请输入商户编号', '请输入账号', '请输入密码'].map((name) => field(name)?.value)
  expect(typed).toEqual(['80003', '1003', 'wrong'])
})

test.each([
  ['80002', ['80002']],
  ['80003', ['80002', '80003']],
])('tenant %s is looked up before the login, or else by it', async (tenant, asked) => {
  const { received } = connectBackend()
  const codes = () =>
    received
      .filter(({ path }) => path.endsWith('GetTenantByCode'))
      .map(({ params }) => params.TenantCode)
  showScreen(LoginPage, { TenantCode: '80002', OperatorCode: '1001' })
  // Waits for the lookup that the link sets off, so that it can't be mixed up with one made by the
  // login. For 80002 that answer is used again, and 80003 needs a second request.
  await vi.waitUntil(() => codes().length === 1)
  type('请输入商户编号', tenant)
  type('请输入密码', 'demo')
  await tap('登录')
  await vi.waitUntil(() => session.tenantCode === tenant)
  expect(codes()).toEqual(asked)
})
