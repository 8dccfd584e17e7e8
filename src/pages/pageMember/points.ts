/*
 * Holds the form for a rule by which members earn and spend points, from the stored rule to the
 * record that is saved. A form comes from newPoints or formOf, and each entry passes through
 * changed, which also resets what the entry rules out. When the rule has been changed elsewhere
 * meanwhile, pointsOnto carries the edits over to its present state. The rows, the day ticks and
 * the checks are derived from the form alone and the edition, and recordOf translates it back for
 * saving.
 */
import { changedFields, tiedOnto } from '@/common/changedOnto'
import { isMorvel, isQuaden, isVarsenSelf } from '@/common/edition'
import { halfWidth } from '@/common/numberEntry'
import { checkNum, formatFloatOfNum } from '@/common/numberFormat'
import { nameIn, type Choice } from '@/common/pickers'
import { Validator } from '@/common/validator'
import type { FormRow } from '@/kit/form/formRow'
import { enteredOnto } from '@/kit/goods/enteredOnto'
import type { PointsRule, ScoreSetting } from '@/services/pointsRule'

/** How points are earned. */
const AMOUNT = 0
const PURCHASES = 1
const GOODS = 2
const CATEGORY = 3
const BRAND = 4
const RECEIPT = 5

/**
 * Ids equal positions, and the printing way comes last, so that cutting the list at RECEIPT
 * removes just that one.
 */
const ways = [
  { Id: AMOUNT, Name: '按消费金额积分' },
  { Id: PURCHASES, Name: '按消费次数积分' },
  { Id: GOODS, Name: '按商品积分值积分' },
  { Id: CATEGORY, Name: '按商品类别积分' },
  { Id: BRAND, Name: '按商品品牌积分' },
  { Id: RECEIPT, Name: '按消费金额积分(前台打印)' },
]

/** The ways whose categories or brands have rates of their own. */
const partKinds: Partial<Record<number, PartKind>> = {
  [CATEGORY]: { label: '类别', picker: 'categories' },
  [BRAND]: { label: '品牌', picker: 'brands' },
}

/**
 * The label goes into the row's text and the message about an empty list; the picker tells which
 * choices to offer.
 */
export interface PartKind {
  label: string
  picker: 'categories' | 'brands'
}

/**
 * Gives undefined for ways without parts, which pointsRows and checksOf use as their test.
 */
export const partKindOf = ({ ScoreWay }: PointsForm) => partKinds[ScoreWay]

/** Some editions count several days of the week, and number them otherwise. */
export const hasSeveralDays = () => isVarsenSelf() || isMorvel()

/**
 * Numbered from 0, Sunday first, for the single WhichDayOfWeek.
 */
const oneDay = ['星期天', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六'].map(
  (Name, Id) => ({ Id, Name }),
)
/**
 * Numbered from 1, Sunday first. The number is also the power of two that stands for the day in
 * DaysOfWeek: 周日 is 2, 周一 is 4.
 */
const weekDays = ['周日', '周一', '周二', '周三', '周四', '周五', '周六'].map((Name, index) => ({
  Id: index + 1,
  Name,
}))

/**
 * Text while it is typed, a number when it comes from a stored rule.
 */
type Typed = number | string

/** What one category or brand brings. */
export interface Part extends Choice {
  /**
   * The amount that has to be spent to earn Score; it must be above 0, whereas Score may be 0.
   */
  Consume: Typed
  Score: Typed
}

/**
 * The keys drive the form, the checks and the record alike, and the texts open the messages about
 * a wrong multiplier.
 */
const multipliers = {
  TimesOnBirthday: '会员生日当天',
  TimesOnBirthmonth: '会员生日当月',
  TimesEveryday: '每天',
  TimesEveryweek: '每周',
  TimesEverymonth: '每月',
}

