/*
 * Sends calls through the real request code to a back end made for tests, and looks at what
 * arrived there, what the caller got and what the operator saw. Single services of the platform
 * are replaced to make answers late, broken or missing. A dialog stays open until it is answered,
 * so many tests start a call without awaiting it, deal with the dialog or the login screen, and
 * await the call last. Dialogs, screens, session and log are shared by all tests, which is why
 * leftovers are cleared before each one.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { watch } from 'vue'
import { alterAnswers, connectBackend, loggedInBackend, tenants } from '../../backend/testing'
import { settings } from '@/common/config'
import { toNothing } from '@/common/failures'
import { behindScreen, isUnanswered, quietly } from '@/common/http'
import { logLines } from '@/common/log'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { browserDialogs, dialogState } from '@/platform/browser/dialogs'
import { pause } from '@/platform/dialogs'
import { platform, usePlatform } from '@/platform/platform'
import {
  back,
  currentRoute,
  leave,
  open,
  operatorBack,
  relaunch,
  screens,
  topScreen,
} from '@/platform/screens/stack'
import { TransportError, type HttpMessage } from '@/platform/services'
import { login, unBind } from './account'
import { offerUpdate } from './appUpdate'
import { call, listCall, type PageAsk } from './call'
import { ApiRequest } from './http'

const PATH = 'api/v1/branch/query'
const row = { name: '门店查询', key: 'queryBranch', newer: PATH, cacheTime: 60 }
const read = call<{ Query?: string; Memo?: string }, { Data: { Name: string }[] }>(row)
/**
 * Shares path and key with the read, so that a change concerns the very answers that the read has
 * stored.
 */
const write = call<{ Memo: string }>({ ...row, writes: true })

/**
 * Reads and writes count together; logins go to another path and don't count.
 */
const sentTo = (backend: { received: { path: string }[] }) =>
  backend.received.filter(({ path }) => path === PATH).length

/**
 * Waits for the next message, confirms it and returns its text as "title: content", or the content
 * alone where there is no title. The test fails when no message comes up in time.
 */
const shownMessage = async () => {
  await vi.waitUntil(() => dialogState.modal)
  // The texts are taken before the answer, which closes the dialog.
  const { title, content } = dialogState.modal ?? {}
  dialogState.modal?.answer(true)
  return [title, content].filter(Boolean).join(': ')
}

beforeEach(() => {
  // A dialog that an earlier test left open would be mistaken for one of the next test.
  dialogState.modal?.answer(false)
  dialogState.sheet?.answer(-1)
  usePlatform({ dialogs: browserDialogs })
  // Some tests take the network away, and the next ones need it back.
  usePlatform({ network: { type: () => 'wifi', onChange: () => undefined } })
})

test('a call carries the common parameters, which the caller may replace', async () => {
  const backend = await loggedInBackend()
  const reply = await read({ Query: '文三' })
  expect(reply?.Data.Data.map(({ Name }) => Name)).toEqual(['文三路店'])
  await write({ Memo: '尽快送达🙂' })
  // What is no number is sent as null, and signed so.
  expect(await call<{ Type: number }>(row)({ Type: Number.NaN })).toMatchObject({ Code: 0 })
  expect(backend.received[0]?.params).toMatchObject({
    Shopid: 80001,
    BranchId: session.selectBranchId,
    OperatorId: session.operatorId,
  })
  // The write is the last but one, since the call with NaN came after it. The emoji has been
  // dropped from its text.
  expect(backend.received.at(-2)?.params.Memo).toBe('尽快送达')
})

test('an answer from before a change is not stored after it', async () => {
  const backend = await loggedInBackend()
  backend.trouble = { path: PATH, delay: 100 }
  const late = read({ Query: '' }, true)
  // The change has to fall between the arrival of the read and its answer, so the read must have
  // reached the back end first.
  await vi.waitUntil(() => sentTo(backend) === 1)
  // Without the delay the write overtakes the answer that is still held back.
  backend.trouble = {}
  await write({ Memo: '' })
  await late
  await read({ Query: '' }, true)
  // The late read, the write and the last read. A count of 2 would mean that the outdated answer
  // had been stored and used.
  expect(sentTo(backend)).toBe(3)
})

