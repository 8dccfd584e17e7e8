/*
 * Registers the path of the gallery screen with its title.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageGallery/gallery/gallery': { title: '组件' },
}
