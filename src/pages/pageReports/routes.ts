import type { ScreenDefinitions } from '@/common/wxp'

const white = { bar: '#ffffff', text: '#000000' } as const

export const screens: ScreenDefinitions = {
  'pages/pageReports/brandSales/brandSales': { pullDown: true },
  'pages/pageReports/categorySales/categorySales': { pullDown: true },
  'pages/pageReports/categorySales/pfcategorySales': { pullDown: true },
  'pages/pageReports/itemGrossProfit/itemGrossProfit': { pullDown: true },
  'pages/pageReports/memberCategory/memberCategory': { ...white, title: '会员类别' },
  'pages/pageReports/memberQuery/memberQuery': { ...white, title: '会员' },
  'pages/pageReports/oper/oper': { ...white, title: '收银员' },
  'pages/pageReports/salesph/pfsalesph': { pullDown: true },
  'pages/pageReports/salesph/salesph': { pullDown: true },
  'pages/pageReports/stylesph/stylesph': { title: '款式排行', pullDown: true },
  'pages/pageReports/timeSale/timeSale': { pullDown: true },
  'pages/pageReports/timeSaleOfCategory/timeSaleOfCategory': {
    title: '类别时段销售',
    pullDown: true,
  },
  'pages/pageReports/transNoType/transNoType': { ...white, title: '业务类型' },
}