test('an answer comes from storage only on request, and as a copy of its own', async () => {
  const backend = await loggedInBackend()
  const first = await read({ Query: '' }, true)
  // Emptying the first answer must not touch the stored one, which still has its 4 rows below.
  first?.Data.Data.splice(0)
  const second = await read({ Query: '' }, true)
  expect(second?.Data.Data).toHaveLength(4)
  expect(sentTo(backend)).toBe(1)
  await read({ Query: '' })
  await read({ Query: '' }, true)
  // The read without storage goes out, and so does the one after it: the answer stored at first no
  // longer serves by then.
  expect(sentTo(backend)).toBe(3)
})

// An answer without rows is a proper end only if its total agrees. With 20 in all, the second page
// is rightly empty; with 21 it should have held one more, so the loading has failed.
test.each<[answer: object, PageIndex: number, isEmpty: boolean]>([
  [{}, 0, true],
  [{ Data: null }, 0, true],
  [{ Data: { TotalCount: 0, Data: null } }, 0, true],
  // The page behind the last one.
  [{ Data: { TotalCount: 20 } }, 1, true],
  [{ Data: { TotalCount: 21 } }, 1, false],
  [{ Data: { TotalCount: '3', Data: null } }, 0, false],
  [{ Count: 3 }, 0, false],
  [{ Data: '数据库错误' }, 0, false],
  [{ Data: { Data: { Name: 'A' } } }, 0, false],
])('%j as page %i tells of no rows: %s', async (answer, PageIndex, isEmpty) => {
  await loggedInBackend()
  const { http } = platform
  const send = async () => ({ status: 200, body: JSON.stringify({ Code: 0, ...answer }) })
  usePlatform({ http: { ...http, send } })
  const list = listCall<PageAsk, { Name: string }>(row)
  // A failure also has an empty list of rows, so a caller can tell it by the message.
  expect(await list({ PageIndex }, true)).toMatchObject({
    ...(!isEmpty && { Message: '加载失败' }),
    rows: [],
  })
  // What has failed doesn't come from storage.
  usePlatform({ http })
  // An empty answer was stored and comes back with 0 rows, while a failed one is asked for anew
  // and brings the 4 branches. They all fit on the first page, so the second has none either way.
  expect((await list({ PageIndex }, true))?.rows).toHaveLength(isEmpty || PageIndex ? 0 : 4)
})

test('amounts, quantities and rates are numbers however they are written, and nothing else is', async () => {
  await loggedInBackend()
  // These look like numbers in part, but are codes, flags or a text with a sign, and have to keep
  // leading zeros and the like.
  const texts = {
    Code: '007',
    Phone: '13800138000',
    BillNo: '20261231',
    BankAccount: '6228',
    IsScore: '1',
    Rate: '15%',
  }
  // The first three become numbers; the empty price and the masked profit stay text.
  const told = { ...texts, Amount: '100.00', Qty: '-3', VipPrice2: '.5', Price: '', Profit: '***' }
  // The same fields stand once more in a nested list, which has to be converted too, as does the
  // code "0".
  const body = JSON.stringify({ Code: '0', Data: [{ ...told, Goods: [told], Memo: null }] })
  usePlatform({ http: { ...platform.http, send: async () => ({ status: 200, body }) } })
  const known = { ...told, Amount: 100, Qty: -3, VipPrice2: 0.5 }
  expect(await listCall<PageAsk, object>(row)({ PageIndex: 0 })).toMatchObject({
    Code: 0,
    rows: [{ ...known, Goods: [known] }],
  })
})

