/*
 * Declares the screen that says a function isn't open yet.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/undone/undone': { title: '功能未开放' },
}
