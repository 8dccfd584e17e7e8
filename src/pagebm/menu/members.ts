/*
 * Describes the member entries: profiles, coupons, points and top-up rules. Some are unlocked by a
 * KeyId, while the ones without any right of their own come with any grant in OpertaorVipList. A
 * KeyId is compared exactly, with no allowance for a sign.
 */
import type { MenuRecords } from './record'

/**
 * 积分规则 has two rights, KeyId 72 and ScoreSetting, and either is enough.
 */
export const members = {
  memberMarketing: {
    KeyId: 69,
    name: '会员档案',
    icon: 'Users',
    routeType: 40,
    path: '/pages/pageMarket/marketing/marketing',
  },
  memberCoupon: {
    name: '会员送券',
    icon: 'TicketPlus',
    routeType: 43,
    path: '/pages/pageMarket/marketing/marketing?Type=2',
    // The session flag does not replace the group's grant: the operator needs both. The tests
    // expect it open on dalvo and closed on rt with the same flag.
    open: ({ hasPush, session }) => hasPush() && session.hasMemberCouponGrant,
  },
  couponOrder: {
    KeyId: 53,
    name: '礼券',
    icon: 'Ticket',
    routeType: 44,
    path: '/pages/pageGiftCertificate/GiftCertificateList/GiftCertificateList',
  },
  memberCategory: {
    KeyId: 71,
    name: '会员类别',
    icon: 'Crown',
    routeType: 87,
    path: '/pages/pageMember/memberCategoryList/memberCategoryList',
  },
  pointRule: {
    KeyId: 72,
    apiName: 'ScoreSetting',
    name: '积分规则',
    icon: 'Star',
    routeType: 88,
    path: '/pages/pageMember/pointsRuleList/pointsRuleList',
  },
  rechargeDiscountRule: {
    KeyId: 73,
    name: '充值优惠规则',
    icon: 'Wallet',
    routeType: 89,
    path: '/pages/pageMember/rechargeDiscountRuleList/rechargeDiscountRuleList',
  },
  memberSet: {
    name: '会员设置',
    icon: 'UserCog',
    path: '/pages/pageMember/memberSet/memberSet',
  },
  memberCard: {
    name: '会员开卡',
    icon: 'IdCard',
    path: '/pages/pageMember/memberCard/memberCard',
  },
  pointsChange: {
    name: '积分冲减',
    icon: 'StarMinus',
    path: '/pages/pageMember/pointsChange/pointsChange',
    open: ({ isVarsen }) => isVarsen(),
  },
  pointsExchange: {
    name: '积分兑换',
    icon: 'Gift',
    path: '/pages/pageMember/pointsExchange/pointsExchange',
    open: ({ isVarsen }) => isVarsen(),
  },
  ostrelVerification: {
    name: 'Ostrel核销',
    icon: 'BadgeCheck',
    path: '/pages/pageMember/verificationList/verificationList',
  },
} satisfies MenuRecords