/** Tell whether their multiplier is above 0. */
const flags = {
  IsAddScoreOnBirthday: 'TimesOnBirthday',
  IsAddScoreOnBirthmonth: 'TimesOnBirthmonth',
  IsAddScoreEveryday: 'TimesEveryday',
  IsAddScoreEveryweek: 'TimesEveryweek',
  IsAddScoreEverymonth: 'TimesEverymonth',
} as const

/**
 * Derived from the record above, so that a new multiplier there is demanded wherever these names
 * are used.
 */
type Multiplier = keyof typeof multipliers

/** The switches, each with its state in a new rule. */
const switches = {
  IsAddScoreByPayment: 'N',
  DiscountPriceAddScore: 'N',
  SpecialPriceAddScore: 'N',
  ChangePriceOneAddScore: 'Y',
  NoStoredValuePaymentScore: 'N',
  NoGiftCertificatePaymentScore: 'N',
  AddScoreByInt: 'N',
  NoScorePaidByScore: 'Y',
} as const

type Switch = keyof typeof switches

/**
 * Points between child and parent cards, all empty in a new rule.
 */
const cards = { ChildScore: '', ParentScore: '', CreateChildParentScore: '' }
/**
 * Also what changed puts back when paying by points is switched off, so no hidden entries remain.
 */
const payment = { ExchangeScoreForPaying: '', ExchangeScoreWorthAmount: '', MaximumUsageRatio: '' }
/**
 * The same time at both ends is the state of a rule for which no hours were entered.
 */
const noWindow = { BeginTime: '00:00', EndTime: '00:00' }

/** As it stands in the form, with numbers as they are typed. */
export interface PointsForm
  extends
    Record<Multiplier | keyof typeof cards | keyof typeof payment, Typed>,
    Record<Switch | 'IsPaidByScore', 'Y' | 'N'> {
  /**
   * One of the way numbers above. Consume, Score and parts depend on it and are emptied when it
   * changes.
   */
  ScoreWay: number
  /**
   * An Id of 0 means that no level is chosen yet, which checksOf refuses.
   */
  level: Choice
  Consume: Typed
  Score: Typed
  /**
   * Filled only for the ways by category or brand; the Consume and Score of the form then apply to
   * the others.
   */
  parts: Part[]
  BeginTime: string
  EndTime: string
  /**
   * Counts from 0 where one day is chosen. Where there may be several it isn't shown, and days is
   * used instead.
   */
  WhichDayOfWeek: number
  /** The ids of the days, where there may be several. */
  days: number[]
  /**
   * Free text with several days separated by commas, such as 1,10.
   */
  WhichDayOfMonth: string
}

/**
 * Object.keys only promises strings; the cast is right as long as the record has no keys beyond
 * its type.
 */
const namesIn = <Name extends string>(record: Record<Name, unknown>) =>
  Object.keys(record) as Name[]

/** A record with the same fields, each with the value that is told for it. */
const eachOf = <Name extends string, Value>(
  record: Record<Name, unknown>,
  tell: (name: NoInfer<Name>) => Value,
) => Object.fromEntries(namesIn(record).map((name) => [name, tell(name)])) as Record<Name, Value>

/**
 * Each call makes a new record of empty multipliers, for a new rule and for the way that allows
 * none.
 */
const noMultipliers = () => eachOf(multipliers, (): Typed => '')

/**
 * A function rather than a constant, because the first day depends on the edition at the time of
 * the call.
 */
export const newPoints = (): PointsForm => ({
  ScoreWay: AMOUNT,
  level: { Id: 0, Name: '' },
  Consume: '',
  Score: '',
  parts: [],
  ...noMultipliers(),
  ...noWindow,
  WhichDayOfWeek: hasSeveralDays() ? 1 : 0,
  days: [],
  WhichDayOfMonth: '',
  ...switches,
  ...cards,
  IsPaidByScore: 'N',
  ...payment,
})

