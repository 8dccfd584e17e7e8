import { wholesaleFamily } from '@/kit/wholesale/family'
import { orderCalls } from '@/services/wholesaleOrder'

const area = 'pages/pagePfOrder'

/** What a customer has ordered. */
export const wholesaleOrder = wholesaleFamily({
  code: 'SE',
  name: '批发订单',
  ticketName: '批发订单: ',
  calls: orderCalls,
  routes: {
    list: `${area}/pfOrder/pfOrder`,
    query: `${area}/pforderQuery/pforderQuery`,
    form: `${area}/pfOrderAdd/pfOrderAdd`,
    cart: `${area}/pfOrderCommit/pfOrderCommit`,
    detail: `${area}/checkPfOrderDetail/checkPfOrderDetail`,
    success: `${area}/pforderSuccess/pforderSuccess`,
  },
  points: {
    list: '批发单单据列表',
    query: '批发单-单据查询条件',
    cart: '批发订单-选择商品',
    detail: '批发订单-明细',
    success: '批发订单-审核成功',
  },
})
