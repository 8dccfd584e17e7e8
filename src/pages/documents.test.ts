/*
 * Sends documents of many kinds to the test back end and reads them again, to prove that what was
 * entered survives the trip and that what was cleared is gone. The first table does so for sheets
 * with goods, a later one for price changes, both through the family objects that the screens use.
 * In between, the search for goods is checked against another branch than the operator's own. The
 * tests after `runScreens` open real screens and look at which buttons the operator's rights
 * leave.
 */
import { expect, test, vi } from 'vitest'
import { alterAnswers, loggedInBackend, type tenants } from '../../backend/testing'
import type { DocumentLine, LineField } from '@/bll/product'
import { session } from '@/common/session'
import { pause, relaunch, type Options } from '@/common/wxp'
import { textsOf } from '@/components2/shared/testing'
import { cartLine } from '@/kit/sheet/cart/line'
import type { PriceSheet, PricingFamily } from '@/kit/pricing/family'
import type { SheetFamily } from '@/kit/sheet/family'
import { runScreens, sentTo, shown, shows } from '@/kit/testing'
import { getDate } from '@/utils/date'
import AddProduct from './pageAdjust/addProduct/addProduct.vue'
import { retailPrices } from './pageAdjust/family'
import { costPrices } from './pageAdjustCostPrice/family'
import { lossSheet } from './pageBS/lossSheet'
import { transfer } from './pageDBOrder/transfer'
import { arrival } from './pageDIOrder/arrival'
import { shipment } from './pageDOOrder/shipment'
import { processing } from './pageJG/processing'
import { usageSheet } from './pageLSOrder/usageSheet'
import { wholesaleOrder } from './pagePfOrder/order'
import { wholesaleReturn } from './pagePfReturnOrder/returnSheet'
import CheckPfSaleOrderDetail from './pagePfSaleOrder/checkPfSaleOrderDetail/checkPfSaleOrderDetail.vue'
import { wholesaleSale } from './pagePfSaleOrder/sale'
import BuyOrderCommit from './pagePOSheet/buyOrderCommit/buyOrderCommit.vue'
import CheckOrderDetail from './pagePOSheet/checkOrderDetail/checkOrderDetail.vue'
import { purchaseOrder } from './pagePOSheet/family'
import { application } from './pagePsApply/application'
import { receipt as brandReceipt } from './pagePsReceive/receipt'
import CheckReceiveDetail from './pageReceive/checkReceiveDetail/checkReceiveDetail.vue'
import { receipt } from './pageReceive/receipt'
import { receiving } from './pageReceive/receiveOrderPick/receiving'
import { requisition } from './pageRequire/requisition'
import { purchaseReturn } from './pageReturn/purchaseReturn'
import { stockSheet } from './pageStock/stockSheet'
import { switchSheet } from './pageSwitch/switchSheet'
import { scaleSheet } from './pageTransferScale/scaleSheet'
import TransferOrderCommit from './pageTransferScale/transferOrderCommit/transferOrderCommit.vue'

/**
 * The round trip needs only these two parts of a family: how it treats lines, and how it stores a
 * sheet.
 */
type Family = Pick<SheetFamily<never>, 'lines' | 'saving'>
type Fields = Record<string, unknown>

// Nothing here is what a screen begins with: neither the operator's own branch, nor its first
// warehouse, nor the operator as the handler.
const BranchId = (tenant: number) => tenant * 10 + 2
/**
 * These are functions because the tenant is known only after the login. Tenant 80001 gets branch
 * 800012, warehouse 8000122 and worker 8000103.
 */
const WarehouseId = (tenant: number) => tenant * 100 + 22
const WorkerId = (tenant: number) => tenant * 100 + 3

/**
 * Groups of line fields that the rows below combine, so that a row lists just what its kind of
 * sheet must bring back in its edition.
 */
const gifts = { OtherQty: 2 }
const made = { ProductionDate: '2027-01-02' }
const noted = { Memo: '轻放' }
const packed = { PackageFactor: 3, PackageUnit: '提', PackageCode: '1' }
const kind = { ItemPackType: 'P' }
const unit = { UnitId: 4 }
const bought = { PurchaseTax: 0.13 }
const sold = { SaleTax: 0.09, OriginalPrice: 1.8, ...unit }