export function formOf(rule: PointsRule): PointsForm {
  // Numbers that are 0 show empty.
  const typed = (name: Multiplier | keyof typeof cards | keyof typeof payment): Typed =>
    Number(rule[name]) ? rule[name] : ''
  // A switch missing in a stored rule is off, even one that is on in a new rule.
  const isOn = (name: Switch | 'IsPaidByScore') => (rule[name] === 'Y' ? 'Y' : 'N')
  // The new rule comes first, so that the stored values after it win. Days are read bit by bit: a
  // DaysOfWeek of 6 is 2 + 4 and gives 1 and 2, Sunday and Monday. Counting by purchases has a
  // fixed Consume of 1, whatever was stored.
  return {
    ...newPoints(),
    ScoreWay: rule.ScoreWay,
    level: { Id: rule.MemberCategoryId, Name: rule.MemberCategoryName ?? '' },
    Consume: rule.ScoreWay === PURCHASES ? 1 : rule.Consume,
    Score: rule.Score,
    parts: (rule.ScoreWayDetails ?? []).map((part) => ({
      Id: part.CategoryId || part.BrandId || 0,
      Name: part.CategoryName || part.BrandName || '',
      Consume: part.Consume,
      Score: part.Score,
    })),
    ...eachOf(multipliers, typed),
    BeginTime: rule.BeginTime || noWindow.BeginTime,
    EndTime: rule.EndTime || noWindow.EndTime,
    WhichDayOfWeek: rule.WhichDayOfWeek ?? newPoints().WhichDayOfWeek,
    days: weekDays.flatMap(({ Id }) => ((rule.DaysOfWeek ?? 0) & (2 ** Id) ? Id : [])),
    WhichDayOfMonth: rule.WhichDayOfMonth ?? '',
    ...eachOf(switches, isOn),
    ...eachOf(cards, typed),
    IsPaidByScore: isOn('IsPaidByScore'),
    ...eachOf(payment, typed),
  }
}

/** The switches and multipliers that a change leaves no choice of. */
const ruledOutBy = (change: Partial<PointsForm>): Partial<PointsForm> => ({
  ...(change.ScoreWay === PURCHASES && {
    DiscountPriceAddScore: 'N',
    SpecialPriceAddScore: 'N',
    NoScorePaidByScore: 'N',
  }),
  ...(change.ScoreWay === RECEIPT && {
    ...noMultipliers(),
    ...noWindow,
    WhichDayOfWeek: newPoints().WhichDayOfWeek,
    WhichDayOfMonth: '',
    ...eachOf(switches, () => 'N' as const),
  }),
  ...(change.IsAddScoreByPayment === 'Y' && {
    NoStoredValuePaymentScore: 'N',
    NoGiftCertificatePaymentScore: 'N',
    NoScorePaidByScore: 'N',
  }),
})

/** What is entered, with what else changes along with it. */
export const changed = (form: PointsForm, change: Partial<PointsForm>): PointsForm => ({
  ...form,
  ...change,
  ...(change.ScoreWay !== undefined && {
    parts: [],
    Consume: change.ScoreWay === PURCHASES ? 1 : '',
    Score: '',
  }),
  ...(change.IsPaidByScore === 'N' && payment),
  ...ruledOutBy(change),
})

/**
 * Fields in one group belong together: an amount means nothing without its way, nor the payment
 * values without their switch.
 */
const fieldsOnto = tiedOnto<PointsForm>([
  ['ScoreWay', 'Consume', 'Score', 'parts'],
  ['IsPaidByScore', ...namesIn(payment)],
])

/** What was changed here, put into the rule as it is `now`. */
export function pointsOnto(now: PointsForm, here: PointsForm, opened: PointsForm): PointsForm {
  // Parts can be merged one by one only if both sides use the same way. Otherwise the ids of
  // categories would be matched with those of brands, so the list then stays as the group left it.
  const isOneWay = now.ScoreWay === here.ScoreWay
  const rule = {
    ...fieldsOnto(now, here, opened),
    ...(isOneWay && { parts: enteredOnto(now.parts, here.parts, opened.parts, ({ Id }) => Id) }),
  }
  // Two edits that were each allowed may rule each other out once combined. Everything that
  // differs from the opened rule is therefore treated as a change again: if one side turned on
  // points by payment and the other 含储值付款则整单不计积分, the latter ends up off.
  const fields = changedFields(rule, opened)
  return { ...rule, ...ruledOutBy(Object.fromEntries(fields.map((field) => [field, rule[field]]))) }
}

