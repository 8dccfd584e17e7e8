/*
 * Declares the start screen as one that has its own bar.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/start/start': { ownBar: true },
}
