import { call, listCall, withList, withRecord, withRows, type PageAsk, type Rows } from '@/bll/call'
import { isRt, isSolvane } from '@/common/edition'
import type { Choice, SupplierChoice } from '@/common/pickers'
import type { Contact, Customer } from '@/common/records'
import { session } from '@/common/session'

/** Of the business with a supplier or a customer, and of a supplier's accounts. */
export const partnerStates: Choice[] = [
  { Id: 'Y', Name: '正常' },
  { Id: 'N', Name: '冻结' },
]

// Suppliers

interface PartnerQuery {
  /** 0 for all. */
  BranchId?: number
  /** Business ways, as "0,1,3". */
  VenderType?: string
  statusList?: string[]
}

export const getVendorList = call<PartnerQuery, unknown, Rows<SupplierChoice>>({
  name: '获取供应商列表数据',
  key: 'getVendorList',
  older: 'qvtool/ClientQVTool/GetVendorList',
  cacheTime: 180,
  answer: withRows('VendorList'),
})

/** A supplier as the editions of the older back end save it. */
export interface ShortVendor extends Contact {
  /** 0 for a new one. */
  Id: number
  Name: string
  Mnemonic: string
  /** "N" is locked. */
  Status: string
}

export interface Vendor extends Contact {
  /** 0 for a new one. */
  Id: number
  BranchId: number
  Code: string
  Name: string
  /** Business way: 0 购销, 1 代销, 2 联营, 3 扣率代销, 4 自产. */
  Type: number
  /** Days. */
  DeliveryCycle: string
  /** 0 at once, 1 after `SettlementCycle` days, 2 on delivery, 3 on a day of the month. */
  SettlementMethod: number
  SettlementCycle: string
  MonthSettlementDate: string
  /** 0 purchase price, 1 cost price, 2 retail price, 3 last purchase price, 4 agreed price. */
  AppointPrice: number
  /** The salesman, an operator. */
  OperId: number
  /** "Y" and "N"; in the quaden family "0" to "3" for normal, frozen, unpaid and eliminated. */
  Status: string
  AccountStatus: 'Y' | 'N'
  /** Percent. */
  JointRate: number | string
  /** Only of business way 2. */
  MinAmount?: number | string
}

/** Answers the code that the older back end gave the supplier. */
export const createVendor = call<Vendor | ShortVendor, string>({
  name: '新增供应商',
  key: 'CreateVendor',
  older: 'qvtool/ClientQVTool/CreateVendor',
  writes: true,
  adds: ({ Id }) => !Id,
})

/** A supplier as the supplier list shows it. */
export interface VendorRow {
  /** How it trades: 0 购销, 1 代销, 2 联营, 3 扣率代销, 4 自产. */
  Type?: number
  Id: number
  Code: string
  Name: string
  Contacts: string
  Phone: string
  Status: string
  /** Of the supplier's branch; "Z" or empty is the head office. */
  BranchType?: string
}

export const GetAllVendor = listCall<PageAsk & { Search?: string }, VendorRow>({
  name: '供应商档案获取供应商列表',
  key: 'GetAllVendor',
  newer: 'qvtool/ClientQVTool/GetQvVendorList',
  older: 'qvtool/ClientQVTool/GetAllVendor',
  isNewer: () => !isRt(),
  cacheTime: 180,
})

export type StoredVendor = Vendor & {
  Mnemonic: string
  BranchName: string
  OperatorName: string
}

/** Answers a list with the one supplier. */
export const GetVendorDetail = call<{ Id: number }, StoredVendor[]>({
  name: '获取供应商详情',
  key: 'GetAllVendor',
  older: 'qvtool/ClientQVTool/GetVendorDetail',
  cacheTime: 180,
  answer: withList,
})

/** The next free code. */
export const getVendorCode = call<void, string>({
  name: '生成供应商编码',
  key: 'CreateVendorCodeAsync',
  older: 'qvtool/ClientQVToolSystemSetting/CreateVendorCode',
})

/** The numbers of the business ways that the tenant may use with suppliers. */
export const getSupplierType = call<void, number[]>({
  name: '获取供应商类型',
  key: 'getSupplierType',
  newer: 'api/v1/vendor/type',
  send: 'get',
  cacheTime: 180,
  useCache: true,
  answer: withList,
})

// Operators and salesmen

export const getOperatorList = call<
  { IsGetEtc?: boolean } | undefined,
  unknown,
  Rows<Choice & { BranchId?: number }>
