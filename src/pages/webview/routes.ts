/*
 * Registers the web view's route with an empty definition, so no option is set.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/webview/webview': {},
}
