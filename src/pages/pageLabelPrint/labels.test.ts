/*
 * Drives the label printing screens against a backend inside the test process and a trial
 * low-energy Bluetooth, then checks what came out on paper, what the operator was told and which
 * template or printer is remembered. Some steps go through taps on the screen, others call
 * `labelPrint` directly, and both meet in the same module state. The connected printer, the found
 * devices and the last broken job live outside the screens, so a step depends on the ones before
 * it within a test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../backend/server'
import { loggedInBackend, loseAnswers } from '../../../backend/testing'
import { CacheType } from '@/common/enums'
import type { LabelData } from '@/common/labelData'
import type { LabelViewConfig } from '@/common/labelTemplate'
import { getCacheSycn, setCacheSycn } from '@/common/newCache'
import { resetSession } from '@/common/session'
import { pause, platform, topScreen } from '@/common/wxp'
import { tap as tapAtOnce, textsOf } from '@/components2/shared/testing'
import { enter, isOn, openScreen, rowOf, runScreens, sentTo, shown, shows } from '@/kit/testing'
import { trialLowEnergy } from '@/platform/browser/trialLowEnergy'
import { usePlatform } from '@/platform/platform'
import { connected, devices } from './bleBluetooth'
import { getLabelPrintDevice, getLabelViewConfig, loadTemplates } from './labelConfig'
import { labelPrint } from './print'
import PrintSet from './printSet/printSet.vue'
import TemplateSet from './templateSet/templateSet.vue'
import TempList from './tempList/tempList.vue'

const LIST = 'pages/pageLabelPrint/tempList/tempList'
const DESIGNER = 'pages/pageLabelPrint/templateSet/templateSet'
const PRINT = 'pages/pageLabelPrint/printSet/printSet'

const { told, modal } = runScreens({
  [LIST]: TempList,
  [DESIGNER]: TemplateSet,
  [PRINT]: PrintSet,
})
usePlatform({ lowEnergy: trialLowEnergy })

const soda: LabelData = { name: '苏打水', price: '3.50', qty: 2 }
const apple: LabelData = { name: '苹果', price: '25.00' }

let backend: Backend
const names = () => backend.world.printouts.map(({ lines }) => lines[0])
const stored = async () => (await loadTemplates())?.map(({ name }) => name)

beforeEach(async () => {
  backend = await loggedInBackend()
  // These two refs belong to the Bluetooth module and not to a screen. Left as they are, a printer
  // connected in one test would count as connected in the next.
  connected.value = undefined
  devices.value = []
})

/** Taps once the screen takes taps again, after whatever has been told. */
async function tap(target: string) {
  await pause(0)
  await tapAtOnce(target)
}

async function connect(name: string) {
  await tap('搜索')
  await shown(name)
  await tap(name)
  // The connection is waited for by name, since a test may connect a second printer while the ref
  // still holds the first.
  await vi.waitUntil(() => connected.value?.name === name)
}

test('labels come out of a printer that is found, and of the same one next time', async () => {
  // Soda has a quantity of 2 and apple has none, which counts as 1, so this job makes 2 + 1 = 3
  // labels.
  await openScreen(PRINT, { data: [soda, apple] }, '货架价签')
  await tap('打印')
  await connect('测试标签打印机（第2张中断）')
  await connect('测试标签打印机')
  await tap('测试标签打印机')
  expect(textsOf('.print-set [role=radio]')).not.toContain('未知设备')

  await tap('打印')
  // The job begun by the tap is still running here. Both this call and the tap on the other
  // printer are turned away with the busy message, so neither adds paper nor changes the printer.
  await labelPrint([apple])
  await tap('测试标签打印机（第2张中断）')
  await vi.waitUntil(() => names().length === 3)
  expect(names()).toEqual(['苏打水', '苏打水', '苹果'])
  expect(await topScreen()?.answer).toBe(true)
  const busy = '正在打印，请稍候'
  expect(told()).toEqual(['请选择打印机', '连接蓝牙成功', '连接蓝牙成功', '蓝牙已连接', busy, busy])

  resetSession()
  // Forgetting the session and the live connection leaves stored data alone to answer, and it
  // names the second printer, the last one that was accepted.
  connected.value = undefined
  expect(getLabelPrintDevice()?.name).toBe('测试标签打印机')
})

