/*
 * Collects what customers owe a tenant, at the desk or through a shared link. openDebts chooses
 * the open documents of an account, describeAccount shows them with a key, and begin finds or
 * makes a settlement for the amounts that come back. Ways without a pay code go straight to pay; a
 * scanned code or an order from a link may wait in payments until checkPayment or confirmOrder
 * calls pay. Only pay changes debts here, through settle, and a new settlement joins the tenant's
 * list there. Debts and settlements come from accountsOf; payments and shared links are kept in
 * maps of this module.
 */
import { randomBytes, randomUUID } from 'node:crypto'
import { TenantType } from '../src/common/enums'
import { money, sum } from './amounts'
import {
  accountsOf,
  createSettlement,
  openOf,
  settle,
  sumOf,
  type Debt,
  type Settlement,
} from './customerDebts'
import { goodsById } from './goods'
import { newerPage, olderPage, type Paging } from './paging'
import { partnersOf } from './partners'
import { ok, refuse, type Answer, type Area, type Ask } from './server'
import { withoutDashes } from './sheets'
import type { Tenant } from './world'

/** What is settled at once: all that a customer owes, one sale, or what a settlement names. */
interface Account {
  CustomerId: number
  WholesaleSaleSheetNo?: string
  /**
   * When given, it alone decides which debts are meant.
   */
  SettleSheetNo?: string
}

type Who = Pick<Ask, 'tenant' | 'operator'>

/**
 * An undefined number finds nothing, so callers may pass an optional field as it is.
 */
const settlementOf = (tenant: Tenant, number: unknown) =>
  accountsOf(tenant).settlements.find(({ SheetNo }) => SheetNo === number)

/** Documents that wait for the money of a settlement can't be settled by another. */
function openDebts(tenant: Tenant, account: Account): Debt[] {
  const { debts, settlements } = accountsOf(tenant)
  // A settlement brings its own debts, but only until it is paid; a paid or unknown number gives
  // none, which later reads as nothing owed.
  if (account.SettleSheetNo) {
    const settlement = settlementOf(tenant, account.SettleSheetNo)
    return settlement && !settlement.paid ? settlement.debts : []
  }
  // Debts are compared by identity, which works because settlements hold the very objects of the
  // debts list.
  const waiting = new Set(settlements.flatMap((one) => (one.paid ? [] : one.debts)))
  const { CustomerId, WholesaleSaleSheetNo: number } = account
  // Returns have a negative open amount and must stay in, as they lower the sum; only an open
  // amount of exactly 0 counts as settled.
  return debts.filter(
    (debt) =>
      debt.CustomerId === Number(CustomerId) &&
      openOf(debt) !== 0 &&
      !waiting.has(debt) &&
      (!number || debt.SheetNo === withoutDashes(number)),
  )
}

const describeDebts = (debts: Debt[]) =>
  debts.map((debt) => {
    const { lines: _, CustomerId: __, ...shown } = debt
    return { ...shown, NoPayAmount: openOf(debt), DiscountAmount: 0 }
  })

function describeCustomer(tenant: Tenant, customerId: number) {
  const customer = partnersOf(tenant).customers.find(({ Id }) => Id === customerId)
  const { Name, Code, Contacts, Phone } = customer ?? {}
  return {
    CustomerId: customerId,
    CustomerName: Name,
    CustomerCode: Code,
    Contracts: Contacts,
    Phone,
  }
}

function describeAccount(tenant: Tenant, account: Account) {
  const debts = openDebts(tenant, account)
  const owed = sumOf(debts)
  // An account whose returns cover its purchases is not shown: 100 bought and 100 brought back owe
  // 0. The result has one entry or none, so callers can flatMap it or take the first.
  if (owed <= 0) return []
  // For a settlement of 405 with 5 let off, NoPayAmount becomes 400, which is the Amount that
  // begin insists on.
  const { DiscountAmount = 0 } = settlementOf(tenant, account.SettleSheetNo) ?? {}
  return [
    {
      ...describeCustomer(tenant, Number(account.CustomerId)),
      NoPayAmount: money(owed - DiscountAmount),
      DiscountAmount,
      SheetNo: keyOf(account),
      details: describeDebts(debts),
    },
  ]
}

