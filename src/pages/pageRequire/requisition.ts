/*
 * Describes the requisition as a SheetFamily, from which the shared sheet screens take their
 * routes, services, inputs and texts. Lines found by the search get their quantities in the cart,
 * requisitionRecord turns the draft into what is stored, and the detail screen loads it again for
 * the approval, after which offerPayment decides on the next screen. The choices between editions
 * written directly into the object are made when requisition() is called, so the session must be
 * known by then. Those inside its functions are made anew at each use.
 */
import { h } from 'vue'
import type { Count, DocumentLine } from '@/bll/product'
import { getSessionConfig } from '@/bll/scan'
import { canCreateReceiveSheetByProduct } from '@/bll/branch'
import { isOnlyVarsen, isQuaden, isQuadenZB, isRt, isVarsen } from '@/common/edition'
import { money } from '@/common/numberFormat'
import { session } from '@/common/session'
import DeliveryPrice from '@/kit/delivery/DeliveryPrice.vue'
import { deliveryPrices, starredUnless } from '@/kit/delivery/prices'
import { storeReceivedPackFactor } from '@/kit/purchase/storePackFactor'
import { besideMemo } from '@/kit/sheet/cart/inputs/besideMemo'
import LineMemoInput from '@/kit/sheet/cart/inputs/LineMemoInput.vue'
import PickedQuantity from '@/kit/sheet/cart/inputs/PickedQuantity.vue'
import type { SheetFamily } from '@/kit/sheet/family'
import { getQueryeChainSheetItem } from '@/services/product'
import * as calls from '@/services/requireSheet'
import RequisitionFigures from './components/RequisitionFigures.vue'
import { offerPayment } from './components/offerPayment'
import { isCompulsory, tooFew } from './components/template'
import { memoRecord, requisitionRecord } from './components/records'
import { routes } from './requisitionRoutes'

/**
 * Passes the count on unchanged and has the shared input tell the pack factor as well.
 */
const PackedQuantity = (props: { count: Count }) =>
  h(PickedQuantity, { ...props, tellsFactor: true })

/** Where the tenant is known to leave that to its branches. */
const AskedPrice = (props: { count: Count }) => {
  // While the chain settings are not loaded there is no price input. Quaden does not wait for
  // them: its empty object has no flag, and only the value Y takes the input away.
  const settings = isQuaden() ? {} : session.chainSettings
  return settings && settings.IsYHDisableEditPrice !== 'Y' ? h(DeliveryPrice, props) : undefined
}

/** A branch asks another one, mostly the head office, to ship goods to it. */
export function requisition() {
  return {
    code: 'YH',
    name: '要货单',
    routes: {
      ...routes,
      form: canCreateReceiveSheetByProduct() ? routes.form : undefined,
    },
    points: {
      list: '要货单单据列表',
      query: '要货单单据查询条件',
      cart: '要货单-选择商品',
      detail: '要货单详情',
      success: '要货单成功页',
    },
    list: {
      load: calls.getRequireYhSheetList,
      remove: isQuadenZB() ? undefined : calls.getDeltetYHSheets,
      query: () => ({ hasStopStatus: isQuaden() }),
      seal: '已付款',
    },
    lines: {
      prices: deliveryPrices,
      countsLines: true,
      showsSalePrice: () => getSessionConfig('isShowSalePrice'),
      plusAsks: isVarsen() && !session.scanAdd,
      search: {
        // The asking branch goes out as SelectBranchId and the shipping one as DCBranchId, so
        // swapping them would search from the wrong side. isPrecise is only renamed, and the rest
        // of the query passes through as it is.
        find: ({ isPrecise: IsPreciseQuery, ...query }, { BranchId: SelectBranchId, shipping }) =>
          getQueryeChainSheetItem({
            ...query,
            IsPreciseQuery,
            SelectBranchId,
            DCBranchId: Number(shipping.Id),
          }),
        entries: ['scan'],
        showsCategories: isOnlyVarsen(),
        searchesAll: isOnlyVarsen(),
      },
      // A missing specification or stock gives a falsy entry instead of a text. Without the grant
      // for delivery prices, money gets asterisks in place of the subtotal.
      facts: (goods) => [
        goods.Specification && `【规格】${goods.Specification}`,
        stockFact(goods),
        `【小计】${money(session.hasDeliveryPriceGrant ? goods.subTotalPrice : '**')}`,
      ],
      panel: isRt() ? undefined : RequisitionFigures,
      // The older back end keeps neither a price nor a memo that was entered for a line.
      inputs: () =>
        isVarsen() ? [besideMemo(PackedQuantity), AskedPrice, LineMemoInput] : [PackedQuantity],
      objection: tooFew,
      isCompulsory,
      entered: isVarsen() ? storeReceivedPackFactor : undefined,
    },
    saving: {
      load: calls.getQueryYhSheetDetail,
      add: isVarsen() ? calls.createYHSheets : calls.getSaveYHSheets,
      edit: calls.getSaveYHSheets,
      record: requisitionRecord,
    },
    detail: {
      // shipping.Name is the branch that sends the goods, BranchName the one that asked for them.
      facts: ({ SheetNo, shipping, BranchName }) => [
        { label: '业务单号', value: SheetNo },
        { label: '配送中心', value: shipping.Name },
        { label: '要货门店', value: BranchName },
      ],
      // The older back end goes by the right to see purchase prices.
      totalSight: () => (isVarsen() ? deliveryPrices() : starredUnless(session.hasInPriceGrant)),
      memo: { longest: isVarsen() ? 64 : 32, record: memoRecord },
      // Only the header is passed on, as this approval has no second round with a confirmation.
      approve: (header) => calls.getApproveYHSheets(header),
      // Only a payment that went through leads to the paid screen. Undefined leaves the usual
      // success screen in place, so a declined, refused or unfinished payment does not undo the
      // approval.
      approved: async (sheet) => ((await offerPayment(sheet)) ? routes.paid : undefined),
    },
    success: {
      title: '审核成功',
      facts: ({ BranchName }) => [{ label: '生效门店', value: BranchName }],
      ways: ['again'],
    },
  } satisfies SheetFamily<calls.RequisitionHeader>
}

/** What the branch has that asks for the goods; the quaden family tells it by another name. */
function stockFact({ StockQty, DStockQty }: DocumentLine) {
  // Quaden falls back to DStockQty only where StockQty is null or undefined, so a stock of 0
  // counts as known. It is shown as 【库存】0, and a text such as 6.000 is shown as 6.
  const stock = isQuaden() ? (StockQty ?? DStockQty) : DStockQty
  return stock !== undefined && `【库存】${Number(stock)}`
}
