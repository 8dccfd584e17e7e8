/*
 * Gives the goods brand screen its route and its title.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/goodsBrand/goodsBrand': { title: '品牌' },
}
