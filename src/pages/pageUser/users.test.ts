/*
 * Runs the user list, the editor and the role picker as mounted screens against the test backend,
 * drives them by their visible labels, and checks the messages, the requests and what is stored
 * afterwards. Each test begins with start(), which logs in and loads the branches, and usually
 * goes on to open a screen and take its message with confirmed(). Users are addressed by the id
 * from userId(), while their login codes, such as 1003 for user 3, are used for logging in.
 */
import { nextTick } from 'vue'
import { beforeAll, expect, test, vi } from 'vitest'
import { loggedInBackend, tenants } from '../../../backend/testing'
import { login } from '@/bll/account'
import { passwordOf } from '@/bll/savedAccounts'
import { session } from '@/common/session'
import { pause, topScreen } from '@/common/wxp'
import { showScreens, tap, textsOf } from '@/components2/shared/testing'
import { confirmed, enter, openScreen, sentTo, shown } from '@/kit/testing'
import { refreshBranches } from '@/kit/home/operatorData'
import { platform, usePlatform } from '@/platform/platform'
import { editUser, getUserDetail, queryOperatorList } from '@/services/user'
import UserAddOrEdit from './userAddOrEdit/userAddOrEdit.vue'
import UserList from './userList/userList.vue'
import UserRoleList from './userRoleList/userRoleList.vue'

const EDITOR = 'pages/pageUser/userAddOrEdit/userAddOrEdit'
const LIST = 'pages/pageUser/userList/userList'
const WORKPLACE = 'pages/workplace/workplace'
/** The save button takes no second tap before. */
const BETWEEN_TAPS = 500

beforeAll(() =>
  showScreens({
    [EDITOR]: UserAddOrEdit,
    [LIST]: UserList,
    'pages/pageUser/userRoleList/userRoleList': UserRoleList,
    // Renders nothing; the route only has to exist so that a screen change can end there.
    [WORKPLACE]: () => null,
  }),
)

/**
 * The branches are loaded after the login and before a test opens its first screen. Without an
 * edition, loggedInBackend falls back on its own default.
 */
async function start(edition?: keyof typeof tenants) {
  const backend = await loggedInBackend(edition)
  await refreshBranches()
  return backend
}

/**
 * Ids are built from the tenant of the current session, so this works only after start(). With a
 * tenant id of 7, user 3 would be 703.
 */
const userId = (number: number) => session.tenantId * 100 + number

/** A switch, by the label of its row. */
async function turn(label: string) {
  // Screens beneath the top one are inert and are left out, as they may have rows with the same
  // label. If no label matches exactly, nothing is clicked and nothing is thrown, so a misspelt
  // label shows only in a later expectation.
  const rows = [...document.querySelectorAll('.screen:not([inert]) .qv-form-row')]
  const row = rows.find((one) => one.textContent.trim() === label)
  row?.querySelector<HTMLElement>('[role=switch]')?.click()
}

test('a new user gets a role, shows in the list and can log in', async () => {
  await start()
  await openScreen(LIST, {}, '林晓梅')
  await tap('新增')
  await shown('保存')
  await enter('用户编号', '0007')
  await enter('用户名称', '钱多多')
  await enter('用户密码', 'secret')
  await enter('最低折扣%', '85')
  await tap('保存')
  expect(await confirmed()).toBe('请选择至少一个角色')
  await tap('请选择用户角色')
  await shown('系统管理员')
  expect(textsOf('[role=checkbox][aria-checked=true]')).toEqual([])
  await tap('收银员')
  await tap('确定')
  await shown('保存')
  // The first tap on save was refused for want of a role, so the button may still be ignoring taps
  // here.
  await pause(BETWEEN_TAPS)
  await tap('保存')
  expect(await confirmed()).toBe('保存成功')
  await shown('【0007】钱多多')
  expect(await login('0007', 'secret', tenants.varsen)).toBe(true)
})

test('a disabled user can not log in', async () => {
  await start()
  await openScreen(EDITOR, { Id: userId(3) }, '收银员、')
  await turn('是否停用')
  await tap('保存')
  expect(await confirmed()).toBe('保存成功')
  // The login is not awaited, so that the next line can take the message while the login may still
  // be waiting for it.
  void login('1003', 'demo', tenants.varsen)
  expect(await confirmed()).toBe('该账号已被锁定，请联系管理员')
})

test.each<[entries: Record<string, string>, message: string]>([
  [{ 用户编号: '007' }, '编码只能为4位数字'],
  [{ 用户名称: '' }, '姓名 字段是必须的'],
  [{ 用户密码: '' }, '密码 字段是必须的'],
  [{ '最低折扣%': '' }, '最低折扣 字段是必须的'],
  [{ '最低折扣%': '101' }, '最低折扣 只能为1~100之间的整数'],
])('a new user with %j is refused', async (entries, message) => {
  await start()
  await openScreen(EDITOR, {}, '保存')
  const right = { 用户编号: '0007', 用户名称: '钱多多', 用户密码: 'secret', '最低折扣%': '85' }
  // Each case replaces one entry of a valid form, so the message can come only from that entry.
  // The spread keeps the order of the fields, and "007" fails for having three digits.
  for (const [label, text] of Object.entries({ ...right, ...entries })) await enter(label, text)
  await tap('保存')
  expect(await confirmed()).toBe(message)
})

