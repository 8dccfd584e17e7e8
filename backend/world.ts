import { TenantType } from '../src/common/enums'

export interface Branch {
  Id: number
  Code: string
  Name: string
  Type: 'Z' | 'S' | 'J'
  Address: string
  Phone: string
}

export interface Operator {
  id: number
  code: string
  name: string
  password: string
  branch: Branch
  role: 'owner' | 'manager' | 'clerk' | 'franchisee'
  /** Phone, e-mail and QQ account for the quick login. */
  bound?: string[]
  isLocked?: boolean
  /** Sells at the till, and makes no documents. */
  isTillOnly?: boolean
  /** Which of the salesmen they are. */
  salesmanId?: number
}

export interface Tenant {
  id: number
  code: string
  name: string
  phone: string
  edition: number
  /** Its number, where that isn't the usual one of the edition. */
  industry?: number
  branches: Branch[]
  operators: Operator[]
  /** Whose brand the tenant has joined, and who ships goods to it. */
  brand?: Tenant
}

export interface Login {
  tenant: Tenant
  operator: Operator
  /** The same account has logged in elsewhere since. */
  isReplaced?: boolean
}

/** An edition with an app of its own, which can't log in here. */
const CATERING = 30

/** Its shops file styles, each in several colours and sizes. */
export const CLOTHING = 49

/** Everything that the local back end remembers. It begins anew with each start. */
export interface World {
  tenants: Tenant[]
  /** Who is logged in, by token. */
  logins: Map<string, Login>
  /** All paper that has come out of the printers. */
  printouts: Printout[]
  isBluetoothOff: boolean
  /** The serials that the service for cloud printers knows. */
  cloudPrinters: Set<string>
}

export interface Printout {
  printer: string
  /** What can be read on the paper, line by line. */
  lines: string[]
  /** The paper as it looks. */
  html: string
}

export function createWorld(): World {
  const brand = createTenant(80001, '晨光超市连锁', TenantType.varsen)
  return {
    tenants: [
      brand,
      { ...createTenant(80002, '悦家生活馆', TenantType.morvel), brand },
      createTenant(80003, '千禾连锁便利店', TenantType.quaden),
      createTenant(80004, '老街杂货店', TenantType.rt),
      createTenant(80005, '小巷餐厅', CATERING),
      createTenant(80006, '江南副食批发', TenantType.dalvo),
      { ...createTenant(80007, '云裳服饰', TenantType.varsen), industry: CLOTHING },
    ],
    logins: new Map(),
    printouts: [],
    isBluetoothOff: false,
    cloudPrinters: new Set(['XP58-0001', 'XP80-0002', 'XP58-0003', 'XP80-0005']),
  }
}

function createTenant(id: number, name: string, edition: number): Tenant {
  const branch = (number: number, Name: string, Type: Branch['Type'], Address: string): Branch => ({
    Id: id * 10 + number,
    Code: String(number).padStart(3, '0'),
    Name,
    Type,
    Address,
    Phone: `0571-8800${id % 10}00${number}`,
  })
  const headOffice = branch(0, '总部', 'Z', '杭州市西湖区文三路 100 号')
  const ownStore = branch(1, '文三路店', 'S', '杭州市西湖区文三路 128 号')
  const franchise = branch(3, '滨江加盟店', 'J', '杭州市滨江区江南大道 300 号')
  const second = branch(
    2,
    '城西银泰城旗舰体验店（地下一层）',
    'S',
    '杭州市拱墅区丰潭路 380 号银泰城 B1',
  )
  const operator = (
    number: number,
    code: string,
    operatorName: string,
    role: Operator['role'],
    at: Branch,
  ): Operator => ({
    id: id * 100 + number,
    code,
    name: operatorName,
    password: 'demo',
    branch: at,
    role,
  })
  return {
    id,
    code: String(id),
    name,
    phone: '0571-88001234',
    edition,
    branches: [headOffice, ownStore, second, franchise],
    operators: [
      {
        ...operator(1, '1001', '林晓梅', 'owner', headOffice),
        bound: [`138000${id}`, `lin${id}@example.com`, `5${id}`],
      },
      operator(2, '1002', '陈志强', 'manager', ownStore),
      operator(3, '1003', '王小燕', 'clerk', ownStore),
      operator(4, '1004', '赵德海', 'franchisee', franchise),
      { ...operator(5, '1005', '周凯', 'clerk', ownStore), isLocked: true },
      { ...operator(6, '1006', '孙丽', 'clerk', ownStore), isTillOnly: true, salesmanId: 2 },
      // Has the name of a colleague.
      { ...operator(7, '1007', '王小燕', 'clerk', second), isTillOnly: true },
    ],
  }
}
