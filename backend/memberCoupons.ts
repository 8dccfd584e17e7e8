/*
 * Keeps the coupons of a tenant's members and answers calls to list, show, use and push them. All
 * coupons of a tenant sit in one list, newest first, and enter it through give, both when the list
 * is first filled and when push hands out more. The offers and packages to choose from are the
 * same for all tenants and point into kinds, from which give copies the terms into a member's
 * coupon.
 */
import dayjs from 'dayjs'
import type { CouponStatus, Push, PushMember } from '../src/services/member'
import { perTenant } from './goods'
import { memberById, membersOf, type OfMember } from './members'
import { olderPage, type Paging } from './paging'
import { onlyWith } from './permission'
import { ok, refuse, type Area, type Ask } from './server'
import type { Tenant } from './world'

interface Kind {
  Name: string
  Type: string
  /**
   * For discounts the percentage still to pay, so 85 is 15 off a hundred. For vouchers the amount
   * taken off.
   */
  Value: number
  /**
   * With 0 there is no least amount to spend.
   */
  MinimumConsumeAmt: number
  IncludeGoods?: string
  ExceptionGoods?: string
}

/**
 * The order matters: a GiftVoucherId is a place in this list counted from 1, and packages are cut
 * from neighbours. Put new kinds at the end, or known Ids will mean other coupons.
 */
const kinds: Kind[] = [
  { Name: '全场八五折', Type: '全场折扣券', Value: 85, MinimumConsumeAmt: 50 },
  {
    Name: '鲜奶九折',
    Type: '单品折扣券',
    Value: 90,
    MinimumConsumeAmt: 0,
    IncludeGoods: '纯牛奶250ml',
  },
  { Name: '饮料八折', Type: '类别折扣券', Value: 80, MinimumConsumeAmt: 20, IncludeGoods: '饮料' },
  { Name: '生日蛋糕一份', Type: '兑换券', Value: 0, MinimumConsumeAmt: 0 },
  {
    Name: '新会员见面礼：全场满一百减十元（烟酒除外，节假日通用）',
    Type: '全场代金券',
    Value: 10,
    MinimumConsumeAmt: 100,
    ExceptionGoods: '烟、酒',
  },
  {
    Name: '大米立减',
    Type: '单品代金券',
    Value: 5.5,
    MinimumConsumeAmt: 30,
    IncludeGoods: '东北大米',
  },
  { Name: '零食立减', Type: '类别代金券', Value: 3, MinimumConsumeAmt: 25, IncludeGoods: '零食' },
]

interface Coupon extends Kind {
  MemberId: number
  CodeNo: string
  Status: CouponStatus
  ValidStartDate: string
  ValidEndDate: string
  Description?: string
}

const day = (days: number) => dayjs().add(days, 'day').format('YYYY-MM-DDTHH:mm:ss')

function give(coupons: Coupon[], MemberId: number, kind: Kind, Status: CouponStatus = 0) {
  // The length is read before the coupon goes in, so the first one for member 1 gets 900001000000.
  // Codes stay distinct because the list only grows. Status 2 ends yesterday, the others in 30
  // days.
  coupons.unshift({
    ...kind,
    MemberId,
    CodeNo: `9${String(MemberId).padStart(5, '0')}${String(coupons.length).padStart(6, '0')}`,
    Status,
    ValidStartDate: day(-20),
    ValidEndDate: day(Status === 2 ? -1 : 30),
    Description: '每次限用一张，不找零。',
  })
}

/** The first member has a page full and more, and some have none. */
const allCouponsOf = perTenant((tenant) => {
  const coupons: Coupon[] = []
  for (const { Id } of membersOf(tenant).slice(0, 64)) {
    // Member 2 gets 10 coupons and member 12 gets none, as 60 divides evenly by 12.
    const count = Id === 1 ? 24 : (Id * 5) % 12
    // Counts down because give adds at the front, which leaves number 0 first.
    for (let n = count - 1; n >= 0; n--) {
      // Of the first member's 24 coupons, 16 get status 0, 5 get status 1 and 3 get status 2.
      const Status = n < 22 && n % 10 < 7 ? 0 : n % 2 ? 1 : 2
      give(coupons, Id, kinds[n % kinds.length] as Kind, Status)
    }
  }
  return coupons
})

/**
 * Compares with undefined because 0 is a real status. The coupons are the stored ones, not copies,
 * so a change made to one lasts.
 */
export const couponsOf = (tenant: Tenant, memberId: number, status?: CouponStatus) =>
  allCouponsOf(tenant).filter(
    ({ MemberId, Status }) => MemberId === memberId && (status === undefined || Status === status),
  )

