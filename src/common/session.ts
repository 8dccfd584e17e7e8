import { reactive } from 'vue'
import { plainCopy } from '@/platform/plainCopy'
import type { LabelPrintDevice, LabelViewConfig } from './labelTemplate'
import type { BranchRecord, GrantEntry, ResponseEnvelope, WarehouseRecord } from './records'

/** Who is logged in, where, and with which rights: one record, read as `session.branchId`. */
export interface Session {
  // The tenant
  tenantId: number
  /** As typed at login. */
  tenantCode: string
  tenantName: string
  /** The edition, a `TenantType`. */
  tenantType: number | undefined
  tenantPhone: string
  /** 49 and 42 sell by style, 94 and 10217 process goods. */
  IndustryId: number
  /** Begins with yyyy-mm-dd. */
  registerDate: string
  /** The tenant is bound to the member mini program. */
  bindFlag: boolean
  /** Names of the functions that the tenant has bought. */
  functionGrants: string[]
  isSaleModule: boolean
  /** "Y" when a franchise store may add goods itself. */
  isFranchiseeAddItems: string
  /** A franchise tenant, joined to the brand tenant that the `to…` fields name. */
  isJoinTenant: boolean
  toTenantId: number | ''
  toBranchId: number | ''
  toZBranchId: number | ''
  agentCode: string
  agentName: string
  agentHonorInfo: { Level?: { AppletIconPath?: string } } | null

  // The tenant's settings
  sysSetting: SysSetting | null
  /** "Y" and "N" by name; absent until a purchase document asked for it. */
  purchaseSettings: Record<string, string> | null
  /** Values by name, as the requisition that was opened last found them. */
  chainSettings: Record<string, string> | null
  defalutSuplier: { Id: number; Code: string; Name: string } | null
  warehouseList: WarehouseRecord[]
  defaultWarehouse: WarehouseRecord | null
  SheetLimitOptionList: { SheetType: string; MaxRowNum: number | string }[]
  isUseNewDelivery: boolean
  isUseNewPromotion: boolean

  // Branches: where the operator logged in, and what was chosen for work, home and reports
  branchId: number
  branchName: string
  branchCode: string
  branchType: string
  branchAddress: string
  branchPhone: string
  selectBranchId: number
  selectBranchName: string
  selectBranchType: string
  selectBranchAddress: string
  homeselectBranchId: number
  homeselectBranchName: string
  /** 0 stands for all branches. */
  reportselectBranchId: number | undefined
  reportselectBranchName: string
  Branchs: BranchRecord[]
  /** The branches that the operator may work on. */
  controlBranchs: BranchRecord[]
  controlReportBranchs: BranchRecord[]
  reportBranchs: BranchRecord[]
  memberBranchs: BranchRecord[]
  isMemberBranchAll: boolean
  memberReportBranchs: BranchRecord[]
  isSuperviseArea: boolean
  /** The operator works only on the branches of `dataGrantBranchIds`. */
  isSetDataGrantControl: boolean
  dataGrantBranchIds: number[]

  // The operator
  operatorId: number
  /** "1001" is the built-in administrator. */
  operatorCode: string
  operatorName: string
  operatorImagePath: string
  openId: string
  isSalesman: boolean
  salesmanId: number | ''
  salesmanName: string
  /** The lowest discount that the operator may give, in percent. */
  discountLimit: number
  roles: string[]
  isScanLoginOrAuth: boolean
  apiToken: string

  // The operator's rights
  operatorGrant: OperatorGrant | null
  reportAuthority: GrantEntry[] | null
  reportCanUse: boolean
  hasInPriceGrant: boolean
  hasDeliveryPriceGrant: boolean
  hasSupplierGrant: boolean
  goodAddUse: boolean
  goodEditUse: boolean
  itemEditAuthority: boolean
  priceAdjustAuthority: boolean
  purchaseOrderAuthority: boolean
  wholesaleCustomerAuthority: boolean
  hasCollectionGrant: boolean
  hasMemberCouponGrant: boolean
  hasDepositGrant: boolean
  hasPickUpGrant: boolean
  hasAiAdviserGrant: boolean
  check: boolean
  inventoryBatch: boolean
  inventoryVariance: boolean
  SystemSetting: boolean
  TenantInfo: boolean
  LableSetting: boolean

  // Choices that the operator makes on this device
  /** A scanned goods, or the only one found, goes into the cart at once. */
  scanAdd: boolean
  /** Codes of 12 digits get a leading 0. */
  scanEAN: boolean
  isShowSalePrice: boolean
  /** Quoting a document copies its quantities. */
  isReadQty: boolean
  /** Posters price by 500 g. */
  isShijin: boolean
  productImageShow: boolean
  isCheckInventory: boolean
  isGenerateAdjustment: boolean

