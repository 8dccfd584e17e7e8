/*
 * Declares the route of one screen, together with its title.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/addCustomerType/addCustomerType': { title: '批发客户-新增' },
}
