/*
 * Turns a stored member level into a form, describes the rows of that form, checks it and turns it
 * back into a record. A level comes in through formOf, or starts with newLevel and a code from
 * nextCode; levelRows and checksOf then work on the form as it is being typed, and recordOf makes
 * numbers of it for saving. Demotion exists in one edition only, so rows, checks and record ask
 * isQuaden each and have to agree on it.
 */
import { isQuaden } from '@/common/edition'
import { checkNumOrLetter, formatFloatOfNum } from '@/common/numberFormat'
import { nameIn } from '@/common/pickers'
import { padStart } from '@/common/text'
import { Validator } from '@/common/validator'
import type { FormRow } from '@/kit/form/formRow'
import type { MemberCategory } from '@/services/member'

/**
 * The only scheme that uses the discount rate; under any other one the rate's row is locked.
 */
const PERCENT = 'D'

/**
 * The order matters: tenants without several prices are offered the first three, up to 会员价1.
 */
const schemes = [
  { Id: 'N', Name: '无' },
  { Id: PERCENT, Name: '零售折扣价' },
  { Id: 'P', Name: '会员价1' },
  { Id: '2', Name: '会员价2' },
  { Id: '3', Name: '会员价3' },
  { Id: '4', Name: '会员价4' },
  { Id: '5', Name: '会员价5' },
]

/**
 * The unit does more than label the number: a way without one, like 无, has no threshold row.
 */
const upgradeWays = [
  { Id: 0, Name: '无' },
  { Id: 1, Name: '按累计消费积分', unit: '分' },
  { Id: 2, Name: '按累计消费金额', unit: '元' },
  { Id: 3, Name: '按剩余积分', unit: '分' },
  { Id: 4, Name: '按累计充值金额', unit: '元' },
]

/**
 * Numbered apart from the upgrade ways: remaining points are 1 here but 3 there, so an id must be
 * looked up in its own list.
 */
const demoteWays = [
  { Id: 0, Name: '无' },
  { Id: 1, Name: '按剩余积分小于', unit: '分' },
  { Id: 2, Name: '按月消费次数小于', unit: '次' },
  { Id: 3, Name: '按季消费次数小于', unit: '次' },
  { Id: 4, Name: '按年消费次数小于', unit: '次' },
  { Id: 5, Name: '按月消费金额小于', unit: '元' },
  { Id: 6, Name: '按季消费金额小于', unit: '元' },
  { Id: 7, Name: '按年消费金额小于', unit: '元' },
]

/**
 * Completes the label of a threshold from its unit, so 升级 with 分 reads 升级积分.
 */
const counted: Record<string, string> = { 分: '积分', 次: '次数', 元: '金额' }

type Typed = 'DiscountRate' | 'UpgradeCondition' | 'DemoteCondition'

/** As it stands in the form, with numbers as they are typed. */
export type LevelForm = Omit<Required<MemberCategory>, Typed> & Record<Typed, number | string>

/**
 * A new level has Id 0, which levelRows and the backend record both carry until it is stored. The
 * rate of 100 means no discount.
 */
export const newLevel = (Code = ''): LevelForm => ({
  Id: 0,
  Code,
  Name: '',
  Scheme: 'N',
  DiscountRate: 100,
  IsCountScore: 'Y',
  IsSaving: 'N',
  UpgradeWay: 0,
  UpgradeCondition: 0,
  IsUpgradeOrDemote: 'Y',
  DemoteWay: 0,
  DemoteCondition: 0,
  IsFirstExemption: 'N',
})

/**
 * Anything but 'Y' counts as off, a missing value included.
 */
const yesOrNo = (stored: unknown) => (stored === 'Y' ? 'Y' : 'N')

/** What older levels lack is as in a new one, or off. */
export const formOf = (level: MemberCategory): LevelForm => ({
  Id: level.Id,
  Code: level.Code,
  Name: level.Name,
  Scheme: level.Scheme,
  DiscountRate: level.DiscountRate ?? 100,
  IsCountScore: yesOrNo(level.IsCountScore),
  IsSaving: yesOrNo(level.IsSaving),
  UpgradeWay: level.UpgradeWay,
  UpgradeCondition: level.UpgradeCondition ?? '',
  IsUpgradeOrDemote: yesOrNo(level.IsUpgradeOrDemote),
  DemoteWay: level.DemoteWay ?? 0,
  DemoteCondition: level.DemoteCondition ?? '',
  IsFirstExemption: yesOrNo(level.IsFirstExemption),
})

/** The next free number after those of the list, which ends with 99. */
export function nextCode(levels: { Code: string }[]): string {
  // Codes with letters are skipped: 01, 07 and A1 give 08. The 0 keeps an empty list from yielding
  // -Infinity, so it starts with 01, and the cap keeps the code at two digits.
  const numbers = levels.flatMap(({ Code }) => (/^\d{1,2}$/.test(Code) ? Number(Code) : []))
  return padStart(Math.min(Math.max(0, ...numbers) + 1, 99), 2, '0')
}

/** What members of a level can do. */
export const businessOf = ({ IsSaving, IsCountScore }: MemberCategory) =>
  [IsSaving === 'Y' && '储值', IsCountScore === 'Y' && '积分'].filter(Boolean).join('/') || '无'

/** What the tenant allows its levels. */
interface LevelLimits {
  /**
   * Offers all price schemes instead of the first three.
   */
  hasSeveralPrices: boolean
  /** Members may hold stored value. */
  maySave: boolean
}

