/*
 * Registers the workplace route with the ownBar, tab and pullDown flags set.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/workplace/workplace': { ownBar: true, tab: true, pullDown: true },
}