test('blank rows are left out and end no list, but gaps between numbers stay', async () => {
  await loggedInBackend()
  // A null among objects is a blank row and goes, at any depth shown here; a null among numbers
  // has a place that counts and stays.
  const Data = [null, { Name: 'A', Prices: [{ Price: 1 }, null], Days: [1, null, 3] }]
  const send = async () => ({ status: 200, body: JSON.stringify({ Code: 0, Data }) })
  usePlatform({ http: { ...platform.http, send } })
  const list = listCall<PageAsk, object>(row)
  const reply = await list({ PageIndex: 0 })
  expect(reply?.rows).toEqual([{ Name: 'A', Prices: [{ Price: 1 }], Days: [1, null, 3] }])
  // Two rows came and one is left. The number that came is kept apart from the number of rows
  // handed on.
  expect(reply?.rowsTold).toBe(2)
})

// The second case refuses the change with status 400. The stored answers are dropped all the same.
test.each([{}, { status: 400, path: PATH }])(
  'stored answers are asked for anew after a change, and after one without an answer: %o',
  async (trouble) => {
    const backend = await loggedInBackend()
    await read({ Query: '文三' }, true)
    backend.trouble = trouble
    // Runs just when the write fails, and then confirms the message about it.
    await write({ Memo: '' }).catch(shownMessage)
    backend.trouble = {}
    await read({ Query: '文三' }, true)
    // The first read, the write and the second read, which found nothing stored to use.
    expect(sentTo(backend)).toBe(3)
  },
)