  // Printing
  paperSize: number | ''
  getPrintSystemSetting: boolean | ''
  printFooterInfo: Record<string, { Value: string }> | null
  /** Null until something is chosen in this run of the app. */
  cloudPrintDevice: PrinterChoice[] | null
  cloudPrintDeviceDS: PrinterChoice[] | null
  cloudPrintDeviceYM: PrinterChoice[] | null
  selectLabeTemp: LabelViewConfig | null
  labelPrintDevice: LabelPrintDevice | null
}

/** How the tenant writes numbers and reckons weeks. */
export interface SysSetting {
  PriceFormat: string
  QtyFormat: string
  AmountFormat: string
  /** "standard" weeks begin on Monday, "interna" ones on Sunday. */
  Type: 'standard' | 'interna'
  ItemPriceMaxValue?: number
  [name: string]: unknown
}

export interface PrinterChoice {
  Id: number | string
  name: string
  sn: string
}

/** The operator's grants, one list for each group of the menu. */
export interface OperatorGrant extends ResponseEnvelope {
  OperatorPendingList?: GrantEntry[]
  OperatorItemList?: GrantEntry[]
  OperatorPurchaseList?: GrantEntry[]
  OperatorDeliveryList?: GrantEntry[]
  OpertaorStockList?: GrantEntry[]
  OpertaorVipList?: GrantEntry[]
  OpertaorAnalysisList?: GrantEntry[]
  OperatorFinanceList?: GrantEntry[]
  OpertaorwholesaleorderList?: GrantEntry[]
  OperatorSaleList?: GrantEntry[]
  OperatorSystemList?: GrantEntry[]
  AIList?: GrantEntry[]
  OpertaorReportList?: GrantEntry[]
  OpertaorLongReportList?: GrantEntry[]
  SheetLimitOptionList?: Session['SheetLimitOptionList']
  NewChainVersion?: unknown
  UseNewPromotion?: boolean
}

const nobody: Session = {
  tenantId: 0,
  tenantCode: '',
  tenantName: '',
  tenantType: undefined,
  tenantPhone: '',
  IndustryId: 0,
  registerDate: '',
  bindFlag: false,
  functionGrants: [],
  isSaleModule: false,
  isFranchiseeAddItems: '',
  isJoinTenant: false,
  toTenantId: '',
  toBranchId: '',
  toZBranchId: '',
  agentCode: '',
  agentName: '',
  agentHonorInfo: null,
  sysSetting: null,
  purchaseSettings: null,
  chainSettings: null,
  defalutSuplier: null,
  warehouseList: [],
  defaultWarehouse: null,
  SheetLimitOptionList: [],
  isUseNewDelivery: false,
  isUseNewPromotion: false,
  branchId: 0,
  branchName: '',
  branchCode: '',
  branchType: '',
  branchAddress: '',
  branchPhone: '',
  selectBranchId: 0,
  selectBranchName: '',
  selectBranchType: '',
  selectBranchAddress: '',
  homeselectBranchId: 0,
  homeselectBranchName: '',
  reportselectBranchId: undefined,
  reportselectBranchName: '',
  Branchs: [],
  controlBranchs: [],
  controlReportBranchs: [],
  reportBranchs: [],
  memberBranchs: [],
  isMemberBranchAll: false,
  memberReportBranchs: [],
  isSuperviseArea: false,
  isSetDataGrantControl: false,
  dataGrantBranchIds: [],
  operatorId: 0,
  operatorCode: '',
  operatorName: '',
  operatorImagePath: '',
  openId: '',
  isSalesman: false,
  salesmanId: '',
  salesmanName: '',
  discountLimit: 1,
  roles: [],
  isScanLoginOrAuth: false,
  apiToken: '',
  operatorGrant: null,
  reportAuthority: null,
  reportCanUse: false,
  hasInPriceGrant: false,
  hasDeliveryPriceGrant: false,
  hasSupplierGrant: false,
  goodAddUse: false,
  goodEditUse: false,
  itemEditAuthority: false,
  priceAdjustAuthority: false,
  purchaseOrderAuthority: false,
  wholesaleCustomerAuthority: false,
  hasCollectionGrant: false,
  hasMemberCouponGrant: false,
  hasDepositGrant: false,
  hasPickUpGrant: false,
  hasAiAdviserGrant: false,
  check: false,
  inventoryBatch: false,
  inventoryVariance: false,
  SystemSetting: false,
  TenantInfo: false,
  LableSetting: false,
  scanAdd: false,
  scanEAN: true,
  isShowSalePrice: false,
  isReadQty: false,
  isShijin: true,
  productImageShow: false,
  isCheckInventory: false,
  isGenerateAdjustment: false,
  paperSize: '',
  getPrintSystemSetting: '',
  printFooterInfo: null,
  cloudPrintDevice: null,
  cloudPrintDeviceDS: null,
  cloudPrintDeviceYM: null,
  selectLabeTemp: null,
  labelPrintDevice: null,
}

export const session: Session = reactive(plainCopy(nobody))

/** Forgets everything, as if the app had just been started. */
export function resetSession() {
  Object.assign(session, plainCopy(nobody))
}
