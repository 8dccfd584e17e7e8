/*
 * Declares one screen with its title and with pull-down enabled.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/customerType/customerType': { title: '批发客户', pullDown: true },
}
