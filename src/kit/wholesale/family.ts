/*
 * Turns a `Kind` into the family object by which documents for customers are listed, entered,
 * saved, shown and printed. `wholesaleFamily` builds it without settings; a cart calls `under` to
 * get a copy with the tenant's price rules. On saving, a draft passes through `recordOf`, which
 * has `changeSet` sort the lines and `writeLine` write them. `tradeUnder` supplies search, facts
 * and inputs of the lines, and `ticketFor` the print data.
 */
import { h, type FunctionalComponent } from 'vue'
import type { Count, DocumentLine } from '@/bll/product'
import { handleSheetFormat } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { getSessionConfig } from '@/bll/scan'
import { isDalvo, isQuaden, isSolvane, type Edition } from '@/common/edition'
import { formatFloat, money } from '@/common/numberFormat'
import { purchaseList } from '@/kit/purchase/documents'
import { storeReceivedPackFactor } from '@/kit/purchase/storePackFactor'
import TradedLine from '@/kit/purchase/TradedLine.vue'
import GiftInput from '@/kit/sheet/cart/inputs/GiftInput.vue'
import LineMemoInput from '@/kit/sheet/cart/inputs/LineMemoInput.vue'
import ProductionDay from '@/kit/sheet/cart/inputs/ProductionDay.vue'
import { amountOf } from '@/kit/sheet/cart/line'
import { ticketOf } from '@/kit/sheet/detail/ticket'
import type {
  CartFamily,
  SheetFamily,
  SheetOutcome,
  SheetReading,
  SheetRoutes,
  SheetSaving,
  SheetTrade,
  StoredSheet,
} from '@/kit/sheet/family'
import { changeSet, goodsFields, type SheetDraft } from '@/kit/sheet/save'
import type { CustomerHeader, WholesaleCalls } from '@/services/wholesaleCalls'
import { arePricesAllowed } from './priceFloors'
import type { WholesaleSettings } from './settings'
import WholesalePrice from './WholesalePrice.vue'
import WholesaleQuantity from './WholesaleQuantity.vue'

/** What sets one family apart from the others that are made out to customers. */
export interface Kind extends Pick<SheetFamily, 'name' | 'points'> {
  code: 'SE' | 'SW' | 'SR'
  routes: Required<SheetRoutes>
  calls: WholesaleCalls
  /** As its tickets call it. */
  ticketName: string
  /** Lines are worth what was agreed, which needn't be price by quantity. */
  keepsAmounts?: true
  /** The tenant may forbid low prices, and amounts can be entered in place of prices. */
  isSale?: true
  /** The back end keeps how its goods are packed. */
  hasPackTypes?: true
  /** Another memo is sent without the lines. */
  savesMemoAlone?: true
  /** Neither the document nor its lines have a rate, in any edition. */
  hasNoRate?: true
  /**
   * These are spread last over the common entries, so whatever a kind names here replaces the
   * default as a whole.
   */
  lines?: Partial<SheetTrade<CustomerHeader>>
  detail?: Partial<SheetReading<CustomerHeader>>
  success?: Partial<SheetOutcome<CustomerHeader>>
  words?: SheetSaving['words']
}

export interface WholesaleFamily extends SheetFamily<CustomerHeader> {
  routes: Required<SheetRoutes>
  /** What its carts need, as these settings allow it. */
  under(settings: WholesaleSettings): CartFamily<CustomerHeader>
}

