import { h } from 'vue'
import type { Count, DocumentLine } from '@/bll/product'
import { isRt } from '@/common/edition'
import { session } from '@/common/session'
import { amountFacts, brandFacts, brandSuccess } from '@/kit/delivery/brandSheet'
import { amountOf } from '@/kit/delivery/lines'
import PickedQuantity from '@/kit/sheet/cart/inputs/PickedQuantity.vue'
import type { SheetFamily } from '@/kit/sheet/family'
import { changeSet } from '@/kit/sheet/save'
import StockLine from '@/kit/stock/StockLine.vue'
import type { BrandHeader } from '@/services/deliveryCalls'
import { getQueryeDeliverySheetTenantItem } from '@/services/product'
import * as calls from '@/services/requireSheet'
import ApplicationFigures from './components/ApplicationFigures.vue'

const area = 'pages/pagePsApply'

const BoxedQuantity = (props: { count: Count }) =>
  h(PickedQuantity, { ...props, hasPackages: false })

/** A tenant applies to the brand tenant that it has joined for goods, at that tenant's prices. */
export const application = {
  code: 'WQ',
  name: '配送申请单',
  routes: {
    list: `${area}/psApplyList/psApplyList`,
    query: `${area}/psApplyQuery/psApplyQuery`,
    form: `${area}/psApplyAdd/psApplyAdd`,
    cart: `${area}/psApplyCommit/psApplyCommit`,
    detail: `${area}/checkPsApplyDetail/checkPsApplyDetail`,
    success: `${area}/psApplySuccess/psApplySuccess`,
  },
  points: {
    list: '配送申请单单据列表',
    query: '配送申请单单据查询条件',
    cart: '配送申请-选择商品',
    detail: '配送申请单单据详情',
    success: '配送申请单成功页',
  },
  list: {
    load: calls.getRequireWQSheetList,
    remove: calls.getDeltetWQSheets,
    query: () => ({}),
  },
  lines: {
    prices: () => (session.hasDeliveryPriceGrant ? 'shown' : 'absent'),
    search: {
      find: ({ isPrecise: IsPreciseQuery, ...query }) =>
        getQueryeDeliverySheetTenantItem({
          ...query,
          IsPreciseQuery,
          SelectTenantId: session.toTenantId,
          SelectBranchId: session.toZBranchId,
        }),
      areOfBrand: true,
      searchesAll: true,
    },
    facts: amountFacts,
    // A getter, since the edition is known only after the login.
    get panel() {
      return isRt() ? undefined : ApplicationFigures
    },
    inputs: () => [BoxedQuantity],
  },
  saving: {
    load: calls.getQueryWQSheetDetail,
    add: calls.getSaveWQSheets,
    edit: calls.getSaveWQSheets,
    record: (draft) =>
      changeSet(draft, { ...partners(draft.header), WorkerId: session.operatorId }, (line) => ({
        ...writeLine(line),
        PackFactor: line.PackFactor,
      })),
  },
  detail: {
    facts: brandFacts,
    line: StockLine,
    record: (draft) =>
      changeSet(
        draft,
        {
          ...partners(draft.header),
          WorkerId: draft.header.WorkerId,
          Amount: draft.amount,
          ReceiveAddress: '',
        },
        writeLine,
      ),
    approve: (header) => calls.getApproveWQSheets(header),
  },
  success: brandSuccess,
} satisfies SheetFamily<BrandHeader>

const partners = ({ TenantId, ToTenantId, ToBranchId, Memo }: BrandHeader) => ({
  TenantId,
  ToTenantId,
  ToBranchId,
  Memo,
})

const writeLine = (line: DocumentLine) => ({
  ItemId: line.ItemId,
  Qty: line.Qty,
  Price: line.Price,
  Amount: amountOf(line),
  ItemPackType: line.ItemPackType ?? '',
  UnitId: line.UnitId ?? '',
  UnitName: line.UnitName ?? '',
})
