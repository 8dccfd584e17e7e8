/*
 * Plays the making of a fruit platter through the cart and detail screens against a test backend.
 * The helpers build on each other: makeThree brings up an unsaved document, saveThree saves it and
 * waits until it can be approved. From there the tests change the same document behind the
 * screen's back, lose answers or refuse requests, and then look at the last request that the
 * backend received. Three platters take 0.6 of apples and 0.45 of the other fruit, and most
 * expected numbers follow from that.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { goodsOf } from '../../../backend/goods'
import { loggedInBackend, loseAnswers } from '../../../backend/testing'
import { session } from '@/common/session'
import { isAsking, relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { canApprove, enter, isOn, runScreens, shown, shows } from '@/kit/testing'
import { holdsUnsaved } from '@/platform/screens/stack'
import JGOrderCommit from './JGOrderCommit/JGOrderCommit.vue'
import JGOrderDetail from './JGOrderDetail/JGOrderDetail.vue'
import { processing } from './processing'

const { routes } = processing
const { modal, told } = runScreens({
  [routes.cart]: JGOrderCommit,
  [routes.detail]: JGOrderDetail,
  [routes.success]: undefined,
})

beforeEach(() => {
  // Only the clock is replaced. Timers and the polling of waitUntil go on in real time, so the
  // tests need not drive them.
  vi.useFakeTimers({ toFake: ['Date'] })
})

type Backend = Awaited<ReturnType<typeof loggedInBackend>>

async function press(button: string) {
  // Buttons refuse a second tap for a moment.
  vi.advanceTimersByTime(2000)
  await tap(button)
}

/** Chooses the fruit platter of two kinds, and says that three were made. */
async function makeThree() {
  // The header given here is what a new document begins with, so its memo is expected in the first
  // save.
  relaunch(routes.cart, { header: { BranchId: session.selectBranchId, Memo: '早市' } })
  await enter('input[type=search]', '双拼小份')
  await press('搜索')
  await enter('input[aria-label=数量]', '3')
  await press('确定')
  await isOn(routes.detail)
}

/** As whoever has just saved them, and may change them. */
async function saveThree(): Promise<Backend> {
  const backend = await loggedInBackend()
  await makeThree()
  await shown('红富士苹果')
  await press('保存单据')
  await canApprove()
  return backend
}

async function writeMemo(text: string) {
  await enter('textarea', text)
  await press('确定')
}

/**
 * The last one counts, since a test may save several times. Before the first save this is
 * undefined, which lets a test wait for a request.
 */
const savedBy = ({ received }: Backend) =>
  received.findLast(({ path }) => /PackageSplitSheet\/(create|edit)$/.test(path))?.params

test('a platter is made: saved, changed, approved', async () => {
  const backend = await loggedInBackend()
  // The reports are about all branches.
  session.reportselectBranchId = 0
  await makeThree()
  await shown('红富士苹果')
  // Printing is not offered while the document is unsaved.
  expect(shows('打印')).toBe(false)
  await press('保存单据')
  await shown('业务单号')
  // The branch must come from the session's own branchId and not from the one for reports, which
  // was set to 0 above.
  const { branchId, operatorId } = session
  expect(savedBy(backend)).toMatchObject({ BranchId: branchId, WorkerId: operatorId, Memo: '早市' })
  // Price is what one platter costs: the cost of all components divided by the 3 made.
  expect(savedBy(backend)).toMatchObject({ ItemType: 0, Qty: 3, Price: 3.23 })

  await canApprove()
  await press('编辑单据')
  // Opening the line's dialog and confirming it unchanged gives its reckoned fields a chance to
  // slip into the line; the check for PackageQty and subTotal below depends on this.
  await press('红富士苹果')
  await press('确定')
  // One more of the apples: 0.6 becomes 1.6, while the other component keeps its 0.45.
  await press('[aria-label=增加]')
  await press('保存单据')
  await canApprove()
  await vi.waitUntil(() => !isAsking.value)
  expect(savedBy(backend)).toMatchObject({
    BranchId: branchId,
    ModifiedCount: 0,
    SheetDetails: [{ Qty: 1.6, Amount: '14.75' }, { Qty: 0.45 }],
  })
  // Only what belongs to a line, and nothing that the dialog has reckoned.
  expect(JSON.stringify(savedBy(backend))).not.toMatch(/PackageQty|subTotal/)

  const [tenant] = backend.world.tenants
  const stockOf = (name: string) =>
    tenant && goodsOf(tenant).goods.find(({ Name }) => Name === name)?.Stock[branchId]
  // Read before the approval, because stock is compared by difference: 3 platters come in and 1.6
  // of apples go out.
  const before = [stockOf('鲜到水果拼盘双拼小份'), stockOf('红富士苹果')] as [number, number]
  await press('审核单据')
  await isOn(routes.success)
  expect(stockOf('鲜到水果拼盘双拼小份')).toBe(before[0] + 3)
  expect(stockOf('红富士苹果')).toBeCloseTo(before[1] - 1.6)
})

