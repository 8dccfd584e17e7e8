/*
 * Answers two queries for running promotions and takes in quick special prices. The older query
 * reads a list kept here, with one entry for one goods in one branch; the newer one reads the
 * plans of promotionSheets, which can span many goods and branches. Both narrow by goods, branch
 * and days first and by kind last. A quick special price joins only the older list.
 */
import dayjs from 'dayjs'
import { goodsById, goodsOf, perTenant, type Goods } from './goods'
import { concerns, type GoodsFilter } from './goodsPricing'
import { newerPage, olderPage } from './paging'
import { sheetNumber } from './priceSheets'
import { APPROVED, namedIn, plansOf, type Plan } from './promotionSheets'
import { ok, refuse, type Area, type Ask } from './server'
import type { Branch, Tenant } from './world'

interface Promotion {
  goods: Goods
  branch: Branch
  SheetNo: string
  ModeType: number
  BeginDate: string
  EndDate: string
  Description: string
  /** Before the promotion. */
  SalePrice: number
}

const day = (days: number) => dayjs().add(days, 'day').format('YYYY-MM-DD')

/**
 * Here days tells how long after today a promotion ends: 0 is today, 7 a week from now.
 */
const kinds = [
  { ModeType: 20, days: 0, Description: '特价商品，每单限购 5 件' },
  { ModeType: 40, days: 1, Description: '打 85 折' },
  { ModeType: 60, days: 7, Description: '满 30 元送 5 元' },
]

const promotionsOf = perTenant((tenant) => {
  const promotions: Promotion[] = []
  for (const { days, ...kind } of kinds) {
    // The ModeType doubles as a position in the goods list, which gives each kind a different
    // goods. A tenant with too few goods goes without that kind.
    const goods = goodsOf(tenant).goods[kind.ModeType]
    if (!goods) continue
    for (const branch of tenant.branches) {
      // All of them began yesterday, so they are running today whichever day the program starts.
      add(promotions, { ...kind, goods, branch, BeginDate: day(-1), EndDate: day(days) })
    }
  }
  return promotions
})

function add(promotions: Promotion[], promotion: Omit<Promotion, 'SheetNo' | 'SalePrice'>) {
  // Counting the list gives unused numbers only as long as nothing is removed from it. With three
  // entries the next number ends in 0004.
  const { SheetNo } = sheetNumber('PS', promotions.length + 1)
  // The price is copied now, so a later change of the goods' price leaves the one before the
  // promotion as it was.
  promotions.unshift({ ...promotion, SheetNo, SalePrice: promotion.goods.SalePrice })
}

interface PromotionQuery extends GoodsFilter {
  OperDateType?: number
  ModelType?: number | string
}

function list({ tenant, params }: Ask<PromotionQuery>) {
  // Days are YYYY-MM-DD strings, which sort by date. Asked for the 10th to the 12th, a promotion
  // from the 9th to the 15th overlaps and is found; with type 0 it isn't, because it ends after
  // the 12th.
  const { OperDateBegin, OperDateEnd, OperDateType, ModelType } = params
  const found = promotionsOf(tenant)
    .filter(concerns(tenant, params))
    .filter(
      ({ BeginDate, EndDate }) =>
        EndDate >= OperDateBegin &&
        // Type 0 asks for those that end within the days.
        (OperDateType === 0 ? EndDate : BeginDate) <= OperDateEnd,
    )
  // ModelTypes in the reply comes from found, before this filter, so the caller still learns of
  // the other kinds after choosing one.
  const wanted = found.filter(({ ModeType }) => !ModelType || ModeType === Number(ModelType))
  // Taking goods and branch out keeps the whole objects from the reply. The rest is a new object,
  // so adding to it leaves the stored promotion alone.
  const rows = olderPage(wanted, params).map(({ goods, branch, ...promotion }) =>
    Object.assign(promotion, {
      BranchNames: branch.Name,
      BeginTimeView: '00:00',
      EndTimeView: '23:59',
      RangeFlag: 1,
      RangeFlagStr: `${goods.Code} ${goods.Name}`,
    }),
  )
  return ok(rows, { ModelTypes: [...new Set(found.map(({ ModeType }) => String(ModeType)))] })
}

