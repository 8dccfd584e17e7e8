import { money } from './figures'
import { goodsOf } from './goods'
import { membersOf } from './members'
import { ok, refuse, type Area, type Ask } from './server'

/**
 * The number of a receipt ends with its place in the day. Every second one has a discount, a member
 * and a memo.
 */
function tellReceipt({ tenant, params }: Ask<{ BillNo: string | number }>) {
  const number = Number(String(params.BillNo).slice(-4))
  const store = tenant.branches[1]
  if (!number || !store) return refuse('没有找到这张小票')
  const isReduced = number % 2 === 0
  const { goods } = goodsOf(tenant)
  const list = goods.slice(number % 50, (number % 50) + 2 + (number % 12)).map((sold, index) => {
    const Price = isReduced && index === 0 ? money(sold.SalePrice * 0.8) : sold.SalePrice
    const Qty = 1 + (index % 3)
    return {
      ItemName: sold.Name,
      ItemCode: index % 4 === 3 ? '' : sold.Code,
      Price,
      OrignalPrice: sold.SalePrice,
      Qty,
      Amount: money(Price * Qty),
    }
  })
  const sum = (of: (line: (typeof list)[number]) => number) =>
    money(list.reduce((all, line) => all + of(line), 0))
  const paid = sum(({ Amount }) => Amount)
  const full = sum(({ OrignalPrice, Qty }) => OrignalPrice * Qty)
  const member = membersOf(tenant)[number % 64]
  return ok(null, {
    Name: store.Name,
    operName: '王小燕',
    OperDate: '2026-12-30 18:24:07',
    list,
    PaymentList: isReduced
      ? [
          { PaymentName: '储值卡', PayAmt: 10 },
          { PaymentName: '微信', PayAmt: money(paid - 10) },
        ]
      : [{ PaymentName: '现金', PayAmt: paid }],
    TotalQty: sum(({ Qty }) => Qty),
    TotalOriginalAmount: full,
    Concessionalrate: [money(full - paid)],
    ...(isReduced && {
      MemberCode: member?.Code,
      MemberName: member?.Name,
      Memo: '送到小区门口，到了请打电话',
    }),
  })
}

export const receipts: Area = {
  calls: { 'qvtool/ClientQVTool/GetSmallticketInformation': tellReceipt },
}
