/*
 * Maps the route of each member screen to its title and bar colours. The entries are built once on
 * import, from a shared path pattern and a shared colour pair.
 */
import type { ScreenDefinitions } from '@/common/wxp'

/**
 * Folder and file carry the same name: memberSet gives pages/pageMember/memberSet/memberSet.
 */
const route = (screen: string) => `pages/pageMember/${screen}/${screen}`
const purple = { bar: '#895DF7', text: '#ffffff' } as const
/**
 * Shared by the detail and the list of verifications; the list copies it to add pullDown, which
 * leaves the detail without it.
 */
const recharges = { title: 'Ostrel充值异常核销', ...purple }

export const screens: ScreenDefinitions = {
  [route('brandSelect')]: { title: '品牌', ...purple },
  [route('goodSelectCategory')]: { title: '商品类别', ...purple },
  [route('memberCard')]: { title: '会员开卡', ...purple },
  [route('memberCategoryDetail')]: { title: '会员类别', ...purple },
  [route('memberCategoryList')]: { title: '会员类别', ...purple },
  [route('memberSelectBranch')]: { title: '门店', ...purple },
  [route('memberSelectCategory')]: { title: '会员类别', ...purple },
  [route('memberSet')]: { title: '会员设置' },
  [route('pointsChange')]: { title: '会员积分冲减', ...purple },
  [route('pointsExchange')]: { title: '会员积分兑换', ...purple },
  [route('pointsRuleDetail')]: { title: '积分规则', ...purple },
  [route('pointsRuleList')]: { title: '积分规则', ...purple },
  [route('rechargeDiscountRuleDetail')]: { title: '充值优惠规则', ...purple },
  [route('rechargeDiscountRuleList')]: { title: '充值优惠规则', ...purple },
  [route('verificationDetail')]: recharges,
  [route('verificationList')]: { ...recharges, pullDown: true },
}