export function levelRows(
  form: LevelForm,
  { hasSeveralPrices, maySave }: LevelLimits,
): FormRow<keyof LevelForm>[] {
  // Stands for the whole participation and demotion part of the form, including the locked code of
  // stored levels.
  const hasDemotion = isQuaden()
  // Without the participation switch a level takes part by default; otherwise its upgrade rows
  // would be hidden with no way to show them.
  const takesPart = !hasDemotion || form.IsUpgradeOrDemote === 'Y'
  const upgrade = upgradeWays.find(({ Id }) => Id === form.UpgradeWay)
  const demote = demoteWays.find(({ Id }) => Id === form.DemoteWay)
  // An unknown way has no unit either, so its threshold stays hidden while the row above shows the
  // bare id.
  const threshold = (verb: string, field: Typed, unit = '', isShown = true) => ({
    label: verb + (counted[unit] ?? ''),
    field,
    kind: 'digit' as const,
    maxlength: 8,
    unit,
    isShown: isShown && Boolean(unit),
  })
  // A code can be typed for a new level, but is locked once the level has an Id in the edition
  // with demotion. Saving can be switched off even where the tenant doesn't allow it, but not on
  // again.
  return [
    { label: '类别编号', field: 'Code', maxlength: 2, isLocked: hasDemotion && form.Id > 0 },
    { label: '类别名称', field: 'Name' },
    {
      label: '优惠方式',
      field: 'Scheme',
      kind: 'list',
      list: hasSeveralPrices ? schemes : schemes.slice(0, 3),
      // One that isn't offered any more stays until another one is chosen.
      text: nameIn(schemes, form.Scheme) || form.Scheme,
    },
    {
      label: '折扣率',
      field: 'DiscountRate',
      kind: 'digit',
      placeholder: '请输入折扣率（如100）',
      isLocked: form.Scheme !== PERCENT,
    },
    { label: '启用积分', field: 'IsCountScore', kind: 'switch' },
    {
      label: '启用储值',
      field: 'IsSaving',
      kind: 'switch',
      isLocked: !maySave && form.IsSaving !== 'Y',
    },
    { label: '参与会员升降级', field: 'IsUpgradeOrDemote', kind: 'switch', isShown: hasDemotion },
    {
      label: '升级方式',
      kind: 'tap',
      text: upgrade?.Name ?? String(form.UpgradeWay),
      isLocked: true,
      isShown: takesPart,
    },
    threshold('升级', 'UpgradeCondition', upgrade?.unit, takesPart),
    {
      label: '降级方式',
      kind: 'tap',
      text: demote?.Name ?? String(form.DemoteWay),
      isLocked: true,
      isShown: hasDemotion && takesPart,
    },
    threshold('降级', 'DemoteCondition', demote?.unit, hasDemotion && takesPart),
    {
      label: '首次豁免',
      field: 'IsFirstExemption',
      kind: 'switch',
      isShown: hasDemotion && takesPart && form.DemoteWay !== 0,
    },
  ]
}

const MOST = 99_999_999
/**
 * Text that is no number becomes NaN and fails both comparisons, while an empty one counts as 0
 * and passes; hence the separate test for an empty rate below.
 */
const isWithin = (value: number | string, most: number) =>
  Number(value) >= 0 && Number(value) <= most

export function checksOf(form: LevelForm) {
  const { Code, DiscountRate } = form
  const checks = new Validator()
  // Both conditions are needed: one sets the length, the other the kind of characters.
  const isCode = Code.length === 2 && checkNumOrLetter(Code)
  checks.add(Code, 'isEmptyStr', '类别编号 字段是必须的')
  checks.demand(isCode, '类别编号只能为2位数字或字母')
  checks.add(form.Name, 'isEmptyStr', '类别名称 字段是必须的')
  // An empty one would be saved as 0, and the members would pay nothing.
  const isRate = DiscountRate !== '' && isWithin(DiscountRate, 100)
  checks.demand(isRate, '折扣率 只能在0~100之间')
  // With no way of upgrading the threshold isn't shown, so whatever is left in it must not block
  // saving.
  const isUpgrade = form.UpgradeWay === 0 || isWithin(form.UpgradeCondition, MOST)
  checks.demand(isUpgrade, '金额/积分只能在0~99999999之间')
  // Repeats the conditions under which the demotion threshold is shown, so that nobody is told off
  // for a field they can't see.
  if (isQuaden() && form.IsUpgradeOrDemote === 'Y' && form.DemoteWay !== 0) {
    const isDemotion = isWithin(form.DemoteCondition, MOST)
    checks.demand(isDemotion, '降级金额/积分只能在0~99999999之间')
  }
  return checks
}

export function recordOf(form: LevelForm): MemberCategory {
  // Takes the four demotion fields out of the record; they are put back below only for the edition
  // that has them, and aren't sent elsewhere.
  const { IsUpgradeOrDemote, DemoteWay, DemoteCondition, IsFirstExemption, ...record } = form
  return {
    ...record,
    DiscountRate: Number(record.DiscountRate),
    UpgradeCondition: formatFloatOfNum(record.UpgradeCondition),
    ...(isQuaden() && {
      IsUpgradeOrDemote,
      DemoteWay,
      DemoteCondition: formatFloatOfNum(DemoteCondition),
      IsFirstExemption,
    }),
  }
}
