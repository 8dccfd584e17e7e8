/*
 * Answers the calls for two kinds of member rules, gifts on top-ups and the earning of points,
 * with one shared set of handlers. ruleCalls gets a path, the tenant's list and a function that
 * describes a rule. Rules are stored with bare Ids, and the names of levels, branches, categories
 * and brands are looked up on each read, so a renamed level shows at once.
 */
import dayjs from 'dayjs'
import type { PointsRule, ScoreSetting } from '../src/services/pointsRule'
import type { MemberTopUpGift } from '../src/services/rechargeRule'
import { goodsOf, perTenant } from './goods'
import { isFound, levelOf } from './memberLevels'
import { newerPage, type Paging } from './paging'
import { onlyWith } from './permission'
import { ok, recordIn, refuse, type Area, type Ask, type Calls } from './server'
import type { Tenant } from './world'

/**
 * The least that ruleCalls must know of a rule; all other fields pass through it untouched.
 */
interface Rule {
  Id: number
  /** 0 for all levels. */
  MemberCategoryId: number
}

/** Lists, shows and changes the rules of a kind. */
function ruleCalls<Kept extends Rule>(
  path: string,
  rulesOf: (tenant: Tenant) => Kept[],
  describe: (tenant: Tenant, rule: Kept) => object,
): Calls {
  // Level 0 matches no level, so the default name 所有类别 is used, and a search for that text finds
  // these rules too.
  const levelIn = (tenant: Tenant, { MemberCategoryId }: Rule) => {
    const { Code = '', Name = '所有类别' } = levelOf(tenant, MemberCategoryId) ?? {}
    return { Code, Name }
  }
  // What describe returns is spread last so that it can replace stored fields, as both kinds do.
  // The result is a new object, and the stored rule keeps its bare Ids.
  const described = (tenant: Tenant, rule: Kept) => {
    const { Code: MemberCategoryCode, Name: MemberCategoryName } = levelIn(tenant, rule)
    return { ...rule, MemberCategoryCode, MemberCategoryName, ...describe(tenant, rule) }
  }

  function save({ tenant, params }: Ask<Kept>) {
    const rules = rulesOf(tenant)
    const { MemberCategoryId: level } = params
    // Level 0 skips the check, since it stands for all levels and is not in the list.
    if (level && !levelOf(tenant, level)) return refuse('会员类别不存在')
    const place = rules.findIndex(({ Id }) => Id === params.Id)
    // A new rule has no Id and so no place either; only a given Id without a place is refused.
    if (params.Id && place < 0) return refuse('规则不存在')
    // The new record takes the place of the whole old one, where a member level would be merged.
    // New rules get the highest Id plus one, starting at 1.
    if (params.Id) rules[place] = recordIn(params)
    else rules.push({ ...recordIn(params), Id: Math.max(0, ...rules.map(({ Id }) => Id)) + 1 })
    return ok()
  }

  // The paths become the keys of the calls, so each kind needs a path of its own, or one kind
  // would overwrite the other.
  return {
    [`${path}/index`]: ({ tenant, params }: Ask<Paging & { Query?: string }>) =>
      ok(
        newerPage(
          rulesOf(tenant)
            .filter((rule) => isFound(levelIn(tenant, rule), params.Query))
            .map((rule) => described(tenant, rule)),
          params,
        ),
      ),
    [`${path}/create`]: save,
    [`${path}/edit`]: save,
    [`${path}/delete`]({ tenant, params }: Ask<{ ids: number[] }>) {
      const rules = rulesOf(tenant)
      // Changes the tenant's own array, as the next rulesOf must see it. Ids that match no rule
      // are ignored.
      rules.splice(0, Infinity, ...rules.filter(({ Id }) => !params.ids.includes(Id)))
      return ok()
    },
    [`${path}/{Id}`]({ tenant, params }: Ask<{ Id: string }>) {
      const rule = rulesOf(tenant).find(({ Id }) => Id === Number(params.Id))
      return rule ? ok(described(tenant, rule)) : refuse('规则不存在')
    },
  }
}

/**
 * Counting from today keeps the examples in their states: -10 as an end is over, 5 as a beginning
 * is still to come.
 */
const day = (days: number) => dayjs().add(days, 'day').format('YYYY-MM-DD')

/** For everybody, paused, over and still to come, and more than a page of them. */
const rechargeRulesOf = perTenant(({ branches: [, store, second] }) =>
  Array.from({ length: 12 }, (_, index): MemberTopUpGift => ({
    Id: index + 1,
    PayAmount: (index + 1) * 100,
    DonateAmount: index % 4 === 1 ? 0 : (index + 1) * 20,
    DonateScore: index % 3 ? 0 : 50,
    BeginTime: day(index === 3 ? 5 : -40),
    EndTime: day(index === 2 ? -10 : 30),
    Status: index === 1 ? 0 : 1,
    MemberCategoryId: index % 4,
    BranchIds: index % 2 ? [store, second].flatMap((branch) => branch?.Id ?? []) : [0],
  })),
)

