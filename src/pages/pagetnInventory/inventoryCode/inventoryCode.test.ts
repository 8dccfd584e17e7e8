/*
 * Walks through creating a count batch on its screen and checks what the backend receives and what
 * the operator reads. The screen runs against the test backend; the tests tap their way with
 * choose, then look up the CreateBatchNo requests and the messages that told() gathers. Between
 * them they cover a range left without a pick, a warning that is confirmed or turned down, and an
 * operator with fewer rights.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { alterAnswers, loggedInBackend } from '../../../../backend/testing'
import { relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { isOn, runScreens, shown } from '@/kit/testing'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import { dialogState } from '@/platform/browser/dialogs'
import { countSheet } from '../countSheet'
import InventoryCode from './inventoryCode.vue'

const CODE = 'pages/pagetnInventory/inventoryCode/inventoryCode'
const { modal, told } = runScreens({ [CODE]: InventoryCode, [countSheet.routes.form]: undefined })

async function choose(range: string, ...picks: string[]) {
  await tap(range)
  for (const name of picks) {
    // The list of picks may show some time after the range is tapped. A range without picks, such
    // as 全场盘点, skips the loop and with it this wait.
    await vi.waitUntil(() => document.querySelector('[role=checkbox]'))
    await tap(name)
  }
}

test('a batch covers what was picked for its range, and a warning can be confirmed', async () => {
  const backend = await loggedInBackend()
  await getOperatorGrant()
  const sent = () =>
    backend.received
      .filter(({ path }) => path.endsWith('CreateBatchNo'))
      .map(({ params }) => [params.CheckRange, params.CheckDetail, params.ValidNoApproved])
  relaunch(CODE)
  await shown('选择盘点范围')
  await choose('类别盘点', '生鲜', '确定')
  await choose('品牌盘点', '山野', '取消')
  await tap('保存')
  await nextTick()
  expect(dialogState.toast).toBe('请选择盘点范围')
  expect(sent()).toEqual([])

  // A button takes no second tap at once.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2000 })
  // The shop is being counted already.
  await choose('全场盘点')
  await tap('保存')
  await isOn(countSheet.routes.form)
  vi.useRealTimers()
  // One save makes two requests: the first has ValidNoApproved true and brings the warning, and
  // once that is confirmed the second goes out with false.
  expect(sent()).toEqual([
    [3, '', true],
    [3, '', false],
  ])
  expect(told()).toEqual([
    expect.stringContaining('还未审核，是否继续新增？'),
    '盘点批号创建成功，可以直接进入盘点环节！',
  ])
  expect(topScreen()?.options.SheetNo).toMatch(/^PC/)
})

test('whoever may not begin a count hears only that the batch is there', async () => {
  await loggedInBackend('varsen', '1002')
  await getOperatorGrant()
  alterAnswers<{ Data: string[] }>('GetSheetPermission', (reply, { Key }) => {
    if (Key === 'CRSheet') reply.Data = ['Index']
  })
  relaunch(CODE)
  await shown('选择盘点范围')
  await choose('单品盘点')
  await tap('保存')
  await vi.waitUntil(() => told().some((text) => text.includes('创建成功')))
  expect(told().at(-1)).toBe('盘点批号创建成功')
  expect(topScreen()?.route).toBe(CODE)
})

test.each([
  [false, [true], ['']],
  [true, [true, false], ['', '提交结果未知，请先查看是否已生效，避免重复提交']],
])('a warning without words is one too; confirmed: %s', async (isConfirmed, asked, messages) => {
  const backend = await loggedInBackend()
  backend.trouble = { terse: true, path: 'CreateBatchNo' }
  modal.mockResolvedValueOnce(isConfirmed)
  relaunch(CODE)
  await shown('选择盘点范围')
  await choose('单品盘点')
  await tap('保存')
  // When confirmed, the second request runs into the same trouble and its message comes last, so
  // the number of messages tells when the exchange is over.
  await vi.waitUntil(() => told().length === messages.length)
  expect(told()).toEqual(messages)
  const sent = backend.received.filter(({ path }) => path.endsWith('CreateBatchNo'))
  expect(sent.map(({ params }) => params.ValidNoApproved)).toEqual(asked)
})
