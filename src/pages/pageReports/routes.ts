import type { ScreenDefinitions } from '@/common/wxp'

const white = { bar: '#ffffff', text: '#000000' } as const

export const screens: ScreenDefinitions = {
  'pages/pageReports/brandSales/brandSales': { pullDown: true },
  'pages/pageReports/categorySales/categorySales': { pullDown: true },
  'pages/pageReports/categorySales/pfcategorySales': { pullDown: true },
  'pages/pageReports/itemGrossProfit/itemGrossProfit': { pullDown: true },
  'pages/pageReports/jointSales/jointSales': { pullDown: true },
  'pages/pageReports/jointSalesDetail/jointSalesDetail': {
    title: '联营商品销售查询',
    pullDown: true,
  },
  'pages/pageReports/memberCategory/memberCategory': { ...white, title: '会员类别' },
  'pages/pageReports/memberQuery/memberQuery': { ...white, title: '会员' },
  'pages/pageReports/oper/oper': { ...white, title: '收银员' },
  'pages/pageReports/othermd/othermd': { pullDown: true },
  'pages/pageReports/otherml/otherml': { pullDown: true },
  'pages/pageReports/pfSalesmanDetail/pfSalesmanDetail': { title: '批发业务员明细' },
  'pages/pageReports/pfSalesmanQuery/pfSalesmanQuery': { title: '批发业务员查询' },
  'pages/pageReports/salemanSaleDetail/salemanSaleDetail': {
    title: '营业员销售明细',
    pullDown: true,
  },
  'pages/pageReports/salemanSaleQuery/salemanSaleQuery': {
    title: '营业员销售查询',
    pullDown: true,
  },
  'pages/pageReports/salesfx/salesfx': { pullDown: true },
  'pages/pageReports/salesph/pfsalesph': { pullDown: true },
  'pages/pageReports/salesph/salesph': { pullDown: true },
  'pages/pageReports/stylesph/stylesph': { title: '款式排行', pullDown: true },
  'pages/pageReports/supplierGoodSale/supplierGoodSale': {
    title: '供应商商品销售',
    pullDown: true,
  },
  'pages/pageReports/supplierPurchaseReturn/supplierPurchaseReturn': {
    title: '供应商采购退货',
    pullDown: true,
  },
  'pages/pageReports/supplierSale/supplierSale': { title: '供应商销售', pullDown: true },
  'pages/pageReports/timeSale/timeSale': { pullDown: true },
  'pages/pageReports/timeSaleOfCategory/timeSaleOfCategory': {
    title: '类别时段销售',
    pullDown: true,
  },
  'pages/pageReports/tradingAnalyse/tradingAnalyse': { pullDown: true },
  'pages/pageReports/transNoType/transNoType': { ...white, title: '业务类型' },
  'pages/pageReports/weakJoinQuery/weakJoinQuery': { title: '弱加盟查询', pullDown: true },
  'pages/pageReports/wholesale/wholesale': { pullDown: true },
  'pages/pageReports/wholesaleGoods/wholesaleGoods': { title: '批发商品查询', pullDown: true },
}