/**
 * Setting BranchIds to undefined hides the stored Ids behind the list with names. The list follows
 * the order of the tenant's branches, and Ids without a branch drop out.
 */
function describeRecharge(tenant: Tenant, { BranchIds }: MemberTopUpGift) {
  const BranchList = tenant.branches
    .filter(({ Id }) => BranchIds.includes(Id))
    .map(({ Id: BranchId, Name: BranchName }) => ({ BranchId, BranchName }))
  return { BranchIds: undefined, BranchList }
}

/**
 * ScoreWay is the place in this list: 0 is 按消费金额积分 and 3 is 按商品类别积分.
 */
const ways = [
  '按消费金额积分',
  '按消费次数积分',
  '按商品积分值积分',
  '按商品类别积分',
  '按商品品牌积分',
  '按消费金额积分(前台打印)',
]

/**
 * The left out fields must be given by each rule. Spreading this copies the reference to
 * ScoreWayDetails, so rules without details of their own share one array; replace it rather than
 * push to it.
 */
const plain: Omit<ScoreSetting, 'Id' | 'ScoreWay' | 'MemberCategoryId'> = {
  Consume: 1,
  Score: 1,
  ScoreWayDetails: [],
  TimesOnBirthday: 2,
  IsAddScoreOnBirthday: 'Y',
  TimesOnBirthmonth: 0,
  IsAddScoreOnBirthmonth: 'N',
  BeginTime: '09:00',
  EndTime: '11:30',
  TimesEveryday: 2,
  IsAddScoreEveryday: 'Y',
  WhichDayOfWeek: 3,
  TimesEveryweek: 3,
  IsAddScoreEveryweek: 'Y',
  WhichDayOfMonth: '1,10',
  TimesEverymonth: 2,
  IsAddScoreEverymonth: 'Y',
  IsAddScoreByPayment: 'N',
  DiscountPriceAddScore: 'Y',
  SpecialPriceAddScore: 'N',
  ChangePriceOneAddScore: 'Y',
  NoStoredValuePaymentScore: 'N',
  NoGiftCertificatePaymentScore: 'N',
  AddScoreByInt: 'Y',
  NoScorePaidByScore: 'Y',
  ChildScore: '0',
  ParentScore: '0',
  CreateChildParentScore: '0',
  IsPaidByScore: 'Y',
  ExchangeScoreForPaying: '100',
  ExchangeScoreWorthAmount: '1',
  MaximumUsageRatio: 50,
  DaysOfWeek: 68,
}

const pointsRulesOf = perTenant((): ScoreSetting[] => {
  const own = { ItemCategoryOrBrandId: 2, CategoryId: 2, BrandId: null, Name: '', Consume: 5 }
  return [
    { ...plain, Id: 1, ScoreWay: 0, MemberCategoryId: 1 },
    {
      ...plain,
      Id: 2,
      ScoreWay: 3,
      MemberCategoryId: 2,
      Consume: 10,
      ScoreWayDetails: [{ ...own, Score: 2 }],
    },
  ]
})

function describePoints(
  tenant: Tenant,
  { ScoreWay, ScoreWayDetails }: ScoreSetting,
): Partial<PointsRule> & { ScoreWayName?: string } {
  const { categories, brands } = goodsOf(tenant)
  // A detail is for a category or a brand, and the Id of the other may be null. Null matches no
  // entry, so that name stays undefined.
  const nameIn = (named: { Id: number; Name: string }[], id: number | null) =>
    named.find(({ Id }) => Id === id)?.Name
  return {
    ScoreWayName: ways[ScoreWay],
    ScoreWayDetails: ScoreWayDetails.map(({ CategoryId, BrandId, Consume, Score }) => ({
      CategoryId,
      CategoryName: nameIn(categories, CategoryId),
      BrandId,
      BrandName: nameIn(brands, BrandId),
      Consume,
      Score,
    })),
  }
}

/**
 * Here reading needs the permission as well, since onlyWith wraps all calls of a kind; for member
 * levels it wraps only the changes.
 */
export const memberRules: Area = {
  calls: {
    ...onlyWith(
      'rechargeDiscountRule',
      ruleCalls('api/v1/MemberTopUpGift', rechargeRulesOf, describeRecharge),
    ),
    ...onlyWith('pointRule', ruleCalls('api/v1/ScoreSetting', pointsRulesOf, describePoints)),
  },
}
