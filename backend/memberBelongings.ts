/*
 * Keeps what members have at the shop: goods they left there, and services they paid for. The
 * goods are held twice, as lines with what remains and as a log of moves, and bookIn and bookOut
 * change both together. The services are only read here, and the list of their uses is worked out
 * from the counts. Lists are cut down to one member first and then paged by pageOf, so the page
 * count fits what that member can see.
 */
import dayjs from 'dayjs'
import { money } from './amounts'
import { goodsById, perTenant } from './goods'
import { forMember, type OfMember } from './members'
import { olderPage, type Paging } from './paging'
import { onlyWith } from './permission'
import { ok, refuse, type Area, type Ask } from './server'
import type { Tenant } from './world'

type PageOfMember = Paging & OfMember

/**
 * Counts pages of 20, which must agree with how olderPage cuts: 41 rows make 3 pages, none make 0.
 */
const pageOf = (rows: object[], params: Paging) =>
  ok(null, { list: olderPage(rows, params), totalPage: Math.ceil(rows.length / 20) })

/**
 * Rows keep numbers, so the asked Id is converted before the strict comparison.
 */
const ofMember = <Row extends { MemberId: number }>(rows: Row[], { MemberId }: OfMember) =>
  rows.filter((row) => row.MemberId === Number(MemberId))

interface Deposit {
  MemberId: number
  /**
   * Number of the line. It stays the same when more is booked in, and bookIn finds the old line by
   * it.
   */
  timesCardsid: number
  ItemId: number
  /**
   * Time of the latest booking in.
   */
  validDate: string
  /**
   * All that was ever booked in. Taking out doesn't lower it.
   */
  cumulativeQty: number
  remainCount: number
}

interface Move extends Pick<Deposit, 'MemberId' | 'ItemId'> {
  /** 0 in, 1 out. */
  operType: 0 | 1
  operDate: string
  /**
   * Positive both ways, as operType gives the direction.
   */
  currentCount: number
}

/** Goods that members have left with the shop. Each has one line a member. */
interface Deposits {
  lines: Deposit[]
  moves: Move[]
}

const depositsOf = perTenant((): Deposits => {
  // Filled through the same functions that serve the calls, so lines and moves agree from the
  // start: goods 2 has 10 in, 2.5 out and 7.5 left.
  const deposits: Deposits = { lines: [], moves: [] }
  for (const ItemId of [1, 2, 7]) bookIn(deposits, 1, ItemId, 10)
  bookOut(deposits, 1, 2, 2.5)
  return deposits
})

const lineOf = ({ lines }: Deposits, MemberId: number, ItemId: number) =>
  lines.find((line) => line.MemberId === MemberId && line.ItemId === ItemId)

function bookIn(deposits: Deposits, MemberId: number, ItemId: number, qty: number) {
  const { lines, moves } = deposits
  // Lines are never dropped, even at zero, so their count plus one is a free number for a new
  // line.
  const { timesCardsid, cumulativeQty, remainCount } = lineOf(deposits, MemberId, ItemId) ?? {
    timesCardsid: lines.length + 1,
    cumulativeQty: 0,
    remainCount: 0,
  }
  // Builds the line anew and puts it first, leaving out its old copy. Adding 3 to a line with 10
  // in all and 7.5 left gives 13 and 10.5. For a new line the filter drops nothing.
  deposits.lines = [
    {
      MemberId,
      timesCardsid,
      ItemId,
      validDate: dayjs().format('YYYY/MM/DD HH:mm:ss'),
      cumulativeQty: money(cumulativeQty + qty),
      remainCount: money(remainCount + qty),
    },
    ...lines.filter((line) => line.timesCardsid !== timesCardsid),
  ]
  moves.unshift({ MemberId, ItemId, operType: 0, operDate: dayjs().format(), currentCount: qty })
}

/** Tells whether there was as much. */
function bookOut(deposits: Deposits, MemberId: number, ItemId: number, qty: number): boolean {
  const line = lineOf(deposits, MemberId, ItemId)
  // Written as a negated comparison so that a quantity that is undefined or NaN is refused too.
  // With a plain "greater than" it would pass and spoil the balance.
  if (!line || !(qty <= line.remainCount)) return false
  line.remainCount = money(line.remainCount - qty)
  const operDate = dayjs().format()
  deposits.moves.unshift({ MemberId, ItemId, operType: 1, operDate, currentCount: qty })
  return true
}

const namesOf = (tenant: Tenant, ItemId: number) => {
  // Goods that can't be found leave the names undefined, and the row is still listed.
  const goods = goodsById(tenant, ItemId)
  return { itemCode: goods?.Code, name: goods?.Name, Unitname: goods?.UnitName }
}

/**
 * Lines at zero are hidden before paging, though they stay stored and go on counting if the member
 * brings more.
 */
const listDeposits = ({ tenant, params }: Ask<PageOfMember>) =>
  pageOf(
    ofMember(depositsOf(tenant).lines, params)
      .filter(({ remainCount }) => remainCount > 0)
      .map((line) => ({ ...line, ...namesOf(tenant, line.ItemId) })),
    params,
  )

