/*
 * Keys the definitions of the market screens by page path, each with a title and, where needed, a
 * pullDown flag or its own bar and text colours.
 */
import type { ScreenDefinitions } from '@/common/wxp'

/**
 * Folder and file share the screen's name, so 'check' gives pages/pageMarket/check/check; letter
 * case counts, as in memberSaleDetail beside couponsdtl.
 */
const route = (screen: string) => `pages/pageMarket/${screen}/${screen}`

export const screens: ScreenDefinitions = {
  [route('addtag')]: { title: '添加标签' },
  [route('check')]: { title: '寄存', pullDown: true },
  [route('checkadd')]: { title: '新增寄存' },
  [route('checkdtl')]: { title: '商品条码', bar: '#fe802e', text: '#ffffff' },
  [route('coupons')]: { title: '优惠券', pullDown: true },
  [route('couponsdtl')]: { title: '优惠券详情', pullDown: true },
  [route('editmember')]: { title: '会员编辑' },
  [route('maintenanceRecord')]: { title: '维护记录' },
  [route('marketing')]: { title: '会员档案', pullDown: true },
  [route('marketmember')]: { title: '筛选结果', pullDown: true },
  [route('marketpush')]: { title: '推送' },
  [route('memberinfo')]: { title: '会员详情', bar: '#895df7', text: '#ffffff', pullDown: true },
  [route('memberSaleDetail')]: { title: '会员销售查询', pullDown: true },
  [route('multicondition')]: { title: '筛选条件' },
  [route('myProject')]: { title: '服务项目', pullDown: true },
  [route('projectDetail')]: { title: '服务项目', pullDown: true },
  [route('projectRecord')]: { title: '使用记录', pullDown: true },
}
