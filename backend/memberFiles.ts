/*
 * Answers calls on the members' files: searching and grouping them, choosing them by conditions,
 * and reading or changing one member's details, labels, notes and purchases. Groups, labels and
 * notes are lists kept for the tenant, while a member's own facts are changed on the member object
 * that membersOf also gives. For a choice by conditions, conditionOf turns each condition into a
 * test, with daysOf giving its period and figures the number to compare, and select keeps the
 * members who pass them all.
 */
import dayjs from 'dayjs'
import type { MemberCondition, MemberFilter } from '../src/services/member'
import { ratio } from './amounts'
import { perTenant } from './goods'
import { couponsOf } from './memberCoupons'
import { levelsOf } from './memberLevels'
import { forMember, memberById, membersOf, type Member, type OfMember } from './members'
import { olderPage, type Paging } from './paging'
import { salesmen } from './partners'
import { linesOf } from './receipts'
import { ok, refuse, type Area, type Ask } from './server'
import { ticketsIn, type Ticket } from './tills'
import type { Tenant } from './world'

/**
 * Groups hold the Ids of members, not the members themselves.
 */
const groupsOf = perTenant(() => [{ Id: 1, Name: '老顾客', members: [1, 2, 3, 5, 8] }])

const labelsOf = perTenant(() =>
  ['会员日必到', '咖啡&甜点', '只买打折', '家有萌宝'].map((Name, index) => ({
    Id: index + 1,
    Name,
  })),
)

const notesOf = perTenant(() => [
  {
    MemberId: 1,
    OperTime: dayjs().subtract(3, 'day').format(),
    Content: '喜欢低糖的，新品到货通知',
  },
  { MemberId: 1, OperTime: dayjs().subtract(90, 'day').format(), Content: '储值快用完了' },
])

const nameIn = (named: { Id: number; Name: string }[], id: number) =>
  named.find(({ Id }) => Id === id)?.Name

/** This week's new members, and who has their birthday this month. */
const fixedGroups: Record<number, (member: Member) => boolean> = {
  // Group 0, the default, is everybody. The others here have negative numbers, so they can't clash
  // with stored groups, which count up from 1.
  0: () => true,
  // A blank birthday gives an invalid date whose month is NaN, which equals no month, so the
  // member is left out.
  [-1]: ({ Birthday }) => dayjs(Birthday).month() === dayjs().month(),
  [-2]: ({ CreateDate }) => !dayjs(CreateDate).isBefore(dayjs().startOf('week')),
}

interface ListAsk extends Paging {
  MemberCondition?: string
  GroupId?: number
  /**
   * When set, the whole result is sent instead of a page.
   */
  isAll?: 0 | 1
  SalesmanId?: number
}

function list({ tenant, params }: Ask<ListAsk>) {
  const { MemberCondition = '', GroupId = 0, isAll, SalesmanId } = params
  const groups = groupsOf(tenant)
  const group = groups.find(({ Id }) => Id === GroupId)
  // The fixed groups come first, then the stored ones. A number that fits neither gives an empty
  // list, not an error.
  const isIn = fixedGroups[GroupId] ?? (({ Id }: Member) => group?.members.includes(Id))
  // No salesman, or 0, means any. The text may be a part of the name, card number or phone, and an
  // empty one fits all.
  const found = membersOf(tenant).filter(
    (member) =>
      isIn(member) &&
      (!SalesmanId || member.SalesmanId === SalesmanId) &&
      [member.Name, member.CardNo, member.Phone].some((text) => text.includes(MemberCondition)),
  )
  // TotalCount is taken before paging, so it covers the members on all pages.
  return ok(null, {
    MemberGroupList: groups.map(({ Id, Name }) => ({ Id, Name })),
    MemberList: (isAll ? found : olderPage(found, params)).map((member) => ({
      ...member,
      MemberCategoryName: nameIn(levelsOf(tenant), member.MemberCategoryId),
      SalesmanName: nameIn(salesmen, member.SalesmanId),
      MemberMaintenanceRecordTime: member.VisitedTime || null,
    })),
    TotalCount: found.length,
  })
}