const listMoves = ({ tenant, params }: Ask<PageOfMember>) =>
  pageOf(
    ofMember(depositsOf(tenant).moves, params).map((move) => ({
      ...move,
      ...namesOf(tenant, move.ItemId),
    })),
    params,
  )

const deposit = forMember<OfMember & { Items: { ItemId: number; CurrentStorageQty: number }[] }>(
  ({ Id }, { tenant, params: { Items } }) => {
    // All goods are checked before the first is booked, so a refusal leaves nothing half done.
    if (Items.some(({ ItemId }) => !goodsById(tenant, ItemId))) return refuse('商品不存在')
    // Goods given twice are added twice to the same line, since bookIn looks the line up afresh.
    for (const { ItemId, CurrentStorageQty } of Items) {
      bookIn(depositsOf(tenant), Id, ItemId, CurrentStorageQty)
    }
    return ok()
  },
)

/**
 * Too little left and no such line at all get the same refusal.
 */
const takeOut = forMember<OfMember & { ItemId: number; CurrentTakeOutQty: number }>(
  ({ Id }, { tenant, params: { ItemId, CurrentTakeOutQty } }) =>
    bookOut(depositsOf(tenant), Id, Number(ItemId), CurrentTakeOutQty)
      ? ok()
      : refuse('寄存数量不足'),
)

const day = (days: number) => dayjs().add(days, 'day').format('YYYY-MM-DDTHH:mm:ss')

/** Services that members have paid for: by uses, or for some days. */
const projectsOf = perTenant(({ branches }) =>
  [
    { name: '宠物洗护十次卡', totalQty: 10, remainQty: 7, validDateEnd: day(90), sourceType: 0 },
    {
      name: '上门保洁',
      totalQty: 3,
      remainQty: 3,
      validDateEnd: '0001-01-01T00:00:00',
      sourceType: 1,
    },
    {
      name: '健身月卡（含瑜伽、游泳及周末亲子课程）',
      validDateEnd: day(12),
      sourceType: 0,
      comeIntoForceType: 1,
      comeIntoForceTypeStr: '有效期内不限次数',
    },
    { name: '理发卡', totalQty: 5, remainQty: 1, validDateEnd: day(-8), sourceType: 0 },
  ].map((project, index) => ({
    comeIntoForceType: 0,
    comeIntoForceTypeStr: '',
    ...project,
    id: index + 1,
    MemberId: 1,
    code: `8800${index + 1}0000${index + 1}`,
    operDate: day(-30),
    branchName: branches[1]?.Name,
  })),
)

/**
 * Searches only the member's own projects, so the Id of someone else's finds nothing.
 */
const projectOf = ({ tenant, params }: Ask<OfMember & { msmsId: number | string }>) =>
  ofMember(projectsOf(tenant), params).find(({ id }) => id === Number(params.msmsId))

/**
 * The year 0001 stands for no end date. Without that test such a project would count as long over.
 */
const isOver = ({ validDateEnd }: { validDateEnd: string }) =>
  !validDateEnd.startsWith('0001') && dayjs(validDateEnd).isBefore(dayjs())

/**
 * For GetMemberServiceMatterProject, type 1 asks for projects past their end date and any other
 * value for the rest. Uses left play no part in it.
 */
export const memberBelongings: Area = {
  calls: {
    'qvtool/ClientQVTool/GetMemberItemStorages': listDeposits,
    'qvtool/ClientQVTool/GetMemberItemStoragesUsed': listMoves,
    'qvtool/clientqvtool/MemberItemStorageSave': deposit,
    ...onlyWith('PickUp', { 'qvtool/clientqvtool/MemberItemStorageTakeOut': takeOut }),

    'qvtool/ClientQVTool/GetMemberServiceMatterProject': ({
      tenant,
      params,
    }: Ask<PageOfMember & { type: 0 | 1 }>) =>
      pageOf(
        ofMember(projectsOf(tenant), params).filter((one) => isOver(one) === (params.type === 1)),
        params,
      ),
    'qvtool/ClientQVTool/GetMemberServiceMatterProjectInfo': (
      ask: Ask<OfMember & { msmsId: number }>,
    ) => {
      const info = projectOf(ask)
      return info ? ok(null, { info }) : refuse('服务项目不存在')
    },
    'qvtool/ClientQVTool/GetMemberServiceMatterProjectUsed': (
      ask: Ask<PageOfMember & { msmsId: number }>,
    ) => {
      // A project that isn't found and one without a number of uses both end up with a total of 0,
      // and so with an empty list.
      const { name, totalQty = 0, remainQty = 0 } = projectOf(ask) ?? {}
      // A card with 7 of 10 uses left gives 3 uses, dated 1, 4 and 7 days ago.
      const uses = Array.from({ length: totalQty - remainQty }, (_, index) => ({
        name,
        operDate: day(-index * 3 - 1),
        qty: '1',
      }))
      // The purchase comes last, as the list runs from newest to oldest.
      const bought = { name, operDate: day(-30), qty: '充值' }
      return pageOf(totalQty ? [...uses, bought] : [], ask.params)
    },
  },
}
