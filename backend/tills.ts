/*
 * Makes up the single tickets behind a day's takings and answers the till reports from them.
 * ticketsOn splits the takings of one branch and day among as many tickets as there were bills,
 * then gives each a cashier, goods, a time and payments. ticketsIn does so for the asked branches
 * and days, and the reports filter, group or sum its result. No ticket is stored: findTicket makes
 * the whole day again and picks one by its number, so the same day has to give the same tickets
 * each time.
 */
import dayjs, { type Dayjs } from 'dayjs'
import { money, ratio, sum } from './amounts'
import { chance, takingsOn } from './figures'
import { goodsOf, type Goods, type Named } from './goods'
import { membersOf, type Member } from './members'
import { olderPage, type Paging } from './paging'
import { isNewer } from './requisitions'
import { onEachDay, shareOut, type SalesAsk } from './sales'
import { groupBy } from './salesReports'
import { ok, type Area, type Ask } from './server'
import type { Branch, Operator, Tenant } from './world'

interface Payment {
  way: Pick<Named, 'Id' | 'Name'>
  /**
   * Negative when money is given back.
   */
  amount: number
}

/** What one customer paid, or got back. */
export interface Ticket {
  /** Counts the tickets of a branch on one day. */
  number: number
  /**
   * Branch code, date and a number of six digits: ticket 7 of branch 000 on 1 March 2025 is
   * 00020250301000007. findTicket takes it apart again by these lengths.
   */
  billNo: string
  branch: Branch
  cashier: Operator
  /**
   * Written from year to second, so that sorting the text sorts by time.
   */
  time: string
  goods: Goods
  amount: number
  saleWay: string
  isOnline: boolean
  /**
   * Missing on tickets of the part called other.
   */
  member?: Member
  payments: Payment[]
}

const ways = {
  cash: { Id: 1, Name: '现金' },
  wechat: { Id: 2, Name: '微信' },
  alipay: { Id: 3, Name: '支付宝' },
  savings: { Id: 4, Name: '储值卡' },
  card: { Id: 5, Name: '银行卡' },
  voucher: { Id: 6, Name: '第三方团购券核销（含平台补贴）' },
  refund: { Id: 7, Name: '退款' },
}
/** By how often they are used. */
const usual = [ways.wechat, ways.alipay, ways.wechat, ways.cash, ways.wechat, ways.card]

/**
 * Opening and closing are counted in minutes from midnight.
 */
const OPENS = 7 * 60
const CLOSES = 22 * 60

/**
 * Clerks stand at the till if the branch has any who aren't locked. Otherwise the rest of its
 * staff do, such as the owner of a newly registered store.
 */
function cashiersOf({ operators }: Tenant, branch: Branch): Operator[] {
  const staff = operators.filter((one) => one.branch === branch && !one.isLocked)
  const clerks = staff.filter(({ role }) => role === 'clerk')
  return clerks.length > 0 ? clerks : staff
}

/** When a customer paid who came at this part of the time until now. */
function timeOf(day: Dayjs, place: number, now: Dayjs): string {
  const minutes = now.diff(day, 'minute')
  // A past day ends at closing time, today ends now. At noon the span is 420 to 720, so a place of
  // 0.5 gives minute 570, or 09:30. Before opening the span starts at midnight, as it would
  // otherwise run backwards.
  const [first, last] = [minutes > OPENS ? OPENS : 0, Math.min(minutes, CLOSES)]
  const seconds = Math.floor((first + (last - first) * place) * 60)
  return day.add(seconds, 'second').format('YYYY-MM-DD HH:mm:ss')
}

/** Of which part of the takings a ticket is. All but the others are members' tickets. */
function partOf(place: number) {
  // Returns must be tested first, since place 6 would also pass as a member's. Of 40 places 1 is
  // returned, 8 are online, 7 are members' and 24 are others.
  if (place % 40 === 6) return 'returned'
  if (place % 5 === 4) return 'online'
  return place % 5 === 1 ? 'member' : 'other'
}

/**
 * As many tickets as there were customers. They add up to the takings and their parts, and what was
 * paid from savings to what the accounts lost.
 */
