/*
 * Defines three families of documents between a tenant and its brand on top of createSheets.
 * Applications and receipts belong to the tenant and are served by the calls that createSheets
 * makes and by what overseen derives from them. Shipments are kept under the brand, so
 * listShipments and showShipment read them there and pass them through addressed, which gives the
 * receiving tenant's view. A receipt points back to its shipment by VoucherNoId.
 */
import { olderPage, type Paging } from './paging'
import { overseen } from './requisitions'
import { ok, refuse, type Answer, type Area, type Ask } from './server'
import { createSheets, type Sheet, type SheetFamily } from './sheets'
import type { Tenant } from './world'

const path = (verb: string) => `qvtool/ClientQVTool/${verb}`

/**
 * The remove verb is a parameter because the one for receipts doesn't follow the pattern.
 */
const older = (code: string, remove = `Delete${code}Sheets`) => ({
  list: path(`Query${code}SheetList`),
  rowsField: `${code}SheetList`,
  detail: path(`Query${code}SheetDetail`),
  headerField: 'Master',
  linesField: 'Details',
  save: path(`Save${code}Sheets`),
  approve: path(`Approve${code}Sheets`),
  remove: path(remove),
})

/** What passes between a tenant and its brand. */
const common = {
  fields: ['ToTenantId', 'ToBranchId', 'WorkerId', 'Memo', 'VoucherNo', 'VoucherNoId'],
  names: ({ header }, { id, name, brand }) => ({
    TenantId: id,
    TenantName: name,
    ToTenantName: brand?.name,
    ToBranchName: brand?.branches.find(({ Id }) => Id === header.ToBranchId)?.Name,
  }),
  price: 'DistributionPrice',
} satisfies Partial<SheetFamily>

const toBrand = ({ brand }: Tenant) => ({
  ToTenantId: brand?.id,
  ToBranchId: brand?.branches[0]?.Id,
})

const applications = createSheets({
  ...common,
  code: 'WQ',
  older: older('WQ'),
  example: (n, { id }, tenant) => ({
    ...toBrand(tenant),
    WorkerId: id,
    Memo: n % 4 === 1 ? '冷藏商品请单独装箱' : '',
  }),
})

/** A shipment can be taken in once. */
const isTakenIn = (receipt: Sheet, tenant: Tenant) =>
  receipts
    .sheetsOf(tenant)
    .some(({ approver, header }) => approver && header.VoucherNoId === receipt.header.VoucherNoId)

const receipts = createSheets({
  ...common,
  code: 'WR',
  older: older('WR', 'DeltetWRSheets'),
  stock: ({ branch }) => ({ to: branch.Id }),
  // Counts approved receipts only, so two drafts may name the same VoucherNoId until one of them
  // is approved.
  refusal: (receipt, tenant) =>
    isTakenIn(receipt, tenant)
      ? '按单收货引入的采购单号[{0}]已被处理或已被终止，请核实！'
      : undefined,
  example: (n, { id }, tenant) => ({
    ...toBrand(tenant),
    WorkerId: id,
    Memo: n % 4 === 1 ? '少一箱，已电话确认' : '',
    VoucherNo: `WP000-${n}`,
    VoucherNoId: n + 1,
  }),
})

/** The brand ships to each branch in turn. `to` is the place of the branch in its tenant's list. */
const shipments = createSheets({
  ...common,
  code: 'WP',
  // Number 5 goes to place 1, since 5 % 4 is 1; addressed turns that place into a branch.
  example: (n, _maker, { branches }) => ({ BranchId: branches[0]?.Id, to: n % 4, Memo: '' }),
})

/** A shipment as it concerns the tenant that gets it. */
function addressed<Told extends object>(told: Told, { id, name, branches }: Tenant) {
  const branch = branches[(told as Told & { to: number }).to]
  return {
    ...told,
    ToTenantId: id,
    ToTenantName: name,
    ToBranchId: branch?.Id,
    ToBranchName: branch?.Name,
  }
}

function listShipments({ tenant, params }: Ask<Paging & { BranchId: number }>) {
  const { brand, branches } = tenant
  // The asked BranchId is one of the tenant's, while the list is the brand's, so it is held back
  // and compared with ToBranchId below.
  const { BranchId, ...query } = params
  const all = brand ? shipments.list({ tenant: brand, params: query }) : []
  // The first branch sees everything, the others their own: with branches 1, 2 and 3, asking for 1
  // gives all rows and asking for 2 only those sent to 2.
  const own = all
    .map((row) => addressed(row, tenant))
    .filter(({ ToBranchId }) => [ToBranchId, branches[0]?.Id].includes(BranchId))
  return ok(null, { WPSheetList: olderPage(own, params) })
}

function showShipment({ tenant, params }: Ask<{ SheetId: number }>): Answer {
  const { brand } = tenant
  const isKnown = brand && shipments.sheetsOf(brand).some(({ Id }) => Id === params.SheetId)
  if (!isKnown) return refuse('单据不存在或已被删除')
  // A brand and a matching sheet are both certain here; a tenant without a brand was refused like
  // an unknown number.
  const { header, lines } = shipments.detail(brand, params.SheetId)
  return ok(null, {
    Master: addressed(header, tenant),
    Details: lines.map((line) => ({ ...line, OtherQty: 0, OriginalQty: line.Qty })),
  })
}

export const brandDeliveries: Area = {
  calls: {
    ...applications.calls,
    ...receipts.calls,
    ...overseen(applications.calls, path('QueryWQSheetList')),
    ...overseen(receipts.calls, path('QueryWRSheetList')),
    [path('QueryWPSheetList')]: listShipments,
    [path('QueryWPSheetDetail')]: showShipment,
  },
}