/** Names the account in a later payment. */
const keyOf = ({ CustomerId, WholesaleSaleSheetNo = '', SettleSheetNo = '' }: Account) =>
  `WA${CustomerId}${WholesaleSaleSheetNo}${SettleSheetNo}`

/**
 * A blank query matches whoever has a name or a phone number; a missing text never matches.
 */
const isFound =
  (query = '') =>
  ({ CustomerName, Phone }: { CustomerName?: string; Phone?: string }) =>
    [CustomerName, Phone].some((text) => text?.includes(query))

function listDebtors({ tenant, params }: Ask<Paging & Partial<Account> & { Query?: string }>) {
  const { CustomerId, Query } = params
  // One customer's account comes whole and unpaged, and the other params may narrow it to a sale
  // or a settlement.
  if (CustomerId) return ok(null, { Customers: describeAccount(tenant, { ...params, CustomerId }) })
  const debtors = partnersOf(tenant).customers.flatMap(({ Id }) =>
    describeAccount(tenant, { CustomerId: Id }),
  )
  return ok(null, { Customers: olderPage(debtors.filter(isFound(Query)), params) })
}

function listWaiting({ tenant, params }: Ask<Paging & { Query?: string }>) {
  const waiting = accountsOf(tenant).settlements.flatMap((settlement) => {
    const { CustomerId, SheetNo, SettleDate } = settlement
    const [entry] = describeAccount(tenant, { CustomerId, SettleSheetNo: SheetNo })
    return entry ? [{ ...entry, SettleSheetNo: SheetNo, SettleDate }] : []
  })
  return ok(null, { Customers: olderPage(waiting.filter(isFound(params.Query)), params) })
}

interface PaidQuery extends Paging {
  BranchId: number
  StartDate: string
  EndDate: string
  SettleOperId: number
}

function paidParts({ tenant, params }: Ask<PaidQuery>) {
  const { BranchId, StartDate, EndDate, SettleOperId } = params
  return accountsOf(tenant)
    .settlements.filter(({ paid, SettleDate, branch, operator }) => {
      // Cut to the day, so that the text comparison includes EndDate; with the time left on,
      // everything on the last day would sort after it.
      const day = SettleDate.slice(0, 10)
      // A BranchId of 0 means every branch, but the operator must match in any case.
      const isHere = !BranchId || branch.Id === BranchId
      return paid && isHere && operator.id === SettleOperId && StartDate <= day && day <= EndDate
    })
    .toReversed()
    .flatMap(({ parts, paid = '', SettleDate }) =>
      parts.map(({ debt, Amount }) => ({
        SheetDate: SettleDate,
        SheetNo: debt.SheetNo,
        SheetAmount: debt.SheetAmount,
        PaymentName: paid,
        Amount,
      })),
    )
}

function sumPaid(ask: Ask<PaidQuery>) {
  // Parts of 100 and 50 in cash and 30 by cheque give 150 and 30, with a total of 180. Each way is
  // rounded before the total is made, so the shown figures add up.
  const sums = new Map<string, number>()
  for (const { PaymentName, Amount } of paidParts(ask)) {
    sums.set(PaymentName, (sums.get(PaymentName) ?? 0) + Amount)
  }
  const Details = [...sums].map(([Name, Amount]) => ({ Name, Amount: money(Amount) }))
  return ok({ Amount: sum(Details.map(({ Amount }) => Amount)), Details })
}

const SCANNED = 'HNP'

/** The ways to pay; one tenant has none of its own. */
const waysOf = ({ edition }: Tenant) => [
  { Code: SCANNED, Name: 'HarlunePay' },
  { Code: 'CAS', Name: '现金' },
  ...(edition === TenantType.morvel
    ? []
    : [
        { Code: 'BNK', Name: '银行转账' },
        { Code: 'CHQ', Name: '支票' },
      ]),
]

