/*
 * Describes a goods transfer between two branches to the shared sheet screens, either as an order
 * or as the receipt that answers it. One factory returns the whole description, and the order type
 * decides its routes, search, picking and approval state. Loading comes first: it rewrites the
 * header into the form that picking and memo saving read later. Rules, when given, are laid over
 * the usual line behaviour of a delivery. Saving goes through the transfer record, while approval
 * sends its own short request.
 */
import { h } from 'vue'
import type { DocumentLine } from '@/bll/product'
import { getSessionConfig } from '@/bll/scan'
import { open, useBar, useOptions } from '@/common/wxp'
import { distributionDetail, distributionSuccess, withRefresh } from '@/kit/delivery/distribution'
import ProductionDay from '@/kit/sheet/cart/inputs/ProductionDay.vue'
import { deliveryInputs, deliveryPicking, deliveryTrade } from '@/kit/delivery/trade'
import { isUncounted, withMark, withoutMark } from '@/kit/delivery/uncounted'
import { storeReceivedPackFactor } from '@/kit/purchase/storePackFactor'
import SheetLine from '@/kit/sheet/detail/SheetLine.vue'
import type {
  PickingFamily,
  PriceSight,
  SheetFamily,
  SheetSearch,
  SheetTrade,
  StoredSheet,
} from '@/kit/sheet/family'
import type { SheetDraft } from '@/kit/sheet/save'
import type { DistributionRow } from '@/services/distributionCalls'
import { getDBSearchProduct } from '@/services/product'
import * as calls from '@/services/transferOrder'
import type { TransferRules } from './rules'
import { transferRecord } from './transferRecord'
import { routes, type TransferOptions } from './transferRoutes'

type Header = calls.TransferHeader
type Trade = SheetTrade<Header>

/** The stage of the list of orders at which they are picked. */
const PICKING = 1

/** A branch sends goods to another one, or that one says with a receipt how many have come. */
export function transfer(
  { orderType = 'DB', fhBranchName = '', shBranchName = '' }: Partial<TransferOptions>,
  rules?: TransferRules,
) {
  // Only 'DBSH' makes a receipt. A missing type falls back to 'DB' and is handled as an order.
  const isReceipt = orderType === 'DBSH'
  const code = isReceipt ? 'SH' : 'DB'
  const name = isReceipt ? '调拨收货单' : '调拨单'
  // The cart, detail and success routes carry the type and both branch names, because loading
  // takes the names from these options. URLSearchParams encodes them, so a name containing "&"
  // does not split the query.
  const options = new URLSearchParams({ orderType, fhBranchName, shBranchName })
  /** Somebody has counted the receipt, or nobody may. */
  const isSettled = ({ isCounted }: Header) => Boolean(rules?.keepsQuantities || isCounted)

  return {
    code,
    routes: {
      ...(isReceipt
        ? { list: routes.receipts }
        : {
            list: `${routes.orders}?stage=${PICKING}`,
            form: routes.form,
            cart: `${routes.cart}?${options}`,
          }),
      detail: `${routes.detail}?${options}`,
      success: `${routes.success}?${options}`,
    },
    points: { cart: '调拨单-选择商品', detail: `${name}详情`, success: `${name}-审核成功` },
    lines: {
      ...deliveryTrade,
      ...(isReceipt ? { staysWith: 'zero', isCompulsory: () => true } : { search: { find } }),
      ...(rules && restricted(rules)),
      entered: storeReceivedPackFactor,
    },
    saving: {
      // An empty or failed reply goes back as it came, so its code still reaches the caller and no
      // header is built from it.
      async load(ask) {
        const reply = await calls.transferPickingReciveDetile(ask)
        if (reply?.Code !== 0) return reply
        const { Status, ApproveDate, TwiceApproveDate } = reply.header
        // The spread stands first so that the fields after it win. Status is reduced to 0 or 1,
        // and the two types differ in where they draw the line: a raw 1 becomes 0 for a receipt
        // but 1 for an order, and a raw 2 becomes 1 for both. The approval date likewise comes
        // from a different field for each type.
        const header = {
          ...reply.header,
          Id: ask.SheetId,
          BranchName: fhBranchName,
          DBranchName: shBranchName,
          ...(isReceipt && counting(reply.header)),
          Status: Status > (isReceipt ? 1 : 0) ? 1 : 0,
          ApproveDate: isReceipt ? ApproveDate : TwiceApproveDate,
        }
        return { ...reply, header }
      },
      add: calls.saveTransferPickingSheet,
      edit: calls.saveTransferPickingSheet,
      record: transferRecord,
      words: { save: '保存单据' },
    },
    picking: {
      ...deliveryPicking,
      point: `${name}-保存`,
      // A receipt is counted from the start, unless somebody has counted it before.
      beginsFull: (header) => !isReceipt || isSettled(header) || getSessionConfig('isReadQty'),
      // A receipt that is not settled reports no line as counted, whatever quantities it holds. An
      // order passes copies of its lines to the delivery's own rule, so that they are compared
      // with YhQty.
      counted(lines, header) {
        if (isReceipt) return isSettled(header) ? lines : []
        return deliveryPicking.counted(lines.map(asAsked), header)
      },
      ...(isReceipt ? { scans: 'lines', findPackage: find } : { scans: 'goods' }),
      hasOwnCategories: true,
      facts: isReceipt ? undefined : (line) => deliveryPicking.facts(asAsked(line)),
    },
    detail: {
      ...distributionDetail(code, name),
      line: TransferLine,
      memo: isReceipt ? { isChangedAlone: true, record: receiptWithMemo } : undefined,
      approve,
      isWarning: ({ Code }) => Code === calls.QUESTION,
    },
    success: distributionSuccess,
  } satisfies Omit<SheetFamily<Header>, 'list' | 'name'> & PickingFamily<Header>
}

