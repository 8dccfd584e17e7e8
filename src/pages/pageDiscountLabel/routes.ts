/*
 * Declares both label screens; `route` repeats the screen's name as folder and file.
 */
import type { ScreenDefinitions } from '@/common/wxp'

const route = (screen: string) => `pages/pageDiscountLabel/${screen}/${screen}`

export const screens: ScreenDefinitions = {
  [route('discountLabelOrderCommit')]: { title: '特价折扣标签' },
  [route('discountLabelSuccess')]: { title: '特价折扣标签' },
}
