/*
 * Makes up the members of a tenant and finds them for other modules. Each field comes from the
 * member's index by remainders, so the mix of gaps, levels and labels is the same on each start,
 * while dates count back from today. forMember wraps calls about one member, so that the lookup
 * and the refusal are written once.
 */
import dayjs from 'dayjs'
import { TenantType } from '../src/common/enums'
import { perTenant } from './goods'
import { newerPage, type Paging } from './paging'
import { salesmen } from './partners'
import { ok, refuse, type Answer, type Area, type Ask } from './server'
import type { Tenant } from './world'

/** What isn't known of a member is an empty text. */
export interface Member {
  /**
   * Counts from 1, one more than the index.
   */
  Id: number
  /** Mostly a phone number. */
  Code: string
  CardNo: string
  Name: string
  Phone: string
  Sex: 'M' | 'W' | ''
  Birthday: string
  /**
   * The Id of a level in memberLevels. Members take 1, 2 and 3 in turn, so each of the levels
   * there at the start is in use.
   */
  MemberCategoryId: number
  /**
   * 0 when there are no salesmen.
   */
  SalesmanId: number
  CreateDate: string
  /** The last visit. */
  VisitedTime: string
  /**
   * Starts at three points for each yuan of SavingRemainAmt.
   */
  RemainScore: number
  SavingRemainAmt: number
  LabelIds: number[]
}

/**
 * Picked by index, so a surname must be a single character. Twenty surnames and seven given names
 * share no factor, so a pair returns only after 140 members.
 */
const SURNAMES = '王李张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗'
const NAMES = ['小明', '丽华', '建国', '秀英', '志强', '婷婷', '']

/** Enough for the corner shop to be told what more it could do with them. */
const MANY = 2368
const FEW = 64

export const membersOf = perTenant(({ edition }): Member[] =>
  Array.from({ length: edition === TenantType.rt ? MANY : FEW }, (_, index) => createMember(index)),
)

function createMember(index: number): Member {
  const name = NAMES[index % NAMES.length]
  // Steps of 37 make every code different and keep it at eleven digits; index 2 gives 13800138074.
  const Code = String(13_800_138_000 + index * 37)
  const daysAgo = (days: number) => dayjs().subtract(days, 'day')
  // Always a whole number from 120 to 759. Index 0 gives 120 + 37 = 157, and so 471 points.
  const SavingRemainAmt = 120 + (((index + 1) * 37) % 640)
  return {
    Id: index + 1,
    Code,
    CardNo: `VIP${String(index + 1).padStart(6, '0')}`,
    // Some have given nothing but their phone, and some not even that.
    Name: name ? `${SURNAMES[index % SURNAMES.length]}${name}` : '',
    Phone: index % 9 === 4 ? '' : index % 9 === 2 ? '0571-88001234' : Code,
    Sex: index % 8 === 5 ? '' : index % 2 ? 'W' : 'M',
    Birthday: index % 5 === 3 ? '' : daysAgo(9000 + index * 97).format('YYYY-MM-DD'),
    MemberCategoryId: (index % 3) + 1,
    SalesmanId: salesmen[index % salesmen.length]?.Id ?? 0,
    CreateDate: daysAgo(index * 3).format('YYYY-MM-DD'),
    VisitedTime: index % 4 === 1 ? '' : daysAgo(index % 50).format('YYYY-MM-DDTHH:mm:ss'),
    RemainScore: SavingRemainAmt * 3,
    SavingRemainAmt,
    LabelIds: index % 3 ? [] : [1, 2],
  }
}

/**
 * The Id may be text, because memberById turns it into a number.
 */
export interface OfMember {
  MemberId: number | string
}

export const memberById = (tenant: Tenant, id: unknown) =>
  membersOf(tenant).find(({ Id }) => Id === Number(id))

/** A call about one member, who may no longer exist. */
export const forMember =
  <Own extends OfMember>(answer: (member: Member, ask: Ask<Own>) => Answer) =>
  (ask: Ask<Own>) => {
    const member = memberById(ask.tenant, ask.params.MemberId)
    return member ? answer(member, ask) : refuse('会员不存在')
  }

/**
 * Type is the group that SheetNo/query filters by, and only 采购订单 is in PO. IO and PO also occur as
 * codes, which have nothing to do with the group.
 */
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

/**
 * The search is the same as isFound in memberLevels, but that module imports this one, so using it
 * here would close an import circle.
 */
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
    'api/v1/SheetNo/query': ({ params }: Ask<{ Type?: string }>) =>
      ok(documentTypes.filter(({ Type }) => !params.Type || Type === params.Type)),
  },
}