/** Why a time can't be chosen. Stored ones may lie around midnight, and stay. */
export function clashOf(form: PointsForm, { BeginTime, EndTime }: Partial<PointsForm>) {
  // Times are compared as text, which is right for two-digit hours and minutes: '09:30' comes
  // before '10:00'. Equal times pass, and only the end that is being changed is tested.
  if (BeginTime !== undefined && BeginTime > form.EndTime) return '开始时间不能大于结束时间'
  if (EndTime !== undefined && EndTime < form.BeginTime) return '结束时间不能小于开始时间'
  return undefined
}

/**
 * Limits field to names of the form, so that a misspelt one doesn't compile.
 */
type Rows = FormRow<keyof PointsForm>[]
/** Where an edition has them, the days of the week stand before the later times. */
type Section = 'way' | 'rates' | 'times' | 'laterTimes' | 'others' | 'pays'

/** The rows of each section: what is shown and what is locked follows from way, edition and switches. */
export function pointsRows(form: PointsForm): Record<Section, Rows> {
  const { ScoreWay } = form
  const kind = partKindOf(form)
  const isReceipt = ScoreWay === RECEIPT
  // In these two ways the switches about discounted, special and repriced goods are locked, since
  // points don't follow the price of single goods or the rule takes no such options.
  const isPlain = isReceipt || ScoreWay === PURCHASES
  // Locks the switches about stored value, gift certificates and paying by points, the same three
  // that ruledOutBy turns off.
  const isByPayment = form.IsAddScoreByPayment === 'Y'
  const pays = form.IsPaidByScore === 'Y'

  // The constant type keeps kind as the literal 'number', which a row needs; as a plain string it
  // wouldn't fit.
  const times = (field: Multiplier, label: string, placeholder = '0 倍') =>
    ({ label, field, kind: 'number', maxlength: 3, placeholder, isLocked: isReceipt }) as const
  // Locked with the printing way unless the caller names more conditions, which then have to
  // include that way themselves.
  const turn = (field: Switch, label: string, isLocked = isReceipt) =>
    ({ label, field, kind: 'switch', isLocked }) as const
  // Shared by the fields that take decimals, including the second field of a row.
  const score = { kind: 'digit', maxlength: 8 } as const

  // By goods the rates row is hidden, as the points come from the goods themselves. With parts,
  // its label changes to 其它类别消费 or 其它品牌消费, because it then covers what isn't in the list.
  return {
    way: [
      {
        label: '积分规则方式',
        field: 'ScoreWay',
        kind: 'list',
        list: isQuaden() ? ways.slice(0, RECEIPT) : ways,
        // One that isn't offered stays until another one is chosen.
        text: nameIn(ways, ScoreWay) || String(ScoreWay ?? ''),
      },
    ],
    rates: [
      {
        label: kind ? `其它${kind.label}消费` : '会员前台消费',
        field: 'Consume',
        ...score,
        unit: ScoreWay === PURCHASES ? '次' : '元',
        isLocked: ScoreWay === PURCHASES,
        isShown: ScoreWay !== GOODS,
        second: { label: '积', name: '积分', field: 'Score', ...score, unit: '分' },
      },
    ],
    times: [
      times('TimesOnBirthday', '会员生日当天', '设置为 0 倍即不启用'),
      times('TimesOnBirthmonth', '会员生日当月'),
      { label: '每天', field: 'BeginTime', kind: 'time', isLocked: isReceipt },
      { label: '至', field: 'EndTime', kind: 'time', isLocked: isReceipt },
      times('TimesEveryday', '每天倍数'),
      {
        label: '每周',
        field: 'WhichDayOfWeek',
        kind: 'list',
        list: oneDay,
        isLocked: isReceipt,
        isShown: !hasSeveralDays(),
      },
    ],
    laterTimes: [
      times('TimesEveryweek', '每周倍数'),
      {
        label: '每月',
        field: 'WhichDayOfMonth',
        maxlength: 20,
        placeholder: '多天隔开：1,10',
        isLocked: isReceipt,
      },
      times('TimesEverymonth', '每月倍数'),
    ],
    others: [
      turn('IsAddScoreByPayment', '启用按付款方式积分'),
      turn('DiscountPriceAddScore', '会员优惠价商品记积分', isPlain),
      turn('SpecialPriceAddScore', '消费特价商品记积分', isPlain),
      {
        ...turn('ChangePriceOneAddScore', '单品改价是否积分', isPlain),
        isShown: !isQuaden(),
      },
      turn('NoStoredValuePaymentScore', '含储值付款则整单不计积分', isReceipt || isByPayment),
      turn('NoGiftCertificatePaymentScore', '含礼券付款则整单不计积分', isReceipt || isByPayment),
      turn('AddScoreByInt', '每单按整数累加积分(向下取整)'),
      turn('NoScorePaidByScore', '积分付款的金额不再积分', isPlain || isByPayment),
      {
        label: '子卡每积',
        field: 'ChildScore',
        ...score,
        second: { label: '父卡增加积分', field: 'ParentScore', ...score },
      },
      {
        label: '子卡开卡对应父卡增加积分',
        field: 'CreateChildParentScore',
        ...score,
        placeholder: '请输入积分',
      },
    ],
    pays: [
      { label: '启用积分付款', field: 'IsPaidByScore', kind: 'switch' },
      {
        label: '前台每',
        name: '积分',
        field: 'ExchangeScoreForPaying',
        kind: 'number',
        maxlength: 8,
        unit: '分',
        isShown: pays,
        second: {
          label: '可抵用',
          name: '抵用金额',
          field: 'ExchangeScoreWorthAmount',
          ...score,
          unit: '元',
        },
      },
      {
        label: '最大使用比率',
        field: 'MaximumUsageRatio',
        kind: 'number',
        maxlength: 3,
        placeholder: '为空或为0时不控制',
        unit: '%',
        isShown: pays,
      },
    ],
  }
}

