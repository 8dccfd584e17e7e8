/*
 * Registers the two fresh label screens by path, both under one title.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageFreshLabel/freshLabelOrderCommit/freshLabelOrderCommit': { title: '生鲜优惠标签' },
  'pages/pageFreshLabel/freshLabelSuccess/freshLabelSuccess': { title: '生鲜优惠标签' },
}
