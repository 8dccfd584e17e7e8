/*
 * Tests the form that begins a wholesale sale: whose debt it shows, which rate it holds and
 * whether the next step may open the cart. The cart has no component, so its route and options are
 * what is checked. The screen for choosing an order is replaced by one that answers by itself.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { useAnswer } from '@/common/pick'
import { session } from '@/common/session'
import { back, currentRoute, onShow, pause, relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { field, isOn, runScreens, shown, shows, tapAgain } from '@/kit/testing'
import CustomerType from '@/pages/customerType/customerType.vue'
import { customerRecievePre, queryCustomerAccount } from '@/services/customerCollection'
import { quoteRoute, wholesaleSale } from '../sale'
import PfSaleOrderAdd from './pfSaleOrderAdd.vue'

const { form, cart } = wholesaleSale.routes
const { told } = runScreens({
  [form]: PfSaleOrderAdd,
  [cart]: undefined,
  'pages/customerType/customerType': CustomerType,
  [quoteRoute]: {
    // Answers with an order at the rate 70 as soon as it is shown, so tapping the order field is
    // enough to quote it.
    setup() {
      const answer = useAnswer<object>()
      const header = { CustomerId: 1, CustomerName: '向阳小卖部', Discount: 70, SheetNo: 'SE1' }
      onShow(() => answer({ header: { ...header, Memo: '' }, lines: [] }))
      return () => null
    },
  },
})

async function begin() {
  relaunch(form)
  await nextTick()
  await shown('累计欠款')
}

async function choose(name: string) {
  await tap('批发客户')
  await shown('所有批发客户')
  await shown(name)
  await tap(name)
  await tap('确定')
  await isOn(form)
  await pause(0)
}

test('who owes too much pays first, once that is known, and nobody for the customer before', async () => {
  const backend = await loggedInBackend('dalvo')
  // With this grant a customer over the credit line is led away from the form to pay.
  session.hasCollectionGrant = true
  await begin()
  await choose('四季便利店')
  await shown('￥6,800.00')
  await tap('下一步')
  await vi.waitUntil(() => currentRoute() !== form)
  expect(told()).toEqual(['当前客户信用额度已超支！'])
  await begin()
  await choose('四季便利店')
  await shown('￥6,800.00')

  // The customer can still be chosen, but what they owe cannot be loaded. The debt of the customer
  // before has to vanish all the same.
  backend.trouble = { path: 'QuerySelectCustomerDetail', status: 400 }
  await choose('向阳小卖部')
  await vi.waitUntil(() => !shows('￥6,800.00'))
  await pause(0)
  // They have a line, and nobody knows yet what they owe.
  await tap('下一步')
  // Gives a wrong step to the cart time to happen before the route is checked.
  await pause(50)
  expect(currentRoute()).toBe(form)

  backend.trouble = {}
  await begin()
  await choose('向阳小卖部')
  await tap('下一步')
  await isOn(cart)
  // Without a quoted order the sale starts at the full rate of 100 and names no voucher.
  expect(topScreen()?.options.header).toMatchObject({ CustomerId: 1, Discount: 100, VoucherNo: '' })
})

test('who has just paid can buy again', async () => {
  await loggedInBackend('dalvo')
  session.hasCollectionGrant = true
  await begin()
  await choose('四季便利店')
  await tap('下一步')
  await vi.waitUntil(() => currentRoute() !== form)
  const ask = { CustomerId: 2, WholesaleSaleSheetNo: '', SettleSheetNo: '' }
  // Pays each open sheet by its whole NoPayAmount, which brings the debt to zero.
  for (const { SheetNo, NoPayAmount: Amount } of (await queryCustomerAccount(ask))?.rows ?? []) {
    const PayAccountInfo = { CustomerId: 2, details: [] }
    const paid = { WholesaleSaleSheetNo: '', DiscountAmount: 0, PosPayWay: 'CAS', PayAccountInfo }
    await customerRecievePre({ ...paid, SheetNo, SettleSheetNo: '', Amount })
  }
  // The form was left open underneath, and has to load the debt again when it comes back.
  back()
  await shown('￥0.00')
  await tapAgain('下一步')
  await isOn(cart)
})

test('the rate of a quoted order ends with its sale', async () => {
  await loggedInBackend('dalvo')
  await begin()
  await tap('批发订单号')
  await shown('SE1')
  expect(field('【折扣/加点】率(%)').value).toBe('70.00')
  // Calls the form's own reset. The rate of 70 belonged to the order and falls back to 100, while
  // the customer stays.
  topScreen()?.operations.initData?.()
  await vi.waitUntil(() => field('【折扣/加点】率(%)').value === '100.00')
  expect(shows('向阳小卖部')).toBe(true)
})
