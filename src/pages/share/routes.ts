/*
 * Gives the share screens their titles; registration has no way home.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/share/exchangeMember/exchangeMember': { title: '兑换会员' },
  'pages/share/register/register': { title: '用户注册', hasWayHome: false },
  'pages/share/shareActitity/shareActitity': { title: '分享有礼', pullDown: true },
}
