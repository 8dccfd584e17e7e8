/*
 * Titles the two dictation screens; the input screen also sets colours and allows pulling down.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageVoice/voiceInput/voiceInput': {
    title: '语音录入',
    bar: '#895DF7',
    text: '#ffffff',
    pullDown: true,
  },
  'pages/pageVoice/voiceItemList/voiceItemList': { title: '语音识别商品列表' },
}