function createGroup({ tenant, params }: Ask<{ GroupName: string; MemberIdList: number[] }>) {
  const groups = groupsOf(tenant)
  const { GroupName: Name, MemberIdList } = params
  if (groups.some((group) => group.Name === Name)) return refuse('分组名称已存在')
  if (MemberIdList.length === 0) return refuse('分组没有会员')
  // Groups are only added at the end, so the last has the highest Id. With none left the numbers
  // start again at 1.
  groups.push({ Id: (groups.at(-1)?.Id ?? 0) + 1, Name, members: MemberIdList })
  return ok()
}

function deleteGroup({ tenant, params }: Ask<{ GroupId: number }>) {
  const groups = groupsOf(tenant)
  const place = groups.findIndex(({ Id }) => Id === params.GroupId)
  // This must come before splice, for which -1 would mean the last group.
  if (place < 0) return refuse('分组不存在')
  groups.splice(place, 1)
  return ok()
}

/** The periods that conditions name, by the number of their list, as first and last day. */
const periods: [unit: 'day' | 'week' | 'month', first: number, last: number][][] = [
  [
    ['day', -14, 0],
    ['month', -1, 0],
    ['month', -2, 0],
  ],
  [
    ['week', 0, 0],
    ['week', -1, -1],
    ['month', 0, 0],
    ['month', -1, -1],
  ],
  [
    ['week', 0, 0],
    ['week', 1, 1],
    ['month', 0, 0],
    ['month', 1, 1],
  ],
]

/**
 * Range picks a list counted from 0 and Type an entry counted from 1. Range 1 with Type 2 is all
 * of last week. Range 0 with Type 2 runs from the first day of last month to the end of this
 * month, because both ends are widened to whole units.
 */
function daysOf({ Date: period }: MemberCondition): [first: string, last: string] {
  // A condition without a period gets the first entry: today and the 14 days before it.
  const { Range = 0, Type = 1 } = period ?? {}
  // Numbers outside the lists fall back to today alone.
  const [unit, first, last] = periods[Range]?.[Type - 1] ?? ['day', 0, 0]
  const day = (count: number) => dayjs().add(count, unit)
  return [day(first).startOf(unit).format('YYYY-MM-DD'), day(last).endOf(unit).format('YYYY-MM-DD')]
}

const amountOf = (tickets: Ticket[]) => tickets.reduce((sum, { amount }) => sum + amount, 0)

/** What a member bought in a period, or has, by the codes of the conditions. */
const figures: Record<string, (member: Member, tenant: Tenant, tickets: Ticket[]) => number> = {
  CumulativeSaleAmount: (_member, _tenant, tickets) => amountOf(tickets),
  AverageSaleAmount: (_member, _tenant, tickets) => ratio(amountOf(tickets), tickets.length),
  CumulativeSaleCount: (_member, _tenant, tickets) => tickets.length,
  // Counts from the latest ticket, so it needs them sorted oldest first. Without a ticket it
  // counts from time 0, many thousands of days, which puts the member among those longest away.
  UnSaleDuration: (_member, _tenant, tickets) => dayjs().diff(tickets.at(-1)?.time ?? 0, 'day'),
  // Worked out from the balance, rounded up to whole hundreds: 250 left gives an amount of 300
  // here and a count of 3 below.
  CumulativeSavingAmount: ({ SavingRemainAmt }) => Math.ceil(SavingRemainAmt / 100) * 100,
  CumulativeSavingCount: ({ SavingRemainAmt }) => Math.ceil(SavingRemainAmt / 100),
  MemberAmount: ({ SavingRemainAmt }) => SavingRemainAmt,
  MemberScore: ({ RemainScore }) => RemainScore,
  CouponUseCount: ({ Id }, tenant) => couponsOf(tenant, Id, 1).length,
  CouponRemainCount: ({ Id }, tenant) => couponsOf(tenant, Id, 0).length,
  CouponCount: ({ Id }, tenant) => couponsOf(tenant, Id).length,
}

/**
 * Does the work that is the same for all members once, such as finding the period and the tickets,
 * and returns a test to run on each member.
 */
