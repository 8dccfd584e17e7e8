/*
 * Defines the login screen, which offers no way home.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/login/login': { title: '登录', hasWayHome: false },
}
