/*
 * Describes the wholesale return to the shared wholesale family. With savesMemoAlone a changed
 * memo is sent without the lines. The screen for choosing the sale is exported on its own, because
 * it is not among the family's routes.
 */
import { wholesaleFamily } from '@/kit/wholesale/family'
import { returnCalls } from '@/services/wholesaleReturn'

/**
 * routes.ts builds its paths from the same folder, so both have to change together.
 */
const area = 'pages/pagePfReturnOrder'

/** Where the sale is chosen whose goods come back. */
export const quoteRoute = `${area}/shOrder/shOrder`

/** What a customer gives back. */
export const wholesaleReturn = wholesaleFamily({
  code: 'SR',
  name: '批发退货单',
  ticketName: '批发退货单: ',
  calls: returnCalls,
  keepsAmounts: true,
  hasPackTypes: true,
  savesMemoAlone: true,
  routes: {
    list: `${area}/pfReturnOrder/pfReturnOrder`,
    query: `${area}/pfReturnOrderQuery/pfReturnOrderQuery`,
    form: `${area}/pfReturnOrderAdd/pfReturnOrderAdd`,
    cart: `${area}/pfReturnOrderCommit/pfReturnOrderCommit`,
    detail: `${area}/checkPfReturnOrderDetail/checkPfReturnOrderDetail`,
    success: `${area}/pfReturnOrderSuccess/pfReturnOrderSuccess`,
  },
  points: {
    list: '批发退货单单据列表',
    query: '批发退货单单据查询条件',
    cart: '批发退货-选择商品',
    detail: '批发退货单-明细',
    success: '批发退货单订单-审核成功',
  },
})
