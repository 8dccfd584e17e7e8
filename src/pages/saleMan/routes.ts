/*
 * Gives the one screen of this folder its title.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/saleMan/saleMan': { title: '营业员' },
}