// A row holds the edition, the name for the title, the family, and the fields of header and line
// that must come back. The family is wrapped in a function that the test calls after the login, so
// one that is built on demand is built under the right edition.
test.each<[keyof typeof tenants, string, () => object, header: Fields, line: Fields]>([
  [
    'varsen',
    '订货单',
    () => purchaseOrder,
    { VendorId: 3, WarehouseId, WorkerId },
    { ...gifts, ...noted, ...packed },
  ],
  ['rt', '订货单', () => purchaseOrder, { VendorId: 3 }, { ...gifts, ...noted }],
  [
    'varsen',
    '收货单',
    () => receipt,
    { VendorId: 3, WarehouseId, WorkerId, VoucherNo: 'PO7', ArrivalDate: '2027-01-03' },
    { ...gifts, ...noted, ...made, ...packed, ...kind, PurcPrice: 1.2, ValidityDays: 30 },
  ],
  [
    'rt',
    '收货单',
    () => receipt,
    { VendorId: 3, VoucherNo: 'PO7' },
    { ...gifts, ...noted, ...made, ...kind },
  ],
  [
    'varsen',
    '退货单',
    () => purchaseReturn,
    { VendorId: 3, WarehouseId, WorkerId, VoucherNo: 'PI7' },
    { ...gifts, ...made, ...packed, ...kind },
  ],
  [
    'rt',
    '退货单',
    () => purchaseReturn,
    { VendorId: 3, VoucherNo: 'PI7' },
    { ...gifts, ...made, ...kind },
  ],
  [
    'varsen',
    '入库单',
    () => stockSheet(1),
    { WarehouseId, Reason: 3 },
    { ...made, ...packed, ...bought },
  ],
  ['rt', '出库单', () => stockSheet(2), {}, {}],
  ['varsen', '报损单', () => lossSheet, { WarehouseId }, {}],
  ['quaden', '领用单', () => usageSheet, { WarehouseId, WorkerId, VoucherNo: 'PI7' }, {}],
  ['quaden', '转仓单', () => switchSheet, { OutWarehouseId: WarehouseId, InWarehouseId: 7 }, noted],
  [
    'dalvo',
    '批发订单',
    () => wholesaleOrder,
    { CustomerId: 2, WarehouseId, WorkerId, Discount: 90 },
    { ...gifts, ...noted, ...made, ...packed, ...sold, Discount: 80 },
  ],
  [
    'varsen',
    '批发销售单',
    () => wholesaleSale,
    { CustomerId: 2, WarehouseId, WorkerId, VoucherNo: 'SE7' },
    { ...gifts, ...noted, ...made, ...sold, ...kind, subTotalPrice: 8 },
  ],
  [
    'varsen',
    '批发退货单',
    () => wholesaleReturn,
    { CustomerId: 2, WarehouseId, WorkerId, VoucherNo: 'SW7' },
    { ...gifts, ...noted, ...made, ...sold, ...kind, subTotalPrice: 8 },
  ],
  [
    'varsen',
    '要货单',
    requisition,
    { shipping: { Id: 800010, Name: '总部' }, ValidDate: '2027-05-06', ItemRequiredTemplateId: 1 },
    { ...noted, ...packed, ...bought, ...kind, ...unit, LocationCode: 'A1', LocationName: '冷柜' },
  ],
  [
    'rt',
    '要货单',
    requisition,
    { shipping: { Id: 800040, Name: '总部' }, ValidDate: '2027-05-06' },
    { ...kind, ...unit },
  ],
  [
    'varsen',
    '调拨单',
    () => transfer({}),
    { DBranchId: 800011 },
    { ...made, ...packed, ...kind, ...unit },
  ],
  [
    'quaden',
    '配送出库单',
    shipment,
    { DBranchId: 800031, WarehouseId, VoucherNo: 'YH7' },
    { ...made, ...packed, ...kind, ...unit, OriginalQty: 5, PurcPrice: 1.2 },
  ],
  [
    'quaden',
    '配送收货单',
    arrival,
    { DBranchId: 800031, WarehouseId, VoucherNo: 'DO7' },
    { ...made, ...packed, ...kind, ...unit, OriginalQty: 5, PurcPrice: 1.2 },
  ],
  [
    'morvel',
    '配送申请单',
    () => application,
    { TenantId: 80002, ToTenantId: 80001, ToBranchId: 800012 },
    { ...kind, ...unit },
  ],
  [
    'morvel',
    '配送收货单',
    () => brandReceipt,
    { TenantId: 80002, ToTenantId: 80001, ToBranchId: 800012, VoucherNo: 'WP7', VoucherNoId: 7 },
    { ...kind, OriginalQty: 5 },
  ],
  ['varsen', '加工单', () => processing, { ItemId: 2, Qty: 4 }, {}],
])('%s: a document comes back as it was entered: %s', async (edition, _, family, own, line) => {
  await loggedInBackend(edition)
  const { lines: trade, saving } = family() as Family
  // A header field given as a function is worked out for the tenant, whatever its name:
  // `OutWarehouseId: WarehouseId` becomes 8000322 for tenant 80003. The branch is added to all
  // rows.
  const ids = Object.entries({ BranchId, ...own }).map(([name, value]) => [
    name,
    typeof value === 'function' ? value(session.tenantId) : value,
  ])
  const header = { Memo: '2027-01-05 18:00前送到', ...Object.fromEntries(ids) }
  // 6 pieces at 1.5 make 9, the amount given to `record` below.
  const goods = { ItemId: 1, ItemCode: '6901000001001', ItemName: '矿泉水', Qty: 6, Price: 1.5 }
  // The row's fields are laid over the finished cart line, so they win over whatever `cartLine`
  // has set.
  const entered = { ...cartLine(goods), ...line } as DocumentLine
  // Nothing is stored yet, hence the empty list; the second round below hands over the lines that
  // were read back.
  const record = saving.record({ header, lines: [entered], stored: [], amount: 9 } as never)
  const saved = await saving.add(record)
  const told = await saving.load({ SheetId: saved?.Data?.SheetId ?? 0 })
  expect(told?.header).toMatchObject(header)
  // What was loaded goes through `cartLine` as it would for the cart, and the family decides by
  // `keepsAmounts` how amounts are treated there.
  const lines = told?.lines.map((one) => cartLine(one, trade.keepsAmounts))
  // The row's own fields come last and replace the 9. A wholesale sale expects 8 although 6 × 1.5
  // is 9, so an amount entered by hand must not be reckoned anew.
  expect(lines).toMatchObject([{ ItemId: 1, Qty: 6, Price: 1.5, subTotalPrice: 9, ...line }])

  // The back end keeps what isn't named, also where the goods was deleted and scanned again.
  const again = { ...cartLine(goods), Id: lines?.[0]?.Id }
  // The line keeps its stored id but has lost the extras, while `stored` still shows them. That is
  // how `record` can tell that they have to be cleared.
  const changed = { header: told?.header, lines: [again], stored: lines, amount: 9 }
  await saving.edit?.(saving.record(changed as never))
  const now = await saving.load({ SheetId: saved?.Data?.SheetId ?? 0 })
  const ofLine: LineField[] = ['PackageCode', 'PackageUnit', 'Memo', 'ProductionDate', 'OtherQty']
  // Empty text, zero, null and a missing field all count as cleared here. One name left in the
  // list tells which field the edit forgot.
  expect(ofLine.filter((name) => now?.lines[0]?.[name])).toEqual([])
})

