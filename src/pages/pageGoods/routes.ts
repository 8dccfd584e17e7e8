import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageGoods/goodsType/goodsType': { title: '商品类别' },
  'pages/pageGoods/goodsBrand/goodsBrand': { title: '品牌' },
  'pages/pageGoods/unitType/unitType': { title: '单位' },
  'pages/pageGoods/goodsGroup/goodsGroup': { title: '课组' },
}
