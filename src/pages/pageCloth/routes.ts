import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageCloth/goodsType/goodsType': { title: '商品类别' },
  'pages/pageCloth/goodsBrand/goodsBrand': { title: '品牌' },
  'pages/pageCloth/unitType/unitType': { title: '单位' },
}
