/*
 * Sets title and look of the wholesale sale screens; the paths must agree with the routes,
 * quoteRoute and pickRoute in sale.ts.
 */
import type { ScreenDefinitions } from '@/common/wxp'

const area = 'pages/pagePfSaleOrder'
/**
 * The colours shared by the two screens with a purple bar, detail and picking.
 */
const purple = { bar: '#895df7', text: '#ffffff' } as const

export const screens: ScreenDefinitions = {
  [`${area}/checkPfSaleOrderDetail/checkPfSaleOrderDetail`]: { title: '批发销售单', ...purple },
  [`${area}/pfOrderPick/pfOrderPick`]: { title: '批发销售单', ...purple },
  [`${area}/pfSaleOrder/pfSaleOrder`]: { title: '批发销售单', pullDown: true },
  [`${area}/pfSaleOrderAdd/pfSaleOrderAdd`]: { title: '批发销售单' },
  [`${area}/pfSaleOrderCommit/pfSaleOrderCommit`]: { title: '批发销售单' },
  [`${area}/pfSaleOrderQuery/pfSaleOrderQuery`]: { title: '查询' },
  [`${area}/pfSaleOrderSuccess/pfSaleOrderSuccess`]: { title: '批发销售单' },
  [`${area}/shOrder/shOrder`]: { title: '批发订单' },
}
