/*
 * Describes the wholesale order to the shared wholesale family and adds a share button to its
 * detail. The same routes serve the family and the link that a customer receives.
 */
import { Share2 } from '@lucide/vue'
import { isOnlyQuaden, isSolvane } from '@/common/edition'
import { platform } from '@/common/wxp'
import { wholesaleFamily } from '@/kit/wholesale/family'
import { linkTo } from '@/kit/wholesale/sharing'
import { orderCalls } from '@/services/wholesaleOrder'

const area = 'pages/pagePfOrder'

const routes = {
  list: `${area}/pfOrder/pfOrder`,
  query: `${area}/pforderQuery/pforderQuery`,
  form: `${area}/pfOrderAdd/pfOrderAdd`,
  cart: `${area}/pfOrderCommit/pfOrderCommit`,
  detail: `${area}/checkPfOrderDetail/checkPfOrderDetail`,
  success: `${area}/pforderSuccess/pforderSuccess`,
}

/** Customers of these editions can open what they have ordered. */
export const canShare = () => isSolvane() || isOnlyQuaden()

/** What a customer has ordered. */
export const wholesaleOrder = wholesaleFamily({
  code: 'SE',
  name: '批发订单',
  ticketName: '批发订单: ',
  calls: orderCalls,
  routes,
  points: {
    list: '批发单单据列表',
    query: '批发单-单据查询条件',
    cart: '批发订单-选择商品',
    detail: '批发订单-明细',
    success: '批发订单-审核成功',
  },
  detail: {
    action: {
      text: '分享',
      icon: Share2,
      // Status 1 is an approved sheet. The edition is asked again on each call, not once when the
      // module loads.
      isOffered: ({ header }) => header.Status === 1 && canShare(),
      async run(sheet) {
        // linkTo can come back without a link; then the share panel is not opened at all.
        const link = await linkTo(routes.detail, sheet)
        if (link) await platform.sharing.share(link)
      },
    },
  },
})
