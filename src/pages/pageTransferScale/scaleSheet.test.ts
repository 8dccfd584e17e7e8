/*
 * Plays whole paths through the scale price lists on mounted screens with a test backend: choosing
 * a kind, quoting, ticking goods, saving, moving the moment and approving. Tests drive the screens
 * by taps and then compare what is shown with what the backend received or now stores. Several of
 * them save through the service directly, as a second operator would, to see how both changes are
 * merged. A test logs in before it opens a screen or reads stored lists.
 */
import dayjs from 'dayjs'
import { nextTick } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { alterAnswers, loggedInBackend, loseAnswers } from '../../../backend/testing'
import { session } from '@/common/session'
import { open, relaunch, screenBelow, topScreen } from '@/common/wxp'
import { pickDay, tap, textsOf } from '@/components2/shared/testing'
import { refreshBranches } from '@/kit/home/operatorData'
import {
  canApprove,
  element,
  enter,
  isOn,
  runScreens,
  sentTo,
  shown,
  shows,
  tapAgain,
} from '@/kit/testing'
import { dialogState } from '@/platform/browser/dialogs'
import { platform, usePlatform } from '@/platform/platform'
import { holdsUnsaved, operatorBack } from '@/platform/screens/stack'
import {
  QueryTransferScaleSheet,
  QueryTransferScaleSheetDetail,
  SaveTransferScaleSheet,
  type ScaleGoods,
} from '@/services/transferScale'
import { getDate } from '@/utils/date'
import { loadScaleSheet, momentOf, recordOf, scaleSheet, soon, type ScaleSheet } from './scaleSheet'
import TransferOrderAdd from './transferOrderAdd/transferOrderAdd.vue'
import TransferOrderCommit from './transferOrderCommit/transferOrderCommit.vue'
import TransferOrderDetail from './transferOrderDetail/transferOrderDetail.vue'
import TransferScaleOrder from './transferScaleOrder/transferScaleOrder.vue'
import TransferSelectOrder from './transferSelectOrder/transferSelectOrder.vue'
import TransferSuccess from './transferSuccess/transferSuccess.vue'

const { routes } = scaleSheet
const QUOTE = 'pages/pageTransferScale/transferSelectOrder/transferSelectOrder'
const { modal, told } = runScreens({
  [routes.list]: TransferScaleOrder,
  [routes.form]: TransferOrderAdd,
  [QUOTE]: TransferSelectOrder,
  [routes.cart]: TransferOrderCommit,
  [routes.detail]: TransferOrderDetail,
  [routes.success]: TransferSuccess,
})
// The toast is module state and would otherwise carry over from the test before.
beforeEach(() => {
  dialogState.toast = ''
})

/**
 * Counts the ticked rows on the screen, which can differ from the total that `holds` reads.
 */
const ticked = () => document.querySelectorAll('.scale-line [aria-checked=true]').length
/**
 * Both numbers are the same because each goods on the list has a quantity of 1: three goods read
 * “共3项3件商品”.
 */
const holds = (count: number) => shown(`共${count}项${count}件商品`)

async function logIn(...who: Parameters<typeof loggedInBackend>) {
  const backend = await loggedInBackend(...who)
  await refreshBranches()
  return backend
}

type Backend = Awaited<ReturnType<typeof loggedInBackend>>
/**
 * Gives the parameters of the latest save, or undefined when none was sent, which some tests rely
 * on.
 */
const saved = ({ received }: Backend) =>
  received.findLast(({ path }) => path.endsWith('SaveTransferScaleSheet'))?.params

/**
 * The first dialog button of the form chooses the kind. Waiting for its name makes sure that the
 * choice has arrived before a test goes on.
 */
async function beginList(kind: string) {
  relaunch(routes.form)
  await shown('指定商品')
  await tap('[aria-haspopup=dialog]')
  await pickDay(kind)
  await shown(kind)
}

async function find(text: string) {
  await enter('[type=search]', text)
  await tap('搜索')
}

/** The stored price lists of the branch: one for tomorrow, one whose moment has passed. */
async function storedLists() {
  const today = getDate()
  const ask = { SheetNo: '', Status: 0, begin: today, end: today, PageIndex: 0 }
  return (await QueryTransferScaleSheet(ask))?.rows ?? []
}

