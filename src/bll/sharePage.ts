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

/** What a link to a document carries when it was made for a stranger. */
const TICKETS = ['way', 'token', 'orderToken', 'TempToken']

interface Linked {
  route: string
  options: Options
}

const isShared = (route: string) => SHARED.some((name) => route.includes(name))

/** Whether this screen shows itself to somebody who can't log in. */
export function isForStrangers({ route, options }: Linked): boolean {
  return isShared(route) && (!route.endsWith('Detail') || TICKETS.some((name) => name in options))
}

/** Whether a launch from a chat card leads to the workplace and not to the screen it names. */
export function sharePage({ route, options }: Linked): boolean {
  const isFromChat = CHAT_SCENES.has(Number(options.scene))
  return isFromChat && !isShared(route)
}
