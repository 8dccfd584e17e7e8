/*
 * Gives the account list and the authorization code screen their titles.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/moreUserChange/moreUserList/moreUserList': { title: '多账号切换' },
  'pages/moreUserChange/authCode/authCode': { title: '授权码' },
}
