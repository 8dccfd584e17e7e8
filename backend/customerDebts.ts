import dayjs from 'dayjs'
import { money, sum } from './amounts'
import { goodsOf, perTenant } from './goods'
import { partnersOf } from './partners'
import type { Branch, Operator, Tenant } from './world'

/** What a customer has bought, or less than nothing for what came back, and what is settled of it. */
export interface Debt {
  SheetId: number
  /** Without dashes. */
  SheetNo: string
  SheetDate: string
  CustomerId: number
  SheetAmount: number
  /** Paid. */
  RealAmount: number
  /** Let off. */
  RealDiscountAmount: number
  lines: { ItemId: number; Qty: number; Price: number }[]
}

/** Documents that are settled together, with the money that this brings. */
export interface Settlement {
  Id: number
  SheetNo: string
  SettleDate: string
  CustomerId: number
  branch: Branch
  operator: Operator
  debts: Debt[]
  DiscountAmount: number
  Amount: number
  /** The way it was paid, once it was. */
  paid?: string
  /** What that brought each of the documents. */
  parts: { debt: Debt; Amount: number }[]
}

let lastId = 30_000

export const openOf = ({ SheetAmount, RealAmount, RealDiscountAmount }: Debt) =>
  money(SheetAmount - RealAmount - RealDiscountAmount)

export const sumOf = (debts: Debt[]) => sum(debts.map(openOf))

/** What customers owe and what they have paid: the one truth for whoever shows or settles it. */
export const accountsOf = perTenant((tenant) => {
  const debts = partnersOf(tenant).customers.flatMap(({ Id }) => createDebts(tenant, Id))
  return { debts, settlements: createSettlements(tenant, debts) }
})

export function owedBy(tenant: Tenant, customerId: unknown): number {
  return sumOf(accountsOf(tenant).debts.filter((debt) => debt.CustomerId === Number(customerId)))
}

export function createSettlement(
  terms: Omit<Settlement, 'Id' | 'SheetNo' | 'SettleDate' | 'parts'>,
): Settlement {
  const Id = ++lastId
  const now = dayjs()
  const SheetNo = `WS${terms.branch.Code}${now.format('YYMMDD')}${Id}`
  return { ...terms, Id, SheetNo, SettleDate: now.format('YYYY-MM-DD HH:mm:ss'), parts: [] }
}

/**
 * Spreads discount and money over the documents, the first one first; what came back pays for the
 * others. False, and nothing happens, when that is more than is owed.
 */
export function settle(settlement: Settlement, way: string): boolean {
  const { debts, DiscountAmount, Amount } = settlement
  if (settlement.paid || money(DiscountAmount + Amount) > sumOf(debts)) return false
  const returned = debts.filter((debt) => openOf(debt) < 0)
  let discount = DiscountAmount
  let received = money(Amount - sumOf(returned))
  for (const debt of debts) {
    const open = openOf(debt)
    const letOff = Math.max(0, Math.min(discount, open))
    const part = Math.min(received, money(open - letOff))
    discount = money(discount - letOff)
    if (open > 0) received = money(received - part)
    debt.RealDiscountAmount = money(debt.RealDiscountAmount + letOff)
    debt.RealAmount = money(debt.RealAmount + part)
    if (part !== 0) settlement.parts.push({ debt, Amount: part })
  }
  settlement.paid = way
  return true
}

/** The second customer has gone over its credit line, and the third owes nothing. */
function createDebts(tenant: Tenant, CustomerId: number): Debt[] {
  const { goods } = goodsOf(tenant)
  const [{ Code = '' } = {}] = tenant.branches
  const count = CustomerId === 2 ? 1 : CustomerId % 3
  return Array.from({ length: count || (CustomerId === 3 ? 0 : 4) }, (_, n) => {
    const day = dayjs().subtract(12 + CustomerId - n * 3, 'day')
    const isReturn = n === 3
    const lines = [0, 1].map((row) => {
      const { Id, TradePrice } = goods[(CustomerId * 5 + n * 3 + row) % goods.length] ?? {}
      return { ItemId: Id ?? 0, Qty: isReturn ? 1 : 24 + row * 12, Price: TradePrice ?? 0 }
    })
    const own = CustomerId === 2 ? [{ ItemId: 1, Qty: 4000, Price: 1.7 }] : lines
    const amount = sum(own.map(({ Qty, Price }) => Qty * Price))
    const SheetId = ++lastId
    return {
      SheetId,
      SheetNo: `${isReturn ? 'SR' : 'SW'}${Code}${day.format('YYMMDD')}${SheetId}`,
      SheetDate: day.format('YYYY-MM-DD HH:mm:ss'),
      CustomerId,
      SheetAmount: isReturn ? -amount : amount,
      RealAmount: 0,
      RealDiscountAmount: 0,
      lines: own,
    }
  })
}

/** Made at the desk of the head office, they wait for their money; some with a discount. */
function createSettlements({ branches, operators }: Tenant, debts: Debt[]): Settlement[] {
  const [branch] = branches
  const [operator] = operators
  if (!branch || !operator) return []
  const second = debts.filter((debt, n) => debts[n - 1]?.CustomerId === debt.CustomerId)
  const chosen = second.filter(({ CustomerId, SheetAmount }) => CustomerId % 2 && SheetAmount > 0)
  return chosen.map((debt, n) => {
    const DiscountAmount = n % 2 ? 0 : 5
    const Amount = money(debt.SheetAmount - DiscountAmount)
    const { CustomerId } = debt
    return createSettlement({ CustomerId, branch, operator, debts: [debt], DiscountAmount, Amount })
  })
}
