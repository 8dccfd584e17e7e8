import { open } from '@/common/wxp'
import type { SheetHeader } from '@/services/sheetCalls'
import type { EntryMode } from './family'

/**
 * Leads from the form of a new document to its goods: to the cart, or by way of recognition, which
 * opens the cart with the same header and the lines that it has found.
 */
export function enterGoods<Header extends SheetHeader>(
  cart: string,
  inputType: EntryMode,
  header: Header,
) {
  if (inputType === 'manual' || inputType === 'scan') open(cart, { header, inputType })
  else open('pages/voiceInput/voiceInput', { header, inputType, from: 'add', route: `/${cart}` })
}