/** The days of the week, to be ticked. */
export const dayTicks = ({ days, ScoreWay }: PointsForm) =>
  weekDays.map(({ Id, Name: label }) => ({
    label,
    isOn: days.includes(Id),
    isLocked: ScoreWay === RECEIPT,
  }))

/** The days once this one has been tapped. */
export const flippedDays = ({ days }: PointsForm, index: number) =>
  weekDays.flatMap(({ Id }, at) => (days.includes(Id) !== (at === index) ? Id : []))

/**
 * An empty entry counts as 0 and a wrong one as NaN, so neither is positive.
 */
const isPositive = (value: Typed) => Number(value) > 0
/**
 * The comparison excludes negative numbers and text that is no number; checkNum judges how the
 * rest is written.
 */
const isWhole = (value: Typed) => Number(value) >= 0 && checkNum(value)

export function checksOf(form: PointsForm) {
  const { ScoreWay, parts } = form
  const checks = new Validator()

  // Compared as a number, since the id of a choice may also be text.
  checks.demand(Number(form.level.Id) !== 0, '请选择会员类别')
  // By goods there is no amount to enter, so its empty field must not be refused. By purchases the
  // fixed 1 passes.
  if (ScoreWay !== GOODS) checks.demand(isPositive(form.Consume), '请正确输入消费金额')
  // An empty value passes here as 0 and is saved as a number by recordOf.
  checks.demand(Number(form.Score) >= 0, '请正确输入积分值')
  const kind = partKindOf(form)
  // A way by category or brand needs at least one part, as its rates are kept there.
  if (kind) checks.demand(parts.length > 0, `请选择至少一个${kind.label}`)
  for (const { Consume, Score } of parts) {
    checks.demand(isPositive(Consume), '类别/品牌列表中的金额必须大于0')
    checks.demand(Number(Score) >= 0, '类别/品牌列表中的积分必须大于或等于0')
  }
  for (const name of namesIn(multipliers)) {
    checks.demand(isWhole(form[name]), `${multipliers[name]}倍数只能为大于0的整数`)
    // Days are only required if the weekly multiplier has an effect; with 0 or nothing entered,
    // none need be ticked.
    if (name === 'TimesEveryweek' && hasSeveralDays() && isPositive(form[name])) {
      checks.demand(form.days.length > 0, '每周至少选择一天')
    }
  }
  for (const name of namesIn(cards)) {
    checks.demand(Number(form[name]) >= 0, '请正确输入积分值')
  }
  // The payment fields are hidden and empty while the switch is off, and would fail these checks.
  if (form.IsPaidByScore === 'Y') {
    const points = form.ExchangeScoreForPaying
    checks.demand(isPositive(points) && checkNum(points), '积分付款中的积分只能为大于0的整数')
    checks.demand(isPositive(form.ExchangeScoreWorthAmount), '积分付款中的抵用金额必须大于0')
    // Has to be whole and at most 100; 0 sets no limit, as the placeholder of its row says.
    const ratio = form.MaximumUsageRatio
    const isShare = isWhole(ratio) && Number(ratio) <= 100
    checks.demand(isShare, '积分付款设置中的最大使用比例必须为0-100的整数!')
  }
  return checks
}

