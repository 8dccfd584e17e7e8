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
}
