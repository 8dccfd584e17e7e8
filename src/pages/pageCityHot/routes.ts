/*
 * Registers the screen of hot sellers, which takes a pull-down.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageCityHot/cityHot/cityHot': { title: '同城热销', pullDown: true },
}
