/*
 * Describes the menu entries for things that need attention today or soon: shelf life, price
 * changes, new goods and promotions. Several open a general page and narrow it with a type in the
 * query.
 */
import type { MenuRecords, MenuState } from './record'

/**
 * Shared by four entries below, so a change here moves them all together.
 */
const varsenOrMorvel = ({ isVarsenSelf, isMorvel }: MenuState) => isVarsenSelf() || isMorvel()

export const todo = {
  shelfLifeWarning: {
    id: 4294967296,
    name: '保质期预警',
    icon: 'CalendarClock',
    routeType: 39,
    path: '/pages/pageStock/shelfLife/shelfLife',
    // Adds two editions to isVarsenSelf, but leaves out isMorvel.
    open: ({ isVarsenSelf, isDalvo, isOnlyQuaden }) =>
      isVarsenSelf() || isDalvo() || isOnlyQuaden(),
    // A separate predicate from open, with its own edition check.
    noControl: ({ isJN }) => isJN(),
  },
  adjustToday: {
    id: 2199023255552,
    name: '今日调价',
    icon: 'TrendingUpDown',
    routeType: 78,
    path: '/pages/pageAdjust/adjustToday/adjustToday',
    open: varsenOrMorvel,
  },
  newProductThisWeek: {
    name: '本周新品',
    icon: 'Sparkles',
    path: '/pages/pageGoods/goodsEdit/goodsEdit?type=newProductThisWeek',
    open: varsenOrMorvel,
  },
  saleToday: {
    name: '今日促销',
    icon: 'BadgePercent',
    path: '/pages/pagePromotion/promotionList/promotionList?type=promotionToday',
    open: varsenOrMorvel,
  },
  willExpireSale: {
    id: 8796093022208,
    name: '将过期促销',
    icon: 'Hourglass',
    path: '/pages/pagePromotion/promotionList/promotionList?type=willExpirePromotion',
    open: varsenOrMorvel,
  },
} satisfies MenuRecords
