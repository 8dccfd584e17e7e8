/** A branch: type "Z" is the head office, "S" an own store, "J" a franchise store. */
export interface BranchRecord {
  Id: number
  Name: string
  Code?: string
  Type?: string
  Address?: string
}

export interface WarehouseRecord {
  Id: number
  Name: string
  Code?: string
  IsDefault?: boolean
}

export interface Contact {
  Contacts: string
  Phone: string
  Address: string
  Memo: string
}

/** Who buys wholesale. */
export interface Customer extends Contact {
  /** 0 for a new one. */
  Id: number
  Code: string
  Name: string
  BranchId: number
  BranchName: string
  AreaId: number
  AreaName: string
  /** 0 to 4 wholesale prices, 5 retail, 6 distribution, 7 agreed, 8 last wholesale price. */
  AppointPrice: number
  /** "N" is frozen. */
  Status: 'Y' | 'N'
  /** The salesman, an operator. */
  WorkerId: number | ''
  WorkerName: string
  /** Percent. */
  Discount?: number
  /** 0 on the spot, 1 later. */
  SettlementMethod?: number
  CreditLine?: number
}

/** Fixes what is counted. Any number of count sheets may belong to it. */
export interface CheckBatch {
  Id: number
  SheetNo: string
  /** By `rangeList`. */
  CheckRange: number
  /** What was picked for the range, as JSON text. */
  CheckDetail: string
  /** 3 until its differences are generated, 4 until they are approved, then 1. */
  Status: number
  OperDate: string
  OperName: string
  BranchName?: string
}

/** One function that the operator may use. */
export interface GrantEntry {
  Id: number
  Name: string
  KeyId?: number
}

/** What every call answers. Replies of the older back end carry further fields beside these. */
export interface ResponseEnvelope<Data = unknown> {
  /** 0 is success; -999 is made by the app when there is no network. */
  Code: number
  Message?: string
  Data: Data
  /** So many rows came blank, and were left out. */
  blankRows?: number
  /** It comes from the phone's storage. */
  isStored?: true
}
