/*
 * Defines the reports tab, with its own bar and pull-down.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/index/index': { title: '报表', ownBar: true, tab: true, pullDown: true },
}
