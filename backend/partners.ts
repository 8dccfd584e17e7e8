import { isQuaden } from '../src/common/edition'
import type { Customer } from '../src/common/records'
import type { Vendor } from '../src/services/partner'
import { getFirstLetter } from '../src/common/pinyin'
import { perTenant, type Goods, type Named } from './goods'
import { olderPage, type Paging } from './paging'
import { ok, refuse, type Area, type Ask } from './server'
import type { Tenant } from './world'

export type Supplier = Vendor & { Mnemonic: string }

const cities = ['杭州', '宁波', '温州', '嘉兴', '湖州', '绍兴', '金华', '台州']
const trades = [
  '晨光食品批发',
  '山野茶业',
  '牧歌乳品',
  '金穗粮油',
  '清源饮料',
  '净居日化',
  '林间坚果',
  '鲜到家果蔬',
  '一碗香方便食品',
]
const people = ['王建国', '李秀英', '张伟', '陈丽', '刘洋', '欧阳文静', '周杰', '吴敏']
const LONG_NAME = '浙江长三角国际农副产品集散中心进出口贸易（集团）股份有限公司杭州分公司冷链仓'

const phoneOf = (id: number) => `1390571${String(id).padStart(4, '0')}`

/** What a supplier begins with whom an edition's short form describes. */
export const blankSupplier = ({ edition, branches, operators }: Tenant): Supplier => ({
  Id: 0,
  BranchId: branches[0]?.Id ?? 0,
  Code: '',
  Name: '',
  Mnemonic: '',
  Type: 0,
  DeliveryCycle: '7',
  SettlementMethod: 0,
  SettlementCycle: '30',
  MonthSettlementDate: '30',
  AppointPrice: 0,
  Contacts: '',
  Phone: '',
  Address: '',
  OperId: operators[0]?.id ?? 0,
  Status: isQuaden(edition) ? '0' : 'Y',
  AccountStatus: 'Y',
  Memo: '',
  JointRate: 0,
  MinAmount: 0,
})

function createSuppliers(tenant: Tenant): Supplier[] {
  const { edition, branches } = tenant
  const states = isQuaden(edition) ? ['0', '1', '2', '3'] : ['Y', 'N']
  const supplier = (Id: number, Code: string, Name: string): Supplier => {
    const Type = Id % 7 === 0 ? (Id / 7) % 5 : Id % 10 === 8 ? 2 : 0
    return {
      ...blankSupplier(tenant),
      Id,
      // The stores have a few suppliers of their own.
      BranchId: branches[Id % 9 === 5 ? 1 : 0]?.Id ?? 0,
      Code,
      Name,
      Mnemonic: getFirstLetter(Name).slice(0, 10),
      Type,
      JointRate: Type === 3 ? 12.5 : 0,
      Contacts: people[Id % people.length] ?? '',
      Phone: phoneOf(Id),
      Address: `${Name.slice(0, 2)}市批发市场 ${Id} 号`,
      Status: states[Id % 11 === 0 ? (Id / 11) % states.length : 0] ?? '',
    }
  }
  const companies = trades.flatMap((trade) => cities.map((city) => `${city}${trade}有限公司`))
  return [
    supplier(1, '000', '自采供应商'),
    ...[...companies.slice(0, 3), LONG_NAME, ...companies.slice(3)].map((name, index) =>
      supplier(index + 2, `G${String(index + 1).padStart(4, '0')}`, name),
    ),
  ]
}

export const salesmen: Named[] = [
  { Id: 1, Code: '01', Name: '孙晓芸' },
  { Id: 2, Code: '02', Name: '马超' },
  { Id: 3, Code: '03', Name: '阿依古丽·买买提艾力（滨江店早班导购兼收银）' },
]

const areas = ['市区', '滨江', '余杭'].map((Name, index) => ({ Id: index + 1, Name }))
const shops = [
  '向阳小卖部',
  '四季便利店',
  '阿强烧烤',
  '未来科技城员工食堂',
  '第二中学小卖部',
  ...['城东', '城西', '河滨', '北门', '南苑', '新华'].flatMap((place) =>
    ['水果店', '小吃店', '茶餐厅', '文具店', '面包房', '宾馆'].map((trade) => place + trade),
  ),
]

export const blankCustomer = ({ branches: [headOffice] }: Tenant): Customer => ({
  Id: 0,
  Code: '',
  Name: '',
  BranchId: headOffice?.Id ?? 0,
  BranchName: headOffice?.Name ?? '',
  AreaId: 0,
  AreaName: '',
  AppointPrice: 0,
  Contacts: '',
  Phone: '',
  Address: '',
  Status: 'Y',
  Memo: '',
  WorkerId: 0,
  WorkerName: '',
  Discount: 100,
  SettlementMethod: 0,
  CreditLine: 5000,
})

const AGREED = 7

