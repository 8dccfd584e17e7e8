/** The editions of the product. The number is what the back ends call `ProductType`. */
export const TenantType = {
  rt: 0,
  fd: 1,
  varsen: 10,
  morvel: 14,
  fennic: 15,
  dalvo: 16,
  jn: 40,
  quaden: 42,
  pb: 49,
  gw: 50,
  quadenPro: 74,
} as const
export type TenantType = (typeof TenantType)[keyof typeof TenantType]

/** What a call's host is chosen by: an edition, or a service that all editions share. */
export const RootType = {
  ...TenantType,
  /** The call's path is a whole address. */
  self: 5,
  varsenReport: 11,
  rtReport: 12,
  report: 13,
  platform: 99,
  passport: 100,
  offAccount: 101,
  platform2: 9902,
} as const
export type RootType = (typeof RootType)[keyof typeof RootType]

/** The kinds of stored record, which set how long one lives and what goes when storage is full. */
export const CacheType = {
  other: 0,
  system: 1,
  point: 2,
  http: 3,
  pageData: 4,
  login: 5,
  lastGood: 6,
} as const
export type CacheType = (typeof CacheType)[keyof typeof CacheType]

/** The kinds of business document. */
export const OrderType = {
  PO: 'PO',
  PI: 'PI',
  RO: 'RO',
  DB: 'DB',
  SH: 'SH',
  SE: 'SE',
  SW: 'SW',
  SR: 'SR',
  JG: 'JG',
  SA: 'SA',
  CR: 'CR',
  BS: 'BS',
  ZC: 'ZC',
  AD: 'AD',
  YH: 'YH',
  DO: 'DO',
  DI: 'DI',
  WQ: 'WQ',
  WR: 'WR',
  LS: 'LS',
  CA: 'CA',
  WS: 'WS',
} as const
export type OrderType = keyof typeof OrderType

/** The print template of each kind of document. */
export const OrderTemplateType: Partial<Record<OrderType, string>> = {
  // The trailing blank is part of the name under which the templates are stored.
  PO: 'posheet ',
  PI: 'pisheet',
  RO: 'rosheet',
  DB: 'allocationsheet',
  SH: 'AllocationRecSheet',
  SE: 'wholesalepresheet',
  SW: 'wholesalesalesheet',
  SR: 'wholesalerefundsheet',
  SA: 'StockAdjustSheet',
  BS: 'frmlosssheet',
  JG: 'jgsheet',
  ZC: 'switchSheet',
  LS: 'ConsumerSheet',
  CA: 'CostAdjustSheet',
  WS: 'WholesaleCustomerSettlementSheet',
}

/** The kinds of unfinished document that the phone keeps. */
export const BusinessType = {
  varsen_inventory: 'varsen_inventory',
} as const
export type BusinessType = keyof typeof BusinessType

export const PrintPaper = {
  size58: { width: 58, character: 32 },
  size80: { width: 80, character: 48 },
  printType: { NotType: 1, bluetoothType: 2, cloudType: 3, cloudDSType: 4, cloudYMType: 5 },
} as const

/** The makers of cloud printers. */
export const CloudPrint = {
  XY: { Name: '芯烨', Code: 'cloudPrintDevice', Type: 1 },
  DS: { Name: '得实', Code: 'cloudPrintDeviceDS', Type: 2 },
  YM: { Name: '映美', Code: 'cloudPrintDeviceYM', Type: 3 },
} as const