function ticketsOn(tenant: Tenant, branch: Branch, day: Dayjs, now = dayjs()): Ticket[] {
  const takings = takingsOn(branch, day, now)
  const places = Array.from({ length: takings.bills }, (_, place) => place)
  // The four parts are present from the seventh bill on, as place 6 is the first return. Until
  // then the whole sales go to the part called other, and the remaining tickets get 0.
  const parts = groupBy(places, partOf)
  // Sales of 1000 with 400 from members, 150 online and 20 returned split into -20, 150, 270 and
  // 600. These add up to 1000 again, and the first three to the 400 of the members.
  const { sales, memberSales, online, returns } = takings
  // The first few tickets of a day don't have them all yet.
  const totals: Partial<Record<ReturnType<typeof partOf>, number>> =
    parts.length < 4
      ? { other: sales }
      : {
          returned: -returns,
          online,
          member: memberSales - online + returns,
          other: sales - memberSales,
        }
  const amounts = new Map(
    parts.flatMap(([part, own]) => {
      // The cube makes many small tickets and a few large ones: a chance of 0.5 weighs 0.425, one
      // of 0.9 weighs 1.029.
      const weights = own.map((place) => 0.3 + chance(branch, day, place) ** 3)
      const shares = shareOut(totals[part] ?? 0, weights)
      return own.map((place, index): [number, number] => [place, shares[index] ?? 0])
    }),
  )

  const members = membersOf(tenant)
  const isMember = (place: number) => partOf(place) !== 'other'
  // Savings can pay only for members' tickets above zero, so returns are left out. The order of
  // visits is also that of the shares in saved.
  const visits = places.filter((place) => isMember(place) && (amounts.get(place) ?? 0) > 0)
  const saved = shareOut(
    takings.paidFromSavings,
    visits.map((place) => amounts.get(place) ?? 0),
  )

  const { goods } = goodsOf(tenant)
  const cashiers = cashiersOf(tenant, branch)
  // Seven numbers are set aside for each place, so picks 1 to 4 of one ticket never share a number
  // with those of another. A new kind of pick needs its own number below 7.
  const pickFrom = <Thing>(things: Thing[], place: number, thing: number) =>
    things[Math.floor(chance(branch, day, place * 7 + thing) * things.length)] as Thing

  return places.map((place) => {
    const amount = amounts.get(place) ?? 0
    // For a ticket not in visits indexOf gives -1, which finds nothing, and so its savings are 0.
    const fromSavings = saved[visits.indexOf(place)] ?? 0
    // The rest is what savings didn't cover, so the payments of a ticket add up to its amount. The
    // test for a refund comes first, before the voucher at place 9 of every 60.
    const rest = {
      way: amount < 0 ? ways.refund : place % 60 === 9 ? ways.voucher : pickFrom(usual, place, 1),
      amount: money(amount - fromSavings),
    }
    const number = place + 1
    return {
      number,
      billNo: `${branch.Code}${day.format('YYYYMMDD')}${String(number).padStart(6, '0')}`,
      branch,
      cashier: pickFrom(cashiers, place, 2),
      time: timeOf(day, place / places.length, now),
      goods: pickFrom(goods, place, 3),
      amount,
      saleWay: amount < 0 ? '退货' : place % 60 === 21 ? '赠送' : '销售',
      isOnline: partOf(place) === 'online',
      member: isMember(place) ? pickFrom(members, place, 4) : undefined,
      payments: [...(fromSavings ? [{ way: ways.savings, amount: fromSavings }] : []), rest],
    }
  })
}

/** A day that isn't today is over. */
export function findTicket(tenant: Tenant, billNo: string): Ticket | undefined {
  // Text of another form leaves every part undefined. Then no branch matches, and the result is
  // undefined.
  const [, code, date, number] = /^(\d{3})(\d{8})(\d{6})$/.exec(billNo) ?? []
  const branch = tenant.branches.find(({ Code }) => Code === code)
  const day = dayjs(date)
  // For another day, now is the midnight after it, so the tickets are spread up to closing time.
  const now = day.isSame(dayjs(), 'day') ? dayjs() : day.add(1, 'day')
  // Numbers start at 1 and the list at 0. A number beyond the day's tickets gives undefined.
  return branch && ticketsOn(tenant, branch, day, now)[Number(number) - 1]
}

