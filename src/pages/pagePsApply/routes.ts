/*
 * Gives the delivery application screens their titles; the paths must match `routes` in
 * application.ts. Only the list sets `pullDown`, and only the detail sets its own bar colours.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pagePsApply/psApplyList/psApplyList': { title: '配送申请', pullDown: true },
  'pages/pagePsApply/psApplyQuery/psApplyQuery': { title: '配送申请' },
  'pages/pagePsApply/psApplyAdd/psApplyAdd': { title: '配送申请' },
  'pages/pagePsApply/psApplyCommit/psApplyCommit': { title: '配送申请' },
  'pages/pagePsApply/checkPsApplyDetail/checkPsApplyDetail': {
    title: '配送申请详情',
    bar: '#895DF7',
    text: '#ffffff',
  },
  'pages/pagePsApply/psApplySuccess/psApplySuccess': { title: '配送申请' },
}