function conditionOf(ask: Ask, condition: MemberCondition): (member: Member) => boolean {
  const { Code, RangeText, SelectText } = condition
  const [first, last] = daysOf(condition)
  // Without a selection nobody is chosen.
  const isChosen = (id: number) => SelectText?.Value.some(({ Id }) => Id === id) ?? false
  if (Code === 'MemberCategory') return ({ MemberCategoryId }) => isChosen(MemberCategoryId)
  if (Code === 'Saleman') return ({ SalesmanId }) => isChosen(SalesmanId)
  // Both sides are text with the year first, so comparing text compares dates. The first and last
  // day both count.
  if (Code === 'MemberCreateDate') return ({ CreateDate: day }) => first <= day && day <= last
  // The birthday is tried in the year of the first day and in that of the last. For a period from
  // 30 December to 5 January, a birthday on 3 January fits only in the second.
  if (Code === 'Birthday') {
    // The period may reach into the next year.
    const comes = (birthday: string) =>
      [first, last].map((day) => day.slice(0, 4) + birthday.slice(4))
    // A blank birthday would leave just the year, which counts as inside a period that crosses New
    // Year, so it is ruled out first.
    return ({ Birthday }) =>
      Birthday !== '' && comes(Birthday).some((day) => first <= day && day <= last)
  }
  const asked = { ...ask, params: { StartDate: first, EndDate: last } }
  const isSale = /Sale/.test(Code)
  // Tickets are fetched only for codes with Sale in them, as the other figures don't use them. The
  // order, oldest first, is what UnSaleDuration relies on.
  const tickets = isSale ? ticketsIn(asked).toSorted((a, b) => a.time.localeCompare(b.time)) : []
  // A missing bound is 0, so with neither given only a figure of 0 passes.
  const { BeginValue = 0, EndValue = 0 } = RangeText ?? {}
  return (member) => {
    // Compares the objects themselves, so tickets must hold the very members that membersOf gives.
    const own = tickets.filter((ticket) => ticket.member === member)
    // An unknown code counts as 0. With bounds of 100 and 500, a member with tickets of 80 and 150
    // has a CumulativeSaleAmount of 230 and passes.
    const figure = figures[Code]?.(member, ask.tenant, own) ?? 0
    return BeginValue <= figure && figure <= EndValue
  }
}

function select(ask: Ask<{ Filters: MemberFilter[]; Pager: Paging }>) {
  // The items of all filters go into one list, and a member must meet every one. With no
  // conditions everybody passes.
  const conditions = ask.params.Filters.flatMap(({ Items }) =>
    Items.map((condition) => conditionOf(ask, condition)),
  )
  const found = membersOf(ask.tenant).filter((member) => conditions.every((meets) => meets(member)))
  const page = olderPage(found, ask.params.Pager)
  return ok(null, {
    MarketingMemeberList: page.map(({ MemberCategoryId, ...member }) => ({
      ...member,
      CategoryName: nameIn(levelsOf(ask.tenant), MemberCategoryId),
    })),
    TotolCount: found.length,
    // Nobody knows whether the others would be among them.
    MemberIdList: page.map(({ Id }) => Id),
  })
}

const show = forMember((member, { tenant }) => {
  // Takes out the fields that are sent in another form or not at all; the rest goes out as it is.
  const { LabelIds, Birthday, VisitedTime, MemberCategoryId, ...facts } = member
  // Blank dates are sent as null, and the birthday gets a midnight time.
  return ok(null, {
    QvToolMemberDetails: {
      ...facts,
      Birthday: Birthday ? `${Birthday}T00:00:00` : null,
      QvToolLastVisitedTime: VisitedTime || null,
      MemberCategoryName: nameIn(levelsOf(tenant), MemberCategoryId),
    },
    MemberLabelList: labelsOf(tenant).filter(({ Id }) => LabelIds.includes(Id)),
  })
})

type Profile = Pick<Member, 'Name' | 'Phone' | 'Sex' | 'Birthday'>

const update = forMember<OfMember & Profile>((member, { tenant, params }) => {
  const { Name, Phone, Sex, Birthday } = params
  const isTaken = membersOf(tenant).some((one) => one !== member && one.Phone === Phone)
  // A member may keep a phone that another also has, so that the other facts can still be edited.
  // Only changing to a taken one is refused.
  if (isTaken && Phone !== member.Phone) return refuse('该手机号已是其他会员')
  Object.assign(member, { Name, Phone, Sex, Birthday })
  return ok()
})

