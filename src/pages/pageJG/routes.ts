/*
 * Maps the page paths of the processing screens to one shared title; the detail screen also sets
 * its bar colours.
 */
import type { ScreenDefinitions } from '@/common/wxp'

const title = '加工单'

export const screens: ScreenDefinitions = {
  'pages/pageJG/JGOrder/JGOrder': { title, pullDown: true },
  'pages/pageJG/JGOrderAdd/JGOrderAdd': { title },
  'pages/pageJG/JGOrderCommit/JGOrderCommit': { title },
  'pages/pageJG/JGOrderDetail/JGOrderDetail': { title, bar: '#895DF7', text: '#ffffff' },
  'pages/pageJG/JGOrderQuery/JGOrderQuery': { title },
  'pages/pageJG/JGOrderSuccess/JGOrderSuccess': { title },
}
