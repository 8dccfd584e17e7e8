/*
 * Gives the goods category screen its route and its title.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/goodsType/goodsType': { title: '类别' },
}
