/*
 * These tests run the screens for an expense sheet against a test back end, and check directly how
 * a save is put together and how entries are merged with a newer sheet. The screen tests log in
 * first, open a screen with `relaunch`, tap by visible text and wait for what appears. Answers to
 * questions are queued on `modal` before the tap that leads to them, and `told` gives back what
 * the operator was shown. Lost or altered answers stand for a poor connection or a refusal.
 */
import { expect, test, vi } from 'vitest'
import { alterAnswers, loggedInBackend, loseAnswers } from '../../../backend/testing'
import { loginGate } from '@/bll/loginGate'
import { session } from '@/common/session'
import { back, open, pause, relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { isOn, runScreens, shown, shows, tapAgain } from '@/kit/testing'
import { operatorBack } from '@/platform/screens/stack'
import { saveIncomeOrExpend } from '@/services/otherFunds'
import { changeSetOf, takenOver, type MoneyLine, type StoredMoney } from './components/moneySheet'
import { moneyKind } from './moneyKind'
import MoneyOrderCommit from './moneyOrderCommit/moneyOrderCommit.vue'
import MoneyOrderDetail from './moneyOrderDetail/moneyOrderDetail.vue'
import MoneyOrderSuccess from './moneyOrderSuccess/moneyOrderSuccess.vue'
import MoneyUserType from './moneyUserType/moneyUserType.vue'

const kind = moneyKind(2)
const { routes } = kind
/**
 * The list has no component, as it is only checked for being reached. The keys carry
 * `?moneyType=2`, just as the routes do.
 */
const { modal, told } = runScreens({
  [routes.list]: undefined,
  [routes.form]: MoneyOrderCommit,
  [routes.detail]: MoneyOrderDetail,
  [routes.success]: MoneyOrderSuccess,
  'pages/pageMoney/moneyUserType/moneyUserType': MoneyUserType,
})

/**
 * Without an `Id` a line counts as new. Each is worth 12.50, so the totals below tell the number
 * of lines: ￥25.00 is two.
 */
const lineOf = (project: number, Id?: number): MoneyLine => ({
  Id,
  project: { Id: project, Name: '水电费' },
  amount: 12.5,
  memo: '',
})

test('a save tells new lines, stored ones and removed ones apart', () => {
  const stored = { Id: 7, ModifiedCount: 3, lines: [lineOf(1, 11), lineOf(2, 12)] }
  const draft = { account: { Id: 5, Name: '现金' }, lines: [lineOf(1, 11), lineOf(3)] }
  expect(changeSetOf(draft, kind, 9, stored)).toMatchObject({
    BranchId: 9,
    Master: { Id: 7, ModifiedCount: 3, OtherFundsFundAccountId: 5, IO: '-', TransNo: 'FO' },
    AddedItems: [{ OtherFundsProjectId: 3, DetailAmount: '12.50' }],
    ModifiedItems: [{ Id: 11, OtherFundsProjectId: 1 }],
    DeletedItems: [{ Id: 12 }],
  })
})

test('what was entered goes on with what others have changed, and no project stands there twice', () => {
  const [cash, bank] = [5, 6].map((Id) => ({ Id, Name: '' }))
  const before = { account: cash, lines: [lineOf(1, 11), lineOf(2, 12)] }
  const entered = { account: cash, lines: [lineOf(1, 11), lineOf(3)] }
  // Only others changed the account, so theirs stands. The operator removed project 2, and others
  // added 4. Project 3 was added on both sides: the entered line wins and has no `Id`, so a save
  // on top of `now` would delete 13 and add the project anew.
  const now = { account: bank, lines: [lineOf(1, 11), lineOf(2, 12), lineOf(3, 13), lineOf(4, 14)] }
  expect(takenOver(now, entered, before)).toEqual({
    account: bank,
    lines: [lineOf(1, 11), lineOf(3), lineOf(4, 14)],
  })
})

const draft = { account: { Id: 2000, Name: '现金' }, lines: [lineOf(2501)] }

async function begin() {
  // Without a `sheetId` nothing is loaded, and the draft can be submitted at once.
  relaunch(routes.detail, { draft })
  await shown('合计')
}

test.each([
  [true, 0],
  [false, 1],
])('a saved sheet is approved at once, or stays open: %s', async (isApproved, buttons) => {
  const backend = await loggedInBackend('rt')
  await begin()
  modal.mockResolvedValueOnce(isApproved)
  await tap('提交')
  await isOn(routes.success)
  await vi.waitUntil(() => told().includes('是否立即审核此单据？'))
  const approvals = () => backend.received.filter(({ path }) => path.includes('/Approve')).length
  // One request when the answer was yes, none when it was no.
  await vi.waitUntil(() => approvals() === Number(isApproved))

  const asked = () => told().filter((text) => text.includes('是否立即审核')).length
  // As after a reload of the page.
  const options = topScreen()?.options
  // The options were taken while the success screen was still on top; from here on `topScreen` is
  // another one.
  await shown('查看详情')
  await tap('查看详情')
  await vi.waitUntil(() => textsOf('.qv-button-wrapper').length === buttons)

  modal.mockResolvedValueOnce(false)
  relaunch(routes.success, options)
  await shown('提交成功')
  await vi.waitUntil(() => !document.querySelector('[inert]'))
  // Time for a second question to turn up, since its absence can't be waited for.
  await pause(60)
  // An approved sheet is asked about once in all, an open one again after the reload.
  expect(asked()).toBe(isApproved ? 1 : 2)
})

test('lines that were saved are not added again when the sheet fails to load', async () => {
  const backend = await loggedInBackend()
  modal.mockResolvedValueOnce(true).mockResolvedValueOnce(false)
  // The new sheet is saved without being loaded first, so this strikes only once its details are
  // looked at.
  backend.trouble = { path: 'GetQVTOtherFundsSheetsDetile', status: 400 }
  await begin()
  await tap('提交')
  await isOn(routes.success)
  await shown('查看详情')
  await vi.waitUntil(() => !document.querySelector('[inert]'))
  await tap('查看详情')
  await shown('请求订单数据失败')
  // The saved lines have no `Id` in the draft, so another submission would send them as
  // `AddedItems` again.
  expect(shows('提交')).toBe(false)
  backend.trouble = {}
  await tap('重新加载')
  await shown('￥12.50')
})

/** Looks a sheet over that was written on its form. */
async function beginOnForm() {
  // The form has to lie directly below the detail screen, because `send` clears just that one.
  relaunch(routes.form)
  await shown('请选择账户')
  await tap('请选择账户')
  await shown('选中账户')
  await tap('确定')
  await isOn(routes.form)
  // The form now holds an account. Whether this prompt comes back later tells whether the form was
  // cleared.
  expect(shows('请选择账户')).toBe(false)
  open(routes.detail, { draft })
  await shown('合计')
}

test('a saved sheet is offered for saving again neither by its form nor after a restart', async () => {
  await loggedInBackend()
  await beginOnForm()
  modal.mockResolvedValueOnce(false)
  await tap('提交')
  await isOn(routes.success)
  back()
  await isOn(routes.detail)
  // With `sheetId` in place of the draft, a restart loads the stored sheet instead of offering the
  // entries as new.
  expect(topScreen()?.options).toMatchObject({ sheetId: expect.any(Number) })
  expect(topScreen()?.options).not.toHaveProperty('draft')
  back()
  await isOn(routes.form)
  await shown('请选择账户')
})

test('nor is one offered there that may have been saved, once its operator has left it', async () => {
  await loggedInBackend()
  modal.mockResolvedValue(false)
  await beginOnForm()
  loseAnswers('AddQVTOtherFundsSheets', 1)
  await tap('提交')
  await vi.waitUntil(() => told().length === 1)
  await pause(0)
  operatorBack()
  // Nothing was altered by hand. The question comes because the lost answer leaves `known` unsure,
  // which `hasChanges` counts as a change.
  await shown('是否要保存单据')
  await tap('退出')
  await isOn(routes.form)
  await shown('请选择账户')
})

test.each([
  ['refused', '账户已停用'],
  ['not even sent after a login by hand', '刚才的提交没有执行'],
])('a sheet that was %s can be corrected on its form', async (how, word) => {
  await loggedInBackend()
  await beginOnForm()
  if (how === 'refused') {
    alterAnswers('AddQVTOtherFundsSheets', (reply) =>
      Object.assign(reply as object, { Code: 1, Message: word }),
    )
  } else vi.spyOn(loginGate, 'isResuming').mockReturnValueOnce(true)
  await tap('提交')
  await vi.waitUntil(() => told().at(-1)?.includes(word))
  await pause(0)
  operatorBack()
  await isOn(routes.form)
  // Neither a reply with another `Code` nor an error that isn't `isUnanswered` clears the form, so
  // the account is still there.
  expect(shows('请选择账户')).toBe(false)
})

/** Saves a sheet with these projects, or adds them to a stored one. */
async function save(projects: number[], stored?: StoredMoney) {
  // Goes straight to the service, as somebody else's device would. No line has an `Id`, so all are
  // added, and a `stored` with empty `lines` has nothing deleted.
  const lines = projects.map((project) => lineOf(project))
  const changes = changeSetOf({ ...draft, lines }, kind, session.branchId, stored)
  return (await saveIncomeOrExpend(changes))?.Data?.SheetId ?? 0
}

test('what somebody else adds after a lost answer gets a look, not an approval', async () => {
  await loggedInBackend()
  const Id = await save([2501, 2502])
  relaunch(routes.detail, { sheetId: Id })
  await shown('￥25.00')
  await tap('[aria-label=删除]')
  await shown('合计￥12.50')
  loseAnswers('AddQVTOtherFundsSheets', 1)
  await tap('.qv-button-wrapper button')
  await isOn(routes.list)
  operatorBack()
  await isOn(routes.detail)
  // The save whose answer was lost did reach the back end, hence 2 and not 1. The total becomes
  // 12.50 + 12.50, which is not what the operator last saw.
  await save([2503], { Id, ModifiedCount: 2, lines: [] })
  await tapAgain('.qv-button-wrapper button')
  await vi.waitUntil(() => told().at(-1) === '内容已有变化，请核对后再审核')
  await shown('合计￥25.00')
})

test('whoever leaves a changed sheet can save it, at the second try if others have changed it too', async () => {
  await loggedInBackend()
  const Id = await save([2501, 2502])
  relaunch(routes.detail, { sheetId: Id })
  await shown('￥25.00')
  // The open screen still has the count from before this, so its first save fails. `catchUp` then
  // merges the one line left with the one added here: ￥25.00.
  await save([2503], { Id, ModifiedCount: 1, lines: [] })

  await tap('[aria-label=删除]')
  await shown('合计￥12.50')
  operatorBack()
  await shown('是否要保存单据')
  await tap('提交')
  await shown('合计￥25.00')
  await pause(60)
  await tapAgain('.qv-button-wrapper button')
  await isOn(routes.success)
})

test('all accounts are on offer, however many pages they fill', async () => {
  await loggedInBackend()
  relaunch(routes.form)
  await shown('请选择账户')
  await tap('请选择账户')
  await shown('选中账户')
  // More than the 20 rows that `loadAll` takes for a page, so one page alone would fall short.
  expect(textsOf('[role=radio]')).toHaveLength(27)
})
