import { h } from 'vue'
import type { Count, DocumentLine } from '@/bll/product'
import { getSessionConfig } from '@/bll/scan'
import { hasMultiPackagesGrant } from '@/common/edition'
import { money } from '@/common/numberFormat'
import { open, showModal, useBar, useOptions } from '@/common/wxp'
import QvCountItem from '@/components2/qv-count-item/qv-count-item.vue'
import { amountFacts } from '@/kit/delivery/brandSheet'
import { distributionDetail, distributionSuccess } from '@/kit/delivery/distribution'
import { deliveryPrices } from '@/kit/delivery/prices'
import { storeReceivedPackFactor } from '@/kit/purchase/storePackFactor'
import PickedQuantity from '@/kit/sheet/cart/inputs/PickedQuantity.vue'
import SheetLine from '@/kit/sheet/detail/SheetLine.vue'
import type { PickingFamily, SheetFamily, SheetTrade } from '@/kit/sheet/family'
import type { DistributionRow } from '@/services/distributionCalls'
import { getDBSearchProduct } from '@/services/product'
import * as calls from '@/services/transferOrder'
import ProductionDay from './components/ProductionDay.vue'
import TransferPrice from './components/TransferPrice.vue'
import type { TransferRules } from './rules'
import { transferRecord } from './saving'
import { routes, type TransferOptions } from './transferRoutes'

type Trade = SheetTrade<calls.TransferHeader>
type Approve = NonNullable<SheetFamily<calls.TransferHeader>['detail']['approve']>

const freely: TransferRules = { holdsQuantities: false, locksPrices: false }

/** Goods go from one branch of a chain to another, where a receipt says how many have come. */
export function transfer(
  { orderType = 'DB', fhBranchName = '', shBranchName = '' }: Partial<TransferOptions>,
  rules = freely,
) {
  const isReceipt = orderType === 'DBSH'
  const code = isReceipt ? 'SH' : 'DB'
  const name = isReceipt ? '调拨收货单' : '调拨单'
  const options = new URLSearchParams({ orderType, fhBranchName, shBranchName })

  return {
    code,
    routes: {
      ...(isReceipt
        ? { list: routes.receipts }
        : { list: routes.orders, form: routes.form, cart: `${routes.cart}?${options}` }),
      detail: `${routes.detail}?${options}`,
      success: `${routes.success}?${options}`,
    },
    points: { cart: '调拨单-选择商品', detail: `${name}详情`, success: `${name}-审核成功` },
    lines: {
      ...(isReceipt ? { staysWith: 'zero', isNeverCleared: true } : { find }),
      ...tradeUnder(rules),
    },
    saving: {
      async load(ask) {
        const reply = await calls.transferPickingReciveDetile(ask)
        if (reply?.Code !== 0) return reply
        const { Status, ApproveDate, TwiceApproveDate } = reply.header
        const header = {
          ...reply.header,
          BranchName: fhBranchName,
          DBranchName: shBranchName,
          Status: Status > (isReceipt ? 1 : 0) ? 1 : 0,
          ApproveDate: isReceipt ? ApproveDate : TwiceApproveDate,
        }
        return { ...reply, header }
      },
      add: calls.saveTransferPickingSheet,
      edit: calls.saveTransferPickingSheet,
      record: transferRecord,
    },
    picking: {
      point: `${name}-保存`,
      beginsFull: !isReceipt || rules.holdsQuantities || getSessionConfig('isReadQty'),
      scans: isReceipt ? 'lines' : 'goods',
      takesOthers: !isReceipt,
      facts: isReceipt ? undefined : askedFacts,
    },
    detail: {
      ...distributionDetail(code, name),
      line: TransferLine,
      changesOnlyMemo: isReceipt,
      approve,
      isWarning: ({ Code }) => Code === calls.QUESTION,
    },
    success: distributionSuccess,
  } satisfies Omit<SheetFamily<calls.TransferHeader>, 'list' | 'name'> &
    PickingFamily<calls.TransferHeader>
}

const find: Trade['find'] = ({ isPrecise, ...query }, { BranchId, DBranchId }) =>
  getDBSearchProduct({
    ...query,
    IsPreciseQuery: isPrecise,
    SelectBranchId: DBranchId,
    DCBranchId: BranchId,
  })

function tradeUnder({ holdsQuantities, locksPrices }: TransferRules) {
  const Price = (props: { count: Count }) => h(TransferPrice, { ...props, isLocked: locksPrices })
  return {
    prices: deliveryPrices,
    facts: amountFacts,
    head,
    inputs: () => [holdsQuantities ? SentQuantity : PickedQuantity, Price, ProductionDay],
    objection: ({ Qty, AskedQty }) =>
      holdsQuantities && Qty !== AskedQty
        ? '当前调拨收货单严格按原始单据控制，不允许修改！'
        : undefined,
    entered: storeReceivedPackFactor,
  } satisfies Trade
}

const SentQuantity = ({ count }: { count: Count }) =>
  h(QvCountItem, { label: '数量', modelValue: count.countItem.Qty, disabled: true })

const head = ({ SalePrice, PackageUnit, PackageFactor }: DocumentLine) => [
  [{ label: '零售价：', value: money(SalePrice) }],
  hasMultiPackagesGrant() && PackageUnit ? [{ label: '包装比例：', value: PackageFactor }] : [],
]

const askedFacts = ({ UnitName, YhQty }: DocumentLine) => [
  String(UnitName || '未指定'),
  Boolean(YhQty) && `订\u00A0${Number(YhQty)}`,
]

const TransferLine = (props: InstanceType<typeof SheetLine>['$props']) =>
  h(SheetLine, { ...props, showsSalePrice: getSessionConfig('isShowSalePrice') })

const outOfDate = new Set(['单据已被其他人修改，请退出重试', '单据已被其他人审核'])

const approve: Approve = async (header, isConfirmed) => {
  const { Id, ModifiedCount, SheetNo, BranchId, DBranchId } = header
  const isCheck = isConfirmed ? 0 : 1
  const ask = { isCheck, Id, ModifiedCount, SheetNo, BranchId, DBranchId } as const
  const reply = await calls.approveTransferPickingSheet(ask)
  if (!outOfDate.has(reply?.Message ?? '')) return reply
  // Whatever came of it, the document is loaded again.
  const content = '单据已被其他人修改，请刷新数据'
  await showModal({ content, confirmText: '刷新数据', showCancel: false })
  return undefined
}

/** For the screens that orders and receipts share. */
export function useTransferOptions() {
  const options = useOptions<TransferOptions>()
  useBar().title = options.orderType === 'DBSH' ? '调拨收货' : '调拨单'
  return options
}

/** Leads from a list to one of its documents. */
export const openTransfer = (
  route: string,
  orderType: TransferOptions['orderType'],
  { Id: sheetId, BranchName: fhBranchName, DBranchName: shBranchName }: DistributionRow,
) => open(route, { sheetId, orderType, fhBranchName, shBranchName })
