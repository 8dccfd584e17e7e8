/*
 * Defines the personal tab with white text on a purple bar.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/mine/mine': {
    title: '个人中心',
    bar: '#AA25FB',
    text: '#ffffff',
    ownBar: true,
    tab: true,
  },
}