>({
  name: '获取业务员列表数据',
  key: 'GetOperatorList',
  older: 'qvtool/ClientQVTool/GetOperatorList',
  cacheTime: 180,
  answer: withRows(),
})

export const getSaleManList = call<void, unknown, Rows<Choice>>({
  name: '获取营业员列表数据',
  key: 'getSaleManList',
  older: 'qvtool/clientqvtool/GetSalemanList',
  cacheTime: 180,
  answer: withRows(),
})

// Wholesale customers

export const getCustomerList = call<
  (PartnerQuery & { Id?: number; IsSelectAll?: 'Y' }) | undefined,
  unknown,
  Rows<Customer>
>({
  name: '获取批发客户列表数据',
  key: 'getCustomerList',
  older: 'qvtool/WholesalePre/QuerySelectCustomerList',
  cacheTime: 180,
  // Salesmen see their own customers.
  ask: (params) => ({ ...params, ...(isSolvane() && { IsWorkerId: session.isSalesman }) }),
  answer: withRows('Customers'),
})

export const getCustomerDetail = call<
  { Id: number; IsSumNoPayAmount: true },
  Customer & { SumNoPayAmount: number }
>({
  name: '获取批发客户详情数据',
  key: 'getCustomerDetail',
  older: 'qvtool/WholesalePre/QuerySelectCustomerDetail',
  cacheTime: 180,
})

type SavedCustomer = Omit<Customer, 'BranchId' | 'BranchName' | 'WorkerName'>

export const getCreateCustomer = call<
  { BranchId: number; Customer: SavedCustomer },
  unknown,
  { Customer?: { Id: number; Name: string } }
>({
  name: '新增批发客户',
  key: 'getCreateCustomer',
  older: 'qvtool/WholesalePre/Save',
  writes: true,
})

/** The next free code. */
export const getCustomerCode = call<void, string>({
  name: '生成批发客户编码',
  key: 'CreateWholesaleCodeAsync',
  older: 'qvtool/ClientQVToolSystemSetting/CreateWholesaleCode',
})

export const getAreaList = call<void, unknown, Rows<{ Id: number; Name: string }>>({
  name: '获取区域列表数据',
  key: 'getAreaList',
  older: 'qvtool/WholesalePre/QuerySelectAreaList',
  cacheTime: 180,
  answer: withRows('Areas'),
})

interface CustomerOfBranch {
  CustomerId: number
  BranchId: number
}

/** A goods with the price that was agreed with a customer. */
export interface AgreedPrice {
  Id: number
  ItemId: number
  ItemCode: string
  ItemName: string
  ImagePath: string
  UnitName: string
  AppointPrice: number
  TradePrice: number
}

type AgreedPriceQuery = CustomerOfBranch &
  Partial<PageAsk> & {
    Query?: string
    CategoryIds?: number[]
    BrandIds?: number[]
    /** After a scan: the text is a whole code. */
    IsPreciseQuery?: true
  }

export const getWhslePriceList = call<AgreedPriceQuery, AgreedPrice[]>({
  name: '获取批发客户约定价数据',
  key: 'getWhslePriceList',
  older: 'qvtool/ClientQVTool/GetWhslePriceList',
  cacheTime: 180,
  // Without a page, all come at once.
  ask: ({ PageIndex: _index, PageSize: _size, ...query }) => query,
  answer: withList,
})

/** The `Id` in the list is the goods'. Answers the ids of the new agreed prices. */
export const createWhslePrice = call<
  CustomerOfBranch & { ItemList: { Id: number; AppointPrice: number }[] },
  number[]
>({
  name: '新增批发客户约定价',
  key: 'createWhslePrice',
  older: 'qvtool/ClientQVTool/CreateWhslePrice',
  writes: true,
})

export const editWhslePrice = call<CustomerOfBranch & { Id: number; AppointPrice: number }>({
  name: '修改批发客户约定价',
  key: 'editWhslePrice',
  older: 'qvtool/ClientQVTool/EditWhslePrice',
  writes: true,
})

export interface OrderingMall {
  /** The code's picture, a PNG in Base64. */
  result: { data: string }
  /** The customer's account. */
  Phone: string
  /** "N" until the account is in use. */
  MallStatus: string
}

export const getOrderingMallCode = call<{ CustomerId: number }, OrderingMall>({
  name: '获取订货商城码',
  key: 'getOrderingMallCode',
  older: 'qvtool/ClientQVTool/OrderingMall',
  cacheTime: 180,
  answer: (reply) => withRecord(reply, reply.Data?.result?.data),
})
