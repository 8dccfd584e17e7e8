/*
 * Works out the member reports afresh on each call from sales figures, tickets and the member
 * list, and stores nothing. The analysis takes its sums from figuresIn, payments come from cutting
 * a day's takings into even parts, and visits and points come from tickets. The lists count and
 * add up their rows before they cut out a page, so the totals cover all pages.
 */
import dayjs from 'dayjs'
import { money, sum } from './amounts'
import { branchesIn, chance, takingsOn } from './figures'
import { levelOf } from './memberLevels'
import { membersOf, type Member } from './members'
import { olderPage, type Paging } from './paging'
import { partnersOf } from './partners'
import { onEachDay, type SalesAsk } from './sales'
import { ok, type Area, type Ask } from './server'
import { has, ticketsIn } from './tills'
import { figuresIn } from './turnoverReports'
import type { Branch } from './world'

/** What members get on top of the savings that they pay in. */
const GIFT = 0.1

/**
 * Gives bare figures and no reply, because analyseFlat reshapes them too. Amounts paid in or spent
 * are totals over the days, but a balance is a state: the overall one is that of the last day and
 * not a sum.
 */
function analyse(ask: Ask<SalesAsk>) {
  const { all, days } = figuresIn(ask, (total) => ({
    RealAmount: total('savings'),
    GiveAmount: money(total('savings') * GIFT),
    ConsumptionAmount: total('paidFromSavings'),
    MemberCount: total('newMembers'),
  }))
  /** What there is in the end, of the accounts of all branches that are asked for. */
  const balancesOn = (date: string) => {
    const branches = branchesIn(ask.tenant, Number(ask.params.BranchId ?? 0))
    const savings = sum(branches.map((one) => chance(one, dayjs(date), 40) * 900))
    // Two branches start from 17300 before the varying part is added. On that alone the gift
    // balance would be 1730 and the points 51900.
    const RemainSavingAmount = money(branches.length * 8650 + savings)
    return {
      RemainSavingAmount,
      SavingGiveRemainAmt: money(RemainSavingAmount * GIFT),
      MemberScoreTotal: Math.round(RemainSavingAmount * 3),
    }
  }
  const DataList = days.map((day) => ({ ...day, ...balancesOn(day.Date) }))
  // EndDate may carry a time, and only its first ten characters, the date, are used.
  return { ...all, ...balancesOn(ask.params.EndDate.slice(0, 10)), DataList }
}

/**
 * The same figures as analyse, but with one list per figure and keys that start in lower case.
 * Only GiveAmountList carries the date; the other lists belong to it by position, so all of them
 * must keep the order of DataList.
 */
function analyseFlat(ask: Ask<SalesAsk>) {
  const { DataList, MemberScoreTotal: _, SavingGiveRemainAmt: __, ...totals } = analyse(ask)
  return ok(null, {
    ...totals,
    GiveAmountList: DataList.map(({ Date, GiveAmount: giveAmount }) => ({ Date, giveAmount })),
    RealAmountList: DataList.map(({ RealAmount: realAmount }) => ({ realAmount })),
    MemberCountList: DataList.map(({ MemberCount: memberCount }) => ({ memberCount })),
    ConsumptionAmountList: DataList.map(({ ConsumptionAmount: consumptionAmount }) => ({
      consumptionAmount,
    })),
  })
}

/**
 * One type for all the lists below; each reads only some of these fields.
 */
interface MemberAsk extends SalesAsk, Paging {
  /** A part of a member's code or name. */
  Query?: string
  /**
   * Goes before Query when both are given.
   */
  MemberQuery?: string
  MemberId?: number
  MemberCategoryId?: number
  /** A cashier. */
  OperatorId?: number
  BillNo?: string
  ItemQuery?: string
  /** -1 for all. */
  TransType?: number
}

/**
 * All conditions must hold, and a missing or 0 Id sets no limit. Query stands in only when
 * MemberQuery is undefined. A ticket without a member fails at once, which lets callers treat what
 * passes as having one.
 */
const isAskedFor = (
  { MemberId, MemberCategoryId, Query, MemberQuery = Query }: MemberAsk,
  member?: Member,
): member is Member =>
  member !== undefined &&
  (!MemberId || member.Id === MemberId) &&
  (!MemberCategoryId || member.MemberCategoryId === MemberCategoryId) &&
  has(MemberQuery, member.Code, member.Name)

/** The tickets of the members that are asked for. */
const visitsOf = (ask: Ask<MemberAsk>) =>
  ticketsIn(ask).flatMap(({ member, ...ticket }) =>
    isAskedFor(ask.params, member) ? [{ ...ticket, member }] : [],
  )

