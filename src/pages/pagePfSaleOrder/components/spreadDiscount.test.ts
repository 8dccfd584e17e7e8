import { expect, test } from 'vitest'
import { session } from '@/common/session'
import { spreadDiscount } from './spreadDiscount'

/** "10*3" is three pieces at 10, "10*3=29" the same for 29 together. */
const linesOf = (text: string) =>
  text.split(' ').map((one, ItemId) => {
    const [, price, qty, amount] = /(.+)\*([^=]+)=?(.*)/.exec(one) ?? []
    const [Price, Qty] = [Number(price), Number(qty)]
    const subTotalPrice = Number(amount || Price * Qty)
    return { ItemId, ItemCode: '', ItemName: '', Price, Qty, subTotalPrice }
  })

test.each([
  ['10*3 5*2', 4, '9*3=27 4.5*2=9'],
  ['10*1 10*1 10*1', 10, '6.67*1=6.67 6.67*1=6.67 6.66*1=6.66'],
  // A second discount starts from what the first one left.
  ['3.33*3=10 5*2=10', 2, '3*3=9 4.5*2=9'],
  ['10*1 8*0=0', 1, '9*1=9 8*0=0'],
  ['8*0=0', 0, '8*0=0'],
  ['10*1 10*1 10*1 0*2', 20, '3.33*1=3.33 3.33*1=3.33 3.34*1=3.34 0*2=0'],
  ['10*2', 20, '0*2=0'],
  // What rounding leaves is more than the last one costs.
  ['1*1 1*1 1*1 1*1 1*1 0.01*1', 0.02, '1*1=1 1*1=1 1*1=1 1*1=1 0.98*1=0.98 0.01*1=0.01'],
])('%s less %i is %s', (before, discount, after) => {
  session.sysSetting = { PriceFormat: '#########0.00', QtyFormat: '', AmountFormat: '' } as never
  const lines = spreadDiscount(linesOf(before), discount)
  const texts = lines.map(({ Price, Qty, subTotalPrice }) => `${Price}*${Qty}=${subTotalPrice}`)
  expect(texts.join(' ')).toBe(after)
})
