import { decrpyt } from '../src/common/scramble'
import settings from '../settings/local.json' with { type: 'json' }
import { account } from './account'
import { agreedPrices } from './agreedPrices'
import { ai } from './ai'
import { branch } from './branch'
import { brandDeliveries } from './brandDeliveries'
import { chainSettings } from './chainSettings'
import { cityPrices } from './cityPrices'
import { cloudPrinters } from './cloudPrinters'
import { costAdjust } from './costAdjust'
import { customerCollection } from './customerCollection'
import { distributions } from './distributions'
import { favourites } from './favourites'
import { figures } from './figures'
import { files } from './files'
import { giftCertificates } from './giftCertificates'
import { goodsApplications } from './goodsApplications'
import { goodsDictionaries } from './goodsDictionaries'
import { goodsFiles } from './goodsFiles'
import { goodsPackages } from './goodsPackages'
import { goodsPricing } from './goodsPricing'
import { goodsSearch } from './goodsSearch'
import { goodsStock } from './goodsStock'
import { goodsWarnings } from './goodsWarnings'
import { home } from './home'
import { itemStyle } from './itemStyle'
import { labelPrinters } from './labelPrinters'
import { labels } from './labels'
import { labelTemplates } from './labelTemplates'
import { locations } from './locations'
import { officialAccount } from './officialAccount'
import { memberAccounts } from './memberAccounts'
import { memberBelongings } from './memberBelongings'
import { memberCoupons } from './memberCoupons'
import { memberFiles } from './memberFiles'
import { memberLevels } from './memberLevels'
import { memberReports } from './memberReports'
import { memberRules } from './memberRules'
import { members } from './members'
import { olderStockCounts } from './olderStockCounts'
import { orderReports } from './orderReports'
import { otherFunds } from './otherFunds'
import { papers } from './papers'
import { partnerAccounts } from './partnerAccounts'
import { partnerFiles } from './partnerFiles'
import { partnerSales } from './partnerSales'
import { partners } from './partners'
import { payAccounts } from './payAccounts'
import { payments } from './payments'
import { periodReports } from './periodReports'
import { permission } from './permission'
import { posClients } from './posClients'
import { printers } from './printers'
import { processing } from './processing'
import { promotion } from './promotion'
import { promotionSheets } from './promotionSheets'
import { purchase } from './purchase'
import { purchaseOrders } from './purchaseOrders'
import { purchaseReceipts } from './purchaseReceipts'
import { purchaseReturns } from './purchaseReturns'
import { receipts } from './receipts'
import { recognition } from './recognition'
import { requisitionCalls } from './requisitions'
import { saleSettings } from './saleSettings'
import { createBackend } from './server'
import { salesReports } from './salesReports'
import { setting } from './setting'
import { shareActivity } from './shareActivity'
import { stockCounts } from './stockCounts'
import { stockReports } from './stockReports'
import { stockSheets } from './stockSheets'
import { storyReports } from './storyReports'
import { tenant } from './tenant'
import { tills } from './tills'
import { transferScale } from './transferScale'
import { transfers } from './transfers'
import { turnoverReports } from './turnoverReports'
import { usage } from './usage'
import { users } from './users'
import { weakTenants } from './weakTenants'
import { wholesale } from './wholesale'

/** The local back end: one function from a request to its response. */
export const startBackend = () =>
  createBackend(
    [
      account,
      agreedPrices,
      ai,
      branch,
      brandDeliveries,
      chainSettings,
      cityPrices,
      cloudPrinters,
      costAdjust,
      customerCollection,
      distributions,
      favourites,
      figures,
      files,
      giftCertificates,
      goodsApplications,
      goodsDictionaries,
      goodsFiles,
      goodsPackages,
      goodsPricing,
      goodsSearch,
      goodsStock,
      goodsWarnings,
      home,
      itemStyle,
      labelPrinters,
      labels,
      labelTemplates,
      memberAccounts,
      memberBelongings,
      memberCoupons,
      memberFiles,
      memberLevels,
      locations,
      memberReports,
      memberRules,
      members,
      officialAccount,
      olderStockCounts,
      orderReports,
      otherFunds,
      papers,
      partnerAccounts,
      partnerFiles,
      partnerSales,
      partners,
      payAccounts,
      payments,
      periodReports,
      permission,
      posClients,
      printers,
      processing,
      promotion,
      promotionSheets,
      purchase,
      purchaseOrders,
      purchaseReceipts,
      purchaseReturns,
      receipts,
      recognition,
      requisitionCalls,
      saleSettings,
      salesReports,
      setting,
      shareActivity,
      stockCounts,
      stockReports,
      stockSheets,
      storyReports,
      tenant,
      tills,
      transferScale,
      transfers,
      turnoverReports,
      usage,
      users,
      weakTenants,
      wholesale,
    ],
    decrpyt(settings.signingKey),
  )