/** Who it was, where and when. */
const describe = (member: Member, { Name: BranchName }: Branch, OperDate: string) => ({
  MemberCode: member.Code,
  MemberName: member.Name,
  BranchName,
  OperDate,
})

/**
 * Times are compared as text, which gives the right order only while they are written year first
 * and with equal width, as paymentsIn does. The rows passed in keep their order, since toSorted
 * makes a copy.
 */
const newestFirst = <Row extends { OperDate: string }>(rows: Row[]) =>
  rows.toSorted((a, b) => b.OperDate.localeCompare(a.OperDate))

/** What was paid in on these days in even parts, one after the other, each by another member. */
const paymentsIn = (
  { tenant, params }: Ask<MemberAsk>,
  of: 'savings' | 'projects',
  part: number,
  code: string,
) =>
  onEachDay(tenant, params, (branch, day) =>
    Array.from({ length: takingsOn(branch, day)[of] / part }, (_, n) => {
      // The member follows from branch, day and number alone, so a payment stays with the same
      // member from call to call. Branch 1, day 2 and n = 2 give 1 + 14 + 10 = 25, the member at
      // index 25. The cast holds only while the tenant has members.
      const members = membersOf(tenant)
      const member = members[(branch.Id + day.date() * 7 + n * 5) % members.length] as Member
      // Counted from a day that begins at midnight, the first payment is at 08:00 and the one with
      // n = 3 at 08:21.
      const time = day
        .add(8, 'hour')
        .add(n * 7, 'minute')
        .format('YYYY-MM-DD HH:mm:ss')
      // The count starts again at 0001 for each branch and day, so the branch code and the date
      // are needed to keep numbers apart.
      const number = `${code}${branch.Code}${day.format('YYMMDD')}${String(n + 1).padStart(4, '0')}`
      return { n, member, number, ...describe(member, branch, time) }
    }),
  )

/**
 * The keys are the numbers that TransType asks for; the texts are what the rows show.
 */
const kinds: Record<number, string> = { 0: '销售付款', 10: 'Ostrel充值', 11: '套餐充值' }
/**
 * Both the size of the parts and the amount on each row. Savings of 450 make four payments, since
 * Array.from drops the fraction, and the last 50 appear nowhere.
 */
const SAVING = 100

/**
 * Joins what members paid in with what they spent from their cards. Spending is negative, so
 * TotalAmount is the net change: two payments of 100 and a purchase of 30 give 170.
 */
function listStored(ask: Ask<MemberAsk>) {
  const { params } = ask
  // The first of every four payments of a branch and day, n = 0, 4, 8, is of kind 11, the others
  // of kind 10.
  const paidIn = paymentsIn(ask, 'savings', SAVING, 'CZ').map(({ n, number, ...payment }) => ({
    ...payment,
    BillNo: number,
    kind: n % 4 ? 10 : 11,
    SavingAmount: SAVING,
    GiveAmount: SAVING * GIFT,
    RealAmount: SAVING,
  }))
  // A ticket can be paid in several ways, and only its stored value payments count. Two of them on
  // one ticket give two rows with the same BillNo.
  const spent = visitsOf(ask).flatMap(({ member, billNo, branch, time, payments }) =>
    payments
      .filter(({ way }) => way.Name === '储值卡')
      .map(({ amount }) => ({
        ...describe(member, branch, time),
        member,
        BillNo: billNo,
        kind: 0,
        SavingAmount: -amount,
        GiveAmount: 0,
        RealAmount: 0,
      })),
  )
  const { TransType = -1 } = params
  // paymentsIn takes no notice of the member filters, so they are applied here; kind and member
  // stay on the rows until then. RemainSavingAmount is what the member has now, not the balance
  // after that row.
  const found = newestFirst([...paidIn, ...spent])
    .filter(({ kind, member }) => [-1, kind].includes(TransType) && isAskedFor(params, member))
    .map(({ kind, member, ...row }) => ({
      ...row,
      TransType: kinds[kind],
      SavingGiveAmount: row.GiveAmount,
      RemainSavingAmount: member.SavingRemainAmt,
    }))
  return ok({
    SheetCount: found.length,
    TotalAmount: sum(found.map(({ SavingAmount }) => SavingAmount)),
    Details: olderPage(found, params),
  })
}

/** Some of what members save is for one kind of goods alone. */
function listSpecial(ask: Ask<MemberAsk>) {
  // One row for each 400 of savings takings, showing 200, so these rows come to half of the
  // takings at most: 1000 gives two rows and 400 in total.
  const found = newestFirst(paymentsIn(ask, 'savings', SAVING * 4, 'ZX')).map(
    ({ n, member, number, ...payment }) => ({
      ...payment,
      BillNo: number,
      SpecialReserveName: n % 2 ? '洗护专享' : '生鲜专享（限自有品牌，节假日通用）',
      SavingAmount: SAVING * 2,
      GiveAmount: SAVING * 2 * GIFT,
      RealAmount: SAVING * 2,
      // A new plan has no balance yet.
      RemainAmount: n % 3 ? member.SavingRemainAmt : undefined,
    }),
  )
  return ok({
    SheetCount: found.length,
    TotalAmount: sum(found.map(({ SavingAmount }) => SavingAmount)),
    Details: olderPage(found, ask.params),
  })
}

