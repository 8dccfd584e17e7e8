/*
 * Keeps the promotions of the newer kind and serves the calls that list, show, create, edit,
 * approve, stop and delete them. A plan starts open, or approved if its maker asks for that; open
 * ones can be edited, deleted or approved, and approved ones can only be stopped. Creating and
 * editing both check the sheet with faultOf and bring it into shape with stored. All calls work on
 * the one list from plansOf, which the promotion query reads as well.
 */
import dayjs from 'dayjs'
import type {
  PlanGoods,
  PlanLine,
  PromotableQuery,
  PubPlanSheet,
  RangeFlag,
  StoredPlan,
} from '../src/services/promotion'
import { money } from './amounts'
import { goodsById, goodsOf, perTenant, type Goods } from './goods'
import { findGoods, tell } from './goodsSearch'
import { newerPage, type Paging } from './paging'
import { partnersOf } from './partners'
import { mayDo } from './permission'
import { sheetNumber } from './priceSheets'
import { ok, refuse, type Answer, type Area, type Ask, type Calls } from './server'
import type { Operator, Tenant } from './world'

/** A promotion with who made it. */
export interface Plan extends StoredPlan {
  OperName: string
  OperDate: string
}

/**
 * The states run one way, from open to approved to stopped. No call leads back.
 */
const OPEN = 0
export const APPROVED = 1
const STOPPED = 2

const now = () => dayjs().format('YYYY-MM-DD HH:mm:ss')
const day = (days: number) => dayjs().add(days, 'day').format('YYYY-MM-DD')

/** The promotions of the newer kind that a tenant has, the latest first. */
export const plansOf = perTenant(createExamples)

/**
 * Shared by all tenants, and by plans and their lines alike, so the ids of plans have gaps.
 */
let lastId = 0

function add(
  tenant: Tenant,
  plans: Plan[],
  sheet: PubPlanSheet,
  maker: Operator,
  ApproveFlag: Plan['ApproveFlag'],
) {
  // Drawn before stored numbers the lines. If the first plan gets 1 and has two new lines, these
  // become 2 and 3, and the next plan gets 4.
  const Id = ++lastId
  // The fields after the spread win over fields of the same name in the sheet, so a request can't
  // choose its own Id, number or state.
  plans.unshift({
    ...stored(tenant, sheet),
    Id,
    PlanNo: sheetNumber(sheet.RuleNo, Id).SheetNo,
    ModifiedCount: 0,
    ApproveFlag,
    OperName: maker.name,
    OperDate: now(),
  })
  return Id
}

/** Of lines that name the same stored line the last one stays. */
function stored({ branches }: Tenant, sheet: PubPlanSheet) {
  // A line that comes back with its MasterId keeps it; one without, or with 0, is new and gets the
  // next id.
  const lines = sheet.DetailList.map((line) => ({ ...line, MasterId: line.MasterId || ++lastId }))
  const { SendList = [] } = sheet
  // Only ids are taken from the request. The names come from the tenant's branches, and ids that
  // it doesn't have are dropped.
  const chosen = new Set(sheet.BranchList.map(({ Id }) => Number(Id)))
  // A repeated line keeps the place of its first mention. MasterIds 7, 8, 7 become 7, 8, with the
  // values of the last 7 in front.
  return {
    ...sheet,
    BranchList: branches.filter(({ Id }) => chosen.has(Id)).map(({ Id, Name }) => ({ Id, Name })),
    SendList,
    ItemFlag: sheet.ItemFlag ?? SendList[0]?.ItemFlag ?? 'E',
    DetailList: [...new Map(lines.map((line) => [line.MasterId, line])).values()],
  }
}

/** A store sees the promotions that it takes part in. */
const sees =
  ({ branch }: Operator) =>
  ({ BranchList }: Plan) =>
    branch.Type === 'Z' || BranchList.some(({ Id }) => Number(Id) === branch.Id)

interface ListQuery extends Paging {
  RuleNo: string
  PlanNo: string
  ApproveFlag: number
  BeginDate: string
  EndDate: string
}

