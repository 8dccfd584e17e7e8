/*
 * Converts gift certificates between the stored record and the form, and checks what was entered.
 * formOf and scopesOf split a record into form fields and one list per scope; recordOf joins them
 * again for sending, and scopesOnto merges the user's changes to the lists into a newer state.
 * checksOf returns a validator that the caller still has to start. The form's Type is used as an
 * index into kinds, which decides what value and which scopes are asked for.
 */
import { changedOnto } from '@/common/changedOnto'
import { plainNumber } from '@/common/numberEntry'
import type { Choice } from '@/common/pickers'
import { session } from '@/common/session'
import { trim } from '@/common/text'
import { Validator } from '@/common/validator'
import { enteredOnto } from '@/kit/goods/enteredOnto'
import type { GiftCertificate, GiftVoucherRelation } from '@/services/giftCertificate'
import { dateStrAddDays, dayOf, getDate } from '@/utils/date'

/** What a certificate can be limited to, each with its `RefType`. */
const scopeTypes = { branches: 0, categories: 1, goods: 3, exceptions: 4 }

export type Scope = keyof typeof scopeTypes
export type Scopes = Record<Scope, Choice[]>

/**
 * The order here is also the order in which rowsOf sends the rows: branches, categories, goods,
 * exceptions.
 */
const scopeNames = Object.keys(scopeTypes) as Scope[]

interface CertificateKind extends Choice {
  /** What its value is. A certificate for goods has none. */
  value?: 'amount' | 'percent'
  /** What it is limited to, besides branches. */
  scopes: Scope[]
}

/** Each stands at its `Id`. */
export const kinds: CertificateKind[] = [
  { Id: 0, Name: '全场代金券', value: 'amount', scopes: ['exceptions'] },
  { Id: 1, Name: '类别代金券', value: 'amount', scopes: ['categories', 'exceptions'] },
  { Id: 2, Name: '单品代金券', value: 'amount', scopes: ['goods', 'exceptions'] },
  { Id: 3, Name: '类别折扣券', value: 'percent', scopes: ['categories', 'exceptions'] },
  { Id: 4, Name: '全场折扣券', value: 'percent', scopes: ['exceptions'] },
  { Id: 5, Name: '单品折扣券', value: 'percent', scopes: ['goods', 'exceptions'] },
  { Id: 6, Name: '兑换券', scopes: ['goods'] },
]

/** What the tenant can make. It may have others, too. */
export const offeredKinds = () =>
  kinds.filter(
    ({ value }) => value !== 'percent' || session.functionGrants.includes('VarsenCoupon'),
  )

type Typed = number | string

/** As it stands in the form, with what is typed as it is. */
export interface CertificateForm {
  Name: string
  Type: number
  MinimumConsumeAmt: Typed
  Value: Typed
  ValidType: number
  ValidStart: Typed
  ValidDays: Typed
  ValidStartDate: string
  ValidEndDate: string
  Description: string
}

/**
 * A function, so that each form is a new object and its dates are worked out when it is made.
 */
export const newForm = (): CertificateForm => ({
  Name: '',
  Type: 0,
  MinimumConsumeAmt: 0,
  Value: '',
  ValidType: 0,
  ValidStart: 0,
  ValidDays: '',
  ValidStartDate: getDate(),
  ValidEndDate: dateStrAddDays(30),
  Description: '',
})

/**
 * recordOf sends either days or dates, so a record may lack one pair. Missing days become 0 here.
 */
export function formOf(stored: GiftCertificate): CertificateForm {
  const { ValidStart, ValidDays, ValidStartDate, ValidEndDate } = stored
  return {
    Name: stored.Name,
    Type: stored.Type,
    MinimumConsumeAmt: stored.MinimumConsumeAmt,
    Value: stored.Value,
    ValidType: stored.ValidType,
    ValidStart: ValidStart ?? 0,
    ValidDays: ValidDays ?? 0,
    ValidStartDate: dayOf(ValidStartDate),
    ValidEndDate: dayOf(ValidEndDate),
    Description: stored.Description ?? '',
  }
}

/**
 * Each scope gets a list, empty if no row has its type. Rows of other types are left out here;
 * rowsOf takes them from the stored record again.
 */
export function scopesOf(rows: GiftVoucherRelation[] = []): Scopes {
  const named = (scope: Scope) =>
    rows
      .filter(({ RefType }) => RefType === scopeTypes[scope])
      .map(({ RefId: Id, Name = '' }) => ({ Id, Name }))
  return Object.fromEntries(scopeNames.map((scope) => [scope, named(scope)])) as Scopes
}

/**
 * What was added and removed here, put into what a certificate is limited to `now`. Branches go
 * together, since none stands for all.
 */
export function scopesOnto(now: Scopes, here: Scopes, opened: Scopes): Scopes {
  // Entries are matched by Id. If [1, 2] was opened and [1, 3] stands here, 2 was removed and 3
  // added, whatever else has come into the current list meanwhile.
  const listOf = (scope: Scope) =>
    enteredOnto(now[scope], here[scope], opened[scope], ({ Id }) => Id)
  return {
    branches: changedOnto(now, here, opened).branches,
    categories: listOf('categories'),
    goods: listOf('goods'),
    exceptions: listOf('exceptions'),
  }
}

