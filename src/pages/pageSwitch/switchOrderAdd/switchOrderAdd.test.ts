/*
 * Runs the form of a warehouse transfer against a test backend and checks which choices lead on to
 * the cart. Each test logs in, opens the form and then lets `sendTo` choose and tap; refusals are
 * read from `told`, success from the top screen.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { currentRoute, isAsking, relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { runScreens, shown } from '@/kit/testing'
import { platform, usePlatform } from '@/platform/platform'
import { switchSheet } from '../switchSheet'
import SwitchOrderAdd from './switchOrderAdd.vue'

const { form, cart } = switchSheet.routes
const { told } = runScreens({ [form]: SwitchOrderAdd })
// Only Date is faked, so real timeouts still drive the waits while the clock can be moved by hand.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
})

async function openForm() {
  relaunch(form)
  await shown('冷藏仓库')
}

/** Chooses one of the two warehouses as the receiving one, and goes on. */
async function sendTo(warehouse?: 0 | 1) {
  // The last listbox is the one for the receiving warehouse.
  const lists = document.querySelectorAll('[role=listbox]')
  const options = lists[lists.length - 1]?.querySelectorAll<HTMLElement>('[role=option]')
  if (warehouse !== undefined) options?.[warehouse]?.click()
  // The button refuses a second tap for a moment.
  vi.advanceTimersByTime(2000)
  await tap('下一步')
  await vi.waitUntil(() => !isAsking.value)
}

test('goods go from one warehouse to another', async () => {
  await loggedInBackend('quaden')
  await openForm()
  await sendTo()
  await sendTo(1)
  // First nothing was chosen, then option 1, which is the sending warehouse 8000301; option 0 is
  // 8000302 and passes.
  expect(told()).toEqual(['请选择收货仓库', '收货仓库和发货仓库不能相同'])
  await sendTo(0)
  expect(topScreen()).toMatchObject({
    route: cart,
    options: { header: { OutWarehouseId: 8000301, InWarehouseId: 8000302 } },
  })
})

test('without a default warehouse, the sending one has to be chosen', async () => {
  await loggedInBackend('quaden')
  const { http } = platform
  const send: typeof http.send = async (message) => {
    const reply = await http.send(message)
    return { ...reply, body: reply.body.replace('"IsDefault":true', '"IsDefault":false') }
  }
  // `send` calls the `http` taken before this replacement, so it doesn't call itself.
  usePlatform({ http: { ...http, send } })
  await openForm()
  await sendTo(0)
  expect(told()).toEqual(['请选择发货仓库'])
  expect(currentRoute()).toBe(form)
})
