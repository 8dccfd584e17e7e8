/*
 * Declares the repair screen, which brings its own bar.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageFixService/fixService/fixService': { title: '故障报修', ownBar: true },
}