/**
 * Index 0 is the list for tomorrow, index 1 the one whose moment has passed. It returns only once
 * approving is possible, so a test can tap at once.
 */
async function openList(index: number) {
  const row = (await storedLists())[index]
  relaunch(routes.detail, { sheetId: row?.Id, sheetBranchId: row?.BranchId })
  await shown(row?.SheetNoFormat ?? '-')
  await canApprove()
  return Number(row?.Id)
}

test('the prices of an adjustment go to the scales, without those that are unticked', async () => {
  const backend = await logIn()
  await beginList('调价单')
  await tap('引用单号')
  await isOn(QUOTE)
  ;(await element('.sheet-quote article')).click()
  await isOn(routes.form)
  await shown('AD-')
  await tap('下一步')
  await holds(3)
  // Unticks the first of the three quoted goods, so two are left to be saved.
  await tap('.scale-line .row')
  await holds(2)
  await tap('保存单据')
  await isOn(routes.detail)

  const [first] = (saved(backend)?.QVTransferScaleSheetDetail ?? []) as object[]
  expect(saved(backend)).toMatchObject({
    BranchId: session.homeselectBranchId,
    SheetType: '1',
    VoucherNoId: '1',
    VoucherNo: expect.stringMatching(/^AD\d+$/),
    Id: '',
    IsClearingScale: false,
  })
  // A new line has no DetailSheetId, so its `Id` is undefined and missing from what is compared.
  expect(first).toEqual({ TransferScaleItemId: expect.any(Number), SpecialPrice: 14.08 })
  // The way back leads past the editor, to a form that quotes nothing any more.
  const top = topScreen()
  expect(top && screenBelow(top)?.route).toBe(routes.form)

  await canApprove()
  await tap('审核单据')
  await isOn(routes.success)
  await shown('生效门店：总部')
  const success = topScreen()
  await tap('查看详情')
  await isOn(routes.detail)
  await shown('返回首页')
  expect(textsOf('.qv-detail-header button')).toEqual(['新增单据'])

  // Reloaded, the success screen has nothing below.
  relaunch(routes.success, success?.options)
  await shown('生效门店')
  await tap('查看详情')
  await isOn(routes.detail)
  await shown('返回首页')
})

test('a moment that has passed is corrected in the editor, and lines keep their ids', async () => {
  const backend = await logIn()
  const SheetId = await openList(1)
  // Kept to show below that the save leaves the lines as they were, ids included.
  const before = await QueryTransferScaleSheetDetail({ SheetId, BranchId: 0 })
  await tap('编辑单据')
  await element('.scale-editor .scale-line')
  await tap('保存单据')
  await shown('修改生效时间')
  expect(told().at(-1)).toBe('生效日期不能小于当前时间,请修改!')
  // The dialog proposes the moment two minutes from now instead of the one that has passed. Only
  // the day is compared, so a minute that turns in between doesn't matter.
  expect(textsOf('.qv-count')[0]).toContain(soon().EffectiveDate)

  // Next year is later than now on whatever day the test runs.
  const year = String(dayjs().year() + 1)
  await tap('.qv-count [aria-haspopup=dialog]')
  await pickDay(year)
  await tap('.qv-count footer button:last-child')
  await vi.waitUntil(() => !document.querySelector('.qv-count'))
  // Leaving now would lose the new moment.
  operatorBack()
  await shown('是否要保存单据')
  await tap('保存')
  await isOn(routes.detail)
  await shown(`${year}-`)
  const after = await QueryTransferScaleSheetDetail({ SheetId, BranchId: 0 })
  // Equal lines mean equal ids too: the save sends each line's own id back, so the stored lines
  // are kept.
  expect(after?.Data.QVTransferScaleSheetDetail).toEqual(before?.Data.QVTransferScaleSheetDetail)
  expect(saved(backend)).toMatchObject({ Id: String(SheetId) })
})

