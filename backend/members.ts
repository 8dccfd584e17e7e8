import { perTenant } from './goods'
import { newerPage, type Paging } from './paging'
import { ok, type Area, type Ask } from './server'

export interface Member {
  Id: number
  /** Mostly a phone number. */
  Code: string
  Name: string
  MemberCategoryId: number
}

const SURNAMES = '王李张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗'
const NAMES = ['小明', '丽华', '建国', '秀英', '志强', '婷婷', '']

export const memberCategories = [
  { Id: 1, Code: '01', Name: '普通会员' },
  { Id: 2, Code: '02', Name: '银卡会员' },
  { Id: 3, Code: '03', Name: '金卡会员' },
]

export const membersOf = perTenant((): Member[] =>
  Array.from({ length: 64 }, (_, index) => {
    const name = NAMES[index % NAMES.length]
    return {
      Id: index + 1,
      Code: String(13_800_138_000 + index * 37),
      // Some have given nothing but their phone.
      Name: name ? `${SURNAMES[index % SURNAMES.length]}${name}` : '',
      MemberCategoryId: (index % 3) + 1,
    }
  }),
)

export const documentTypes = [
  { Code: 'PI', Name: '采购收货', Type: 'IO' },
  { Code: 'RO', Name: '采购退货', Type: 'IO' },
  { Code: 'SW', Name: '批发销售', Type: 'IO' },
  { Code: 'SR', Name: '批发退货', Type: 'IO' },
  { Code: 'BS', Name: '报损', Type: 'IO' },
  { Code: 'LS', Name: '领用', Type: 'IO' },
  { Code: 'SA', Name: '库存调整', Type: 'IO' },
  { Code: 'IO', Name: '其他入库', Type: 'IO' },
  { Code: 'OO', Name: '其他出库', Type: 'IO' },
  { Code: 'DB', Name: '调拨出库', Type: 'IO' },
  { Code: 'SH', Name: '调拨入库', Type: 'IO' },
  { Code: 'DO', Name: '配送出库', Type: 'IO' },
  { Code: 'DI', Name: '配送入库', Type: 'IO' },
  { Code: 'JG', Name: '加工', Type: 'IO' },
  { Code: 'WR', Name: '品牌收货', Type: 'IO' },
  { Code: 'CR', Name: '盘点差异', Type: 'IO' },
  { Code: 'PO', Name: '采购订单', Type: 'PO' },
]

export const members: Area = {
  calls: {
    'api/v1/member/query': ({ tenant, params }: Ask<Paging & { Query?: string }>) =>
      ok(
        newerPage(
          membersOf(tenant).filter(({ Code, Name }) =>
            `${Code} ${Name}`.includes(params.Query ?? ''),
          ),
          params,
        ),
      ),
    'api/v1/MemberCategory/Query': ({ params }: Ask<Paging>) =>
      ok(newerPage(memberCategories, params)),
    'api/v1/SheetNo/query': ({ params }: Ask<{ Type?: string }>) =>
      ok(documentTypes.filter(({ Type }) => !params.Type || Type === params.Type)),
  },
}
