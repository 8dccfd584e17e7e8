/*
 * Gives the clothing screens their titles, which go by the task and not by the single screen:
 * clothStock, where a new style gets its stock, is headed like clothFiles, and clothColorSet like
 * clothEdit.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageCloth/goodsType/goodsType': { title: '商品类别' },
  'pages/pageCloth/goodsBrand/goodsBrand': { title: '品牌' },
  'pages/pageCloth/unitType/unitType': { title: '单位' },
  'pages/pageCloth/clothFiles/clothFiles': { title: '款式新增' },
  'pages/pageCloth/clothFilesSuccess/clothFilesSuccess': { title: '款式新增' },
  'pages/pageCloth/clothEdit/clothEdit': { title: '款式档案' },
  'pages/pageCloth/clothColorSet/clothColorSet': { title: '款式档案' },
  'pages/pageCloth/goodsSYMType/goodsSYMType': { title: '款式档案' },
  'pages/pageCloth/clothStock/clothStock': { title: '款式新增' },
}