export const ticketsIn = ({ tenant, params }: Ask<SalesAsk>) =>
  onEachDay(tenant, params, (branch, day) => ticketsOn(tenant, branch, day))

const total = (things: { amount: number }[]) => sum(things.map(({ amount }) => amount))

/**
 * Refunds are negative and lower the whole that the percentages refer to. A way with 30 of 120
 * gets 25.
 */
function sumWays(payments: Payment[]) {
  const whole = total(payments)
  return groupBy(payments, ({ way }) => way.Name).map(([Name, own]) => {
    const Amount = total(own)
    return { Name, Amount, Percent: money(ratio(Amount, whole) * 100) }
  })
}

function tellWays(ask: Ask<SalesAsk>) {
  const paid = ticketsIn(ask).flatMap(({ payments }) => payments)
  const loaded = onEachDay(ask.tenant, ask.params, (branch, day) => {
    const { savings } = takingsOn(branch, day)
    // Money loaded onto accounts is split 7 to 3 between WeChat and cash, so 1000 gives 700 and
    // 300. A day without any adds no entries.
    const shares = savings ? shareOut(savings, [7, 3]) : []
    return shares.map((amount, index) => ({ way: index ? ways.cash : ways.wechat, amount }))
  })
  // TotalList covers purchases and top-ups together, but TotalAmount counts the purchases alone.
  return {
    PaymentList: sumWays(paid),
    RechargeList: sumWays(loaded),
    TotalList: sumWays([...paid, ...loaded]),
    TotalAmount: total(paid),
    RechargeTotalAmount: total(loaded),
  }
}

/**
 * Cashiers without a ticket in the period don't appear, since the list is made from the tickets.
 */
function listCashiers(ask: Ask<SalesAsk>) {
  const List = groupBy(ticketsIn(ask), ({ cashier }) => cashier).map(([cashier, tickets]) => ({
    Id: cashier.id,
    Code: cashier.code,
    Name: cashier.name,
    Amount: total(tickets),
  }))
  return ok({ List })
}

function tellCashier(ask: Ask<SalesAsk & { OperId: number }>) {
  const own = ticketsIn(ask).filter(({ cashier }) => cashier.id === Number(ask.params.OperId))
  // OperId goes through Number because the comparison is strict and would fail for text. A ticket
  // below zero counts as a return before anything else is asked.
  const groups = groupBy(own, ({ amount, isOnline }) =>
    amount < 0 ? '退货' : isOnline ? '线上销售' : '门店销售',
  )
  // Gives one row for each pair of category and payment way, so a ticket paid in two ways adds to
  // two rows.
  const List = groups.flatMap(([CategoryName, tickets]) =>
    sumWays(tickets.flatMap(({ payments }) => payments)).map(({ Name, Amount }) => ({
      CategoryName,
      Name,
      Amount,
    })),
  )
  return ok({ List })
}

interface TicketAsk extends SalesAsk, Paging {
  BranId: number
  /**
   * 0 stands for every cashier, and a PaymentId of 0 or none for every way of paying.
   */
  OperId: number
  PaymentId?: number
  /** 0 online, 1 at the till. */
  OrderMold?: number
  ItemQuery?: string
  MemberCode?: string
}

/**
 * An empty or missing text matches everything. Otherwise one field must contain it in the same
 * case, and a missing field never does.
 */
export const has = (text: string | undefined, ...fields: (string | undefined)[]) =>
  !text || fields.some((field) => field?.includes(text))