function list({ tenant, operator, params }: Ask<ListQuery>) {
  const { RuleNo, PlanNo, ApproveFlag, BeginDate, EndDate } = params
  // The dates here limit the day on which a plan was made, not the days on which it holds. An
  // ApproveFlag of -1 asks for every state.
  const found = plansOf(tenant)
    .filter(sees(operator))
    .filter(
      (plan) =>
        (!RuleNo || plan.RuleNo === RuleNo) &&
        plan.PlanNo.includes(PlanNo) &&
        (ApproveFlag === -1 || plan.ApproveFlag === ApproveFlag) &&
        BeginDate <= plan.OperDate.slice(0, 10) &&
        plan.OperDate.slice(0, 10) <= EndDate,
    )
  const rows = found.map(({ Id, ...plan }) => ({
    Id,
    PlanNo: plan.PlanNo,
    ApproveFlag: plan.ApproveFlag,
    RuleNo: plan.RuleNo,
    OperName: plan.OperName,
    OperDate: plan.OperDate,
  }))
  return ok(newerPage(rows, params))
}

/** What the lines of each range name. */
export function namedIn(tenant: Tenant, range: RangeFlag) {
  const { categories, brands, goods } = goodsOf(tenant)
  const { suppliers } = partnersOf(tenant)
  // A stands for all goods and so names nothing. Callers must treat its empty list as a case of
  // its own, as faultOf does.
  return { A: [], I: goods, C: categories, B: brands, S: suppliers }[range]
}

function detail({ tenant, operator, params }: Ask<{ Id: string }>) {
  // Filtering by branch comes first, so a store that asks for a plan it takes no part in gets the
  // same answer as for one that doesn't exist.
  const plan = plansOf(tenant)
    .filter(sees(operator))
    .find(({ Id }) => Id === Number(params.Id))
  if (!plan) return refuse('单据不存在或已被删除')
  const named = namedIn(tenant, plan.RangeFlag)
  // Names are looked up for each reply and not stored, so they follow the goods' present names.
  const withNames = (sent: PlanGoods[] = []) =>
    sent.map((entry) => ({ ...entry, Name: goodsById(tenant, entry.ItemId)?.Name }))
  const DetailList = plan.DetailList.map((line) => {
    // In other ranges ItemId is the id of a category, brand or supplier and could match an
    // unrelated goods by chance.
    const goods = plan.RangeFlag === 'I' ? goodsById(tenant, line.ItemId) : undefined
    return {
      ...line,
      Name: named.find(({ Id }) => Id === line.ItemId)?.Name ?? '',
      SendList: withNames(line.SendList),
      ...(goods && {
        SelfCode: goods.SelfCode,
        UnitName: goods.UnitName,
        SalePrice: line.SalePrice ?? goods.SalePrice,
      }),
    }
  })
  return ok({ ...plan, DetailList, SendList: withNames(plan.SendList) })
}

/**
 * Gives the text of the first fault found, or undefined if the sheet can be saved.
 */
function faultOf(tenant: Tenant, sheet: PubPlanSheet): string | undefined {
  if (sheet.DetailList.length === 0) return '促销明细不能为空'
  if (sheet.BranchList.length === 0) return '请选择促销门店'
  const { RangeFlag: range, DetailList } = sheet
  const known = new Set(namedIn(tenant, range).map(({ Id }) => Id))
  // Even range A needs a line, but its ItemId isn't checked: nothing is known for that range, so
  // every line would fail.
  if (range !== 'A' && DetailList.some(({ ItemId }) => !known.has(ItemId))) return '促销对象不存在'
  return undefined
}

function create({ tenant, operator, params }: Ask<PubPlanSheet>) {
  // These two are instructions for this call and must not end up in the stored plan.
  const { ApproveSheet, ApproveOperId: _, ...sheet } = params
  const fault = faultOf(tenant, sheet)
  if (fault) return refuse(fault)
  return ok(add(tenant, plansOf(tenant), sheet, operator, ApproveSheet ? APPROVED : OPEN))
}

