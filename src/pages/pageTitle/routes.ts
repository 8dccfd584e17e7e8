/*
 * Gives the label commit and success screens the same title.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageTitle/titleOrderCommit/titleOrderCommit': { title: '标签' },
  'pages/pageTitle/titleSuccess/titleSuccess': { title: '标签' },
}