test('the detail moves the moment, and goes back to the stored one when that is refused', async () => {
  const backend = await logIn()
  const SheetId = await openList(0)
  // Somebody else takes goods off it meanwhile.
  const stored = await QueryTransferScaleSheetDetail({ SheetId, BranchId: 0 })
  // Leaves out the first goods; the rest is what the other person saves.
  const goods = stored?.Data.QVTransferScaleSheetDetail.slice(1) ?? []
  const [moment, Id] = [momentOf(dayjs().add(1, 'day').toDate()), String(SheetId)]
  const header = { BranchId: 0, ...moment, Id, SheetType: '3', IsClearingScale: false } as const
  await SaveTransferScaleSheet(recordOf(header, goods))
  // On the detail the first dialog button is the day and the second the time.
  const [, time] = document.querySelectorAll<HTMLElement>('[aria-haspopup=dialog]')
  time?.click()
  await nextTick()
  await pickDay('00', '05')
  await vi.waitUntil(() => told().at(-1) === '保存成功')
  await shown('00:05')
  // The detail still had the removed goods when the time was moved. Had it sent its own lines,
  // there would be one more here.
  await holds(goods.length)
  expect(saved(backend)).toMatchObject({ EffectiveTime: '00:05' })
  // A loaded header carries no voucher fields, so a moved moment doesn't send any.
  expect(saved(backend)).not.toHaveProperty('VoucherNo')

  await canApprove()
  await tap('[aria-haspopup=dialog]')
  // A day in 2020 is refused, after which the screen has to show tomorrow again, as stored.
  await pickDay('2020')
  await vi.waitUntil(() => told().at(-1) === '生效日期不能小于当前时间')
  await canApprove()
  await shown(getDate(dayjs().add(1, 'day').toDate()))
})

test('a price list that two people change has the changes of both', async () => {
  await logIn()
  const SheetId = await openList(0)
  await tap('编辑单据')
  await element('.scale-editor .scale-line')
  const [first] = document.querySelectorAll<HTMLElement>('.scale-editor .scale-line .row')
  first?.click()
  // Somebody else takes the second goods off it, and adds another one.
  const ask = { SheetId, BranchId: 0 }
  const before = (await loadScaleSheet(ask)) as ScaleSheet
  // With goods A, B, C and so on, the operator has unticked A. The other person keeps A and drops
  // B, so only the operator's change can remove A.
  const [mine, , ...others] = before.lines
  // Without a DetailSheetId the line counts as new; 50 is the goods it adds.
  const added = { ...others[0], DetailSheetId: undefined, ItemId: 50, Price: 1 } as ScaleGoods
  // The operator left the moment alone, so this later one has to survive the save.
  const moment = momentOf(dayjs().add(2, 'day').toDate())
  const record = recordOf({ ...before.header, ...moment }, [mine, ...others, added] as ScaleGoods[])
  await SaveTransferScaleSheet(record)
  await tap('保存单据')
  await isOn(routes.detail)
  const after = await loadScaleSheet(ask)
  expect(after?.header).toMatchObject(moment)
  // A is gone by the operator's hand, B by the other's; C and the rest stay, followed by 50.
  expect(after?.lines.map(({ ItemId }) => ItemId)).toEqual([
    ...others.map(({ ItemId }) => ItemId),
    50,
  ])
})

test('goods that are ticked again after a lost answer are asked about on leaving, and stay', async () => {
  await logIn()
  const ask = { SheetId: await openList(0), BranchId: 0 }
  const idsNow = async () => (await loadScaleSheet(ask))?.lines.map(({ ItemId }) => ItemId)
  const before = (await idsNow()) ?? []
  await tap('编辑单据')
  await element('.scale-editor .scale-line')
  await tap('.scale-editor .scale-line .row')
  loseAnswers('SaveTransferScaleSheet', 1)
  await tap('保存单据')
  await isOn(routes.list)
  // The save did reach the backend, only its answer was lost: the first goods is already gone.
  expect(await idsNow()).toEqual(before.slice(1))
  operatorBack()
  await isOn(routes.cart)
  await tap('.scale-editor .scale-line .row')
  // The goods is ticked as it was at the start, yet the stored list no longer has it. Compared
  // with the state first loaded, nothing would seem unsaved.
  expect(holdsUnsaved()).toBe(true)
  await tapAgain('保存单据')
  await isOn(routes.detail)
  // Compared as sets, since the goods that was taken off and put back may stand at another place.
  expect(new Set(await idsNow())).toEqual(new Set(before))
})

