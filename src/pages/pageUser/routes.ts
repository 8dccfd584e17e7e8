import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageUser/branchList/branchList': { title: '门店选择' },
}
