import type { OrderType } from './enums'

type Printed = string | number | null | undefined

/**
 * What a document hands to the ticket printer. Its texts are complete, with their labels; those that
 * are missing or empty aren't printed.
 */
export interface PrintData {
  sheetId: Printed
  orderTypeCode: OrderType
  /** The back end's name for the kind of document: its printers have formats for some kinds. */
  printFormatType: string | undefined
  tenantName: string
  branchName: Printed
  /** Comes directly before the number. */
  orderType: string
  status: string
  sheetNoFormat: Printed
  /** The branch that ships, and the one that gets the goods. */
  fhBranchName?: string
  shBranchName?: string
  vendorType?: string
  vendorNo?: Printed
  vendorName?: Printed
  vendorPhone?: string
  vendorAddress?: string
  workerName?: string
  approveName?: string
  /** What the customer owes. */
  sumNoPayAmount?: string
  memo?: string
  dateName: string
  checkDate: Printed
  warehouseName?: string
  /** "**" for whoever may not see it. */
  totalPrice: Printed
  totalCount?: Printed
  listData: (TicketLine | SettledLine)[]
  /** What was made of the goods in `listData`. */
  mainList?: TicketLine[]
}

export interface TicketLine {
  ItemName: Printed
  ItemCode: Printed
  /** Four blanks for whoever may not see it. */
  Price: Printed
  Qty: Printed
  /** Gifts. */
  OtherQty?: Printed
  SubTotal: Printed
  ProductionDate?: string | null
  Memo?: string | null
}

/** A document that a settlement settles. */
export interface SettledLine {
  sheetNo: Printed
  TotalAmount: Printed
  SettledAmount: Printed
}

export interface PrintRequest {
  printData: PrintData
  /** 1 with a partner, 2 between branches, 3 plain, 4 wholesale; 1 unless given. */
  templateVersion?: number
}
