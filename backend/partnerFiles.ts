/*
 * Saves suppliers and customers and hands out codes for them. Both kinds go through store, which
 * changes a known record in place or appends a new one, and answers undefined when the code
 * belongs to another record; the callers turn that into a refusal. Codes come from freeCode, with
 * the tenant's settings for suppliers and a fixed pattern for customers.
 */
import type { Customer } from '../src/common/records'
import type { Named } from './goods'
import { blankCustomer, blankSupplier, partnersOf, type Supplier } from './partners'
import { settingsOf } from './purchase'
import { ok, recordIn, refuse, type Area, type Ask } from './server'
import type { Tenant } from './world'

/** Stores a record, new or not, unless another one has its code. */
function store<Partner extends Named>(
  list: Partner[],
  form: Partial<Partner>,
  blank: Partner,
): Partner | undefined {
  const known = list.find(({ Id }) => Id === form.Id)
  // The record's own code is no clash, and the test comes before any change, so a refused form
  // leaves the list untouched.
  if (list.some((one) => one !== known && one.Code === form.Code)) return undefined
  const partner = Object.assign(known ?? blank, form)
  if (known) return known
  // Set after the form has been copied in, so an Id that came with it doesn't survive. The list
  // must not be empty, as Math.max of nothing is -Infinity.
  partner.Id = Math.max(...list.map(({ Id }) => Id)) + 1
  list.push(partner)
  return partner
}

function freeCode(list: Named[], prefix: string, length: number, step = 1): string {
  const codeOf = (number: number) => prefix + String(number).padStart(length, '0')
  const taken = new Set(list.map(({ Code }) => Code))
  let number = step
  // With prefix K, length 3 and step 1, and K001 and K002 taken, the answer is K003. The step must
  // not be 0, or a taken code would be tried forever. Numbers past the length just get longer, as
  // in K1000.
  while (taken.has(codeOf(number))) number += step
  return codeOf(number)
}

/** The next free code, as the tenant wants them to look. */
function supplierCode(tenant: Tenant) {
  const { VendorAutoCodePrefix, VendorAutoCodeLength, VendorAutoCodeStep } = settingsOf(tenant)
  const length = Number(VendorAutoCodeLength)
  const { suppliers } = partnersOf(tenant)
  return freeCode(suppliers, String(VendorAutoCodePrefix), length, Number(VendorAutoCodeStep))
}

/** Answers the supplier's code, which a short form leaves to the back end. */
function saveSupplier({ tenant, params }: Ask<Partial<Supplier>>) {
  const { suppliers } = partnersOf(tenant)
  const known = suppliers.find(({ Id }) => Id === params.Id)
  // A code that was sent wins, then the one the supplier has; a new one is made for want of both.
  const Code = params.Code ?? known?.Code ?? supplierCode(tenant)
  // Whoever edits a supplier leaves it to the branch that has it.
  const BranchId = known?.BranchId ?? params.BranchId
  const supplier = store(suppliers, { ...recordIn(params), Code, BranchId }, blankSupplier(tenant))
  return supplier ? ok(supplier.Code) : refuse('供应商编码已存在，请重新输入')
}

function saveCustomer({ tenant, params }: Ask<{ BranchId: number; Customer: Partial<Customer> }>) {
  const { BranchId } = params
  // The names are looked up from the ids here and override names that come with the form.
  const names = {
    BranchName: tenant.branches.find(({ Id }) => Id === BranchId)?.Name,
    WorkerName: tenant.operators.find(({ id }) => id === params.Customer.WorkerId)?.name ?? '',
  }
  const form = { ...params.Customer, BranchId, ...names }
  const customer = store(partnersOf(tenant).customers, form, blankCustomer(tenant))
  if (!customer) return refuse('客户编码已存在，请重新输入')
  return ok(null, { Customer: { Id: customer.Id, Name: customer.Name } })
}

export const partnerFiles: Area = {
  calls: {
    'qvtool/ClientQVTool/CreateVendor': saveSupplier,
    'qvtool/ClientQVToolSystemSetting/CreateVendorCode': ({ tenant }) =>
      settingsOf(tenant).IsVendorAutoCode === 'Y'
        ? ok(supplierCode(tenant))
        : refuse('未启用供应商自动编码，请手工输入'),
    'qvtool/WholesalePre/Save': saveCustomer,
    'qvtool/ClientQVToolSystemSetting/CreateWholesaleCode': ({ tenant }) =>
      ok(freeCode(partnersOf(tenant).customers, 'K', 3)),
  },
}
