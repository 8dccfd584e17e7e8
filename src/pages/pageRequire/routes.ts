/*
 * Gives each requisition screen its title and, where needed, its bar colours or the pull-down
 * gesture. The keys are full paths and must equal those in requisitionRoutes.ts, or a screen would
 * be opened without its definition.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageRequire/requireGoods/requireGoods': { title: '要货', pullDown: true },
  'pages/pageRequire/requireGoodsQuery/requireGoodsQuery': { title: '要货' },
  'pages/pageRequire/requireGoodsAdd/requireGoodsAdd': { title: '要货' },
  'pages/pageRequire/requireGoodsCommit/requireGoodsCommit': { title: '要货' },
  'pages/pageRequire/checkRequireDetail/checkRequireDetail': {
    title: '要货',
    bar: '#895DF7',
    text: '#ffffff',
  },
  'pages/pageRequire/requireSuccess/requireSuccess': { title: '要货' },
  'pages/pageRequire/paySuccess/paySuccess': { title: '要货单支付' },
}
