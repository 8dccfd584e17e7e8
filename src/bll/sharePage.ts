import type { Options } from '@/common/wxp'

/** How chat apps say that a link was opened from a card in a chat. */
const CHAT_SCENES = new Set([1007, 1008, 1036, 1043, 1044, 1073, 1074])
/** Screens that strangers are meant to see. */
const SHARED = [
  'checkOrderDetail',
  'webviewOfShare',
  'checkPfOrderDetail',
  'checkPfSaleOrderDetail',
  'checkPfReturnOrderDetail',
  'register',
  'collectionDetail',
]

/** Whether a launch from a chat card leads to the workplace and not to the screen it names. */
export function sharePage({ route, options }: { route: string; options: Options }): boolean {
  const isFromChat = CHAT_SCENES.has(Number(options.scene))
  return isFromChat && !SHARED.some((name) => route.includes(name))
}
