/*
 * Describes the wholesale sale to the shared wholesale family, once for a plain sale and once for
 * goods that were ordered before. Both start from the same kind, so a change there reaches both
 * unless the second overrides it. The second is not exported itself; delivering puts it under the
 * given settings and adds the picking step.
 */
import { toNumber } from '@/bll/product/sheetFormat'
import { getSessionConfig } from '@/bll/scan'
import { isDalvo, isSolvane } from '@/common/edition'
import { money } from '@/common/numberFormat'
import type { PickingFamily } from '@/kit/sheet/family'
import { wholesaleFamily, type Kind } from '@/kit/wholesale/family'
import type { WholesaleSettings } from '@/kit/wholesale/settings'
import type { CustomerHeader } from '@/services/wholesaleCalls'
import { saleCalls } from '@/services/wholesaleSale'
import SaleTotal from './components/SaleTotal.vue'

const area = 'pages/pagePfSaleOrder'

/** Where the order is chosen that is delivered, and where its goods are gone through. */
export const quoteRoute = `${area}/shOrder/shOrder`
export const pickRoute = `${area}/pfOrderPick/pfOrderPick`

/**
 * Checked against Kind but not widened to it, so the exact shape is kept for the spread below.
 */
const kind = {
  code: 'SW',
  name: '批发销售单',
  ticketName: '批发销售: ',
  calls: saleCalls,
  keepsAmounts: true,
  hasPackTypes: true,
  isSale: true,
  routes: {
    list: `${area}/pfSaleOrder/pfSaleOrder`,
    query: `${area}/pfSaleOrderQuery/pfSaleOrderQuery`,
    form: `${area}/pfSaleOrderAdd/pfSaleOrderAdd`,
    cart: `${area}/pfSaleOrderCommit/pfSaleOrderCommit`,
    detail: `${area}/checkPfSaleOrderDetail/checkPfSaleOrderDetail`,
    success: `${area}/pfSaleOrderSuccess/pfSaleOrderSuccess`,
  },
  points: {
    list: '批发销售单单据列表',
    query: '批发销售单单据查询条件',
    cart: '批发销售单-选择商品',
    detail: '批发销售单-明细',
    success: '批发销售单订单-审核成功',
  },
  lines: { total: SaleTotal },
  detail: {
    // Holds the sale against the credit line once more before it is approved. A refusal has the
    // shape of a backend answer, so the caller need not tell the two apart.
    async approve({ Id, ModifiedCount, CreditLine }) {
      if (isSolvane() && typeof CreditLine === 'number') {
        // The customer may have bought or paid something since the sale was loaded.
        const now = await saleCalls.detail({ SheetId: Id, IsSumNoPayAmount: true })
        // A failed or missing answer is handed on as it is, and nothing is approved while the debt
        // is unknown.
        if (now?.Code !== 0) return now
        const { SumNoPayAmount = 0, CreditLine: most } = now.header
        // Owing exactly the credit line still passes: with a line of 1000, a debt of 1000 is
        // approved and 1000.01 is not. If the line has been removed meanwhile, there is no limit.
        if (SumNoPayAmount > (most ?? Infinity)) {
          return { Code: 1, Message: '累计欠款大于信用额度,不允许审核', Data: null }
        }
      }
      return saleCalls.approve({ Id, ModifiedCount })
    },
  },
  success: { ways: ['share', 'again', 'print'] },
  words: { save: '保存单据' },
} satisfies Kind

/** What a customer has bought. */
export const wholesaleSale = wholesaleFamily(kind)

/**
 * The spread is shallow: lines replaces that of the kind as a whole, so SaleTotal does not apply
 * here, and the kind's own words are dropped.
 */
const orderedSale = wholesaleFamily({
  ...kind,
  hasNoRate: true,
  words: undefined,
  // Goods that nobody had ordered cost what the customer usually pays.
  lines: {
    search: {
      // Branch and customer come last, so they win over fields of the same name in the query.
      find: (query, { BranchId, CustomerId }) =>
        saleCalls.goods({ ...query, BranchId, CustomerId }),
    },
    // An original price of 2.5 at 80 gives ￥2.50 and 【折】80%. A missing rate counts as 100, and
    // then nothing is added.
    lineFacts: ({ OriginalPrice, Discount = 100 }) =>
      isDalvo() && Number(Discount) !== 100
        ? [money(toNumber(OriginalPrice)), `【折】${Number(Discount)}%`]
        : [],
  },
})

/** A sale whose goods were ordered, as these settings allow it. */
export const delivering = (settings: WholesaleSettings): PickingFamily<CustomerHeader> => ({
  ...orderedSale.under(settings),
  picking: {
    point: '批发销售-拣货',
    // A function, so the setting is read when picking asks for it.
    beginsFull: () => getSessionConfig('isReadQty'),
    scans: 'goods',
    // Ten bottles asked for read "瓶 订 10"; goods that nobody ordered show 0.
    facts: ({ UnitName, AskedQty = 0 }) => [`${String(UnitName ?? '')} 订 ${Number(AskedQty)}`],
  },
})