function listTickets(ask: Ask<TicketAsk>) {
  const { params } = ask
  // An OrderMold of -1, or none, lists both kinds. PageIndex counts from 0 here, while olderPage
  // is given one more.
  const { BranId, OperId, PaymentId, OrderMold = -1, ItemQuery, MemberCode, PageIndex = 0 } = params
  const found = ticketsIn({ ...ask, params: { ...params, BranchId: BranId } })
    .filter(
      ({ cashier, payments, isOnline, goods, member }) =>
        (!OperId || cashier.id === OperId) &&
        (!PaymentId || payments.some(({ way }) => way.Id === PaymentId)) &&
        (OrderMold === -1 || isOnline === (OrderMold === 0)) &&
        has(ItemQuery, goods.Name, goods.Code, goods.SelfCode) &&
        has(MemberCode, member?.Code, member?.Name),
    )
    .toSorted((a, b) => b.time.localeCompare(a.time))
  // Only the page is turned into rows; the total and the count below cover everything found. A
  // ticket paid in several ways is found by each of them and counts with its full amount.
  const Detail = olderPage(found, { ...params, PageIndex: PageIndex + 1 }).map(
    ({ billNo, branch, cashier, time, payments, amount, saleWay, isOnline, member }) => ({
      SaleMasterId: billNo,
      OrderNo: billNo,
      BranchName: branch.Name,
      OperName: cashier.name,
      PayTime: time.replace(' ', 'T'),
      PaymentNameList: payments.map(({ way }) => way.Name),
      Amount: amount,
      SaleWay: saleWay,
      ...(isNewer(ask.tenant) && {
        OrderMold: isOnline ? 0 : 1,
        MemberId: member?.Id,
        MemberCode: member?.Code,
        MemberName: member?.Name,
      }),
    }),
  )
  return ok({ TotalAmount: total(found), OrderCount: found.length, Detail })
}

/**
 * Every 45th ticket takes the next entry: number 45 gives index 1, 90 gives 2 and 180 gives 0
 * again. The index is whole only because the filter lets no other numbers through, apart from
 * returns.
 */
const oddities = ['删除商品', '修改单价', '整单取消', '开钱箱']

/** Returns, and now and then something else that a manager should look at. */
const odditiesIn = (ask: Ask<SalesAsk>) =>
  ticketsIn(ask)
    .filter(({ number, amount }) => amount < 0 || number % 45 === 0)
    .map((ticket) => ({
      ...ticket,
      kind: ticket.amount < 0 ? '退货' : oddities[(ticket.number / 45) % oddities.length],
    }))

function sumOddities(ask: Ask<SalesAsk>) {
  const all = odditiesIn(ask)
  // Operator and kind form one key. A group has at least one ticket, so its first can supply the
  // name and the kind.
  const groups = groupBy(all, ({ cashier, kind }) => `${cashier.id} ${kind}`)
  const OpearatorExceptionLogList = groups.map(([, own]) => ({
    OperId: own[0]?.cashier.id,
    OperName: own[0]?.cashier.name,
    OperType: own[0]?.kind,
    BillNum: own.length,
    Amount: Math.abs(total(own)),
  }))
  // Adds up the amounts after their signs were dropped, so returns raise the sum like the other
  // kinds.
  const AmountSum = sum(OpearatorExceptionLogList.map(({ Amount }) => Amount))
  return ok(null, { OpearatorExceptionLogList, AmountSum })
}

function listOddities(ask: Ask<SalesAsk & { OperatorId: number; OperType: string }>) {
  const { OperatorId, OperType } = ask.params
  // Turns the order of ticketsIn around, so that a day's last tickets come first. An empty
  // OperType lists every kind.
  return ok(
    odditiesIn(ask)
      .filter(({ cashier, kind }) => cashier.id === OperatorId && has(OperType, kind))
      .toReversed()
      .map(({ number, branch, cashier, kind, amount, goods, time }) => ({
        BranchName: branch.Name,
        OperType: kind,
        Amount: Math.abs(amount),
        ItemName: goods.Name,
        OperDate: time,
        OperName: cashier.name,
        Memo: number % 2 ? '顾客临时不要了，已请店长确认' : '',
      })),
  )
}

/**
 * Both payment paths tell the same figures, but the older one passes them as the second argument
 * of ok, with null as the first.
 */
export const tills: Area = {
  calls: {
    'api/Report/SalePosReport/Payment': (ask) => ok(tellWays(ask)),
    'qvtool/ClientQVTool/QVPayment': (ask) => ok(null, tellWays(ask)),
    'api/Report/SalePosReport/PaymentOper': listCashiers,
    'api/Report/SalePosReport/PaymentOperDetile': tellCashier,
    'api/Report/CashierReport/GetCashierDetail': listTickets,
    'qvtool/ClientQVTool/CashierDetail': listTickets,
    'qvtool/ClientQVTool/GetPaymentList': () => ok(Object.values(ways)),
    'qvtool/ClientQVTool/GetOperatorExceptionLogList': sumOddities,
    'qvtool/ClientQVTool/GetOperatorExceptionDetail': listOddities,
  },
}
