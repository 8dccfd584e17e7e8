import type { Component } from 'vue'
import type { DocumentLine } from '@/bll/product'
import type { OrderType } from '@/common/enums'
import type { OrderQueryProps } from '@/components/com-order-query/conditions'
import type { PrintRequest } from '@/common/ways'
import type { Options } from '@/common/wxp'
import type { sheetCalls, SheetHeader } from '@/services/sheetCalls'
import type { SheetDraft, SheetSaving } from './save'

/**
 * What sets one family of documents apart from the others. The screens of `kit/sheet` take a
 * family and never ask which one it is.
 */
export interface SheetFamily {
  code: OrderType
  /** As the operator calls it: "订货单". */
  name: string
  routes: Record<'query' | 'header' | 'cart' | 'detail' | 'success', string>
  /** Under which names the uses of its screens are counted. */
  points: Record<'list' | 'query' | 'cart' | 'detail' | 'success', string>
  calls: ReturnType<typeof sheetCalls>
  saving: SheetSaving
  /** The rows of its query form, which may depend on the edition. */
  query: () => OrderQueryProps
  /** The header of a new document, from the options that its cart was opened with. */
  begin(options: CartOptions): SheetHead
  /** Keeps the pieces per box that were entered for a line, for the next document. */
  storePackFactor(line: DocumentLine): void
  /** What a stored document says above its lines. */
  facts(sheet: StoredSheet): Fact[]
  /** What can be done with it besides editing, printing and beginning another. */
  action?: SheetAction
  /** What the ticket printer gets of it. */
  ticket(sheet: StoredSheet): PrintRequest
}

/** A document as its detail screen has loaded it. */
export interface StoredSheet {
  /** Its number, as the operator knows it. */
  orderCode: string
  header: SheetHeader
  lines: DocumentLine[]
}

export interface Fact {
  label: string
  value?: string
}

export interface SheetAction {
  text: string
  icon: Component
  isOffered(sheet: StoredSheet): boolean
  run(sheet: StoredSheet): void
}

/** What success screens are opened with. */
export interface SuccessOptions extends Options {
  type: 'approve' | 'share'
  sheet: StoredSheet
}

/** What a document says besides its lines. */
export type SheetHead = Pick<
  SheetDraft,
  'BranchId' | 'VendorId' | 'WarehouseId' | 'WorkerId' | 'Memo'
>

export type EntryMode = 'manual' | 'scan' | 'voice' | 'photo'

/** What carts are opened with. The rest is the family's own. */
export interface CartOptions {
  /** The document to be changed; without it a new one begins. */
  sheetId?: number
  inputType?: EntryMode
  /** Lines that voice or photo entry has recognised. */
  items?: DocumentLine[]
  [own: string]: unknown
}
