/*
 * Gives the two registration screens their titles, both without a way home.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/passportLogin/passportLogin': { title: '注册商户', hasWayHome: false },
  'pages/passportLogin/registerSuccess': { title: '注册成功', hasWayHome: false },
}
