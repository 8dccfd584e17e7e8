import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageReports/brandSales/brandSales': { pullDown: true },
  'pages/pageReports/categorySales/categorySales': { pullDown: true },
  'pages/pageReports/categorySales/pfcategorySales': { pullDown: true },
  'pages/pageReports/itemGrossProfit/itemGrossProfit': { pullDown: true },
  'pages/pageReports/salesph/pfsalesph': { pullDown: true },
  'pages/pageReports/salesph/salesph': { pullDown: true },
  'pages/pageReports/stylesph/stylesph': { title: '款式排行', pullDown: true },
  'pages/pageReports/timeSale/timeSale': { pullDown: true },
  'pages/pageReports/timeSaleOfCategory/timeSaleOfCategory': {
    title: '类别时段销售',
    pullDown: true,
  },
}
