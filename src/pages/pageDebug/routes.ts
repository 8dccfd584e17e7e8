/*
 * Declares the log screen, with a fixed title.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageDebug/console/console': { title: '调试日志' },
}