test('a printer that fails in the middle prints the next labels whole', async () => {
  await openScreen(PRINT, {}, '货架价签')
  await connect('测试标签打印机（第2张中断）')
  // The job is soda, soda, apple, so the label that breaks is the second copy of soda, reported as
  // 2/3. The next call has other labels and therefore starts without asking where to go on.
  await labelPrint([soda, apple])
  await labelPrint([apple])
  expect(names()).toEqual(['苏打水', '苹果'])
  expect(told()).toEqual(['连接蓝牙成功', '第2/3张标签打印失败'])
})

test('after a break the operator says whether the labels go on or begin anew', async () => {
  const chosen = vi.spyOn(platform.dialogs, 'actionSheet').mockResolvedValueOnce(-1)
  await openScreen(PRINT, {}, '货架价签')
  await connect('测试标签打印机（第2张中断）')
  const labels = [soda, apple]
  await labelPrint(labels)
  // The clone shows that a broken job is recognised by its content and not by identity. The answer
  // -1 is neither of the two choices, so nothing is printed and the break stays remembered.
  expect(await labelPrint(structuredClone(labels))).toBeUndefined()
  expect(names()).toEqual(['苏打水'])
  expect(chosen.mock.lastCall?.[0]).toEqual(['从第2张标签继续', '全部重新打印'])
  await connect('测试标签打印机')
  // Choice 0 goes on at index 1, the second label: soda and apple are added to the one soda
  // already printed. Finishing clears the break, so the last call below asks nothing and the count
  // stays at two.
  chosen.mockResolvedValueOnce(0)
  expect(await labelPrint(labels)).toBe(true)
  expect(names()).toEqual(['苏打水', '苏打水', '苹果'])
  await labelPrint(labels)
  expect(chosen).toHaveBeenCalledTimes(2)
  chosen.mockRestore()
})

test('a printer that went to sleep is connected again, and the screen names it', async () => {
  await openScreen(PRINT, {}, '货架价签')
  await connect('测试标签打印机')
  expect(shows('打印时将连接')).toBe(false)
  // The link is closed while `connected` still names the printer. The line end that is written
  // before a job then fails, and the printer is connected again without a message, which is why
  // success is told only once below.
  await platform.lowEnergy.close()
  await labelPrint([apple])
  expect(names()).toEqual(['苹果'])
  await tap('搜索')
  await shown('已关机')
  await tap('测试标签打印机（已关机）')
  await vi.waitUntil(() => told().length === 2)
  expect(told()).toEqual(['连接蓝牙成功', '连接蓝牙失败'])
  expect(shows('打印时将连接“测试标签打印机”')).toBe(true)
})

test('codes that stick out are named once for a job, which the operator may print all the same', async () => {
  await openScreen(PRINT, {}, '货架价签')
  await connect('测试标签打印机')
  // Only the labels with 90-digit codes are at fault, so the message counts 2 products though the
  // first job has three labels.
  const long = ['苹果', '香蕉'].map((name) => ({ name, code: `${name.length}`.repeat(90) }))
  // The first warning is declined and prints nothing, not even the apple label that fits. Both
  // printed names come from the second job.
  modal.mockResolvedValueOnce(false)
  await labelPrint([apple, ...long])
  await labelPrint(long)
  expect(names()).toEqual(['苹果', '香蕉'])
  const content = '苹果等2个商品的“货号”超出标签，会被截断，无法扫描。是否继续打印？'
  expect(told()).toEqual(['连接蓝牙成功', content, content])
})

test('what can’t be connected is told, and the printer of last time stays', async () => {
  await openScreen(PRINT, {}, '货架价签')
  await connect('测试标签打印机')
  await tap('搜索')
  await shown('已关机')
  await tap('测试体重秤（不可写入）')
  await vi.waitUntil(() => told().length === 2)
  await tap('测试标签打印机（已关机）')
  await vi.waitUntil(() => told().length === 3)
  backend.world.isBluetoothOff = true
  await tap('搜索')
  await vi.waitUntil(() => told().length === 4)
  // The first message is the successful connection from the start. None of the three failures
  // after it replaces the remembered printer.
  expect(told().slice(1)).toEqual([
    '该蓝牙设备不支持写入数据',
    '连接蓝牙失败',
    '设备蓝牙未打开，请打开蓝牙',
  ])
  expect(getLabelPrintDevice()?.name).toBe('测试标签打印机')
})

async function beginTemplate() {
  await openScreen(LIST, {}, '货架价签')
  await tap('新增')
  await isOn(DESIGNER)
  await shown('下一步')
  // The blanks around the name are deliberate: the tests below find the template as 水果, without
  // them.
  await enter('标签名称', ' 水果 ')
  await enter('标签宽度', '40')
  await enter('标签高度', '30')
}