/**
 * The size of a part and the amount of each row, as with SAVING.
 */
const PROJECT = 300

/** Every second one is paid by a customer who is no member. */
function listProjects(ask: Ask<MemberAsk>) {
  const { customers } = partnersOf(ask.tenant)
  // The filter comes after the rows are built, so Query is held against every value shown, amounts
  // and times included. The member's code and name are taken out first and put back on odd rows
  // only, so that a row names either a shopper or a member.
  const found = newestFirst(paymentsIn(ask, 'projects', PROJECT, 'XM'))
    .map(({ n, member, number, MemberCode, MemberName, ...payment }) => {
      // Without customers the remainder is NaN and nothing is found; the empty object then leaves
      // code and name undefined instead of failing.
      const { Code: ShopperCode, Name: ShopperName } = customers[member.Id % customers.length] ?? {}
      return {
        ...payment,
        ...(n % 2 === 0 ? { ShopperCode, ShopperName } : { MemberCode, MemberName }),
        SheetNo: number,
        ServiceName: member.Id % 2 ? '宠物洗护' : '上门保洁',
        PlanName: member.Id % 3 ? '十次套餐' : undefined,
        Amount: PROJECT,
        QtyStr: '10',
        RealAmount: PROJECT,
      }
    })
    .filter((row) => has(ask.params.Query, ...Object.values(row).map(String)))
  return ok({
    SheetCount: found.length,
    TotalAmount: sum(found.map(({ Amount }) => Amount)),
    Details: olderPage(found, ask.params),
  })
}

function listVisits(ask: Ask<MemberAsk>) {
  // An OperatorId of 0 or none means any cashier. ItemQuery is held against the name and both
  // codes of the ticket's goods.
  const { OperatorId, BillNo, ItemQuery } = ask.params
  const found = visitsOf(ask)
    .filter(
      ({ cashier, billNo, goods }) =>
        (!OperatorId || cashier.id === OperatorId) &&
        has(BillNo, billNo) &&
        has(ItemQuery, goods.Name, goods.Code, goods.SelfCode),
    )
    .map(({ member, branch, time, billNo, amount, cashier, saleWay }) => ({
      ...describe(member, branch, time),
      BillNo: billNo,
      Amount: amount,
      OperName: cashier.name,
      SaleWay: saleWay,
    }))
  // TotalQty counts tickets, not pieces of goods.
  return ok({
    TotalQty: found.length,
    TotalAmount: sum(found.map(({ Amount }) => Amount)),
    DataList: olderPage(newestFirst(found), ask.params),
  })
}

/** A yuan brings a point. Now and then somebody takes a gift for them. */
function listPoints(ask: Ask<MemberAsk>) {
  const found = visitsOf(ask).map(({ member, branch, time, amount, cashier, number, goods }) => {
    // Tickets 2, 22, 42 and so on become gifts. A gift costs 50 points whatever the ticket's
    // amount; otherwise 12.5 yuan bring 13 points, and a negative amount takes points away.
    const isGift = number % 20 === 2
    return {
      ...describe(member, branch, time),
      MemberCategoryName: levelOf(ask.tenant, member.MemberCategoryId)?.Name,
      ScoreTypeName: isGift ? '积分兑换' : amount < 0 ? '退货扣减' : '消费积分',
      Score: isGift ? -50 : Math.round(amount),
      RemainScore: member.RemainScore,
      ...(isGift && { ItemName: goods.Name, Qty: 2, Memo: '生日礼' }),
      OperName: cashier.name,
    }
  })
  return ok({
    TotalQty: found.length,
    TotalScore: sum(found.map(({ Score }) => Score)),
    DataList: olderPage(newestFirst(found), ask.params),
  })
}

export const memberReports: Area = {
  calls: {
    'api/Report/MemberReport/MemberAnlysis': (ask) => ok(analyse(ask)),
    'qvtool/ClientQVTool/QVMember': analyseFlat,
    'api/Report/ExtraReport/MemberSavingQuery': listStored,
    'api/Report/ExtraReport/SpecialReserveSaving': listSpecial,
    'api/Report/ExtraReport/RechargeServiceDetailQuery': listProjects,
    'api/Report/MemberReport/MemberConsumption': listVisits,
    'api/Report/MemberReport/MemberScoreDetail': listPoints,
  },
}
