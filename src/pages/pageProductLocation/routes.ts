/*
 * Gives the three screens for the goods of a place their common title, by page path.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageProductLocation/locationType/locationType': { title: '库位商品管理' },
  'pages/pageProductLocation/productLocationAdd/productLocationAdd': { title: '库位商品管理' },
  'pages/pageProductLocation/productLocationCommit/productLocationCommit': {
    title: '库位商品管理',
  },
}
