/*
 * Gives the merchant and service provider screens their titles.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageTenant/tenantInfo/tenantInfo': { title: '商户资料' },
  'pages/pageTenant/agentHonor/agentHonor': { title: '授权服务商' },
}
