import { unbooked, useScan } from '@/bll/useScan'
import { session } from '@/common/session'
import { useScreen } from '@/common/wxp'
import { tellMissed } from '@/kit/goods/useFoundGoods'
import type { SheetCart } from './useSheetCart'
import type { SheetSaver } from './useSheetSaving'

/**
 * Brings what is scanned or typed into a cart, one after another: nothing while it is being saved, or
 * after that. What comes too late is named.
 */
export function useCartScan(
  { dialog, isOver }: SheetCart,
  { settled }: SheetSaver,
  book: (text: string, isTyped?: true) => unknown,
  asksNumber = () => !session.scanAdd,
) {
  const screen = useScreen()
  return useScan(
    async (text, isTyped) => {
      await Promise.all([dialog.closed(), settled()])
      if (!isOver()) await book(text, isTyped)
      else void tellMissed([text, ...unbooked(screen)].join('、'), '单据已保存')
    },
    { asksNumber },
  )
}