function edit({ tenant, params }: Ask<PubPlanSheet>) {
  const plan = plansOf(tenant).find(({ Id }) => Id === Number(params.Id))
  const fault = plan ? faultOf(tenant, params) : '单据不存在或已被删除'
  // A missing plan always comes with a fault, so the empty text is never sent; it only satisfies
  // the type.
  if (!plan || fault) return refuse(fault ?? '')
  if (plan.ApproveFlag !== OPEN) return refuse('单据已被其他人审核')
  // The caller sends back the count that they loaded. If two people load a plan at 0, the first to
  // save raises it to 1, and the second, still at 0, is refused.
  if (plan.ModifiedCount !== params.ModifiedCount) return refuse('单据已被其他人修改，请退出重试')
  // Id is put back after the request's fields because it may arrive there as a string, and later
  // lookups compare it strictly with a number.
  Object.assign(plan, stored(tenant, params), {
    Id: plan.Id,
    ModifiedCount: plan.ModifiedCount + 1,
  })
  return ok(plan.Id)
}

/** A call for some promotions, all of which must still be in this state. */
const forPlans =
  (state: number, apply: (plan: Plan, ask: Ask<{ Ids: (number | string)[] }>) => void) =>
  (ask: Ask<{ Ids: (number | string)[] }>) => {
    // Everything is checked before the first change, so a call applies to all its plans or to
    // none. The ids must differ: 5 named twice finds one plan for two ids and is refused.
    const ids = ask.params.Ids.map(Number)
    const plans = plansOf(ask.tenant).filter(({ Id }) => ids.includes(Id))
    if (plans.length < ids.length) return refuse('单据不存在或已被删除')
    if (plans.some(({ ApproveFlag }) => ApproveFlag !== state)) return refuse('单据状态已改变')
    for (const plan of plans) apply(plan, ask)
    return ok()
  }

const remove = forPlans(OPEN, (plan, { tenant }) => {
  const plans = plansOf(tenant)
  // Removing from the stored list is fine during the loop in forPlans, which runs over a filtered
  // copy.
  plans.splice(plans.indexOf(plan), 1)
})
const approve = forPlans(OPEN, (plan) => void (plan.ApproveFlag = APPROVED))
const stop = forPlans(APPROVED, (plan, { operator }) => {
  Object.assign(plan, { ApproveFlag: STOPPED, StopOperName: operator.name, StopDate: now() })
})

/** The till asks what these cost: they have no retail price. */
const isUnpriced = ({ Id }: Goods) => Id % 50 === 2

function search({ tenant, params }: Ask<PromotableQuery>) {
  const world = goodsOf(tenant)
  const { ParentCode = '', ParentType } = params
  // Without a ParentCode all goods belong. A category takes in those below it by the beginning of
  // their codes, while a brand or supplier must match exactly.
  const belongs = ({ CategoryId, BrandId, VendorId }: Goods) => {
    if (!ParentCode) return true
    const { categories, brands } = world
    if (ParentType === 0) {
      return categories.some(({ Id, Code }) => Id === CategoryId && Code.startsWith(ParentCode))
    }
    const [parents, id] =
      ParentType === 1 ? [brands, BrandId] : [partnersOf(tenant).suppliers, VendorId]
    return parents.some(({ Id, Code }) => Id === id && Code === ParentCode)
  }
  const goods = findGoods(world, params)
    .hits.map((hit) => hit.goods)
    .filter((one) => one.IsAllowPromotion === 'Y' && belongs(one))
  // Paging comes after the filter, so TotalCount counts only goods that may be promoted.
  const { Data, TotalCount } = newerPage(goods, params)
  const rows = Data.map((one) => ({
    ...tell(world, one),
    SalePrice: isUnpriced(one) ? 0 : one.SalePrice,
    JointRate: one.BusinessWay === 1 ? 12.5 : 0,
  }))
  return ok({ Data: rows, TotalCount })
}

/**
 * Each letter is one RangeFlag. These make 17 pairs, and with four plans for each a tenant starts
 * with 68.
 */
const ranges: [RuleNo: string, ranges: string][] = [
  ['PS', 'I'],
  ['PQ', 'I'],
  ['PE', 'I'],
  ['DD', 'AICBS'],
  ['DQ', 'AICB'],
  ['FR', 'AICBS'],
]

