import type { Options } from '@/common/wxp'

/** How chat apps say that a link was opened from a card in a chat. */
const CHAT_SCENES = new Set([1007, 1008, 1036, 1043, 1044, 1073, 1074])

/**
 * Screens that strangers are meant to see, with what tells a link that was made for them. It shows
 * nothing but what the link leads to.
 */
const shared: Record<string, (options: Options) => boolean> = {
  checkOrderDetail: ({ way }) => way === '0',
  webviewOfShare: () => true,
  checkPfOrderDetail: ({ orderToken }) => Boolean(orderToken),
  checkPfSaleOrderDetail: ({ orderToken }) => Boolean(orderToken),
  checkPfReturnOrderDetail: ({ orderToken }) => Boolean(orderToken),
  register: () => true,
  fixService: ({ share }) => Number(share) === 1,
  collectionDetail: ({ TempToken }) => Boolean(TempToken),
  // Customers come there from their account, once they have paid.
  collectionSuccess: ({ type }) => type === 'pay',
}

interface Linked {
  route: string
  options: Options
}

/** Whether this screen shows itself to somebody who can't log in. */
export const isForStrangers = ({ route, options }: Linked) =>
  Object.entries(shared).some(([name, suits]) => route.includes(name) && suits(options))

/** Whether a launch from a chat card leads to the workplace and not to the screen it names. */
export function sharePage({ route, options }: Linked): boolean {
  const isFromChat = CHAT_SCENES.has(Number(options.scene))
  return isFromChat && !Object.keys(shared).some((name) => route.includes(name))
}
