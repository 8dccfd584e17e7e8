/*
 * Defines the applications tab, with its own bar and pull-down.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/home/home': { title: '应用', ownBar: true, tab: true, pullDown: true },
}