/** Promotions of each kind and range, which hold for a week: open, approved and stopped ones. */
function createExamples(tenant: Tenant): Plan[] {
  const plans: Plan[] = []
  const [owner] = tenant.operators
  // Every plan needs a maker, so a tenant without operators starts with none.
  if (!owner) return plans
  for (const [RuleNo, flags] of ranges) {
    for (const RangeFlag of [...flags] as RangeFlag[]) {
      // add puts each plan in front, so the open one, added last, heads its group of four.
      for (const state of [STOPPED, APPROVED, APPROVED, OPEN] as const) {
        add(tenant, plans, example(tenant, RuleNo, RangeFlag), owner, state)
      }
    }
  }
  for (const plan of plans.filter(({ ApproveFlag }) => ApproveFlag === STOPPED)) {
    // add knows nothing of stopping, so who stopped a plan and when is filled in afterwards.
    Object.assign(plan, { StopOperName: owner.name, StopDate: now() })
  }
  return plans
}

function example(tenant: Tenant, RuleNo: string, RangeFlag: RangeFlag): PubPlanSheet {
  // Range A gets a single line with ItemId 0. The others use the third and fourth entry of their
  // list, or fewer if it is short.
  const named = RangeFlag === 'A' ? [{ Id: 0, Code: '' }] : namedIn(tenant, RangeFlag).slice(2, 4)
  const DetailList = named.map(({ Id: ItemId, Code }, index): PlanLine => {
    // Only goods have a price. For other ranges the condition is false and the price becomes 0.
    const { SalePrice = 0 } = (RangeFlag === 'I' && goodsById(tenant, ItemId)) || {}
    // The letters of RuleNo choose which fields count. For goods at 10, PS gives a special price
    // of 8, and PQ the same with a Qty of 2. DQ has a Qty of 2 and a discount of 0.85, and FR the
    // amounts 100 and 10.
    return {
      RowNo: index + 1,
      ItemId,
      Code,
      SalePrice,
      SpecialPrice: RuleNo.startsWith('P') ? money(SalePrice * 0.8) : 0,
      LimitQty: 0,
      Qty: RuleNo.endsWith('Q') ? 2 : 0,
      Amount: RuleNo === 'FR' ? 100 : 0,
      OtherAmount: RuleNo === 'FR' ? 10 : 0,
      Discount: RuleNo.startsWith('D') ? 0.85 : 1,
      NewJointRate: 0,
      SendList: [],
    }
  })
  return {
    PlanName: '开业周年庆',
    PlanMemo: '全体门店同庆',
    BeginDate: day(0),
    EndDate: day(6),
    IsTime: '0',
    TimeBegin: '00:00:00',
    TimeEnd: '23:59:59',
    Week: '1111111',
    CardLimit: '0',
    VipList: [{ Id: -1, Code: '无', Name: '无' }],
    BranchList: tenant.branches.map(({ Id, Name }) => ({ Id, Name })),
    RangeFlag,
    RuleNo,
    MultipleFlag: '0',
    SectDis: '0',
    OverNodis: '0',
    OrgiCond: '0',
    OrgiCompute: '0',
    IsVipDay: '0',
    IsSpecDay: '0',
    SendList: [],
    DetailList,
  }
}

/** Only for those who may do this with promotions. */
const may =
  <Own>(action: string, handle: (ask: Ask<Own>) => Answer) =>
  (ask: Ask<Own>) =>
    mayDo(ask.operator, action) ? handle(ask) : refuse('您没有该功能的权限')

/**
 * Calls that change a plan check the operator's permission before their handler runs. Listing,
 * searching and showing need none here.
 */
const calls: Calls = {
  'api/v1/PubPlanSheet/Index': list,
  'api/v1/PubPlanSheet/queryselectitem': search,
  'api/v1/PubPlanSheet/Create': may('Create', create),
  'api/v1/PubPlanSheet/Edit': may('Edit', edit),
  'api/v1/PubPlanSheet/Delete': may('Delete', remove),
  'api/v1/PubPlanSheet/Approve': may('Approve', approve),
  'api/v1/PubPlanSheet/Stop': may('Stop', stop),
  'api/v1/PubPlanSheet/{Id}': detail,
}

export const promotionSheets: Area = { calls }