test('a user keeps the roles that the list of roles does not name', async () => {
  await start()
  const Id = userId(3)
  // The original http is taken out before usePlatform replaces it. The wrapper passes all other
  // requests on to it and so does not call itself.
  const { http } = platform
  const send: typeof http.send = async (message) =>
    message.url.endsWith('Role/index') ? { status: 200, body: '{"Code":0}' } : http.send(message)
  usePlatform({ http: { ...http, send } })
  const before = (await getUserDetail({ Id }))?.Data.RoleIdList
  // Without this, two empty lists of roles would match below and prove nothing.
  expect(before?.length).toBeGreaterThan(0)
  await openScreen(EDITOR, { Id }, '用户名称')
  await enter('用户名称', '王小燕二')
  await tap('保存')
  expect(await confirmed()).toBe('保存成功')
  expect((await getUserDetail({ Id }))?.Data).toMatchObject({
    Name: '王小燕二',
    RoleIdList: before,
  })
})

test('without their roles a user can not be saved', async () => {
  const backend = await start()
  // Only the request for the roles fails. The editor then offers a reload in place of the save
  // button, until the trouble is cleared and the reload succeeds.
  backend.trouble = { status: 400, path: 'Role/index' }
  await openScreen(EDITOR, { Id: userId(3) }, '加载失败')
  expect(textsOf('.screen button')).not.toContain('保存')
  backend.trouble = {}
  await tap('重新加载')
  await shown('收银员、')
})

test('the administrator stays one', async () => {
  await start()
  await openScreen(EDITOR, { Id: userId(1) }, '系统管理员')
  expect(textsOf('.screen button')).not.toContain('删除')
  await turn('是否停用')
  await tap('系统管理员')
  await shown('所有角色')
  // The tap below toggles the role. Before the stored roles are ticked it would add the
  // administrator role instead of taking it away.
  await vi.waitUntil(() => textsOf('[aria-checked=true]').includes('系统管理员'))
  await tap('系统管理员')
  await tap('店长')
  await tap('确定')
  await shown('店长')
  await tap('保存')
  expect(await confirmed()).toBe('不能移除管理员用户1001的系统管理员角色权限！')
})

test('the till password follows only a user who was saved', async () => {
  const backend = await start()
  const [first] = backend.world.tenants
  await openScreen(EDITOR, { Id: userId(3) }, '收银员、')
  await enter('收银密码', '1234')
  // The user disappears from the backend while the editor is open, so saving the user fails, and
  // the till password typed before must not be sent on its own.
  if (first) first.operators = first.operators.filter(({ code }) => code !== '1003')
  await tap('保存')
  expect(await confirmed()).toBe('用户不存在')
  expect(sentTo(backend, 'EditCashierPassword')).toEqual([])
})

test('where salesmen are hidden, the stored one goes back', async () => {
  const backend = await start('quaden')
  const { Data: user } = (await getUserDetail({ Id: userId(3) })) ?? {}
  if (!user) throw new Error('No user')
  // This puts a salesman into the stored user beforehand. It is also the first request to
  // Operator/edit, which is why the one from the screen is read as the second.
  await editUser({ ...user, IsSalesman: 'Y', SalesmanId: 77 })
  await openScreen(EDITOR, { Id: userId(3) }, '收银员、')
  await tap('保存')
  await confirmed()
  const [, saved] = sentTo(backend, 'Operator/edit')
  expect(saved).toMatchObject({ IsSalesman: 'Y', SalesmanId: 77 })
})

test('who changes their own password stays logged in', async () => {
  const backend = await start()
  await openScreen(EDITOR, { Id: userId(1) }, '系统管理员')
  await turn('是否收银员')
  // Vue renders on the next tick, and the field for the till password is filled in only after the
  // switch has taken effect.
  await nextTick()
  await enter('收银密码', '1234')
  await enter('用户密码', 'changed')
  await tap('保存')
  await vi.waitUntil(() => topScreen()?.route === WORKPLACE)
  expect(sentTo(backend, 'EditCashierPassword')).toHaveLength(1)
  expect(await passwordOf({ TenantCode: tenants.varsen, OperatorCode: '1001' })).toBe('changed')
  // A request that still succeeds shows that the session outlived the change of password, besides
  // the saved account having taken the new one.
  expect(await getUserDetail({ Id: userId(1) })).toMatchObject({ Code: 0 })
})

test('the cashiers are asked for once a minute', async () => {
  const backend = await start()
  const query = { PageIndex: 0, IsCashier: true, BranchId: 0 } as const
  // The second query starts after the first has its reply, so it is not a matter of two requests
  // under way at once: the same rows come back while the backend sees a single request.
  const replies = [await queryOperatorList(query), await queryOperatorList(query)]
  expect(replies.map((reply) => reply?.rows[0]?.Code)).toEqual(['1003', '1003'])
  expect(sentTo(backend, 'Operator/query')).toHaveLength(1)
})
