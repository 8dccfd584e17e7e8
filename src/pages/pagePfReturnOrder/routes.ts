/*
 * Sets title and look of the wholesale return screens, among them the one where the sale is
 * chosen; a path must equal its route in returnSheet.ts, or the screen is opened without its
 * definition.
 */
import type { ScreenDefinitions } from '@/common/wxp'

const area = 'pages/pagePfReturnOrder'

export const screens: ScreenDefinitions = {
  [`${area}/checkPfReturnOrderDetail/checkPfReturnOrderDetail`]: {
    title: '批发退货',
    bar: '#895df7',
    text: '#ffffff',
  },
  [`${area}/pfReturnOrder/pfReturnOrder`]: { title: '批发退货', pullDown: true },
  [`${area}/pfReturnOrderAdd/pfReturnOrderAdd`]: { title: '批发退货' },
  [`${area}/pfReturnOrderCommit/pfReturnOrderCommit`]: { title: '批发退货' },
  [`${area}/pfReturnOrderQuery/pfReturnOrderQuery`]: { title: '查询' },
  [`${area}/pfReturnOrderSuccess/pfReturnOrderSuccess`]: { title: '批发退货' },
  [`${area}/shOrder/shOrder`]: { title: '批发退货' },
}
