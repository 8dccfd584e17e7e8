/*
 * Declares the screen titled 业务员: white bar, black text.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/userType/userType': { title: '业务员', bar: '#ffffff', text: '#000000' },
}
