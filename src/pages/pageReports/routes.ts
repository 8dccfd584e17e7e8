import type { ScreenDefinitions } from '@/common/wxp'

const white = { bar: '#ffffff', text: '#000000' } as const

export const screens: ScreenDefinitions = {
  'pages/pageReports/abnormalOperationOfCashier/abnormalOperationOfCashier': { pullDown: true },
  'pages/pageReports/abnormalOperationOfCashierDetail/abnormalOperationOfCashierDetail': {
    title: '收银员异常操作明细',
    pullDown: true,
  },
  'pages/pageReports/brandSales/brandSales': { pullDown: true },
  'pages/pageReports/categorySales/categorySales': { pullDown: true },
  'pages/pageReports/categorySales/pfcategorySales': { pullDown: true },
  'pages/pageReports/itemGrossProfit/itemGrossProfit': { pullDown: true },
  'pages/pageReports/memberCategory/memberCategory': { ...white, title: '会员类别' },
  'pages/pageReports/memberQuery/memberQuery': { ...white, title: '会员' },
  'pages/pageReports/oper/oper': { ...white, title: '收银员' },
  'pages/pageReports/operDetails/operDetails': { title: '收银员明细', pullDown: true },
  'pages/pageReports/othermd/othermd': { pullDown: true },
  'pages/pageReports/otherml/otherml': { pullDown: true },
  'pages/pageReports/purchaseSheetTotal/purchaseSheetTotal': {
    title: '采购订单汇总',
    pullDown: true,
  },
  'pages/pageReports/salesdz/salesdz': { pullDown: true },
  'pages/pageReports/salesfx/salesfx': { pullDown: true },
  'pages/pageReports/salesph/pfsalesph': { pullDown: true },
  'pages/pageReports/salesph/salesph': { pullDown: true },
  'pages/pageReports/stylesph/stylesph': { title: '款式排行', pullDown: true },
  'pages/pageReports/timeSale/timeSale': { pullDown: true },
  'pages/pageReports/timeSaleOfCategory/timeSaleOfCategory': {
    title: '类别时段销售',
    pullDown: true,
  },
  'pages/pageReports/tradingAnalyse/tradingAnalyse': { pullDown: true },
  'pages/pageReports/transactionDetails/transactionDetails': { title: '交易明细', pullDown: true },
  'pages/pageReports/transactionDetails/transactionDetailsNew': {
    title: '交易明细',
    pullDown: true,
  },
  'pages/pageReports/transNoType/transNoType': { ...white, title: '业务类型' },
  'pages/pageReports/weakJoinQuery/weakJoinQuery': { title: '弱加盟查询', pullDown: true },
  'pages/pageReports/whosaleSheetTotal/whosaleSheetTotal': {
    title: '批发订单汇总',
    pullDown: true,
  },
  'pages/pageReports/yhSheetTotal/yhSheetTotal': { title: '门店要货汇总', pullDown: true },
}