/**
 * These fields of the record are text, but go through the number format first, so that they are
 * written alike.
 */
const asText = (value: Typed) => String(formatFloatOfNum(value))

export function recordOf(form: PointsForm, Id: number): ScoreSetting {
  // Takes out what has another shape in the record: the level becomes an id, the parts become
  // details and the days a sum. The remaining fields are spread first, so that the converted ones
  // replace them.
  const { level, parts, days, ...fields } = form
  // A part only has an id, and the way decides whose it is: category 12 gets CategoryId 12 and a
  // BrandId of null, and the other way round for a brand.
  const isOf = (way: number, { Id: id }: Part) => (form.ScoreWay === way ? Number(id) : null)
  // The flags aren't kept in the form but follow from the multipliers, so the two can't disagree:
  // 2 gives 'Y', 0 or empty gives 'N'. Days 1 and 2 are added up as 2 + 4 = 6, which formOf takes
  // apart again; editions with a single day send no DaysOfWeek.
  return {
    ...fields,
    Id,
    MemberCategoryId: Number(level.Id),
    Consume: formatFloatOfNum(form.Consume),
    Score: formatFloatOfNum(form.Score),
    ScoreWayDetails: parts.map((part) => ({
      ItemCategoryOrBrandId: Number(part.Id),
      BrandId: isOf(BRAND, part),
      CategoryId: isOf(CATEGORY, part),
      Name: part.Name,
      Consume: formatFloatOfNum(part.Consume),
      Score: formatFloatOfNum(part.Score),
    })),
    ...eachOf(multipliers, (name) => Number(form[name])),
    ...eachOf(flags, (name) => (isPositive(form[flags[name]]) ? 'Y' : 'N')),
    // With the comma of a Chinese keyboard, no day would be found.
    WhichDayOfMonth: halfWidth(form.WhichDayOfMonth),
    ChildScore: asText(form.ChildScore),
    ParentScore: asText(form.ParentScore),
    CreateChildParentScore: asText(form.CreateChildParentScore),
    ExchangeScoreForPaying: String(form.ExchangeScoreForPaying),
    ExchangeScoreWorthAmount: asText(form.ExchangeScoreWorthAmount),
    MaximumUsageRatio: form.MaximumUsageRatio || 0,
    ...(hasSeveralDays() && { DaysOfWeek: days.reduce((sum, day) => sum + 2 ** day, 0) }),
  }
}
