/*
 * Gives the two poster screens their titles, by page path.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pagePoster/template/template': { title: '海报模板' },
  'pages/pagePoster/editTemplate/editTemplate': { title: '编辑海报' },
}