describe('a login that has run out', () => {
  test('is renewed silently, once for all requests, and they are sent again', async () => {
    const backend = await loggedInBackend()
    // The back end forgets the login while the session still holds its token, as when a login has
    // expired.
    backend.world.logins.clear()
    const replies = await Promise.all([quietly(() => read({})), read({}), write({ Memo: '' })])
    expect(replies.map((reply) => reply?.Code)).toEqual([0, 0, 0])
    // Three calls found the login expired at the same time and shared one renewal.
    expect(backend.received.filter(({ path }) => path.endsWith('login'))).toHaveLength(1)
  })

  test('that only its operator can renew waits for the next tap, and is tried once', async () => {
    const backend = await loggedInBackend()
    backend.world.logins.clear()
    backend.trouble = { path: 'login', terse: true }
    const ask = () => quietly(() => read({}))
    // One after the other: the second finds the renewal already tried in vain, and gets the same
    // code without another login request.
    expect([await ask(), await ask()]).toMatchObject([{ Code: 103 }, { Code: 103 }])
    expect(backend.received.filter(({ path }) => path.endsWith('login'))).toHaveLength(1)
    // A quiet call brings up neither a message nor the login screen.
    expect([dialogState.modal, screens.at(-1)?.isGate]).toEqual([null, undefined])
  })

  test('is told when another device has taken over', async () => {
    const backend = await loggedInBackend()
    for (const current of backend.world.logins.values()) current.isReplaced = true
    // Not awaited here, since it can't end before the operator has dealt with message and login
    // screen.
    const reply = read({})
    expect(await shownMessage()).toBe('您的账号已在其他设备登录，请重新登录！')
    await vi.waitUntil(() => screens.at(-1)?.isGate)
    // Removes the login screen without a login; the waiting read then ends with nothing instead of
    // hanging.
    relaunch('pages/workplace/workplace')
    expect(await reply).toBeUndefined()
  })

  test('sends no change again after the operator had to log in, whoever asked for it', async () => {
    const backend = await loggedInBackend()
    for (const current of backend.world.logins.values()) current.isReplaced = true
    const reading = read({})
    // The catch turns the failure into an answer to one question: is it unknown whether the change
    // was made? False means that it surely wasn't.
    const writing = write({ Memo: '' }).catch(isUnanswered)
    await vi.waitUntil(() => sentTo(backend) === 2)
    // This one is on its way while the operator logs in.
    let arrive: () => void = () => undefined
    const { http } = platform
    // Lets the request reach the back end at once, but keeps its answer until the test calls
    // arrive.
    const send = async (message: HttpMessage) => {
      const answer = await http.send(message)
      await new Promise<void>((resolve) => (arrive = resolve))
      return answer
    }
    usePlatform({ http: { ...http, send } })
    const late = write({ Memo: '' }).catch(isUnanswered)
    await shownMessage()
    await vi.waitUntil(() => screens.at(-1)?.isGate)
    usePlatform({ http })
    // Holds all three requests by now, so anything above this number was sent after the login.
    const sent = sentTo(backend)
    await login('1001', 'demo', tenants.varsen, true)
    // How the login screen reports success: its answer is set, and going back hands it to whoever
    // opened the screen.
    Object.assign(screens.at(-1) ?? {}, { answer: true })
    back()
    expect(await reading).toMatchObject({ Code: 0 })
    expect(await shownMessage()).toContain('刚才的提交没有执行')
    // The refusal of the old login arrives when there is already a new one, and still must not
    // send the change again.
    arrive()
    expect(await shownMessage()).toContain('刚才的提交没有执行')
    expect([await writing, await late]).toEqual([false, false])
    // The one request more is the repeated read.
    expect(sentTo(backend)).toBe(sent + 1)
  })

  // In the second case the read itself is sent after the login, but the write behind it belongs to
  // what was begun before.
  test.each<[string, () => Promise<unknown>]>([
    ['was begun without a login', () => write({ Memo: '' })],
    ['follows a question that had to wait for it', () => read({}).then(() => write({ Memo: '' }))],
  ])('lets no change go out by itself afterwards that %s', async (_, begin) => {
    const backend = await loggedInBackend()
    await unBind()
    relaunch('pages/workplace/workplace')
    const writing = begin().catch(isUnanswered)
    await vi.waitUntil(() => screens.at(-1)?.isGate)
    await login('1001', 'demo', tenants.varsen)
    Object.assign(screens.at(-1) ?? {}, { answer: true })
    back()
    expect(await shownMessage()).toContain('刚才的提交没有执行')
    expect(await writing).toBe(false)
    const sent = sentTo(backend)
    // Stands for the operator's next tap, after which a change goes out as usual.
    document.body.click()
    expect(await write({ Memo: '' })).toMatchObject({ Code: 0 })
    expect(sentTo(backend)).toBe(sent + 1)
  })

  test('holds the screen until what is being saved has its answer, but not the login screen', async () => {
    const backend = await loggedInBackend()
    // The mask of the login before must be gone, or its end would be recorded below.
    await vi.waitUntil(() => !dialogState.loading)
    const seen: string[] = []
    // With the sync flush each change of the title is seen, even a gap too short for a batched
    // watcher.
    const stop = watch(
      () => dialogState.loading,
      (title) => seen.push(title),
      { flush: 'sync' },
    )
    backend.world.logins.clear()
    // Each step of the renewal takes longer than a mask outlasts its request.
    backend.trouble = { delay: 100 }
    expect(await write({ Memo: '' })).toMatchObject({ Code: 0 })
    // Stopped before the mask falls, which would add an empty title to the list.
    stop()
    // An empty title would mean that the screen was free for a moment between the steps of the
    // renewal.
    expect([...new Set(seen)]).toEqual(['加载中..'])

    backend.trouble = {}
    for (const current of backend.world.logins.values()) current.isReplaced = true
    relaunch('pages/workplace/workplace')
    const first = read({})
    await shownMessage()
    await vi.waitUntil(() => screens.at(-1)?.isGate)
    const sent = sentTo(backend)
    const second = read({})
    await vi.waitUntil(() => sentTo(backend) > sent)
    // Long enough for a mask to end that merely outlasts its request.
    await pause(100)
    // The second read is still waiting for the login, but a mask would keep the operator from
    // typing it in.
    expect(dialogState.loading).toBe('')
    const entering = login('1001', 'demo', tenants.varsen, true)
    // Looked at before awaiting: the login request itself does hold the screen.
    expect(dialogState.loading).not.toBe('')
    await entering
    Object.assign(screens.at(-1) ?? {}, { answer: true })
    back()
    expect([await first, await second]).toMatchObject([{ Code: 0 }, { Code: 0 }])
  })

  test('sends no request more than three times', async () => {
    const backend = await loggedInBackend()
    const { send } = platform.http
    usePlatform({
      http: {
        ...platform.http,
        // Logins go through and succeed, yet the path is refused each time, so a renewal alone
        // would go on without end. The requests are noted by hand, as they don't reach the back
        // end.
        send: async (message) =>
          message.url.includes(PATH)
            ? (backend.received.push({ path: PATH, params: {} }),
              { status: 200, body: '{"Code":103}' })
            : send(message),
      },
    })
    expect(await read({})).toMatchObject({ Code: 103 })
    expect(sentTo(backend)).toBe(3)
  })
})