async function insert(kind: string, text?: string) {
  await tap(kind)
  // The row for the width factor stands for the open settings of an element, and its presence is
  // the sign that the text can be entered.
  await vi.waitUntil(() => rowOf('宽度放大倍率'))
  if (text) await enter('文本内容', text)
  await tap('确定')
}

async function save() {
  // The element's settings and the template are both confirmed with 确定. Tapping before the
  // settings have closed could confirm the element a second time instead of saving.
  await vi.waitUntil(() => !rowOf('宽度放大倍率'))
  await tap('确定')
}

test('a label is designed, and printed from then on', async () => {
  await beginTemplate()
  await enter('标签高度', '0')
  await tap('下一步')
  await enter('标签高度', '30')
  await tap('下一步')
  await enter('黑标/间隔高度', '2')
  await tap('下一步')
  await shown('插入')
  await tap('属性')
  await insert('字段')
  // The same field again is refused and its settings stay open, so they have to be cancelled
  // before the text can be inserted.
  await insert('字段')
  await tap('取消')
  await insert('文本', '特价')
  await save()
  await isOn(LIST)
  await shown('水果')
  expect(told()).toEqual([
    '请输入黑标/间隔高度',
    '请先添加文本或字段',
    '已添加该字段,请勿重复添加',
    '保存成功',
  ])
  // The sides keep the proportion of the 40 by 30 label: 650 × 30 / 40 = 487.5, held as 487.
  expect(getLabelViewConfig()).toMatchObject({
    name: '水果',
    moveWidth: 650,
    moveHeight: 487,
    screenWidth: 375,
    data: [
      { id: 'name', content: '品名', left: 162, top: 121 },
      { id: 'extra', content: '特价' },
    ],
  })
})

test('a template whose answer got lost is there once after the next try', async () => {
  await beginTemplate()
  await enter('黑标/间隔高度', '2')
  await tap('下一步')
  await insert('字段')
  // Only the first answer is lost. The operator sees a failure and the earlier template stays
  // chosen, yet saving again must leave a single 水果 in the list.
  loseAnswers('/Add', 1)
  await save()
  await vi.waitUntil(() => told().length > 0)
  expect(getLabelViewConfig()?.name).toBe('货架价签')
  await save()
  await isOn(LIST)
  expect((await stored())?.filter((name) => name === '水果')).toHaveLength(1)
})

test('a template is deleted once the operator has confirmed it', async () => {
  await openScreen(LIST, {}, '货架价签')
  modal.mockResolvedValueOnce(false)
  await tap('货架价签')
  await shown('删除')
  await tap('删除')
  // The declined question must keep the request from being sent at all, not merely leave the row
  // on the screen.
  expect(sentTo(backend, 'Delete')).toEqual([])
  await tap('删除')
  await isOn(LIST)
  await vi.waitUntil(() => !document.body.textContent.includes('货架价签'))
})

test('the choice stays while its template exists; there are 20 at most', async () => {
  backend = await loggedInBackend('morvel')
  // The second template is taken so that a choice which fell back to the first one on reloading
  // would be noticed.
  const template = (await loadTemplates())?.[1]
  await openScreen(PRINT, {}, template?.name ?? '')
  await tap(`${template?.pageWidth}mm*${template?.pageHeight}mm`)
  await loadTemplates()
  expect(getLabelViewConfig()?.id).toBe(template?.id)
  await tap('新增')
  expect(told()).toEqual(['模板最多只能添加20个'])
})

test('templates that a phone kept itself move to the back end, and stay until it has them', async () => {
  const older = { id: 'labelViewConfig', type: CacheType.system }
  const list = [{ id: '7', name: '旧价签', data: [] as unknown } as LabelViewConfig]
  setCacheSycn({ ...older, value: { list, selectId: '7' } })
  backend.trouble = { path: 'labeltemplate/Add', status: 400 }
  await stored().catch(() => undefined)
  // The back end refused the template, so the phone's copy must survive. It goes only after the
  // later load has succeeded, and the chosen id 7 is carried over.
  expect(getCacheSycn(older.id, older.type)).toBeDefined()
  backend.trouble = {}
  expect(await stored()).toContain('旧价签')
  expect(getLabelViewConfig()?.id).toBe('7')
  expect(getCacheSycn(older.id, older.type)).toBeUndefined()
})
