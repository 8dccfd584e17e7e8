/*
 * Lists the report screens by their route path, each with the settings it is to have. Most entries
 * allow pulling down, some carry a fixed title, and four spread the shared white colours in. The
 * map is plain data: it imports only its type, and a screen's component is not named here.
 */
import type { ScreenDefinitions } from '@/common/wxp'

/**
 * Used by member categories, members, cashiers and kinds of business. As const keeps the two
 * colours as literal, read-only types, where they would otherwise widen to string.
 */
const white = { bar: '#ffffff', text: '#000000' } as const

/**
 * Each key repeats the whole route path, so a screen that moves needs its key changed as well. An
 * entry without settings, like that of supplycx, still puts its path into the map. The white
 * entries are those of short choices, and none of them sets pullDown.
 */
export const screens: ScreenDefinitions = {
  'pages/pageReports/brandSales/brandSales': { pullDown: true },
  'pages/pageReports/bsQuery/bsQuery': { title: '报损查询', pullDown: true },
  'pages/pageReports/categorySales/categorySales': { pullDown: true },
  'pages/pageReports/categorySales/pfcategorySales': { pullDown: true },
  'pages/pageReports/grossProfitDev/grossProfitDev': { title: '负毛利查询', pullDown: true },
  'pages/pageReports/highStock/highStock': { title: '高库存', pullDown: true },
  'pages/pageReports/itemGrossProfit/itemGrossProfit': { pullDown: true },
  'pages/pageReports/itemQuery/itemQuery': { title: '商品查询', pullDown: true },
  'pages/pageReports/itemQueryDetail/itemQueryDetail': { title: '商品销售明细' },
  'pages/pageReports/itemQueryDetail2/itemQueryDetail2': { title: '商品销售明细' },
  'pages/pageReports/lowStock/lowStock': { title: '低库存', pullDown: true },
  'pages/pageReports/memberCategory/memberCategory': { ...white, title: '会员类别' },
  'pages/pageReports/memberQuery/memberQuery': { ...white, title: '会员' },
  'pages/pageReports/noSale/noSale': { title: '滞销查询', pullDown: true },
  'pages/pageReports/oper/oper': { ...white, title: '收银员' },
  'pages/pageReports/othermd/othermd': { pullDown: true },
  'pages/pageReports/otherml/otherml': { pullDown: true },
  'pages/pageReports/rptStmIODetail/rptStmIODetail': { pullDown: true },
  'pages/pageReports/rptStockAdjustmentQuery/rptStockAdjustmentQuery': { pullDown: true },
  'pages/pageReports/salesfx/salesfx': { pullDown: true },
  'pages/pageReports/salesph/pfsalesph': { pullDown: true },
  'pages/pageReports/salesph/salesph': { pullDown: true },
  'pages/pageReports/storeDetail/storeDetail': { title: '仓库库存' },
  'pages/pageReports/stylesph/stylesph': { title: '款式排行', pullDown: true },
  'pages/pageReports/supplycx/supplycx': {},
  'pages/pageReports/timeSale/timeSale': { pullDown: true },
  'pages/pageReports/timeSaleOfCategory/timeSaleOfCategory': {
    title: '类别时段销售',
    pullDown: true,
  },
  'pages/pageReports/tradingAnalyse/tradingAnalyse': { pullDown: true },
  'pages/pageReports/transNoType/transNoType': { ...white, title: '业务类型' },
  'pages/pageReports/weakJoinQuery/weakJoinQuery': { title: '弱加盟查询', pullDown: true },
}
