/*
 * Gives the promotion screens their titles and their purple bar, keyed by screen path.
 */
import type { ScreenDefinitions } from '@/common/wxp'

/**
 * Spread into each entry below, directly or through `center`, so one edit here recolours them all.
 */
const purple = { bar: '#895DF7', text: '#ffffff' } as const
/**
 * One object serves eight paths, so a change made for one of these screens reaches the other seven
 * too.
 */
const center = { title: '促销中心', ...purple }

// The sheets are named after the kind of promotion.
export const screens: ScreenDefinitions = {
  'pages/pagePromotion/promotionCenter/promotionCenter': center,
  'pages/pagePromotion/promotionCenterSheet/promotionCenterSheet': center,
  'pages/pagePromotion/promotionCenterSheetQuery/promotionCenterSheetQuery': center,
  'pages/pagePromotion/promotionCenterSheetAdd/promotionCenterSheetAdd': center,
  'pages/pagePromotion/promotionCenterSheetDiscount/promotionCenterSheetDiscount': center,
  'pages/pagePromotion/promotionCenterSheetCommit/promotionCenterSheetCommit': center,
  'pages/pagePromotion/promotionCenterSheetDetail/promotionCenterSheetDetail': center,
  'pages/pagePromotion/promotionCenterSheetSuccess/promotionCenterSheetSuccess': center,
  'pages/pagePromotion/promotionList/promotionList': { title: '促销', ...purple },
  'pages/pagePromotion/supplierSelect/supplierSelect': { title: '供应商', ...purple },
}