function createCustomers(tenant: Tenant): Customer[] {
  return shops.map((Name, index) => ({
    ...blankCustomer(tenant),
    Id: index + 1,
    Code: `K${String(index + 1).padStart(3, '0')}`,
    Name,
    AreaId: areas[index % areas.length]?.Id ?? 0,
    AreaName: areas[index % areas.length]?.Name ?? '',
    AppointPrice: index % 3 === 0 ? AGREED : index % 6,
    Contacts: people[index % people.length] ?? '',
    Phone: phoneOf(index + 900),
    Status: index === 2 ? 'N' : 'Y',
    // Some belong to a shop, and one may owe whatever it likes.
    ...(index % 3 === 1 && {
      BranchId: tenant.branches[1]?.Id,
      BranchName: tenant.branches[1]?.Name,
    }),
    CreditLine: index === 3 ? undefined : 5000,
    WorkerId: tenant.operators[index % 3]?.id ?? 0,
    WorkerName: tenant.operators[index % 3]?.name ?? '',
  }))
}

/** The businesses that a tenant buys from and sells to. */
export const partnersOf = perTenant((tenant) => ({
  suppliers: createSuppliers(tenant),
  customers: createCustomers(tenant),
}))

/** Who delivers a goods. */
export const supplierOf = (tenant: Tenant, { VendorId }: Goods) =>
  partnersOf(tenant).suppliers.find(({ Id }) => Id === VendorId)

interface SupplierQuery {
  VenderType?: string
  statusList?: string[]
}

function listSuppliers({ tenant, params: { VenderType, statusList } }: Ask<SupplierQuery>) {
  // The goods browser asks for 购销 by its initials.
  const ways = VenderType?.replace('GX', '0').split(',')
  const VendorList = partnersOf(tenant)
    .suppliers.filter(({ Type }) => !ways || ways.includes(String(Type)))
    .filter(({ Status }) => !statusList || statusList.includes(Status))
    .map(({ Id, Code, Name, Type, JointRate }) => ({ Id, Code, Name, Type, JointRate }))
  return ok(null, { VendorList })
}

function searchSuppliers({ tenant, params }: Ask<Paging & { Search?: string }>) {
  const { Search = '' } = params
  const found = partnersOf(tenant).suppliers.filter(({ Code, Name, Phone }) =>
    [Code, Name, Phone].some((text) => text.includes(Search)),
  )
  return ok(olderPage(found, params).map((supplier) => withNames(tenant, supplier)))
}

function withNames(tenant: Tenant, supplier: Supplier) {
  const branch = tenant.branches.find(({ Id }) => Id === supplier.BranchId)
  const salesman = tenant.operators.find(({ id }) => id === supplier.OperId)
  const names = { BranchName: branch?.Name, BranchType: branch?.Type, OperatorName: salesman?.name }
  return { ...supplier, ...names }
}

/** With `IsGetEtc` also those who may no longer log in, since their documents remain. */
const listOperators = ({ tenant, params }: Ask<{ IsGetEtc?: boolean }>) =>
  ok(
    tenant.operators
      .filter(({ isLocked }) => params.IsGetEtc || !isLocked)
      .map(({ id, code, name, branch }) => ({
        Id: id,
        Code: code,
        Name: name,
        BranchId: branch.Id,
      })),
  )

interface CustomerQuery {
  Id?: number
  /** Only the operator's own customers. */
  IsWorkerId?: boolean
  /** "Y" also lists frozen ones. */
  IsSelectAll?: string
}

function listCustomers({ tenant, operator, params }: Ask<CustomerQuery>) {
  const Customers = partnersOf(tenant)
    .customers.filter(({ Id }) => !params.Id || Id === params.Id)
    .filter(({ WorkerId }) => !params.IsWorkerId || WorkerId === operator.id)
    .filter(({ Status }) => params.IsSelectAll === 'Y' || Status === 'Y')
  return ok(null, { Customers })
}

export const partners: Area = {
  calls: {
    'qvtool/ClientQVTool/GetVendorList': listSuppliers,
    'qvtool/ClientQVTool/GetAllVendor': searchSuppliers,
    'qvtool/ClientQVTool/GetQvVendorList': searchSuppliers,
    'qvtool/ClientQVTool/GetVendorDetail': ({ tenant, params }: Ask<{ Id: number }>) => {
      const supplier = partnersOf(tenant).suppliers.find(({ Id }) => Id === params.Id)
      return supplier ? ok([withNames(tenant, supplier)]) : refuse('供应商不存在')
    },
    'api/v1/vendor/type': () => ok([0, 1, 2, 3]),
    'qvtool/ClientQVTool/GetOperatorList': listOperators,
    'qvtool/clientqvtool/GetSalemanList': () => ok(salesmen),
    'qvtool/WholesalePre/QuerySelectCustomerList': listCustomers,
    'qvtool/WholesalePre/QuerySelectAreaList': () => ok(null, { Areas: areas }),
  },
}