function createLabel({ tenant, params }: Ask<{ LabelName: string }>) {
  const labels = labelsOf(tenant)
  const { LabelName: Name } = params
  if (labels.some((label) => label.Name === Name)) return refuse('标签已存在')
  // New labels go in front, so the highest Id is searched for instead of read from one end.
  labels.unshift({ Id: Math.max(...labels.map(({ Id }) => Id)) + 1, Name })
  return ok()
}

/**
 * Gives at most five notes, none older than two months. Since new notes are put in front, the cut
 * keeps the latest; the starting note from 90 days ago doesn't show.
 */
const listNotes = ({ tenant, params }: Ask<OfMember>) =>
  ok(
    notesOf(tenant)
      .filter(({ MemberId }) => MemberId === Number(params.MemberId))
      .filter(({ OperTime }) => dayjs(OperTime).isAfter(dayjs().subtract(2, 'month')))
      .slice(0, 5),
  )

/** What a member bought, newest first. */
function listPurchases(
  ask: Ask<OfMember & { BeginDate: string; EndDate: string; BranchId: number }>,
) {
  const { tenant, params } = ask
  // ticketsIn takes the first day as StartDate, hence the new name.
  const { BeginDate: StartDate, EndDate, BranchId } = params
  const member = memberById(tenant, params.MemberId)
  // The first half of the filter matters when the member isn't found: undefined would otherwise
  // equal the missing member of tickets bought without one.
  const tickets = ticketsIn({ ...ask, params: { StartDate, EndDate, BranchId } })
    .filter((ticket) => ticket.member && ticket.member === member)
    .toSorted((a, b) => b.time.localeCompare(a.time))
  // One row for each line of a ticket, with the ticket's time, so rows of one ticket stay
  // together.
  const MemberConsumptionDetaillList = tickets.flatMap((ticket) =>
    linesOf(tenant, ticket).map((line) => ({ ...line, OperDate: ticket.time })),
  )
  return ok(null, { MemberConsumptionDetaillList })
}

export const memberFiles: Area = {
  calls: {
    'qvtool/ClientQVTool/MarketingGetMemberList': list,
    'qvtool/ClientQVTool/MemberGroupCreate': createGroup,
    'qvtool/ClientQVTool/MemberGroupDelete': deleteGroup,
    'qvtool/ClientQVTool/MemberMarketingQueryMemberList': select,
    'qvtool/ClientQVTool/GetMemberDetail': show,
    'qvtool/ClientQVTool/MemberUpdate': update,
    'qvtool/ClientQVTool/MemberVisitedTimeUpdate': forMember<OfMember & { VisitedTime: string }>(
      (member, { params }) => {
        // Stored as sent. While it is blank, the list and the details show null.
        member.VisitedTime = params.VisitedTime
        return ok()
      },
    ),
    'qvtool/ClientQVTool/GetMemberLabelList': ({ tenant }) =>
      ok(null, { MemberLabelList: labelsOf(tenant) }),
    'qvtool/ClientQVTool/MemberLabelCreate': createLabel,
    'qvtool/ClientQVTool/MemberLabelUpdate': forMember<OfMember & { MemberLabelId: number }>(
      (member, { params }) => {
        // Adds the label to the member only; labelsOf holds what there is to choose from.
        member.LabelIds = [...member.LabelIds, params.MemberLabelId]
        return ok()
      },
    ),
    'qvtool/ClientQVTool/MemberLabelDelete': forMember<OfMember & { IdList: number[] }>(
      (member, { params }) => {
        // Takes labels off the member and leaves them in the tenant's list. Ids the member doesn't
        // have are ignored.
        member.LabelIds = member.LabelIds.filter((id) => !params.IdList.includes(id))
        return ok()
      },
    ),
    'qvtool/QVTMiniProgram/QuryMemberMaintenanceRecords': listNotes,
    'qvtool/QVTMiniProgram/AddMemberMaintenanceRecords': forMember<OfMember & { Content: string }>(
      ({ Id: MemberId }, { tenant, params: { Content } }) => {
        // Must go in front, as listNotes cuts from the start of the list.
        notesOf(tenant).unshift({ MemberId, OperTime: dayjs().format(), Content })
        return ok()
      },
    ),
    'qvtool/ClientQVTool/MemberConsumptionDetailQuery': listPurchases,
  },
}