/** What a promotion of the newer kind holds for. */
function goodsIn(tenant: Tenant, { RangeFlag: range, DetailList }: Plan): Goods[] {
  const { goods, categories } = goodsOf(tenant)
  // What these ids name depends on the range: goods, categories, brands or suppliers.
  const ids = new Set(DetailList.map(({ ItemId }) => ItemId))
  const tops = categories.filter(({ Id }) => ids.has(Id))
  // A category's code begins with the code of the one above it, so choosing 01 takes in 01 itself
  // and 0102 as well.
  const isBelow = ({ Code }: { Code: string }) => tops.some((top) => Code.startsWith(top.Code))
  const below = new Set(categories.filter(isBelow).map(({ Id }) => Id))
  return goods.filter(({ Id, CategoryId, BrandId, VendorId }) => {
    const known = { A: true, I: ids.has(Id), B: ids.has(BrandId), S: ids.has(VendorId) }
    return range === 'C' ? below.has(CategoryId) : known[range]
  })
}

/** Approved promotions of the newer kind, in their branches and on their days. */
function listPlans({ tenant, params }: Ask<PromotionQuery>) {
  const { OperDateBegin, OperDateEnd, OperDateType, ModelType } = params
  const isAsked = concerns(tenant, params)
  // One goods in one of the plan's branches that fits the question is enough to find the whole
  // plan.
  const found = plansOf(tenant).filter((plan) => {
    // Branch ids in a plan may be strings, while those of the tenant are numbers.
    const ids = new Set(plan.BranchList.map(({ Id }) => Number(Id)))
    const branches = tenant.branches.filter(({ Id }) => ids.has(Id))
    return (
      plan.ApproveFlag === APPROVED &&
      plan.EndDate >= OperDateBegin &&
      (OperDateType === 0 ? plan.EndDate : plan.BeginDate) <= OperDateEnd &&
      goodsIn(tenant, plan).some((goods) => branches.some((branch) => isAsked({ goods, branch })))
    )
  })
  const rows = found
    .filter(({ RuleNo }) => !ModelType || RuleNo === ModelType)
    .map(({ DetailList, ...plan }) => {
      const ids = new Set(DetailList.map(({ ItemId }) => ItemId))
      // A plan for all goods names nothing, so its text falls back to the words for the whole
      // store.
      const named = namedIn(tenant, plan.RangeFlag).filter(({ Id }) => ids.has(Id))
      return {
        SheetNo: plan.PlanNo,
        ModeType: plan.RuleNo,
        BranchNames: plan.BranchList.map(({ Name }) => Name).join('、'),
        BeginDate: plan.BeginDate,
        EndDate: plan.EndDate,
        BeginTimeView: plan.TimeBegin.slice(0, 5),
        EndTimeView: plan.TimeEnd.slice(0, 5),
        RangeFlag: plan.RangeFlag,
        RangeFlagStr: named.map(({ Name }) => Name).join('、') || '全场',
        Description: plan.PlanName,
        SalePrice: DetailList[0]?.SalePrice,
      }
    })
  const ModelTypes = [...new Set(found.map(({ RuleNo }) => RuleNo))]
  return ok({ ...newerPage(rows, params), ModelTypes })
}

interface SpecialPrice {
  ItemId: number
  BranchId: number
  PromotionName: string
  SpecialPrice: number
  StartPromotionDate: string
  EndPromotionDate: string
}

/**
 * The special price itself is kept only as text in the description. The price of the goods doesn't
 * change.
 */
function addSpecialPrice({ tenant, params }: Ask<SpecialPrice>) {
  const goods = goodsById(tenant, params.ItemId)
  const branch = tenant.branches.find(({ Id }) => Id === params.BranchId)
  if (!goods || !branch) return refuse('商品或门店不存在')
  // Written as a negation so that a missing price or NaN is refused too; a test for <= 0 would let
  // both through.
  if (!(params.SpecialPrice > 0)) return refuse('特价必须大于 0')
  // Times are cut off the days because the lists compare plain days as strings. With a time
  // attached, a begin day would sort after the same day without one and drop out of a query ending
  // then.
  add(promotionsOf(tenant), {
    goods,
    branch,
    ModeType: 20,
    BeginDate: params.StartPromotionDate.slice(0, 10),
    EndDate: params.EndPromotionDate.slice(0, 10),
    Description: `${params.PromotionName}：特价 ${params.SpecialPrice}`,
  })
  return ok()
}

export const promotion: Area = {
  calls: {
    'qvtool/ClientQVTool/ItemPromotionQuery': list,
    'api/v1/PubPlanSheet/qvpubplan': listPlans,
    'qvtool/promotion/QuickSpecialPrice': addSpecialPrice,
  },
}