describe('without a usable answer', () => {
  const answers = {
    'no JSON': async () => ({ status: 200, body: '<html>' }),
    // Valid JSON, but no object that could hold a code.
    null: async () => ({ status: 200, body: 'null' }),
    'no code': async () => ({ status: 200, body: '{}' }),
    // The second argument of the other TransportError below marks a time-out; here the message of
    // the error itself is shown.
    refused: () => Promise.reject(new TransportError('Failed to fetch')),
    'time-out': () => Promise.reject(new TransportError('timeout', true)),
    'error status': async () => ({ status: 404, body: '' }),
  }

  // A read names the cause. A write that may have reached the server says that its result is
  // unknown, so that the operator looks before entering it again.
  test.each([
    ['no JSON', read, '网络错误: 服务器返回的数据无法识别'],
    ['null', read, '网络错误: 服务器返回的数据无法识别'],
    ['refused', read, '网络错误: Failed to fetch'],
    ['time-out', read, '网络错误: 请求超时，请重试'],
    ['error status', read, '网络错误: 服务器错误（404）'],
    ['time-out', write, '网络错误: 提交结果未知，请先查看是否已生效，避免重复提交'],
    ['null', write, '网络错误: 提交结果未知，请先查看是否已生效，避免重复提交'],
    ['no code', write, '网络错误: 提交结果未知，请先查看是否已生效，避免重复提交'],
  ] as const)(
    '%s: the operator is told once, the caller gets an exception',
    async (kind, send, text) => {
      await loggedInBackend()
      usePlatform({ http: { ...platform.http, send: answers[kind] } })
      // Declines the choice of another network route, which would otherwise wait for an answer.
      usePlatform({ dialogs: { ...browserDialogs, actionSheet: async () => -1 } })
      // Two calls fail together, and one message has to do for both.
      const both = Promise.allSettled([send({ Memo: '' }), send({ Memo: '' })])
      expect(await shownMessage()).toBe(text)
      expect((await both).map(({ status }) => status)).toEqual(['rejected', 'rejected'])
      // The message was answered once, and no second one has followed.
      expect(dialogState.modal).toBeNull()
    },
  )

  test('a code that is written small tells of a change too', async () => {
    await loggedInBackend()
    const body = JSON.stringify({ code: 0 })
    usePlatform({ http: { ...platform.http, send: async () => ({ status: 200, body }) } })
    // The answer is handed on as it came, with its small letters and without a message.
    expect(await write({ Memo: '' })).toEqual({ code: 0 })
  })

  test('the last good answer serves where the call allows it', async () => {
    const backend = await loggedInBackend()
    const patient = call({ ...row, getLastData: true })
    const good = await patient()
    // A change makes ordinary stored answers useless; the last good one has to outlive it.
    await write({ Memo: '' })
    backend.trouble = { status: 404 }
    expect(await patient()).toEqual(good)
    usePlatform({ network: { type: () => 'none', onChange: () => undefined } })
    expect(await patient()).toEqual(good)
  })

  test('nothing is sent while there is no network', async () => {
    const backend = await loggedInBackend()
    usePlatform({ network: { type: () => 'none', onChange: () => undefined } })
    // An answer with a code of its own, not an exception, as the request was not even tried.
    expect(await read({})).toMatchObject({ Code: -999, Message: '当前网络不可用' })
    expect(sentTo(backend)).toBe(0)
  })
})

