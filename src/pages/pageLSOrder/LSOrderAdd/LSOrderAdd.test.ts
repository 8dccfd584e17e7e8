/*
 * Walks through a usage document that begins with a purchase receipt, against the test back end
 * and with both screens running. Choosing the receipt on the quote screen returns to the form,
 * whose next step hands a header and lines to the cart. The form is then opened anew to show that
 * nothing of the receipt stays behind.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { redirectToBack } from '@/common/ways'
import { isAsking, relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { isOn, runScreens, shown, shows } from '@/kit/testing'
import LsQuoteReceiveOrder from '../lsQuoteReceiveOrder/lsQuoteReceiveOrder.vue'
import { usageSheet } from '../usageSheet'
import LSOrderAdd from './LSOrderAdd.vue'

const { form, cart } = usageSheet.routes
const quote = 'pages/pageLSOrder/lsQuoteReceiveOrder/lsQuoteReceiveOrder'
const { told } = runScreens({ [form]: LSOrderAdd, [quote]: LsQuoteReceiveOrder })

test('a receipt brings its goods, warehouse, handler and memo, and goes with its document', async () => {
  const backend = await loggedInBackend('quaden')
  relaunch(form)
  await shown('主仓库')
  await tap('.qv-form-row .right')
  await isOn(quote)
  await shown('已审核')
  await tap('已审核')
  await isOn(form)
  await shown('PI000')
  // The quoted receipt settles the warehouse, so a tap on it brings only a message.
  await tap('仓库信息')
  await vi.waitUntil(() => !isAsking.value)
  expect(told()).toEqual(['引用单据时不可更改仓库'])

  await tap('下一步')
  const options = topScreen()?.options
  expect(topScreen()?.route).toBe(cart)
  expect(options).toMatchObject({
    header: {
      VoucherNo: expect.stringMatching(/^PI\d+$/),
      WarehouseId: expect.any(Number),
      WorkerId: 8000301,
      Memo: '外箱有压痕，已清点',
    },
    lines: expect.arrayContaining([expect.objectContaining({ Price: expect.any(Number) })]),
  })
  // The details are asked for once, although the form and the cart both show what came with them.
  const receipts = ({ path }: { path: string }) => path.endsWith('queryrefsheetdetail')
  expect(backend.received.filter(receipts)).toHaveLength(1)

  // The button refuses a second tap for a moment.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2000 })
  redirectToBack(form)
  await shown('请选择收货单')
  expect(shows('林晓梅')).toBe(true)
  await tap('下一步')
  expect(topScreen()?.options).toMatchObject({ header: { VoucherNo: '', Memo: '' } })
  // Without a receipt the key is missing, rather than an empty list.
  expect(topScreen()?.options.lines).toBeUndefined()
})
