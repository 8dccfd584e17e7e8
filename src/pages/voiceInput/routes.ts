/*
 * Declares the voice input screen: violet bar, white text.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/voiceInput/voiceInput': { title: 'AI管家', bar: '#895DF7', text: '#ffffff' },
}