// The numbers are the requests expected and the status that fails them, with 0 for a server that
// wasn't reached. A read is repeated on the new route; a write is not, since it may have been
// carried out.
test.each([
  ['a read', read, 2, 'fulfilled', 502],
  ['a write', write, 1, 'rejected', 502],
  ['a read that reached no server', read, 2, 'fulfilled', 0],
] as const)('%s after switching the network route', async (_, send, times, end, status) => {
  const backend = await loggedInBackend()
  const { http } = platform
  backend.trouble = { status: 502 }
  if (status === 0) {
    // Passes the message on first, so that the back end counts it, and then fails as if the
    // connection were lost.
    const refuse = async (message: HttpMessage) => {
      await http.send(message)
      throw new TransportError('网络连接失败')
    }
    usePlatform({ http: { ...http, send: refuse } })
  }
  const outcome = Promise.allSettled([send({ Memo: '' })])
  await vi.waitUntil(() => dialogState.sheet)
  // Put right before the choice is made, so that a repeated request succeeds.
  backend.trouble = {}
  usePlatform({ http })
  dialogState.sheet?.answer(0)
  expect((await outcome)[0].status).toBe(end)
  expect(sentTo(backend)).toBe(times)
})

test('the log tells of requests without their secrets', async () => {
  connectBackend()
  settings.printHttpLog = true
  await login('1001', 'demo', tenants.varsen)
  // The setting is shared, so later tests would go on logging.
  settings.printHttpLog = false
  const text = logLines.map((line) => line.text).join('\n')
  // Shows that the request was logged at all; the two checks below would pass on an empty log.
  expect(text).toContain('"OperatorCode":"1001"')
  // The password of the login above.
  expect(text).not.toContain('demo')
  expect(text).not.toContain(session.apiToken)
})

test('a call behind the back of the operator says nothing, not even without a token', async () => {
  // Connected but not logged in, so there is no token yet.
  connectBackend()
  const send = () => Promise.reject(new TransportError('offline'))
  usePlatform({ http: { ...platform.http, send } })
  await offerUpdate()
  // Gives a message that comes a moment later the chance to show.
  await pause(0)
  expect(dialogState.modal).toBeNull()
})

test('what refreshes the screen leaves it free, and a change never does', async () => {
  const backend = await loggedInBackend()
  // Lets the mask of the login run out, which would otherwise pass for one of the calls below.
  await pause(100)
  // Tells whether the mask is up while the request is on its way, then waits until it is gone, so
  // that one call doesn't colour the next.
  const holds = async (ask: () => Promise<unknown>) => {
    const asked = sentTo(backend)
    const answer = ask()
    await vi.waitUntil(() => sentTo(backend) > asked)
    const isHeld = dialogState.loading !== ''
    await answer
    await pause(100)
    return isHeld
  }
  // Keeps the answer back long enough for the mask to be looked at.
  backend.trouble = { delay: 20 }
  expect(await holds(() => read({}))).toBe(true)
  expect(await holds(() => behindScreen(() => read({})))).toBe(false)
  expect(await holds(() => quietly(() => behindScreen(() => read({}))))).toBe(false)
  expect(await holds(() => behindScreen(() => write({ Memo: '' })))).toBe(true)
})

test('nobody waits for what a screen reads that they leave, nor leaves one that saves', async () => {
  await loggedInBackend()
  relaunch('pages/workplace/workplace')
  open('pages/goods/list')
  // One entry for each request, in the order they were sent; calling it makes that request fail.
  const failures: (() => void)[] = []
  const send = () =>
    new Promise<never>((_, fail) => failures.push(() => fail(new TransportError('请求超时'))))
  usePlatform({
    dialogs: { ...browserDialogs, actionSheet: async () => -1 },
    http: { ...platform.http, send },
  })
  const reading = read({}).catch(toNothing)
  await vi.waitUntil(() => failures.length === 1)
  expect(dialogState).toMatchObject({ loading: '加载中..', mayLeave: true })
  operatorBack()
  // Leaving lifts the mask at once, although the read has no answer yet.
  expect(dialogState.loading).toBe('')
  const saving = write({ Memo: '' }).catch(isUnanswered)
  open('pages/goods/list')
  await vi.waitUntil(() => failures.length === 2)
  operatorBack()
  // Neither the back button nor the program itself may leave while a change is being saved, so
  // both attempts come to nothing.
  leave(() => relaunch('pages/home/home'))
  expect(dialogState).toMatchObject({ loading: '加载中..', mayLeave: false })
  expect(currentRoute()).toBe('pages/goods/list')
  const [endReading, endSaving] = failures
  // Fails a read whose screen has been left, which must not be told on the present one.
  endReading?.()
  await reading
  await pause(0)
  expect(dialogState.modal).toBeNull()
  endSaving?.()
  expect(await shownMessage()).toContain('提交结果未知')
  await saving
  // Once the result has been told, the way back is open again.
  operatorBack()
  expect(currentRoute()).toBe('pages/workplace/workplace')
})

