/*
 * Declares the settings screen, of which it gives just the title.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/systemSet/systemSet': { title: '系统设置' },
}
