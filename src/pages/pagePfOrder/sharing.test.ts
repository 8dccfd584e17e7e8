/*
 * Shares an approved order and then follows the link as a customer would who is not logged in. The
 * detail screen opens either by sheetId or by orderToken and tenantType, and both ways are taken
 * here. The tests have the share mock in common, so it is cleared before sharing.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { resetSession } from '@/common/session'
import { relaunch, type ShareContent } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { runScreens, shown, shows } from '@/kit/testing'
import { usePlatform } from '@/platform/platform'
import CheckPfOrderDetail from './checkPfOrderDetail/checkPfOrderDetail.vue'
import { wholesaleOrder } from './order'

const { routes, list } = wholesaleOrder
const { told } = runScreens({ [routes.detail]: CheckPfOrderDetail })
const share = vi.fn<(content: ShareContent) => Promise<void>>(async () => undefined)

/**
 * Opens the first approved order in a span of days wide enough for any test data, and answers with
 * its number, by which the test recognises the order later.
 */
async function openApproved() {
  const days = { begin: '2020-01-01', end: '2099-12-31' }
  const reply = await list.load({ PageIndex: 0, SheetNo: '', Status: 1, BranchId: 0, ...days })
  const [sheet] = reply?.rows ?? []
  relaunch(routes.detail, { sheetId: sheet?.Id })
  await shown(sheet?.SheetNoFormat ?? '')
  return sheet?.SheetNoFormat ?? ''
}

const openLink = (orderToken: string, tenantType: string) =>
  relaunch(routes.detail, { orderToken, tenantType })

test.each(['quaden', 'dalvo'] as const)('%s: a customer opens a shared order', async (edition) => {
  usePlatform({ sharing: { share } })
  const backend = await loggedInBackend(edition)
  const number = await openApproved()
  share.mockClear()
  await tap('分享')
  await vi.waitUntil(() => share.mock.calls.length)
  // Token and tenant are read from the shared path itself, so a badly built link fails the test.
  const [, query = ''] = share.mock.calls[0]?.[0].path?.split('?') ?? []
  const { orderToken = '', tenantType = '' } = Object.fromEntries(new URLSearchParams(query))

  // From here on the session is gone, and the token has to be enough to load the order.
  resetSession()
  openLink(orderToken, tenantType)
  await nextTick()
  await shown(number)
  expect(shows('仓库信息')).toBe(edition === 'quaden')
  expect(shows('【折扣/加点】率100%')).toBe(edition === 'dalvo')
  expect(shows('打印') || shows('返回首页')).toBe(false)
  // Compared whole: the request carries the token and nothing else.
  expect(backend.received.at(-1)?.params).toEqual({ token: orderToken })

  openLink('0ld', tenantType)
  await shown('订单信息已过期')
})

test('a damaged link says that nothing could be loaded', async () => {
  await loggedInBackend('dalvo')
  // Opened without any options, the screen has nothing to ask for.
  relaunch(routes.detail)
  await shown('请求订单数据失败')
  openLink('', 'dalvo')
  await shown('订单未能打开')
})

test('without a token nothing is shared', async () => {
  usePlatform({ sharing: { share } })
  const backend = await loggedInBackend()
  await openApproved()
  share.mockClear()
  // With the request for the token in trouble, sharing has to end in a message.
  backend.trouble = { path: 'CreateQrCode', terse: true }
  await tap('分享')
  await vi.waitUntil(() => told().includes('分享失败，请重试'))
  expect(share).not.toHaveBeenCalled()
})
