/*
 * Reports what partners' accounts come to in one of three states, for customers and for suppliers.
 * Both sides are first turned into the same entries of partner, branch, date and amount;
 * listAccounts then narrows them by branch and time, sums them per partner and cuts the page.
 * Customer entries follow the stored debts and settlements, while supplier entries are spread over
 * the states by position.
 */
import type { Contact, Customer } from '../src/common/records'
import { sum } from './amounts'
import { accountsOf, openOf } from './customerDebts'
import { olderPage, type Paging } from './paging'
import { partnersOf } from './partners'
import { receipts } from './purchaseReceipts'
import { returns } from './purchaseReturns'
import type { SalesAsk } from './sales'
import { ok, type Area, type Ask } from './server'
import type { Sheet } from './sheets'
import type { Tenant } from './world'

interface AccountAsk extends SalesAsk, Paging {
  CustomerId?: number
  VendorId?: number
  /** -1 for all. */
  BusinessWay?: number
}

/** What a document adds to a partner's account, or takes from it. */
interface Entry {
  partnerId: number
  branchCode: string
  date: string
  amount: number
}

type State = 'Account' | 'Expire' | 'Real'

/**
 * Takes the branch code out of a sheet number, as the first three digits in a row.
 */
const BRANCH_CODE = /\d{3}/

/** The same debts that are collected; documents in a settlement wait for its money. */
function customerEntries(tenant: Tenant, state: State): Entry[] {
  const { debts, settlements } = accountsOf(tenant)
  if (state === 'Real') {
    // These entries come from the parts of the settlements, not from the debts, and carry the
    // settlement's date and branch.
    return settlements.flatMap(({ CustomerId, SettleDate, branch, parts }) =>
      parts.map(({ Amount }) => ({
        partnerId: CustomerId,
        branchCode: branch.Code,
        date: SettleDate,
        amount: Amount,
      })),
    )
  }
  // Debts are matched as objects, not by id, so a settlement has to hold the very objects found in
  // debts.
  const waiting = new Set(settlements.flatMap((one) => (one.paid ? [] : one.debts)))
  // Real has been answered above, so Expire keeps the waiting debts and Account the others.
  return debts
    .filter((debt) => waiting.has(debt) === (state === 'Expire'))
    .map((debt) => ({
      partnerId: debt.CustomerId,
      branchCode: BRANCH_CODE.exec(debt.SheetNo)?.[0] ?? '',
      date: debt.SheetDate,
      amount: openOf(debt),
    }))
}

const states: State[] = ['Account', 'Expire', 'Real']

/** A third of the documents with suppliers is in each state, what goes back a state later. */
function supplierEntries(tenant: Tenant, state: State): Entry[] {
  // Position n among the approved sheets picks the state. Receipts, with sign 1, use n + 2: the
  // first is Real, the second Account, the third Expire. Returns, with sign -1, use n: Account,
  // Expire, Real. The same sign makes returns count as negative amounts.
  const entriesOf = (sheets: Sheet[], sign: 1 | -1) =>
    sheets
      .filter(({ approver }) => approver)
      .filter((_, n) => states[(n + sign + 1) % states.length] === state)
      .map(({ header, branch, ApproveDate = '', lines }) => ({
        partnerId: Number(header.VendorId),
        branchCode: branch.Code,
        date: ApproveDate,
        amount: sign * sum(lines.map(({ Amount }) => Amount)),
      }))
  return [...entriesOf(receipts.sheetsOf(tenant), 1), ...entriesOf(returns.sheetsOf(tenant), -1)]
}

/** What the accounts of these partners come to. Those that come to nothing are left out. */
function listAccounts(
  { tenant, params }: Ask<AccountAsk>,
  entries: Entry[],
  partners: (Pick<Customer, 'Id' | 'Code' | 'Name'> & Partial<Contact>)[],
  kind: 'Customer' | 'Vendor',
) {
  // Stays undefined for 0 or an unknown id, and then all branches count.
  const branch = tenant.branches.find(({ Id }) => Id === Number(params.BranchId))
  const own = entries.filter(
    ({ branchCode, date }) =>
      (!branch || branchCode === branch.Code) && date >= params.StartDate && date <= params.EndDate,
  )
  const rows = partners.flatMap(({ Id, Code, Name, Contacts, Phone }) => {
    const Amount = sum(own.map(({ partnerId, amount }) => (partnerId === Id ? amount : 0)))
    const names = { [`${kind}Code`]: Code, [`${kind}Name`]: Name }
    // A negative sum is kept, for instance when returns outweigh receipts; a partner at 0 is
    // missing from the count too.
    return Amount ? [{ ...names, Contracts: Contacts, Phone, Amount }] : []
  })
  return ok({
    Amount: sum(rows.map(({ Amount }) => Amount)),
    [`${kind}Count`]: rows.length,
    Details: olderPage(rows, params),
  })
}

const listCustomers = (state: State) => (ask: Ask<AccountAsk>) => {
  const { CustomerId: id } = ask.params
  const { customers } = partnersOf(ask.tenant)
  const asked = customers.filter(({ Id }) => !id || Id === id)
  return listAccounts(ask, customerEntries(ask.tenant, state), asked, 'Customer')
}

const listSuppliers = (state: State) => (ask: Ask<AccountAsk>) => {
  const { VendorId: id, BusinessWay: way = -1 } = ask.params
  const { suppliers } = partnersOf(ask.tenant)
  // A way of -1 lets suppliers of any Type pass, another value just those of that Type.
  const asked = suppliers.filter(({ Id, Type }) => (!id || Id === id) && [-1, Type].includes(way))
  return listAccounts(ask, supplierEntries(ask.tenant, state), asked, 'Vendor')
}

export const partnerAccounts: Area = {
  calls: {
    'api/Report/ExtraReport/CustomerSettlementAccount': listCustomers('Account'),
    'api/Report/ExtraReport/CustomerSettlementExpire': listCustomers('Expire'),
    'api/Report/ExtraReport/CustomerSettlementReal': listCustomers('Real'),
    'api/Report/ExtraReport/VendorSettlementAccount': listSuppliers('Account'),
    'api/Report/ExtraReport/VendorSettlementExpire': listSuppliers('Expire'),
    'api/Report/ExtraReport/VendorSettlementReal': listSuppliers('Real'),
  },
}
