import { useScan } from '@/bll/useScan'
import type { SheetCart } from './useSheetCart'
import type { SheetSaver } from './useSheetSaving'

/** Brings scanned codes into a cart, one after another: none while it is being saved, or after that. */
export const useCartScan = (
  { dialog, isOver }: SheetCart,
  { settled }: SheetSaver,
  book: (code: string) => unknown,
) =>
  useScan(async (code) => {
    await Promise.all([dialog.closed(), settled()])
    if (!isOver()) await book(code)
  })