test('prices that somebody else sets while the question stands open are not approved unseen', async () => {
  const backend = await logIn()
  const SheetId = await openList(0)
  const approvals = () => backend.received.filter(({ path }) => path.includes('/Approve')).length
  // The other person's save runs while the question is open, and only then is it answered with
  // yes.
  modal.mockImplementationOnce(async () => {
    const stored = await QueryTransferScaleSheetDetail({ SheetId, BranchId: 0 })
    const goods = stored?.Data.QVTransferScaleSheetDetail ?? []
    const moment = momentOf(stored?.Data.QVTransferScaleSheet.EffectiveDate ?? '')
    const header = { BranchId: 0, ...moment, Id: String(SheetId), IsClearingScale: false } as const
    // A price that is easy to recognise on the screen afterwards.
    const theirs = goods.map((line) => ({ ...line, Price: 0.01 }))
    await SaveTransferScaleSheet(recordOf({ ...header, SheetType: '3' }, theirs))
    return true
  })
  await tap('审核单据')
  await vi.waitUntil(() => told().at(-1) === '内容已有变化，请核对后再审核')
  // The new prices are on the screen and no approval was sent; the second try, with them in view,
  // goes through.
  expect([shows('0.01'), approvals()]).toEqual([true, 0])
  await canApprove()
  await tapAgain('审核单据')
  await isOn(routes.success)
  expect(approvals()).toBe(1)
})

test('whoever may approve price lists, but not edit them, changes no moment', async () => {
  const backend = await logIn()
  const { http } = platform
  // Grants reading and approving but not editing. Requests other than the one for permissions go
  // on to the real test backend.
  const seeing = { status: 200, body: JSON.stringify({ Code: 0, Data: ['Index', 'Approve'] }) }
  const send: typeof http.send = async (message) =>
    message.url.includes('GetSheetPermission') ? seeing : http.send(message)
  usePlatform({ http: { ...http, send } })
  await openList(0)
  await tap('[aria-haspopup=dialog]')
  // The tap opens no picker, so there is nothing to choose and no save follows.
  expect(document.querySelector('.van-picker')).toBeNull()
  expect(saved(backend)).toBeUndefined()
})

test('all fresh goods are saved at once', async () => {
  const backend = await logIn('dalvo', '1003')
  await beginList('全部生鲜商品')
  await tap('引用单号')
  expect(dialogState.toast).toBe('全部生鲜商品无法引用其他单据')
  // The delay keeps the fetch under way long enough to try going back during it.
  backend.trouble = { path: 'GetAllTransferScaleFreshItem', delay: 50 }
  await tap('下一步')
  // Nobody leaves while the goods are fetched, or they would be saved behind the operator's back.
  expect(operatorBack()).toBe(true)
  await isOn(routes.detail)
  expect(told()).toContain('传秤单生成成功！')
  await holds(8)
  // This kind quotes nothing, so the voucher id is empty.
  expect(saved(backend)).toMatchObject({ SheetType: '4', VoucherNoId: '' })
  // Clerks don't approve.
  await vi.waitUntil(() => textsOf('.qv-cart-bar button').includes('返回首页'))
})

test('the time can be chosen after the day of the form has passed', async () => {
  await logIn()
  // The form opens under yesterday's date and keeps it once the real clock is back, as if it had
  // stayed open past midnight.
  vi.useFakeTimers({ toFake: ['Date'], now: dayjs().subtract(1, 'day').toDate() })
  relaunch(routes.form)
  await shown('指定商品')
  vi.useRealTimers()
  // The form has the kind first, then the day, then the time.
  document.querySelectorAll<HTMLElement>('[aria-haspopup=dialog]')[2]?.click()
  await nextTick()
  await pickDay('00', '05')
  await shown('00:05')
})

test('promotions stay out where the tills do not send them to the scales', async () => {
  await logIn('rt')
  relaunch(routes.form)
  await shown('指定商品')
  await tap('[aria-haspopup=dialog]')
  await pickDay('促销单')
  // An earlier note is shown to its end.
  const isRefused = () => dialogState.toast.startsWith('前台直接特价传电子秤参数未打开')
  await vi.waitUntil(isRefused)
  // The refused kind is not kept: the form shows the one it began with.
  await shown('指定商品')
  expect(textsOf('.van-picker-column li')).not.toContain('全部生鲜商品')
})