interface Payment {
  settlement: Settlement
  tenant: Tenant
  /**
   * The name of the way, not its code, since settle stores it and the lists show it.
   */
  way: string
  /** So many checks find it unconfirmed. */
  checks: number
}

/** Payments that their customers have yet to confirm. */
const payments = new Map<string, Payment>()

function pay({ settlement, tenant, way }: Payment): boolean {
  if (!settle(settlement, way)) return false
  const { settlements } = accountsOf(tenant)
  // Joined only once the money is in, so an attempt that is never confirmed blocks no debts. One
  // that was already waiting is in the list and must not be there twice.
  if (!settlements.includes(settlement)) settlements.push(settlement)
  return true
}

interface Collection extends Account {
  BranchId: number
  SheetNo: string
  DiscountAmount: number
  Amount: number
  PayCode?: string
  PosPayWay: string
  PayAccountInfo: { CustomerId: number }
}

/** The settlement that is waiting for its money, or else a new one. */
function begin(
  { tenant, operator }: Who,
  account: Account & { BranchId?: number },
  discount: number,
  amount: number,
) {
  const waiting = settlementOf(tenant, account.SettleSheetNo)
  // A waiting settlement can't be paid in part: both amounts must be the same as when it was made.
  const isWhole = waiting?.Amount === amount && waiting.DiscountAmount === discount
  if (account.SettleSheetNo) return isWhole && !waiting.paid ? waiting : undefined
  const debts = openDebts(tenant, account)
  // Less than what is owed is fine, more is not. The margin absorbs floating-point noise, as 0.1 +
  // 0.2 comes out slightly above 0.3.
  if (amount <= 0 || discount < 0 || amount + discount > sumOf(debts) + 0.001) return undefined
  // Nothing is reserved yet: the debts stay open to others until pay.
  return createSettlement({
    CustomerId: Number(account.CustomerId),
    branch: tenant.branches.find(({ Id }) => Id === account.BranchId) ?? operator.branch,
    operator,
    debts,
    DiscountAmount: discount,
    Amount: amount,
  })
}

const TOO_MUCH = '收款金额与未结金额不符，请刷新后重试'

/** The checks that a pay code asks for, by its last digit: most pay at once, and 8 is refused. */
const CHECKS: Record<string, number> = { 7: 3, 9: Infinity }

function collect({ tenant, operator, params }: Ask<Collection>): Answer {
  const { PayCode = '', PosPayWay, DiscountAmount, Amount } = params
  const account = { ...params, CustomerId: params.PayAccountInfo.CustomerId }
  const way = waysOf(tenant).find(({ Code }) => Code === PosPayWay)
  if (!way) return refuse('付款方式不存在')
  // Ties the request to the account it was shown for: the key must be the one describeAccount gave
  // for the same numbers.
  if (params.SheetNo !== keyOf(account)) return refuse('账单不存在')
  const settlement = begin({ tenant, operator }, account, DiscountAmount, Amount)
  if (!settlement) return refuse(TOO_MUCH)
  const { Id: SettleSheetId, SheetNo: SettleSheetNo } = settlement
  // A code ending in 7 waits for three checks, one ending in 9 for ever, and any digit not in
  // CHECKS, or no code, for none.
  const payment = { settlement, tenant, way: way.Name, checks: CHECKS[PayCode.slice(-1)] ?? 0 }
  const Data = { SettleSheetId, SettleSheetNo, Amount }
  if (PosPayWay !== SCANNED) return pay(payment) ? ok(Data) : refuse(TOO_MUCH)
  // Comes before any debt is touched, so a refused code changes nothing owed.
  if (!/^\d{6,}$/.test(PayCode) || PayCode.endsWith('8')) return refuse('付款码无效或已过期')
  const trade_no = randomUUID()
  const references = { trade_no, out_trade_no: `T${SettleSheetId}`, flow_no: `F${SettleSheetId}` }
  const master = { MasterId: SettleSheetId, MasterSheetNo: SettleSheetNo }
  if (payment.checks > 0) payments.set(trade_no, payment)
  else if (!pay(payment)) return refuse(TOO_MUCH)
  const ReturnCode = payment.checks > 0 ? 'WAIT_BUYER_PAY' : 'SUCCESS'
  return ok({ ...Data, HarlunePayDto: { ReturnCode, ...references, ...master } })
}