test.each([
  ['订货单', purchaseOrder],
  ['收货单', receipt],
  ['拣货', receiving({})],
  ['退货单', purchaseReturn],
])('%s: goods come with the stock and the prices of its branch', async (_, { lines }) => {
  await loggedInBackend()
  const paging = { PageIndex: 0, PageSize: 20 }
  const query = { ...paging, Query: '6901000005009', CategoryIds: [], BrandIds: [] }
  // The second branch is asked for, so a search that fell back on the operator's own would bring
  // other figures.
  const header = { BranchId: BranchId(session.tenantId), VendorId: 0, WarehouseId: 0 }
  const reply = await lines.search?.find({ ...query, isPrecise: true }, header as never)
  // Turned into numbers, so that the test doesn't depend on whether figures come as text.
  const found = reply?.rows.map(({ StockQty, SalePrice }) => [Number(StockQty), Number(SalePrice)])
  // Exactly one row may be found, since the search by the full code is precise.
  expect(found).toEqual([[61, 3.96]])
})

const priceLine = { Id: 0, ItemId: 1, ItemCode: '', ItemName: '' }
/**
 * Each price gets a value of its own, from 11.5 for `PurcPrice` up to 19.5 for `NewJointRate`. Two
 * fields that were mixed up on the way would therefore show.
 */
const newPrices = [
  'PurcPrice',
  'SalePrice',
  'MinPrice',
  'VipPrice',
  'VipPrice3',
  'TradePrice',
  'TradePrice4',
  'DistributionPrice',
  'NewJointRate',
].map((name, index) => [name, 11.5 + index])

