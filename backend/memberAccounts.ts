/*
 * Answers calls on a member's points, on opening a card, on pictures of codes for a salesman, and
 * on recharges that wait to be credited or cancelled. Both ways of changing points end in
 * changePoints, which keeps the balance from going below zero. Recharges live in a list for the
 * tenant: showRecharge and settle look one up through rechargeOf, and settle marks it, may raise
 * the member's SavingRemainAmt, and notes the success that showRecharge lists later.
 */
import dayjs from 'dayjs'
import { formatFloatOfNum } from '../src/common/numberFormat'
import type {
  AbnormalRecharge,
  MemberGift,
  NewCard,
  OneRecharge,
  RechargeDetail,
} from '../src/services/member'
import { goodsOf, perTenant } from './goods'
import { levelOf } from './memberLevels'
import { forMember, memberById, membersOf, type Member, type OfMember } from './members'
import { codePicture } from './officialAccount'
import { onlyWith } from './permission'
import { ok, refuse, type Area, type Ask } from './server'
import type { Tenant } from './world'

// Points

/** Pieces that don't cost a round number of points, none with a picture, and fewer than offered. */
function giftsOf(tenant: Tenant): MemberGift[] {
  const [water, juice, tea] = goodsOf(tenant).goods
  // The default also steps in when juice or tea is missing, since it stands in for undefined. With
  // no goods at all the name is empty.
  const gift = (Id: number, goods = water) => ({
    Id,
    ItemName: goods?.Name ?? '',
    ItemImagePath: goods?.ImagePath,
  })
  return [
    { ...gift(1), Qty: 3, Score: 10, LimiteQty: 6 },
    { ...gift(2, juice), ItemImagePath: null, Qty: 1, Score: 500, LimiteQty: 2 },
    { ...gift(3, tea), Qty: 4, Score: 20, LimiteQty: 2 },
  ]
}

function find({ tenant, params }: Ask<{ MemberCode: string; isQueryGift: boolean }>) {
  const { MemberCode, isQueryGift } = params
  // The text must equal a code, card number or phone in full, and the first member that fits is
  // taken.
  const member = membersOf(tenant).find((one) =>
    [one.Code, one.CardNo, one.Phone].includes(MemberCode),
  )
  if (!member) return refuse('会员不存在')
  const { Id: MemberId, Code, CardNo, Name, Phone, MemberCategoryId, RemainScore } = member
  // Spreading false adds nothing, so MemberGifts is absent unless it was asked for.
  return ok(null, {
    MemberId,
    MemberCode: Code,
    CardNo,
    Name,
    Phone,
    MemberCategoryName: levelOf(tenant, MemberCategoryId)?.Name,
    RemainScore,
    ...(isQueryGift && { MemberGifts: giftsOf(tenant) }),
  })
}

/**
 * Takes a signed change and checks before it writes, so a refusal leaves the points as they were:
 * 10 points and a change of -30 would give -20 and are refused.
 */
function changePoints(member: Member, points: number) {
  const after = formatFloatOfNum(member.RemainScore + points)
  if (after < 0) return refuse('积分不足')
  member.RemainScore = after
  return ok(after)
}

/**
 * Score is the change, not the new total. RemainScore is the balance the caller last saw: if it
 * saw 100 and 20 have been spent since, the change is refused instead of being made on old
 * figures.
 */
const updateScore = forMember<OfMember & { Score: number; RemainScore: number }>(
  (member, { params: { Score, RemainScore } }) =>
    RemainScore === member.RemainScore
      ? changePoints(member, Score)
      : refuse('会员积分已变动，请重新查询'),
)

/**
 * Score counts as the cost of a whole line, so lines of 30 and 10 take 40 points together, or
 * nothing at all if the member has fewer.
 */
const exchange = forMember<OfMember & { MemberGifts: MemberGift[] }>(
  (member, { params: { MemberGifts } }) =>
    changePoints(member, -MemberGifts.reduce((sum, { Score }) => sum + Score, 0)),
)

// Cards

function openCard({ tenant, params }: Ask<NewCard>) {
  const members = membersOf(tenant)
  const { Code, CardNo, Name, Phone, Sex, Birthday, MemberCategoryId, SalemanId } = params
  if (members.some((one) => one.Code === Code)) return refuse('会员号已存在')
  // A blank card number skips this check, as the member's code then serves as card number.
  if (CardNo && members.some((one) => one.CardNo === CardNo)) return refuse('会员卡号已存在')
  if (!levelOf(tenant, MemberCategoryId)) return refuse('会员类别不存在')
  // New members go to the front. The Id is one above the highest, which counts on there being at
  // least one member. The request's SalemanId is stored as SalesmanId, turned into a number like
  // the category so that strict comparisons find it.
  members.unshift({
    Id: Math.max(...members.map(({ Id }) => Id)) + 1,
    Code,
    CardNo: CardNo || Code,
    Name,
    Phone,
    Sex,
    Birthday,
    MemberCategoryId: Number(MemberCategoryId),
    SalesmanId: Number(SalemanId),
    CreateDate: dayjs().format('YYYY-MM-DD'),
    VisitedTime: '',
    RemainScore: 0,
    SavingRemainAmt: 0,
    LabelIds: [],
  })
  return ok()
}

type OfSalesman = Ask<{ SalemanId: number | string }>

/**
 * Gives the bare picture data. One of its two callers puts the data prefix in front itself.
 */
const codeOf = ({ tenant, params }: OfSalesman, place: string) =>
  codePicture(`http://localhost/${place}/${tenant.code}?salesman=${params.SalemanId}`)

// Recharges that went wrong

