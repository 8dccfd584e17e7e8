/*
 * Runs `usePermConfig` inside a real screen stack, with only the dialogs, the login and the
 * sending of requests replaced. `visit` opens a stub screen, whose setup leaves its result in
 * `rights`; `answer` plays the back end, and `modal` records the messages. The tests then compare
 * the flags, the request and the route that is on top at the end.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { loginGate, registerLogin } from '@/bll/loginGate'
import { TenantType } from '@/common/enums'
import { session } from '@/common/session'
import { back, currentRoute, open, relaunch, type Options } from '@/common/wxp'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { usePlatform } from '@/platform/platform'
import { registerScreens } from '@/platform/screens/registry'
import ScreenStack from '@/platform/screens/ScreenStack.vue'
import type { Dialogs } from '@/platform/services'
import { usePermConfig } from './permControlPlugin'

const HOME = 'pages/workplace/workplace'
const LIST = 'pages/pagePOSheet/buyOrder/buyOrder'
/**
 * This route has no entry in `strategies`, so it serves as a screen without restrictions.
 */
const HEADER = 'pages/pagePOSheet/buyOrderAdd/buyOrderAdd'
const LOSS_DETAIL = 'pages/pageBS/BSOrderDetail/BSOrderDetail'
const SCALE_CART = 'pages/pageTransferScale/transferOrderCommit/transferOrderCommit'
const TRANSFER = 'pages/pageDBOrder/dbOrderDetail/dbOrderDetail'

/**
 * Belongs to the stub screen that was set up last. The home screen doesn't touch it, so it can
 * still be read after a screen has closed.
 */
let rights: ReturnType<typeof usePermConfig>
const modal = vi.fn<Dialogs['modal']>(async () => true)
const answer = vi.fn<(params: { Key: string }) => object>()

beforeAll(() => {
  const screen = { setup: () => ((rights = usePermConfig()), () => null) }
  const files = [LIST, HEADER, LOSS_DETAIL, SCALE_CART, TRANSFER].map((route) => [
    route,
    async () => ({ default: screen }),
  ])
  registerScreens(
    {},
    { ...Object.fromEntries(files), [HOME]: async () => ({ default: () => null }) },
    () => undefined,
  )
  createApp(ScreenStack).mount(document.createElement('div'))
  registerLogin({ ...loginGate, autoLogin: async () => true })
  session.apiToken = 'token'
  usePlatform({
    dialogs: { ...browserPlatform.dialogs, modal },
    http: {
      ...browserPlatform.http,
      // The status is 200 for whatever `answer` returns, so a refusal is told by `Code`. When
      // `answer` throws, the promise rejects as a broken connection would.
      send: async ({ body = '' }) => ({
        status: 200,
        body: JSON.stringify(answer(JSON.parse(body))),
      }),
    },
  })
})

// This forgets the calls but keeps what `mockReturnValue` has set, so a test that needs an answer
// sets its own.
beforeEach(() => {
  vi.clearAllMocks()
})

const settle = () => new Promise((resolve) => setTimeout(resolve, 10))

async function visit(
  route: string,
  edition: keyof typeof TenantType = 'varsen',
  options?: Options,
) {
  // The edition must be set before the screen opens, because its setup chooses the strategy and
  // the key by it. The home screen goes beneath, so that a screen that closes has somewhere to
  // return to.
  session.tenantType = TenantType[edition]
  relaunch(HOME)
  open(route, options)
  await settle()
}

/**
 * The flags come in the order in which `permConfig` declares them, and the expected lists must
 * follow it.
 */
const denied = () =>
  Object.entries(rights.permConfig)
    .filter(([, isAllowed]) => !isAllowed)
    .map(([flag]) => flag)

const receipt = { orderInfo: { orderType: 'DBSH' } }

// The first row asks about Create, Delete and Index; names match in any case, so only Delete is
// missing. With null nothing is restricted. Quaden gains Edit on loss sheets, and scale sheets
// gain it from "index" but not from "Index".
test.each<[string, keyof typeof TenantType, string[] | null, Key: string, string[], Options?]>([
  [LIST, 'varsen', ['index', 'CREATE'], 'POSheet', ['hasDelete']],
  [LIST, 'dalvo', ['Index', 'Create', 'Delete'], 'Subsite/#/poSheet/list', []],
  [LIST, 'varsen', null, 'POSheet', []],
  [LOSS_DETAIL, 'varsen', ['Create', 'Print'], 'FrmlossSheet', ['hasEdit', 'hasApprove']],
  [LOSS_DETAIL, 'quaden', ['Create', 'Print'], 'FrmlossSheet', ['hasApprove']],
  [SCALE_CART, 'varsen', ['index'], 'TransferScaleSheet', []],
  [SCALE_CART, 'varsen', ['Index'], 'TransferScaleSheet', ['hasEdit']],
  [TRANSFER, 'varsen', ['Create', 'Edit', 'Approve'], 'AllocationSheet', ['hasPrint']],
  [TRANSFER, 'varsen', ['Create', 'Edit', 'Print'], 'AllocationRecSheet', ['hasApprove'], receipt],
])(
  '%s on %s with %o asks for %s and denies %o',
  async (route, edition, Data, Key, flags, options) => {
    answer.mockReturnValue({ Code: 0, Data })
    await visit(route, edition, options)
    expect(answer).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ Key }))
    expect(denied()).toEqual(flags)
    expect(rights.ready.value).toBe(true)
  },
)

test('other screens and the older back end restrict nothing and ask nothing', async () => {
  await visit(HEADER)
  expect(rights.ready.value).toBe(true)
  await visit(LIST, 'rt')
  expect(rights.ready.value).toBe(true)
  expect(answer).not.toHaveBeenCalled()
})

test('a list that the operator may not see says so and closes', async () => {
  answer.mockReturnValue({ Code: 0, Data: ['Create'] })
  const shown: string[] = []
  // `push` returns the new length, so the message counts as confirmed while the route on top at
  // that moment is noted.
  modal.mockImplementationOnce(async () => shown.push(currentRoute()) > 0)
  await visit(LIST)
  expect(modal).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ content: '您暂无权限访问此页面！', showCancel: false }),
  )
  // Nothing of it can be read behind the message.
  expect(shown).toEqual([HOME])

  // Something has opened above it before the answer came.
  session.tenantType = TenantType.varsen
  // The refusal arrives while the form covers the list, so the list stays until `back` shows it
  // again.
  open(LIST)
  open(HEADER)
  await settle()
  expect(currentRoute()).toBe(HEADER)
  back()
  await settle()
  expect(currentRoute()).toBe(HOME)
})

// The thrown error carries no message, so the first question consists of the advice alone.
// Confirming it asks again, and confirming the second one closes the screen.
test('a failure is asked about once more, and then the screen closes', async () => {
  answer.mockReturnValue({ Code: 1, Message: '服务繁忙，' })
  answer.mockImplementationOnce(() => {
    throw new Error('连接中断')
  })
  await visit(LIST)
  expect(modal.mock.calls.map(([{ title, content }]) => [title, content])).toEqual([
    ['获取权限失败', '请重试！'],
    ['获取权限失败', '服务繁忙，请稍后重试！'],
  ])
  expect(currentRoute()).toBe(HOME)
})

test('without rights the screen stays usable, but never ready to approve', async () => {
  answer.mockReturnValue({ Code: 1 })
  // Declining the question ends the attempts: no flag has been changed, and `ready` was never set.
  modal.mockResolvedValueOnce(false)
  await visit(LIST)
  expect(currentRoute()).toBe(LIST)
  expect(denied()).toEqual([])
  expect(rights.ready.value).toBe(false)
})
