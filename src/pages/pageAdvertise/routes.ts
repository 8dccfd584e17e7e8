/*
 * Registers the one screen of this folder by its path.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageAdvertise/businessEAdv/businessEAdv': { title: '' },
}