test('a new document that is saved cannot be saved as new again', async () => {
  await loggedInBackend()
  await makeThree()
  await shown('红富士苹果')
  let read: (isSure: boolean) => void = () => undefined
  // Holds the next message open until read is called. The screen must already have been replaced
  // by then, or a restart during the message would bring back the unsaved document.
  modal.mockImplementationOnce(() => new Promise((resolve) => (read = resolve)))
  await press('保存单据')
  await vi.waitUntil(() => modal.mock.calls.length > 0)
  // Exactly the id and no header, so nothing is left from which a new document could begin.
  expect(topScreen()?.options).toEqual({ sheetId: expect.any(Number) })
  read(true)
})

test('a platter that somebody else has changed takes memo and quantities at the second try', async () => {
  const backend = await saveThree()
  const { load, record, edit } = processing.saving
  // Loads and saves the document past the screen, which makes the ModifiedCount held by the screen
  // out of date.
  async function changeElsewhere() {
    const stored = await load({ SheetId: Number(topScreen()?.options.sheetId) })
    // The empty stored list and the amount only complete the draft's type; record reads just
    // header and lines.
    if (stored) await edit(record({ ...stored, stored: [], amount: 0 }))
  }
  await changeElsewhere()

  await press('.qv-memo')
  await writeMemo('晚市')
  // The message about the first saving was one, the refusal is the second. The memo field is still
  // open after it, so confirming again sends the same text onto the newer document.
  await vi.waitUntil(() => modal.mock.calls.length === 2 && !isAsking.value)
  await press('确定')
  await canApprove()
  await press('编辑单据')
  await press('[aria-label=增加]')
  await changeElsewhere()
  const before = modal.mock.calls.length
  await press('保存单据')
  await vi.waitUntil(() => modal.mock.calls.length > before && !isAsking.value)
  // The refused save reloads the document before the second try can start from its new
  // ModifiedCount.
  await vi.waitUntil(() => !document.querySelector('[aria-disabled=true]'))
  await press('保存单据')
  await canApprove()
  // The quantity is 0.6 plus the 1 added here, and the memo from the earlier round is still there.
  expect(savedBy(backend)).toMatchObject({ Memo: '晚市', SheetDetails: [{ Qty: 1.6 }, {}] })
})

/**
 * Changes a memo and no quantity, so the counts here still equal those that the editing began
 * with.
 */
async function noteRipeApples() {
  await press('红富士苹果')
  await enter('textarea', '熟透')
  await press('确定')
  await vi.waitUntil(() => !document.querySelector('.qv-count'))
}

