import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageGoods/goods/goods': { pullDown: true },
  'pages/pageGoods/goodsEdit/goodsEdit': { title: '商品编辑' },
  'pages/pageGoods/goodsSelect/goodsSelect': { title: '选择商品' },
  'pages/pageGoods/pass/pass': { title: '淘汰' },
}