/**
 * The branches come from the header of the document being edited, not from the session. isPrecise
 * is taken out of the query so that it is sent only as IsPreciseQuery.
 */
const find: SheetSearch<Header>['find'] = ({ isPrecise, ...query }, { BranchId, DBranchId }) =>
  getDBSearchProduct({
    ...query,
    IsPreciseQuery: isPrecise,
    SelectBranchId: DBranchId,
    DCBranchId: BranchId,
  })

/**
 * The result is spread after the delivery defaults, so what it returns replaces them.
 */
function restricted(rules: TransferRules): Partial<Trade> {
  const { keepsQuantities } = rules
  return {
    inputs: () => [...deliveryInputs(rules), ProductionDay],
    // With keepsQuantities set, a Qty of 5 against an AskedQty of 6 gives the message, and 6
    // against 6 gives undefined. Without that rule no difference is objected to.
    objection: ({ Qty, AskedQty }) =>
      keepsQuantities && Qty !== AskedQty
        ? '当前调拨收货单严格按原始单据控制，不允许修改！'
        : undefined,
  }
}

/**
 * Makes a copy and leaves the line itself alone. Counting and facts of an order both go through
 * here, so they measure against the same quantity.
 */
const asAsked = (line: DocumentLine) => ({ ...line, OriginalQty: line.YhQty })

/** Every change of a receipt shows in its count of changes, but another memo counts no goods. */
const counting = (header: StoredSheet<Header>['header']) => ({
  Memo: withoutMark(header),
  isCounted: Boolean(header.ModifiedCount) && !isUncounted(header),
})

/**
 * Loading took the mark out of the memo, so saving a memo on an uncounted receipt has to put it
 * back. Without it, the raised ModifiedCount alone would make the next load treat the receipt as
 * counted.
 */
const receiptWithMemo = ({ header, ...draft }: SheetDraft<Header>) =>
  transferRecord({
    ...draft,
    header: header.isCounted ? header : { ...header, Memo: withMark(header) },
  })

/** Whoever may not see prices is told of no amounts either. */
const TransferLine = ({ line, prices }: { line: DocumentLine; prices: PriceSight }) =>
  h(SheetLine, {
    line,
    prices: prices === 'shown' ? prices : 'masked',
    showsSalePrice: getSessionConfig('isShowSalePrice'),
  })

/**
 * The first attempt sends isCheck 1, and the one after the user has confirmed sends 0.
 * ModifiedCount goes along as it was loaded.
 */
const approve: SheetFamily<Header>['detail']['approve'] = (header, isConfirmed) => {
  const { Id, ModifiedCount, SheetNo, BranchId, DBranchId } = header
  const isCheck = isConfirmed ? 0 : 1
  const ask = { isCheck, Id, ModifiedCount, SheetNo, BranchId, DBranchId } as const
  return withRefresh(calls.approveTransferPickingSheet(ask))
}

/** For the screens that orders and receipts share, which bear the name of what they show. */
export function useTransferOptions() {
  // Only receipts set the title here; for orders the bar keeps the one it has.
  const options = useOptions<TransferOptions>()
  if (options.orderType === 'DBSH') useBar().title = '调拨收货'
  return options
}

/** Leads from a list to one of its documents. */
export const openTransfer = (
  route: string,
  orderType: TransferOptions['orderType'],
  { Id: sheetId, BranchName: fhBranchName, DBranchName: shBranchName }: DistributionRow,
) => open(route, { sheetId, orderType, fhBranchName, shBranchName })