/** Money that comes for what has been settled meanwhile goes back. */
function checkPayment({ params }: Ask<{ PayInfo: { trade_no: string } }>) {
  const payment = payments.get(params.PayInfo.trade_no)
  if (!payment) return ok({ ReturnCode: 'TRADE_NOT_EXIST' })
  // With 3 checks the first three calls answer that they wait and the fourth pays; Infinity less
  // one stays Infinity.
  if (payment.checks-- > 0) return ok({ ReturnCode: 'WAIT_BUYER_PAY' })
  // The paid test comes first because settle refuses a settlement that is already paid, and a
  // repeated check must still report success.
  const isPaid = payment.settlement.paid || pay(payment)
  return isPaid
    ? ok({ ReturnCode: 'TRADE_SUCCESS' })
    : { ...refuse('账单已结清，款项已原路退回'), Data: { ReturnCode: 'TRADE_CLOSED' } }
}

function showSettled({ tenant, params }: Ask<{ SettleSheetNo: string }>) {
  const settlement = settlementOf(tenant, params.SettleSheetNo)
  if (!settlement) return refuse('结算单不存在')
  const details = describeDebts(settlement.debts)
  return ok(null, { Customers: [{ ...describeCustomer(tenant, settlement.CustomerId), details }] })
}

/** The accounts that their customers may see, by token, with the signature that belongs to it. */
const shared = new Map<string, Who & { account: Account; sign: string }>()

function share({ tenant, operator, params }: Ask<{ CustomerId: number; SheetNo: string }>) {
  const { CustomerId, SheetNo } = params
  // For customer 5, WA5SW001 leaves SW001, a sale; a rest that begins with WS is a settlement, and
  // no rest at all means the whole account.
  const number = SheetNo.replace(keyOf({ CustomerId }), '')
  const key = number.startsWith('WS') ? 'SettleSheetNo' : 'WholesaleSaleSheetNo'
  const token = randomUUID()
  const sign = `+${randomBytes(12).toString('base64')}=`
  shared.set(token, { tenant, operator, sign, account: { CustomerId, [key]: number } })
  // URLSearchParams escapes the + and = of the signature; left bare, + would be read as a space.
  const query = new URLSearchParams({
    'x-apptoken': token,
    'x-noncestr': randomUUID().slice(0, 8),
    'x-timestamp': String(Date.now()),
    'x-sign': sign,
  })
  return ok({ TempToken: token, Parma: String(query) })
}

interface Signed {
  'x-apptoken': string
  'x-sign': string
  'x-openid'?: string
}

const LINK_EXPIRED = 103

/** For calls by a shared link. Links are forgotten with everything else when the back end restarts. */
const forCustomer =
  (answer: (link: Who & { account: Account }, params: Signed) => Answer) =>
  ({ params }: Ask<Signed>) => {
    const link = shared.get(params['x-apptoken'])
    const isValid = link && link.sign === params['x-sign']
    return isValid ? answer(link, params) : refuse('token已过期', LINK_EXPIRED)
  }

/** The customer pays everything that the account owes. */
function orderPayment({ account, ...who }: Who & { account: Account }, params: Signed) {
  const [entry] = describeAccount(who.tenant, account)
  if (!params['x-openid']) return refuse('openid不能为空')
  // With nothing owed both amounts are 0, and begin refuses that.
  const { DiscountAmount = 0, NoPayAmount = 0 } = entry ?? {}
  const settlement = begin(who, account, DiscountAmount, NoPayAmount)
  if (!settlement) return refuse('该账单已结清')
  const order = randomUUID()
  // Infinity keeps checkPayment from settling this one; only confirmOrder does.
  payments.set(order, { settlement, tenant: who.tenant, way: '微信支付', checks: Infinity })
  // The documents are shown as already paid, although the money is still to come.
  return ok({
    SettleSheetId: settlement.Id,
    SettleSheetNo: settlement.SheetNo,
    Amount: settlement.Amount,
    NewAccountInfos: describeDebts(settlement.debts).map((debt) => ({
      ...debt,
      RealAmount: debt.SheetAmount,
      NoPayAmount: 0,
    })),
    PayInfo: {
      TimeStamp: String(Date.now()),
      NonceStr: order.slice(0, 8),
      Package: `prepay_id=${order}`,
      SignType: 'MD5',
      PaySign: randomUUID(),
    },
  })
}