function list({ tenant, params }: Ask<Paging & OfMember & { Status: CouponStatus }>) {
  // Both may come as text. A missing Status becomes NaN and finds nothing, instead of everything.
  const found = couponsOf(tenant, Number(params.MemberId), Number(params.Status) as CouponStatus)
  return ok(null, {
    GiftVoucherList: olderPage(found, params),
    TotalPages: Math.ceil(found.length / 20),
  })
}

function show({ tenant, params }: Ask<OfMember & { CodeNo: string }>) {
  const coupon = couponsOf(tenant, Number(params.MemberId)).find(
    ({ CodeNo }) => CodeNo === String(params.CodeNo),
  )
  if (!coupon) return refuse('优惠券不存在')
  // The names of all the tenant's branches, joined into one text.
  const TenantName = tenant.branches.map(({ Name }) => Name).join('、')
  return ok(null, { GiftVoucherList: [{ ...coupon, TenantName }] })
}

function writeOff({ tenant, params }: Ask<{ Id: string }>) {
  // Id holds a coupon's CodeNo, looked up among all members of the tenant.
  const coupon = allCouponsOf(tenant).find(({ CodeNo }) => CodeNo === params.Id)
  if (!coupon) return refuse('优惠券不存在')
  // Only status 0 can be used, so a second try with the same code is refused.
  if (coupon.Status !== 0) return refuse('优惠券已使用或已失效')
  coupon.Status = 1
  return ok()
}

/**
 * Offers run through the kinds again and again: the eighth, number 507, is for kind 1 once more.
 * Every third one, from the first, shows dates, which are fixed when the module loads.
 */
const offers = Array.from({ length: 25 }, (_, index) => ({
  CouponPutInId: 500 + index,
  GiftVoucherId: (index % kinds.length) + 1,
  GiftVoucherName: `${kinds[index % kinds.length]?.Name}（第${index + 1}期）`,
  ValidString: index % 3 ? '领取后30天内有效' : `${day(0).slice(0, 10)}至${day(30).slice(0, 10)}`,
}))

/**
 * Each package holds three kinds in a row; the second has the second to fourth.
 */
const packages = ['生日礼包', '新会员礼包', '周末家庭日超值组合礼包（含饮料、零食、大米券）'].map(
  (Name, index) => ({ Id: index + 1, Name, kinds: kinds.slice(index, index + 3) }),
)

type OfferAsk = Paging & { GiftVoucherName?: string }

const listOffers = ({ params }: Ask<OfferAsk>) => {
  // Without a name the empty text matches all offers.
  const { GiftVoucherName: text = '' } = params
  const found = offers.filter(({ GiftVoucherName }) => GiftVoucherName.includes(text))
  return ok(null, { QvToolGiftVoucherList: olderPage(found, params) })
}

const listPackages = ({ params }: Ask<OfferAsk>) => {
  const found = packages.filter(({ Name }) => Name.includes(params.GiftVoucherName ?? ''))
  // The kinds are left out of the answer and stay here for kindsIn.
  return ok(null, {
    QvToolGiftVoucherPackagesList: olderPage(found, params).map(({ Id, Name }) => ({ Id, Name })),
  })
}

function kindsIn(pushed: Push): Kind[] {
  // A push of type 1 carries no coupon.
  if (pushed.PushType === 1) return []
  if (pushed.PushType === 2) {
    return packages.find(({ Id }) => Id === pushed.GiftVoucherPackageId)?.kinds ?? []
  }
  const { GiftVoucherId } = pushed.QvToolGiftVoucherModel
  // A slice gives one kind or none, so an Id of 0 or beyond the end yields an empty list: Id 3
  // takes the third, Id 8 nothing.
  return kinds.slice(GiftVoucherId - 1, GiftVoucherId)
}

function push({ tenant, params }: Ask<Push & { MemberList: PushMember[] }>) {
  // Unknown members drop out here, and the push is refused only if nobody is left.
  const members = params.MemberList.flatMap(({ MemberId }) => memberById(tenant, MemberId) ?? [])
  if (members.length === 0) return refuse('请先选择会员')
  // Type 1 reaches only members with a phone, and the message counts just those.
  const reached = params.PushType === 1 ? members.filter(({ Phone }) => Phone) : members
  for (const { Id } of reached) {
    for (const kind of kindsIn(params)) give(allCouponsOf(tenant), Id, kind)
  }
  return { ...ok(), Message: `推送成功，共${reached.length}位会员` }
}

export const memberCoupons: Area = {
  calls: {
    'qvtool/ClientQVTool/MGiftVoucher': list,
    'qvtool/ClientQVTool/GiftVoucherInfo': show,
    'ostrel/clientostrel/CancelGiftVoucher': writeOff,
    'qvtool/ClientQVTool/GetCouponPutInGiftVoucherList': listOffers,
    'qvtool/ClientQVTool/GetGiftVoucherPackagesList': listPackages,
    ...onlyWith('memberCoupon', { 'qvtool/ClientQVTool/CouponPutInGiftVoucherPush': push }),
  },
}
