/*
 * Gives the store address and tenant address forms their titles.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/fillAddress/fillAddress': { title: '门店地址' },
  'pages/fillAddress/fillTenantAddress': { title: '商户地址' },
}