interface Recharge extends AbnormalRecharge {
  MemberId: number
  /** Why it can't be credited. */
  fault?: string
  /**
   * Set on crediting and on cancelling alike. It takes the recharge off the list and stops a
   * second settlement.
   */
  isSettled?: boolean
}

const hoursAgo = (hours: number) => dayjs().subtract(hours, 'hour').format()

/**
 * Builds one recharge for each kind, owned by the member at the same place in the list, so the
 * tenant needs at least five members. The fourth gets Id 703, was made 15 hours ago, paid 103 and
 * has a fault.
 */
const rechargesOf = perTenant((tenant) => {
  const kinds = [
    { TransType: 1 },
    { TransType: 1, fault: '业务处理失败：余额服务超时' },
    { TransType: 3 },
    { TransType: 3, fault: '充值项目返回失败' },
    { TransType: 5, TransTypeName: '礼品卡充值' },
  ]
  return kinds.map((kind, index): Recharge => {
    const { Id: MemberId, Phone, CardNo: Code } = membersOf(tenant)[index] as Member
    const CreateDate = hoursAgo(index * 5)
    return { ...kind, Id: 700 + index, MemberId, CreateDate, Phone, Code, RealPay: 100 + index }
  })
})

/**
 * Newest first, an order that settle keeps by adding at the front.
 */
const successesOf = perTenant(() => [
  { MemberId: 1, Name: '储值充值', OperDate: hoursAgo(50), RealAmount: 200 },
  { MemberId: 3, Name: '洗剪吹十次卡', OperDate: hoursAgo(75), RealAmount: 380 },
])

/**
 * Id and type must both agree. Either may come as text, hence the conversions.
 */
const rechargeOf = ({ tenant, params }: Ask<OneRecharge>) =>
  rechargesOf(tenant).find(
    ({ Id, TransType }) =>
      Id === Number(params.QueryWriteId) && TransType === Number(params.TransType),
  )

const UNKNOWN = '充值单不存在'

function showRecharge(ask: Ask<OneRecharge>) {
  const recharge = rechargeOf(ask)
  const member = memberById(ask.tenant, recharge?.MemberId)
  if (!recharge || !member) return refuse(UNKNOWN)
  const { Id, Phone, Code, CreateDate, RealPay, TransType } = recharge
  const { Name, SavingRemainAmt } = member
  // Phone and code are those noted on the recharge, while name and balance are the member's
  // present ones.
  const detail: RechargeDetail = {
    result: { Name, Phone, Code, SavingRemainAmt, OrderNo: `CZ${Id}`, CreateDate, RealPay },
    detiles: successesOf(ask.tenant).filter(({ MemberId }) => MemberId === member.Id),
    service: TransType === 3 ? { Name: '洗剪吹十次卡', RemainQty: 4 } : null,
  }
  return ok(detail)
}

function settle(ask: Ask<OneRecharge>, isCredited: boolean) {
  const recharge = rechargeOf(ask)
  const member = memberById(ask.tenant, recharge?.MemberId)
  if (!recharge || !member) return refuse(UNKNOWN)
  if (recharge.isSettled) return refuse('该充值单已处理')
  // A fault blocks crediting but not cancelling, so a faulty recharge can still be cleared from
  // the list.
  if (isCredited && recharge.fault) return refuse(recharge.fault)
  // Marked only after all the checks, so a refused recharge stays open.
  recharge.isSettled = true
  if (!isCredited) return ok()
  const RealAmount = Number(recharge.RealPay)
  // Recharge 700 adds its 100 to the balance. Recharge 702 has type 3 and adds nothing, but still
  // gets its line among the successes. Number() above matters here, as adding text would join
  // digits.
  if (recharge.TransType !== 3) member.SavingRemainAmt += RealAmount
  successesOf(ask.tenant).unshift({
    MemberId: member.Id,
    Name: recharge.TransTypeName ?? '储值充值',
    OperDate: dayjs().format(),
    RealAmount,
  })
  return ok()
}

/**
 * Serves the same handlers under two folders. They share the tenant's list, so what is settled
 * through one is gone from the other. The two writes pass through onlyWith, the two reads don't.
 */
const rechargeCalls = (folder: string) => ({
  [`${folder}/QueryWriteOff`]: ({ tenant }: Ask) =>
    ok(rechargesOf(tenant).filter(({ isSettled }) => !isSettled)),
  [`${folder}/QueryWriteOffDetail`]: showRecharge,
  ...onlyWith('ostrelVerification', {
    [`${folder}/WriteOff`]: (ask: Ask<OneRecharge>) => settle(ask, true),
    [`${folder}/CancelWriteOff`]: (ask: Ask<OneRecharge>) => settle(ask, false),
  }),
})

export const memberAccounts: Area = {
  calls: {
    'qvtool/member/GetByMemberCode': find,
    'qvtool/member/MemberScoreExchange': exchange,
    ...onlyWith('pointsChange', { 'qvtool/member/MemberScoreUpdate': updateScore }),

    'qvtool/QVTMiniProgram/OpenCrad': openCard,
    'qvtool/QVTMiniProgram/DownloadMiniProgramCode': (ask: OfSalesman) =>
      ok({ qrcode: codeOf(ask, 'join') }),
    'qvtool/ClientQVTool/KstMemberMiniProgram': (ask: OfSalesman) =>
      ok({ VipImageUrl: `data:image/png;base64,${codeOf(ask, 'shop')}` }),

    ...rechargeCalls('qvtool/writeoff'),
    ...rechargeCalls('qvtool/ClientQVToolWriteOff'),
  },
}