/** What was chosen, then what the app doesn't know of, as it came. */
function rowsOf(scopes: Scopes, stored?: GiftCertificate): GiftVoucherRelation[] {
  const GiftVoucherId = stored?.Id ?? 0
  // The known types are 0, 1, 3 and 4, so a stored row of type 2 is kept and sent back, without
  // its RefModel and Name. Without this, saving an edit would lose it.
  const known = new Set(Object.values(scopeTypes))
  return [
    ...scopeNames.flatMap((scope) =>
      scopes[scope].map(({ Id }) => ({
        GiftVoucherId,
        RefId: Number(Id),
        RefType: scopeTypes[scope],
      })),
    ),
    ...(stored?.GiftVoucherRelationShips ?? [])
      .filter(({ RefType }) => !known.has(RefType))
      .map(({ RefModel: _model, Name: _name, ...row }) => row),
  ]
}

const numberOf = (typed: Typed) => Number(plainNumber(String(typed)))

/**
 * The end gets the last second of the chosen day, so that the day itself still counts. formOf
 * takes the day out again with dayOf.
 */
const enteredIn = (form: CertificateForm): GiftCertificate => ({
  ...form,
  Id: '',
  MinimumConsumeAmt: numberOf(form.MinimumConsumeAmt),
  Value: numberOf(form.Value),
  ValidStart: numberOf(form.ValidStart),
  ValidDays: numberOf(form.ValidDays),
  ValidEndDate: `${form.ValidEndDate} 23:59:59`,
  CoverPhotoUrl: '',
})

/** What is sent. Of a stored certificate, all that can't be changed any more goes back as it came. */
export function recordOf(
  form: CertificateForm,
  scopes: Scopes,
  stored?: GiftCertificate,
): GiftCertificate {
  // The four validity fields are taken out of the record so that only the pair that fits ValidType
  // goes back in: the dates for 1, the days otherwise.
  const { ValidStart, ValidDays, ValidStartDate, ValidEndDate, ...record } = stored
    ? { ...stored, Description: form.Description }
    : enteredIn(form)
  return {
    ...record,
    ...(record.ValidType === 1 ? { ValidStartDate, ValidEndDate } : { ValidStart, ValidDays }),
    GiftVoucherRelationShips: rowsOf(scopes, stored),
  }
}

/**
 * Both bounds are included. Text that is no number gives NaN and fails, while '80.0' is read as 80
 * and passes.
 */
const isWhole = (typed: Typed, min: number, max = Infinity) =>
  Number.isInteger(numberOf(typed)) && numberOf(typed) >= min && numberOf(typed) <= max

/**
 * The test for an empty field comes before the one for its range, so that an empty field is
 * reported as empty and not as out of range.
 */
function checkWorth(checks: Validator, form: CertificateForm) {
  const { Value, ValidStart } = form
  // A type without a value, such as 6, gets neither of the value checks below, and neither does a
  // type that is not in the table.
  const { value } = kinds[form.Type] ?? {}
  checks.add(form.Name, 'isEmptyStr', '名称不能为空，请填写')
  checks.add(form.MinimumConsumeAmt, 'isEmptyStr', '最低消费限制不能为空，请填写')
  if (value === 'amount') {
    // The pattern is tried on the number, not on the typed text: '10.50' becomes 10.5 and passes,
    // 10.55 fails.
    const isAmount = numberOf(Value) > 0 && /^\d+(\.\d)?$/.test(String(numberOf(Value)))
    checks.add(Value, 'isEmptyStr', '抵扣金额不能为空，请填写')
    checks.demand(isAmount, '抵用金额只支持一位小数，且必须大于0')
  } else if (value === 'percent') {
    checks.add(Value, 'isEmptyStr', '折扣值不能为空，请填写')
    checks.demand(isWhole(Value, 1, 99), '折扣必须为1-99之间的整数')
  }
  // The days below are sent only when ValidType is not 1, so a certificate with fixed dates may
  // leave them empty.
  if (form.ValidType !== 0) return
  const areDays = isWhole(form.ValidDays, 1, 999_999)
  // Trimmed first, so that a field with only spaces counts as empty.
  checks.add(trim(ValidStart), 'isEmptyStr', '领取后生效天数不能为空，请填写')
  checks.demand(isWhole(ValidStart, 0), '领取后生效天数必须是大于或等于0的整数')
  checks.demand(areDays, '有效天数必须为大于0的整数，在1~999999之间')
}

const MOST_BRANCHES = 10

export function checksOf(form: CertificateForm, scopes: Scopes, isNew: boolean) {
  const checks = new Validator()
  // Only a new certificate is checked for its worth. Of a stored one these fields go back as they
  // came, and an old value such as 20.55 would otherwise block every edit.
  if (isNew) checkWorth(checks, form)
  const { value, scopes: own = [] } = kinds[form.Type] ?? {}
  const areTooMany = scopes.branches.length > MOST_BRANCHES
  // This rule reports its fault when the flag is true, whereas demand reports one when its
  // condition is false.
  checks.add(areTooMany, 'isTurely', `选择门店不能超过${MOST_BRANCHES}个`)
  if (own.includes('categories')) {
    checks.demand(scopes.categories.length, '请选择至少一个适用类别')
  }
  if (own.includes('goods')) {
    checks.demand(scopes.goods.length, '请选择至少一个适用商品')
    // A kind with a value may name several goods; one without may name exactly one. With no goods
    // at all, the demand above has already failed and gives the message.
    const isOne = Boolean(value) || scopes.goods.length === 1
    checks.demand(isOne, '兑换券只能选择一个适用商品')
  }
  return checks
}

/** Both lists in one. What was picked again keeps its place. */
export const joined = (list: Choice[], picked: Choice[]): Choice[] => [
  ...new Map([...list, ...picked].map((one) => [String(one.Id), one])).values(),
]
