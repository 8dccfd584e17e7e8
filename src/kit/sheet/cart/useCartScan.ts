import { useScan } from '@/bll/useScan'
import type { SheetCart } from './useSheetCart'
import type { SheetSaver } from './useSheetSaving'

/**
 * Brings what is scanned or typed into a cart, one after another: nothing while it is being saved, or
 * after that.
 */
export const useCartScan = (
  { dialog, isOver }: SheetCart,
  { settled }: SheetSaver,
  book: (text: string, isTyped?: true) => unknown,
) =>
  useScan(async (...asked) => {
    await Promise.all([dialog.closed(), settled()])
    if (!isOver()) await book(...asked)
  })
