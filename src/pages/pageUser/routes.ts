/*
 * Maps the routes of the four user and branch screens to their titles; two share one title.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageUser/branchList/branchList': { title: '门店选择' },
  'pages/pageUser/userList/userList': { title: '用户管理' },
  'pages/pageUser/userAddOrEdit/userAddOrEdit': { title: '用户管理' },
  'pages/pageUser/userRoleList/userRoleList': { title: '用户角色' },
}
