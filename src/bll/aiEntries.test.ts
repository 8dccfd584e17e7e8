/*
 * Sends commands and report queries through the AI entry points against a test back end and checks
 * where the operator ends up. Login comes first, because the session and its grant decide which
 * functions are open. A handler then runs, and `outcome` reads the screen stack and the dialog
 * state, which tests share and which are therefore cleared before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { session } from '@/common/session'
import { topScreen } from '@/common/wxp'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import { dialogState } from '@/platform/browser/dialogs'
import { platform, usePlatform } from '@/platform/platform'
import { screens } from '@/platform/screens/stack'
import { loggedInBackend, type tenants } from '../../backend/testing'
import { handleAIAdviser, handleAICustomer, handleAIReport, handleAIRoute } from './aiEntries'

beforeEach(() => {
  screens.length = 0
  dialogState.modal?.answer(true)
})

async function logIn(edition?: keyof typeof tenants) {
  const backend = await loggedInBackend(edition)
  // The handlers filter the menu by this grant, so it must be in the session before they run.
  session.operatorGrant = (await getOperatorGrant()) ?? null
  return backend
}

/** Where the operator got to: a screen, an outside page, or a message. */
function outcome() {
  // An outside page opens in a screen of its own, so its address goes before the route. A message
  // shows up here only while the stack is empty.
  const { route, options } = topScreen() ?? {}
  return options?.url ?? route ?? dialogState.modal?.content
}

const ADVISER = '/backend/files/ai/adviser.html?from=app&consultant=1'

// A reply without a route type leads to the adviser; a type that matches no permitted function is
// refused.
test.each([
  ['我要收货', 'pages/pageReceive/receiveGoods/receiveGoods'],
  ['客户收款', 'pages/pageReports/customerCollection/collectionList/collectionList'],
  ['看看库存查询', '暂不支持！'],
  ['今天生意怎么样', ADVISER],
])('"%s" leads to %s', async (command, place) => {
  await logIn()
  await handleAIRoute(command, true)
  expect(outcome()).toBe(place)
})

test('a command for a function that the operator may not use is refused', async () => {
  await logIn()
  Object.assign(session.operatorGrant ?? {}, { OperatorPurchaseList: [] })
  await handleAIRoute('我要收货', true)
  expect(outcome()).toBe('暂不支持！')
})

// The second body is no JSON, so parsing it throws in `askByVoice`, which tells the operator
// despite status 200.
test.each([
  ['{"Code":0,"Data":{"routeType":17}}', 'pages/pageReceive/receiveGoods/receiveGoods'],
  ['<h1>502 Bad Gateway</h1>', '请求失败，请重试！'],
])('a recording answered with %s leads to %s', async (body, place) => {
  await logIn()
  const answer = Promise.resolve({ status: 200, body })
  const upload = () => ({ answer, abort: () => undefined })
  usePlatform({ http: { ...platform.http, upload } })
  await handleAIRoute('blob:1')
  expect(outcome()).toBe(place)
  await vi.waitFor(() => expect(dialogState.loading).toBe(''))
})

test('the adviser is told what the operator may open', async () => {
  const backend = await logIn()
  await handleAIAdviser()
  const { FunctionList } = backend.received.at(-1)?.params ?? {}
  const functions = JSON.parse(String(FunctionList)) as { name: string }[]
  const names = functions.map(({ name }) => name)
  expect(names).toEqual(expect.arrayContaining(['收货', '营业分析', '客户收款']))
  for (const name of ['报表', '库存查询', 'AI管家']) expect(names).not.toContain(name)
})

test('a report is explained from what it was asked with', async () => {
  await logIn()
  // Unless encoded, "&" and "#" would cut the query short. `BranchId` 7 replaces the session's
  // branch, since the report's own values are spread last.
  await handleAIReport({ queryParmas: { BranchId: 7, Text: '茶 & 酒#1' }, ReportName: '商品排行' })
  const { searchParams } = new URL(String(outcome()), 'http://localhost')
  expect(searchParams.get('ReportName')).toBe('商品排行')
  expect(JSON.parse(searchParams.get('QueryParameter') ?? '')).toEqual({
    Shopid: 80001,
    BranchId: 7,
    OperatorId: 8000101,
    Text: '茶 & 酒#1',
  })
})

test.each([handleAIAdviser, handleAICustomer])('%o says when there is no right', async (open) => {
  await logIn('rt')
  await open()
  expect(outcome()).toBe('对不起，您无权限使用该功能')
})