function confirmOrder({ params }: Ask<{ package: string }>) {
  // A second confirmation is refused, because settle turns down what is paid.
  const payment = payments.get(params.package.replace('prepay_id=', ''))
  return payment && pay(payment) ? ok() : refuse('订单已关闭')
}

/** The goods of a document. */
function showStatement({ tenant, params }: Ask<{ SheetId: string }>) {
  const debt = accountsOf(tenant).debts.find(({ SheetId }) => SheetId === Number(params.SheetId))
  if (!debt) return refuse('单据不存在或已被删除')
  const WhslesaleSheetNo = debt.SheetNo
  return ok(
    debt.lines.map((line) => {
      const { Code = '', Name, UnitName, ImagePath } = goodsById(tenant, line.ItemId) ?? {}
      return { ...line, Name, Code, ItemCode: Code, UnitName, ImagePath, WhslesaleSheetNo }
    }),
  )
}

function showSettlement({ tenant, params }: Ask<{ SheetId: string }>) {
  const { settlements } = accountsOf(tenant)
  const settlement = settlements.find(({ Id }) => Id === Number(params.SheetId))
  if (!settlement) return refuse('单据不存在或已被删除')
  // The details are built from parts, not debts: parts hold what this settlement brought each
  // document, and there are none before it is paid.
  const { Id, SheetNo, Amount, SettleDate, branch, operator, CustomerId, parts } = settlement
  const customer = partnersOf(tenant).customers.find((one) => one.Id === CustomerId)
  return ok({
    Id,
    SheetNo,
    Amount,
    BranchName: branch.Name,
    OperName: operator.name,
    OperDate: SettleDate,
    CustomerName: customer?.Name,
    CustomerCode: customer?.Code,
    Phone: customer?.Phone,
    Address: customer?.Address,
    SheetDetails: parts.map(({ debt, Amount: paid }) => ({
      SheetNo: debt.SheetNo,
      SheetAmount: debt.SheetAmount,
      Amount: paid,
    })),
  })
}

const area = 'qvtool/WholesaleCustomer/'

export const customerCollection: Area = {
  calls: {
    [`${area}QueryNoPayAccountInfo`]: listDebtors,
    [`${area}QueryNoSettleAccountList`]: listWaiting,
    [`${area}GetPaiedAccountList`]: (ask: Ask<PaidQuery>) =>
      ok({ Data: olderPage(paidParts(ask), ask.params) }),
    [`${area}GetPaiedAccountTotal`]: sumPaid,
    [`${area}GetShareAccountInfoToken`]: share,
    [`${area}CustomerRecievePre`]: collect,
    [`${area}WhsleSheetRecieveSettleCheck`]: checkPayment,
    [`${area}GetSettlePayAccountList`]: showSettled,
    'api/v1/Payment/querypayment': ({ tenant, params }: Ask<Paging>) =>
      ok(newerPage(waysOf(tenant), params)),
    'api/v1/CustomerAccount/sheet/wa/querywhslesalesheet/{SheetId}': showStatement,
    'api/v1/customerSettlement/sheet/ws/{SheetId}': showSettlement,
  },
  unsignedCalls: {
    [`${area}QueryNoPayAccountInfoByToken`]: forCustomer(({ tenant, account }) =>
      ok(null, { Customers: describeAccount(tenant, account) }),
    ),
    [`${area}CustomerRecievePreShare`]: forCustomer(orderPayment),
    'payments/confirm': confirmOrder,
  },
}
