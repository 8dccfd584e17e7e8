/*
 * Defines the delivery application as a sheet family: its routes, how goods are found and counted,
 * and what is sent on saving, on a change of memo and on approval. It starts from `brandFamily`
 * and replaces or adds to what that supplies. Both `record` functions hand the draft to
 * `changeSet` with a header built on `partners` and lines built on `writeLine`, so a field added
 * to either helper reaches both requests. What depends on the session or the edition sits in
 * functions or a getter, and is read on use.
 */
import { h } from 'vue'
import type { Count, DocumentLine } from '@/bll/product'
import { isRt } from '@/common/edition'
import { session } from '@/common/session'
import { brandFamily } from '@/kit/delivery/brandSheet'
import { amountFacts, amountOf } from '@/kit/delivery/lines'
import PickedQuantity from '@/kit/sheet/cart/inputs/PickedQuantity.vue'
import type { SheetFamily } from '@/kit/sheet/family'
import { changeSet } from '@/kit/sheet/save'
import type { BrandHeader } from '@/services/deliveryCalls'
import { getQueryeDeliverySheetTenantItem } from '@/services/product'
import * as calls from '@/services/requireSheet'
import ApplicationFigures from './components/ApplicationFigures.vue'

const area = 'pages/pagePsApply'

/**
 * `hasPackages` follows the spread, so it wins over any value passed in.
 */
const BoxedQuantity = (props: { count: Count }) =>
  h(PickedQuantity, { ...props, hasPackages: false })

const family = brandFamily('配送申请单', '配送申请-选择商品')

/** A tenant applies to the brand tenant that it has joined for goods, at that tenant's prices. */
export const application = {
  ...family,
  code: 'WQ',
  routes: {
    list: `${area}/psApplyList/psApplyList`,
    query: `${area}/psApplyQuery/psApplyQuery`,
    form: `${area}/psApplyAdd/psApplyAdd`,
    cart: `${area}/psApplyCommit/psApplyCommit`,
    detail: `${area}/checkPsApplyDetail/checkPsApplyDetail`,
    success: `${area}/psApplySuccess/psApplySuccess`,
  },
  list: { load: calls.getRequireWQSheetList, remove: calls.getDeltetWQSheets },
  lines: {
    // Without the grant the prices are left out.
    prices: () => (session.hasDeliveryPriceGrant ? 'shown' : 'absent'),
    search: {
      // `isPrecise` goes out as `IsPreciseQuery` and the other search fields keep their names. The
      // tenant and branch of the brand come last, so a query cannot override them.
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
      // Spreading `lines` into another object would read this once and fix the answer.
      return isRt() ? undefined : ApplicationFigures
    },
    inputs: () => [BoxedQuantity],
  },
  saving: {
    load: calls.getQueryWQSheetDetail,
    add: calls.getSaveWQSheets,
    edit: calls.getSaveWQSheets,
    // Saving stamps the present operator on the sheet and adds the pack factor to each line.
    record: (draft) =>
      changeSet(draft, { ...partners(draft.header), WorkerId: session.operatorId }, (line) => ({
        ...writeLine(line),
        PackFactor: line.PackFactor,
      })),
  },
  detail: {
    ...family.detail,
    memo: {
      // Unlike saving, this keeps the worker already on the sheet and sends the draft's total as
      // well.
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
    },
    approve: (header) => calls.getApproveWQSheets(header),
  },
} satisfies SheetFamily<BrandHeader>

/**
 * Declared below its users, which works because they run only after the module has loaded.
 */
const partners = ({ TenantId, ToTenantId, ToBranchId, Memo }: BrandHeader) => ({
  TenantId,
  ToTenantId,
  ToBranchId,
  Memo,
})

/**
 * `Amount` is worked out from the line here, and missing pack and unit fields go out as empty
 * text.
 */
const writeLine = (line: DocumentLine) => ({
  ItemId: line.ItemId,
  Qty: line.Qty,
  Price: line.Price,
  Amount: amountOf(line),
  ItemPackType: line.ItemPackType ?? '',
  UnitId: line.UnitId ?? '',
  UnitName: line.UnitName ?? '',
})