// In both cases somebody else doubles the platters to 6. If quantities were changed here, the 3
// and its components win as a whole; if not, the 6 and its components do, and the memo is put onto
// them. Mixing the two would leave components that do not fit the quantity.
test.each([
  [
    'they were counted for',
    () => press('[aria-label=增加]'),
    { Qty: 3, SheetDetails: [{ Qty: 1.6 }, { Qty: 0.45 }] },
  ],
  [
    'others have counted, under a memo from here',
    noteRipeApples,
    { Qty: 6, SheetDetails: [{ Qty: 1.2, Memo: '熟透' }, { Qty: 0.9 }] },
  ],
])('components stay with the quantity that %s', async (_, change, due) => {
  const backend = await saveThree()
  await press('编辑单据')
  await change()
  // Somebody else says that six were made.
  const { load, record, edit } = processing.saving
  const stored = await load({ SheetId: Number(topScreen()?.options.sheetId) })
  if (!stored) throw new Error('Not stored')
  const header = { ...stored.header, Qty: 6 }
  // Doubles the components along with the header, 0.6 to 1.2 and 0.45 to 0.9, so that the other
  // document is consistent in itself.
  const lines = stored.lines.map((line) => ({ ...line, Qty: 2 * Number(line.Qty) }))
  await edit(record({ header, lines, stored: [], amount: 0 }))
  await press('保存单据')
  // The first save is refused, and the entered values are then moved onto the newer document. The
  // second tap sends the result.
  await vi.waitUntil(() => told().at(-1)?.includes('已被其他人修改') && !isAsking.value)
  await press('保存单据')
  await canApprove()
  expect(savedBy(backend)).toMatchObject(due)
})

test('a document that somebody else has approved meanwhile can only be looked at', async () => {
  await saveThree()
  await press('.qv-memo')
  const stored = await processing.saving.load({ SheetId: Number(topScreen()?.options.sheetId) })
  // Approved past the screen while its memo field is open. The save that follows fails, and
  // reloading finds a Status, which drops the draft.
  if (stored) await processing.detail.approve(stored.header)
  await writeMemo('晚市')
  await shown('返回首页')
  // The field is closed and nothing counts as unsaved, so leaving the screen loses nothing that
  // could still be saved.
  expect([document.querySelector('textarea'), holdsUnsaved()]).toEqual([null, false])
})

test('a memo can be put right after a lost answer, though nothing could be read in between', async () => {
  const backend = await saveThree()
  await press('.qv-memo')
  loseAnswers('PackageSplitSheet/edit', 1)
  // Also refuses the reading of this document, so after the lost answer the screen cannot find out
  // whether its change arrived.
  backend.trouble = { status: 404, path: `PackageSplitSheet/${topScreen()?.options.sheetId}` }
  await writeMemo('晚市')
  await vi.waitUntil(() => told().at(-1) === '网络错误' && !isAsking.value)
  backend.trouble = {}
  // With the outcome still unsure, saving first reads the document again and then sends the new
  // memo.
  await writeMemo('夜市')
  await canApprove()
  // Nothing was told between the two, so the second save met no refusal.
  expect(told().slice(-2)).toEqual(['网络错误', '保存成功!'])
  expect(savedBy(backend)).toMatchObject({ Memo: '夜市' })
})

test('a change whose answer was lost is looked for in the document, above what was entered', async () => {
  await saveThree()
  const changed = topScreen()
  await press('编辑单据')
  loseAnswers('PackageSplitSheet/edit')
  await press('保存单据')
  // The route and id are the same as before, so the new screen is recognised by being another
  // object.
  await vi.waitUntil(() => topScreen() !== changed)
  expect(topScreen()).toMatchObject({ route: routes.detail, options: changed?.options })
})

test('without its composition a platter is neither saved nor changed', async () => {
  const backend = await loggedInBackend()
  // Refuses the query for the composition, on which both a new document and a new quantity depend.
  const fail = () => (backend.trouble = { status: 404, path: 'queryitemdetail' })
  fail()
  await makeThree()
  await shown('重新加载')
  expect(shows('保存单据')).toBe(false)
  backend.trouble = {}
  await press('重新加载')
  await shown('红富士苹果')

  // This time a draft exists. A failed query leaves it whole, so the 5 is dropped and the save
  // still sends 3 with 0.6 and 0.45.
  fail()
  await press('鲜到水果拼盘双拼小份')
  await enter('input[aria-label=覆盖数量]', '5')
  await press('确定')
  const failed = modal.mock.calls.length
  await vi.waitUntil(() => modal.mock.calls.length > failed && !isAsking.value)
  backend.trouble = {}
  await press('保存单据')
  await vi.waitUntil(() => savedBy(backend))
  expect(savedBy(backend)).toMatchObject({ Qty: 3, SheetDetails: [{ Qty: 0.6 }, { Qty: 0.45 }] })
})