test('a category comes whole, single goods only while the list has room', async () => {
  await logIn()
  // Allows two goods, so the limit is reached with the third click below.
  session.SheetLimitOptionList = [{ SheetType: 'Default', MaxRowNum: 2 }] as never
  await beginList('指定商品')
  await tap('下一步')
  await find('2')
  await element('.scale-line')
  // Clicks every row found; those past the second are refused with a note and stay off the list.
  for (const row of document.querySelectorAll<HTMLElement>('.scale-line .row')) row.click()
  await holds(2)
  expect(told()).toContain('单据明细数量超出2项')
  await tap('筛选')
  await tap('[aria-label=生鲜] button')
  await tap('确定')
  // Eight goods are far above the limit of two, yet the category is taken whole.
  await holds(8)
  await tap('.scale-line .row')
  await holds(7)
  expect(ticked()).toBe(7)
})

test('a scanned goods is ticked, and found again without a search', async () => {
  const backend = await logIn()
  const { received } = backend
  // The second branch is selected, so the search below shows that the selection is what counts.
  const BranchId = Number(session.Branchs[1]?.Id)
  session.homeselectBranchId = BranchId
  const listen = vi.spyOn(platform.scanner, 'listen')
  await beginList('指定商品')
  await tap('下一步')
  await shown('开始添加商品吧~')
  // The screen hands its handler to the scanner; calling it stands for a scan.
  const [heard] = await vi.waitUntil(() => listen.mock.lastCall)
  heard('20247')
  await holds(1)
  heard('20249')
  await holds(2)
  const searches = () => received.filter(({ path }) => path.endsWith('QueryTransferScaleItem'))
  // This code is already on the list, so its row is brought up and the number of searches stays at
  // two.
  heard('20247')
  await vi.waitUntil(() => textsOf('.scale-line .name').join() === '砂糖橘')
  expect(searches()).toHaveLength(2)
  const page = { PageSize: 100, PageIndex: 1 }
  // A scan asks for the exact code and for the first page of 100.
  expect(searches()[0]?.params).toMatchObject({ IsPreciseQuery: true, BranchId, ...page })

  // What is being looked up belongs on the list; what comes during the save is missing there.
  backend.trouble = { path: 'TransferScale', delay: 100 }
  heard('20250')
  await vi.waitUntil(() => searches().length === 3)
  await tap('保存单据')
  await vi.waitUntil(() => saved(backend))
  heard('20248')
  await isOn(routes.detail)
  expect(told()).toEqual(['“20248”未能录入：单据已保存'])
  expect(searches()).toHaveLength(3)
  // The goods of 20247, 20249 and 20250; the scan during the save was reported and not looked up.
  expect(saved(backend)?.QVTransferScaleSheetDetail).toHaveLength(3)
})

test('goods that all come at once are not asked for again', async () => {
  const backend = await logIn()
  // All 33 goods arrive in the first answer and the total says 33, so no further page is due.
  alterAnswers<Record<string, unknown>>('QueryTransferScaleItem', (reply) => {
    const goods = { ItemName: '香蕉', Price: 1 }
    reply.Data = Array.from({ length: 33 }, (_, index) => ({ ...goods, ItemId: index + 1 }))
    reply.TotalCount = 33
  })
  await beginList('指定商品')
  await tap('下一步')
  await shown('开始添加商品吧~')
  await find('香蕉')
  await shown('没有更多了')
  expect(sentTo(backend, 'QueryTransferScaleItem')).toHaveLength(1)
})

test('a price list of an unknown branch can be read, and none be begun there', async () => {
  await logIn()
  const [row] = await storedLists()
  // Emptied after the row was read. The detail has its branch from the options, while the form
  // needs one it can find.
  session.Branchs = []
  relaunch(routes.detail, { sheetId: row?.Id, sheetBranchId: row?.BranchId })
  await shown(row?.SheetNoFormat ?? '-')
  open(routes.form)
  await shown('找不到所选的门店')
})
