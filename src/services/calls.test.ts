/*
 * Loads the service modules with `call` and `listCall` replaced by recorders, so that the rows
 * they are given can be checked as data. One test looks at names and `writes`, the other asks the
 * local back end about each recorded path.
 */
import { expect, test, vi } from 'vitest'
import { startBackend } from '../../backend'
import { call, listCall } from '@/bll/call'

vi.mock('@/bll/call', async (load) => ({
  ...(await load<object>()),
  call: vi.fn<typeof call>(),
  listCall: vi.fn<typeof listCall>(),
}))

// Eager loading runs the modules before the next lines read the recorders. Rows built inside a
// function that nobody calls here, such as `getShareAccountInfoDetail`, aren't recorded.
import.meta.glob(['./**/*.ts', '!./**/*.test.ts'], { eager: true })

const rows = vi.mocked(call).mock.calls.map(([row]) => row)
const lists = vi.mocked(listCall).mock.calls.map(([row]) => row)

const ASKS = /获取|查|明细|详情|列表|参数|导入|搜索|筛选|判断|是否|编码|款号|二维码|授权|路由|成就/

/** They only count and mark visits. */
const harmless = new Set(['发起分享', '更新主题次数', '修改游览次数'])

test('every call that changes something says so, unless its name tells that it asks', () => {
  expect(rows.length).toBeGreaterThan(0)
  const silent = rows.filter(({ name = '', writes }) => !writes && !ASKS.test(name))
  const names = silent.map(({ name = '' }) => name).filter((name) => !harmless.has(name))
  expect(names, 'without "writes: true"').toEqual([])
})

test('the local back end knows the path of every call, but for two that no screen makes', async () => {
  const backend = startBackend()
  const unknown: string[] = []
  for (const path of [...rows, ...lists].flatMap(({ newer = '', older = '' }) => [newer, older])) {
    // Placeholders become 1: `api/v1/coupon/{+SheetId}` is asked as `api/v1/coupon/1`.
    const url = `http://localhost/backend/varsen/${path.replaceAll(/\{\+?\w+\}/g, '1')}`
    // Without a signature nothing is carried out.
    const { Code } = (await (await backend(new Request(url))).json()) as { Code: unknown }
    if (path && Number(Code) === 404) unknown.push(path)
  }
  // Order counts: paths from `call` come before those from `listCall`.
  expect(unknown).toEqual([
    'qvtool/inventory/ApproveQuery',
    'api/v1/purchase/sheet/po/queryiteminfo',
  ])
})
