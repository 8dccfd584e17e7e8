/*
 * Tells a till receipt for a bill number. A ticket names just its first goods and its total, so
 * `linesOf` derives the other lines from the ticket's number; the same ticket gives the same lines
 * as long as the goods stay as they are.
 */
import { money, sum } from './amounts'
import { goodsOf } from './goods'
import { shareOut } from './sales'
import { ok, refuse, type Area, type Ask } from './server'
import { findTicket, type Ticket } from './tills'
import type { Tenant } from './world'

/** What was bought. Members get a discount on one of the goods. */
export function linesOf(tenant: Tenant, { number, goods: first, amount, member }: Ticket) {
  const { goods } = goodsOf(tenant)
  const place = goods.indexOf(first)
  // Number 27 adds the 3 goods that follow the first one, 4 lines in all. Near the end of the
  // goods there are fewer, as `slice` stops there.
  const sold = [first, ...goods.slice(place + 1, place + 1 + (number % 12))]
  // Weighting by sale price keeps the lines plausible, while their amounts still add up to what
  // was paid.
  const amounts = shareOut(
    amount,
    sold.map(({ SalePrice }) => SalePrice),
  )
  return sold.map((one, index) => {
    const Amount = amounts[index] ?? 0
    const Qty = Math.sign(amount)
    // For a refund both factors are negative, so an amount of -6 gives quantity -1 and price 6.
    // The member's first goods is then marked up by 1.25: 8 paid means 10 before the discount.
    const Price = money(Amount * Qty)
    return {
      ItemName: one.Name,
      ItemCode: index % 4 === 3 ? '' : one.Code,
      Price,
      OrignalPrice: member && index === 0 ? money(Price * 1.25) : Price,
      Qty,
      Amount,
    }
  })
}

function tellReceipt({ tenant, params }: Ask<{ BillNo: string | number }>) {
  const ticket = findTicket(tenant, String(params.BillNo))
  if (!ticket) return refuse('没有找到这张小票')
  const { branch, cashier, time, amount, member, payments } = ticket
  const list = linesOf(tenant, ticket)
  const TotalOriginalAmount = sum(list.map(({ OrignalPrice, Qty }) => OrignalPrice * Qty))
  return ok(null, {
    Name: branch.Name,
    operName: cashier.name,
    OperDate: time,
    list,
    PaymentList: payments.map(({ way, amount: PayAmt }) => ({ PaymentName: way.Name, PayAmt })),
    TotalQty: sum(list.map(({ Qty }) => Qty)),
    TotalOriginalAmount,
    Concessionalrate: [money(TotalOriginalAmount - amount)],
    ...(member && {
      MemberCode: member.Code,
      MemberName: member.Name,
      Memo: '送到小区门口，到了请打电话',
    }),
  })
}

export const receipts: Area = {
  calls: { 'qvtool/ClientQVTool/GetSmallticketInformation': tellReceipt },
}
