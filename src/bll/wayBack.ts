import type { Options } from '@/common/wxp'
import { goHome, redirect, routeNamed } from '@/common/wxp'

interface LoginOptions extends Options {
  /** The screen whose link found nobody logged in, by the last part of its route. */
  from?: string
  /** "month" with a month as yyyymm in `data` asks for that month's report. */
  type?: string
  data?: string
  /** The goods that a code on a shelf names. */
  ItemCode?: string
}

const FROM_LINK = { from: 'gzh' }

/** Screens that need more, or less, than to be told that a link opened them. */
const exceptions: Record<string, [route: string, options?: Options]> = {
  newProductThisWeek: [
    'pages/pageGoods/goodsEdit/goodsEdit',
    { type: 'newProductThisWeek', ...FROM_LINK },
  ],
  promotionList: [
    'pages/pagePromotion/promotionList/promotionList',
    { type: 'willExpirePromotion', ...FROM_LINK },
  ],
  fixService: ['pages/pageFixService/fixService/fixService'],
}

/** After a login, leads on to what the operator came for, else to the workplace. */
export function openAfterLogin({ from = '', type, data, ItemCode }: LoginOptions) {
  const [route, options] = exceptions[from] ?? [routeNamed(from), FROM_LINK]
  if (ItemCode) {
    redirect('pages/pageGoods/goodsFilesNew/goodsFilesNew', { code: ItemCode, isItemScan: true })
  } else if (type === 'month' && data) {
    redirect('pages/pageReports/report/report', { type, data })
  } else if (route) {
    redirect(route, options)
  } else {
    goHome()
  }
}
