/*
 * Maps the page paths of the goods screens to their titles and, for some, their bar colours. It is
 * plain data: a path has to be written here exactly as it is when a screen is opened.
 */
import type { ScreenDefinitions } from '@/common/wxp'

/**
 * Spread into an entry after its title, this adds the two colours and leaves the title alone. A
 * colour changed here changes for the application, new goods and success screens together.
 */
const white = { bar: '#ffffff', text: '#000000' } as const

export const screens: ScreenDefinitions = {
  'pages/pageGoods/goods/goods': { pullDown: true },
  'pages/pageGoods/goodsEdit/goodsEdit': { title: '商品编辑' },
  'pages/pageGoods/goodsSelect/goodsSelect': { title: '选择商品' },
  'pages/pageGoods/pass/pass': { title: '淘汰' },
  'pages/pageGoods/goodsBatchEdit/goodsBatchEdit': { title: '批量修改' },
  'pages/pageGoods/goodsEliminate/goodsEliminate': { title: '商品淘汰与恢复' },
  'pages/pageGoods/goodsApprove/goodsApprove': { title: '新品审核' },
  'pages/pageGoods/goodsType/goodsType': { title: '商品类别' },
  'pages/pageGoods/goodsBrand/goodsBrand': { title: '品牌' },
  'pages/pageGoods/unitType/unitType': { title: '单位' },
  'pages/pageGoods/goodsGroup/goodsGroup': { title: '课组' },
  'pages/pageGoods/goodsApply/goodsApply': { title: '新品申请', ...white },
  'pages/pageGoods/goodsFiles/goodsFiles': { title: '商品新增', ...white },
  'pages/pageGoods/goodsFilesNew/combinationManage': { title: '成分商品' },
  'pages/pageGoods/goodsFilesNew/goodsFilesNew': { title: '商品新增', ...white },
  'pages/pageGoods/goodsFilesSuccess/goodsFilesSuccess': { title: '', ...white },
  'pages/pageGoods/goodsMoreCodeSet/goodsMoreCodeSet': { title: '一品多码' },
  'pages/pageGoods/goodsPackageSet/goodsPackageSet': { title: '组合商品' },
}
