/*
 * Walks the screens of two editions while the back end's answers are refused or thinned out, and
 * gathers what goes wrong on them: logged script errors, blank pages, gibberish and needless
 * repeats of calls. The cases further down take away or replace a single field of one answer, then
 * wait for a certain text. The two parts share the test back end and its way of altering answers,
 * but nothing that one leaves for the other.
 */
import { expect, test, vi } from 'vitest'
import { refuse } from '../../backend/server'
import { alterAnswers, loggedInBackend } from '../../backend/testing'
import { log, logLines } from '@/common/log'
import { pause, relaunch, type Options } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { loadOperatorData } from '@/kit/home/operatorData'
import { shown, shows } from '@/kit/testing'
import { dialogState } from '@/platform/browser/dialogs'
import { isRecord } from '@/platform/plainCopy'
import { app, patient, walk } from './testing'

// The stack is logged rather than the bare message, because `SLIP` knows an error by its class
// name or its "at" lines.
app.config.errorHandler = (error) => log.error(error instanceof Error ? error.stack : error)

type Fields = Record<string, unknown>

const refused = () => JSON.stringify(refuse('没有权限'))

/** Every record has them. */
const RELIABLE = /(Id|Code|Name)$/
/**
 * A row `{ Id: 1, Qty: 5, Memo: 'x', IsOn: true }` is left with `Id` and `IsOn`.
 */
const isBare = ([name, value]: [string, unknown]) =>
  RELIABLE.test(name) || typeof value === 'boolean' || isRecord(value)

/** The first row of each list comes without its lists, sums and texts. */
const bare = (body: string) =>
  JSON.stringify(
    JSON.parse(body, (_, value: unknown) => {
      // The reviver works from the inside out, so lists within a row have been through here before
      // the row itself. Empty lists and lists of plain values pass unchanged.
      if (!Array.isArray(value) || !isRecord(value[0])) return value
      const [first, ...others] = value as Fields[]
      return [Object.fromEntries(Object.entries(first ?? {}).filter(isBare)), ...others]
    }),
  )

const SLIP = /\w+Error:|\n +at /
/**
 * Takes up to 20 characters on both sides along, so that the fault shows where on the screen it
 * stands. Raw times count too: `05T18:` or `:07.123`.
 */
const GIBBERISH = /.{0,20}(NaN|undefined|Invalid Date|\[object|\dT\d\d:|:\d\d\.\d{3}).{0,20}/
/** Some screens ask twice, but none goes on and on. */
const MOST_REPEATS = 10

test.each([
  ['varsen', 'refuse', refused],
  ['varsen', 'leave something out', bare],
  ['rt', 'refuse', refused],
  ['rt', 'leave something out', bare],
] as const)('on %s, every screen stands answers that %s', patient, async (edition, _, tell) => {
  await loggedInBackend(edition)
  const faults: string[] = []
  await walk(tell, ({ route, calls, text }) => {
    // Emptying the log here leaves the next screen to answer for its own lines only.
    const slips = logLines
      .splice(0)
      .filter(({ level, text: line }) => level === 'error' && SLIP.test(line))
    // 13 calls of which 2 are distinct make 11 repeats, one more than is borne.
    const repeats = calls.length - new Set(calls).size
    const found = [
      ...slips.map((slip) => slip.text),
      !text.trim() && 'is blank',
      GIBBERISH.exec(text)?.[0],
      repeats > MOST_REPEATS && 'asks again and again',
    ]
    faults.push(...found.filter(Boolean).map((fault) => `${route}: ${fault}`))
  })
  expect(faults).toEqual([])
})

interface Case {
  screen: string
  options?: Options
  /** The end of a call's path, and the field that its answer lacks or has as this text. */
  call: string
  /**
   * Dots lead inwards, and numbers are places in a list: `Data.0.LabelContent` belongs to the
   * first row.
   */
  field: string
  text?: string
  taps?: string
  shows: string
}

const costs = { options: { id: 1 }, call: 'CostAdjustSheet/1' }

test.each<Case>([
  {
    screen: 'pageStock/stockQuery/stockQuery',
    call: 'GetProductTreeList',
    field: 'CategoryList.0.SecCategoryList',
    taps: '筛选',
    shows: '日用品',
  },
  {
    ...costs,
    screen: 'pageAdjustCostPrice/costAdjustPriceList/costAdjustPriceList',
    field: 'Data.Branchs',
    shows: '共计：3',
  },
  {
    ...costs,
    screen: 'pageAdjustCostPrice/costAddProduct/costAddProduct',
    field: 'Data.Status',
    text: '0',
    shows: '提交成本调价单',
  },
  {
    screen: 'pageAdjust/addProduct/addProduct',
    options: { id: 1 },
    call: 'ItemPriceAdjustSheet/1',
    field: 'Data.Status',
    text: '0',
    shows: '提交调价单',
  },
  {
    screen: 'pageLabelPrint/tempList/tempList',
    call: 'labeltemplate/Get',
    field: 'Data.0.LabelContent',
    shows: '双面对折价签',
  },
  {
    screen: 'pageStock/stockDetail/stockDetail',
    options: { id: 1 },
    call: 'QueryStockDetail',
    field: 'Data',
    shows: '暂无数据',
  },
  {
    screen: 'fillAddress/fillAddress',
    call: 'GetMinTenantAddress',
    field: 'Data.Address',
    taps: '保存',
    shows: '请输入详细地址',
  },
  {
    screen: 'fillAddress/fillAddress',
    call: 'GetMinTenantAddress',
    field: 'Data',
    shows: '重新加载',
  },
  {
    screen: 'pageTenant/tenantInfo/tenantInfo',
    call: 'GetTenantContact',
    field: 'Data',
    shows: '重新加载',
  },
])('$screen shows $shows without $field', async (one) => {
  await loggedInBackend()
  await loadOperatorData()
  const places = one.field.split('.')
  const name = places.pop() ?? ''
  // The last name was split off, so the path ends at the record that holds the field. For plain
  // `Data` no places are left, and that record is the reply itself.
  alterAnswers<Fields>(one.call, (reply) => {
    const record = places.reduce((within, place) => within[place] as Fields, reply)
    record[name] = one.text
  })
  relaunch(`pages/${one.screen}`, one.options)
  if (one.taps) {
    await shown(one.taps)
    await pause(0)
    await tap(one.taps)
  }
  // A complaint such as the one about the address may come as a toast instead of standing on the
  // screen.
  await vi.waitUntil(() => shows(one.shows) || dialogState.toast === one.shows)
})