test.each<[keyof typeof tenants, string, PricingFamily, Partial<PriceSheet>]>([
  ...(['quaden', 'rt'] as const).map(
    (edition) =>
      [
        edition,
        '调价单',
        retailPrices,
        {
          AdjustType: 43,
          day: '2099-05-06',
          lines: [{ ...priceLine, ...Object.fromEntries(newPrices) }],
        },
      ] as [keyof typeof tenants, string, PricingFamily, Partial<PriceSheet>],
  ),
  [
    'varsen',
    '成本调价单',
    costPrices,
    { lines: [{ ...priceLine, PurcPrice: 3, CostPrice: 4, NewCostPrice: 4.5678, Qty: 6 }] },
  ],
])('%s: new prices come back as they were entered: %s', async (edition, _, family, own) => {
  await loggedInBackend(edition)
  const branches = [{ Id: BranchId(session.tenantId), Name: '' }]
  // The lines are split off because they are compared differently from the rest, and `own` may
  // replace the branches and the memo.
  const { lines = [], ...entered } = { branches, memo: '换季', ...own }
  // A new sheet supplies the fields that the row doesn't mention; the entered ones are laid over
  // it.
  const begun = await family.create({})
  const saved = await family.save({ ...begun, ...entered, lines })
  const told = await family.load(saved?.Data.Id ?? 0)
  // Names of branches, and ids, codes and names of lines, were sent blank or zero, so they are
  // left out of the comparison. Everything else must come back as sent.
  expect(told).toMatchObject({
    ...entered,
    branches: branches.map(({ Id }) => ({ Id })),
    lines: lines.map(({ Id: _id, ItemCode: _code, ItemName: _name, ...line }) => line),
  })
})

// The tests below can only open these routes, by `relaunch`; the keys come from the families, so a
// changed route is followed.
runScreens({
  [purchaseOrder.routes.detail]: CheckOrderDetail,
  [receipt.routes.detail]: CheckReceiveDetail,
  [wholesaleSale.routes.detail]: CheckPfSaleOrderDetail,
  [purchaseOrder.routes.cart]: BuyOrderCommit,
  [retailPrices.routes.cart]: AddProduct,
  [scaleSheet.routes.cart]: TransferOrderCommit,
})

test.each([
  ['varsen', '订货单', purchaseOrder],
  ['dalvo', '订货单', purchaseOrder],
  ['varsen', '收货单', receipt],
  ['quaden', '批发销售单', wholesaleSale],
] as const)('%s: a clerk may read a document, and no more: %s', async (edition, _, family) => {
  // Logs in as the clerk, whose rights are fewer than those of the default operator.
  await loggedInBackend(edition, '1003')
  const [begin, end] = [getDate(), getDate()]
  const open = await family.list.load({ begin, end, SheetNo: '', Status: 0, PageIndex: 0 })
  const [row] = open?.rows ?? []
  relaunch(family.routes.detail, { sheetId: row?.Id })
  await shown(row?.SheetNoFormat ?? '-')
  // Stands in the place of the approval, once the rights are known.
  await shown('返回首页')
  // Looked for only now, since buttons missing before the rights are known would prove nothing.
  expect(['编辑单据', '审核单据'].filter(shows)).toEqual([])
})

/**
 * The id of 0 comes from `priceLine` and marks a line that isn't stored yet.
 */
const water = { ...priceLine, ItemCode: '6901000001001', ItemName: '矿泉水', Price: 2, Qty: 1 }
const header = { BranchId: 800010, Memo: '' }

// Sheets take a header with lines, while the screen for prices takes branches and goods, so each
// row brings options in the shape of its screen.
test.each<[string, Options]>([
  [purchaseOrder.routes.cart, { header, lines: [water] }],
  [retailPrices.routes.cart, { selectedBranches: [header], goods: [water] }],
  [scaleSheet.routes.cart, { sheet: { header, lines: [water] } }],
])('%s: who may create documents and not edit them saves a new one', async (route, options) => {
  const backend = await loggedInBackend()
  // Must be set before the screen opens, as the rights are asked for from there.
  alterAnswers<{ Data: string[] }>('GetSheetPermission', (reply) => {
    reply.Data = ['Index', 'Create']
  })
  relaunch(route, options)
  await shown('矿泉水')
  // The request alone isn't enough: the pause gives its answer time to reach the buttons. Without
  // it the bar might be judged in the state it has before the rights are known.
  await vi.waitUntil(() => sentTo(backend, 'GetSheetPermission').length > 0)
  await pause(50)
  // The list must hold a single button, so an extra one, say for approval, fails the test as
  // surely as a missing one for saving.
  expect(textsOf('.qv-cart-bar .qv-button')).toEqual([expect.stringMatching('保存|提交')])
})
