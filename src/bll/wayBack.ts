import { entryOf } from '@/common/entryOf'
import type { Options, Screen } from '@/common/wxp'
import { closeScreen, goHome, redirect, routeNamed, screenBelow } from '@/common/wxp'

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

/**
 * After a login, leads back to what waits below the login screen, unless it was another operator's;
 * else on to what the link was for, or to the workplace.
 */
export function openAfterLogin(loginScreen: Screen) {
  if (loginScreen.isGate && screenBelow(loginScreen)) {
    loginScreen.answer = true
    closeScreen(loginScreen)
    return
  }
  const { from = '', type, data, ItemCode } = loginScreen.options as LoginOptions
  const [route, options] = entryOf(exceptions, from) ?? [routeNamed(from), FROM_LINK]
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