test('whoever stays after all goes on waiting, and what nobody waits for holds nobody', async () => {
  const backend = await loggedInBackend()
  relaunch('pages/workplace/workplace')
  open('pages/goods/list')
  let goOn: (() => void) | undefined
  // Returning true holds up the leaving, as a question to the operator would, and go carries it
  // out later.
  topScreen()?.hooks.leave.add((go) => {
    goOn = go
    return true
  })
  backend.trouble = { delay: 200 }
  // Without a mask of its own this change doesn't keep the operator on the screen.
  const saving = call({ ...row, writes: true, showLoading: false })()
  const reading = read({})
  operatorBack()
  // The leaving is still undecided, so the read goes on holding the screen.
  expect(dialogState.loading).toBe('加载中..')
  goOn?.()
  expect([currentRoute(), dialogState.loading]).toEqual(['pages/workplace/workplace', ''])
  await Promise.all([saving, reading])
})

test('what is refused to somebody who has left is told on no other screen', async () => {
  const backend = await loggedInBackend()
  alterAnswers(PATH, (reply: object) => Object.assign(reply, { Code: 1, Message: '没有权限' }))
  relaunch('pages/workplace/workplace')
  const tell = async () => succeeded(await read({}))
  await tell()
  // The message does appear to somebody who stays, which gives the silence at the end its meaning.
  expect(await shownMessage()).toBe('没有权限')
  open('pages/goods/list')
  backend.trouble = { delay: 50 }
  const telling = tell()
  // The operator has to leave while the second request is under way, before its refusal arrives.
  await vi.waitUntil(() => sentTo(backend) === 2)
  operatorBack()
  await telling
  await pause(0)
  expect(dialogState.modal).toBeNull()
})

test('codes that the caller deals with are handed back', async () => {
  const backend = connectBackend()
  await login('1003', 'demo', tenants.rt)
  backend.world.logins.clear()
  const options = { name: '门店', key: 'getInfo', url: 'qvtool/ClientQVTool/QVToolBranch' }
  // With 103 among the exposed codes the caller gets the expired login itself instead of a
  // renewal.
  const request = new ApiRequest({ ...options, isCache: false, exposeErrorCode: [103] })
  expect(await request.post()).toMatchObject({ Code: 103 })
})

test('a slip in the code is logged by name, and hides neither what failed nor what was done', async () => {
  await loggedInBackend()
  // Reading a property of undefined throws a TypeError, as a mistake in the handling of an answer
  // would.
  const slips = (): never => (undefined as unknown as { Data: never }).Data
  // Emptied in place, as the array belongs to the log and is counted below.
  logLines.length = 0
  expect(await call({ ...row, answer: slips })()).toMatchObject({ Message: '加载失败' })
  const changing = call({ ...row, writes: true, answer: slips })().catch(isUnanswered)
  expect(await shownMessage()).toContain('提交结果未知')
  // True, since the back end did carry out the change and just the handling of its answer failed.
  expect(await changing).toBe(true)
  expect(logLines.filter(({ text }) => text.startsWith('门店查询 TypeError'))).toHaveLength(2)

  await Promise.reject(new TransportError('offline')).catch(toNothing)
  // toNothing keeps quiet about a failed connection but logs a mistake in the code, as the next
  // lines show.
  expect(logLines).toHaveLength(2)
  await Promise.resolve().then(slips).catch(toNothing)
  expect(logLines.at(-1)?.text).toContain('TypeError')
})