export function wholesaleFamily(kind: Kind): WholesaleFamily {
  const { code, name, routes, points, calls } = kind
  // Shared by saving and by the memo alone, so that both send the same header fields.
  const record = (draft: SheetDraft<CustomerHeader>) => recordOf(draft, kind)
  // Empty settings leave the price unlocked, and saving has no check here. Both come with `under`.
  const family: SheetFamily<CustomerHeader> & Pick<WholesaleFamily, 'routes'> = {
    code,
    name,
    routes,
    points,
    list: {
      load: calls.list,
      remove: calls.remove,
      staysAfterRefusal: true,
      query: () => ({ showCustomer: isSolvane() }),
      showsAmounts: () => true,
      tabs: purchaseList.tabs,
    },
    lines: tradeUnder({}, kind),
    saving: {
      load: ({ SheetId }) => calls.detail({ SheetId, IsSumNoPayAmount: true }),
      add: calls.add,
      edit: calls.edit,
      forgetsQuotes: true,
      record,
      words: kind.words,
    },
    detail: {
      line: TradedLine,
      // Passes on the header alone, since a second argument would be taken for the edition.
      facts: (header) => customerFacts(header),
      memo: {
        // The undefined list has to come after the record, or the lines would go along with the
        // memo.
        record: (draft) => ({
          ...record(draft),
          ...(kind.savesMemoAlone && { WhslesaleSheetDetails: undefined }),
        }),
      },
      approve: ({ Id, ModifiedCount }) => calls.approve({ Id, ModifiedCount }),
      ticket: (sheet) => ({ printData: ticketFor(sheet, kind), templateVersion: 4 }),
      ...kind.detail,
    },
    success: {
      title: '提交成功',
      facts: ({ BranchName }) => [{ label: '生效门店', value: BranchName }],
      ways: ['again', 'share', 'print'],
      ...kind.success,
    },
  }
  return {
    ...family,
    // Only the lines and the check on saving differ from the plain family. That check gets all
    // lines at once, while the one in `tradeUnder` gets a single line; both ask
    // `arePricesAllowed`.
    under: (settings) => ({
      ...family,
      lines: tradeUnder(settings, kind),
      saving: {
        ...family.saving,
        check: kind.isSale ? async (lines) => arePricesAllowed(lines, settings) : undefined,
      },
    }),
  }
}

/** How goods are sold to customers, at prices of their own. */
function tradeUnder(settings: WholesaleSettings, kind: Kind): SheetTrade<CustomerHeader> {
  const { calls, keepsAmounts, isSale = false } = kind
  // Only an explicit "N" locks the price; a missing setting leaves it open.
  const isLocked = settings.WholesaleModifyPrice === 'N'
  // Made once per trade, outside `inputs`. A new function on each call would be a new component to
  // Vue, which would then mount the field again and drop its state.
  const price: FunctionalComponent<{ count: Count }> = (given) =>
    h(WholesalePrice, { ...given, isLocked, hasAmount: isSale })
  return {
    search: {
      // A discount of 0 or none is sent as 100, the same fallback that `customerFacts` and
      // `recordOf` use.
      find: (query, { BranchId, CustomerId, WarehouseId, Discount }) =>
        calls.goods({
          ...query,
          BranchId,
          CustomerId,
          ...(isDalvo() && { Discount: Discount || 100 }),
          ...(isQuaden() && { WarehouseId }),
        }),
      showsCategories: true,
      searchesAll: true,
      entries: isSolvane() ? ['scan', 'voice', 'photo'] : ['scan'],
    },
    ...(isSale && { check: (line) => arePricesAllowed([line], settings) }),
    prices: () => 'shown',
    keepsAmounts,
    staysWith: 'gifts',
    showsSalePrice: () => getSessionConfig('isShowSalePrice'),
    countsLines: true,
    // A missing specification or unknown stock leaves an empty or false entry in its place. A
    // stock of 0 is known and is shown, because `knowsStock` only rules out undefined.
    facts: (goods) => [
      goods.Specification && `【规格】${goods.Specification}`,
      knowsStock(goods) && `【库存】${toNumber(goods.StockQty)}`,
      `【小计】${money(goods.subTotalPrice)}`,
    ],
    head: (line) => [
      [
        { label: '最低售价：', value: money(toNumber(line.MinPrice)) },
        ...(isSale && knowsStock(line)
          ? [{ label: '库存：', value: toNumber(line.StockQty) }]
          : []),
      ],
    ],
    inputs: () => [WholesaleQuantity, price, GiftInput, ProductionDay, LineMemoInput],
    entered: storeReceivedPackFactor,
    ...kind.lines,
  }
}

/** Documents need not tell how much there is of their goods. */
const knowsStock = ({ StockQty }: DocumentLine) => StockQty !== undefined

