/*
 * Sets the titles of the two location screens, and pullDown for the list.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageLocationManage/locationList/locationList': { title: '库位管理', pullDown: true },
  'pages/pageLocationManage/LocationAddOrEdit/LocationAddOrEdit': { title: '库位管理' },
}