/** What a document says above its lines, perhaps one of another edition. */
export const customerFacts = (
  header: Partial<StoredSheet<CustomerHeader>['header']>,
  edition?: Edition,
) => [
  { label: '业务单号', value: header.SheetNo },
  { label: '门店信息', value: header.BranchName },
  ...(isQuaden(edition) ? [{ label: '仓库信息', value: header.WarehouseName }] : []),
  { label: '批发客户', value: header.CustomerName },
  { label: '业务员', value: header.WorkerName },
  ...(isDalvo(edition) ? [{ label: '【折扣/加点】率', value: `${header.Discount || 100}%` }] : []),
]

/** One record with the header's fields, and a list of the lines that are new, stored, or to go. */
function recordOf(draft: SheetDraft<CustomerHeader>, kind: Kind) {
  // Only fields named in the result below are sent; others, such as `CustomerName`, stay behind in
  // `header`. A new field must be added there as well.
  const { Id, ModifiedCount, BranchId, Memo, ...header } = draft.header
  const { CustomerId, WorkerId, WarehouseId, VoucherNo, Discount } = header
  // Called for its three lists only, hence the empty `own`; its `Master` isn't used. Joined into
  // one list, the lines still differ: a new one has no `Id`, a stored one has its fields and an
  // `Id`, and one to delete has nothing but the `Id`.
  const { AddedItems, ModifiedItems, DeletedItems } = changeSet(draft, {}, (line) =>
    writeLine(line, kind),
  ) as Record<string, object[]>
  return {
    Id,
    BranchId,
    ModifiedCount,
    CustomerId,
    WorkerId: WorkerId || 0,
    Memo,
    WarehouseId,
    VoucherNo,
    WhslesaleSheetDetails: [AddedItems, ModifiedItems, DeletedItems].flat(),
    ...(isDalvo() && !kind.hasNoRate && { Discount: Discount || 100 }),
  }
}

/**
 * The order of the spreads matters: an agreed amount must replace the one from `goodsFields`.
 * Three pieces at 3.33 would come to 9.99 there, while an agreed 10 is sent as 10. Date and memo
 * are sent even when empty, so that clearing them reaches a stored line.
 */
const writeLine = (line: DocumentLine, { keepsAmounts, hasPackTypes, hasNoRate }: Kind) => ({
  ...goodsFields(line),
  ...(keepsAmounts && { Amount: line.subTotalPrice }),
  UnitId: line.UnitId ?? 0,
  OriginalPrice: line.OriginalPrice,
  ...(hasPackTypes && { ItemPackType: line.ItemPackType ?? '' }),
  OtherQty: line.OtherQty ? handleSheetFormat({ type: 'QtyFormat', value: line.OtherQty }) : 0,
  ProductionDate: line.ProductionDate ?? '',
  Memo: line.Memo ?? '',
  SaleTax: line.SaleTax ?? 0,
  ...(isDalvo() && !hasNoRate && { Discount: line.Discount }),
})

function ticketFor(sheet: StoredSheet<CustomerHeader>, { code, ticketName, isSale }: Kind) {
  const { header, lines } = sheet
  // What follows `ticketOf` replaces its fields of the same name, `listData` as a whole. The
  // fallbacks to an empty text keep the word "undefined" off the paper where a phone or an address
  // is missing. Goods with a unit carry it in their name, as in "可乐【瓶】".
  return {
    ...ticketOf(code, sheet, 'shown'),
    orderType: ticketName,
    vendorType: '客户: ',
    vendorName: header.CustomerName,
    vendorNo: header.CustomerCode,
    vendorPhone: `客户电话：${header.CustomerPhone ?? ''}`,
    vendorAddress: `客户地址：${header.CustomerAddress ?? ''}`,
    workerName: `业务员: ${header.WorkerName ?? ''}`,
    approveName: `制单人: ${header.ApproverName ?? ''}`,
    sumNoPayAmount: `累计欠款：${header.SumNoPayAmount ?? ''}`,
    memo: `备注: ${header.Memo}`,
    listData: lines.map((line) => ({
      ItemName: line.UnitName ? `${line.ItemName}【${String(line.UnitName)}】` : line.ItemName,
      ItemCode: line.ItemCode,
      Price: line.Price,
      Qty: line.Qty,
      ...(isSale && { OtherQty: line.OtherQty }),
      ProductionDate: line.ProductionDate,
      SubTotal: formatFloat(amountOf(line)),
      Memo: line.Memo,
    })),
  }
}
