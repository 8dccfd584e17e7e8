/*
 * Builds the rows of the style editor in three blocks, from the style as it stands. Typed, listed
 * and switched rows name the field that they edit, while picked rows show a text and call choose
 * with their part, which leaves the picker and its answer to the caller. Labels, texts and
 * visibility are worked out at each call, so the rows have to be built anew when the style or the
 * grants change.
 */
import { commissions } from '@/bll/goodsFile/file'
import { session } from '@/common/session'
import type { FormRow } from '@/kit/form/formRow'
import { openPF } from '@/pagebm/modules'
import type { Style } from './style'

type Row = FormRow<keyof Style>

/** What pickers answer, by the part of the style that they are for. */
export type Part =
  | 'Category'
  | 'Brand'
  | 'Unit'
  | 'Vendor'
  | 'Season'
  | 'Year'
  | 'Material'
  | 'Color'
  | 'Size'

/**
 * What the caller passes comes last and wins: 积分值 replaces the kind 'digit' by 'number'.
 */
const number = (label: string, field: keyof Style, row: Partial<Row> = {}): Row => ({
  label,
  field,
  kind: 'digit',
  maxlength: 8,
  ...row,
})

const text = (label: string, field: keyof Style, maxlength = 30): Row => ({
  label,
  field,
  maxlength,
})

/** The rows of the editor, by the blocks that they stand in. */
export function styleRows(style: Style, choose: (part: Part) => unknown) {
  const { hasInPriceGrant } = session
  const isRequired = true
  // The part also names the field to show: 'Brand' reads BrandName. A new part therefore needs a
  // matching field in the style.
  const choice = (label: string, part: Exclude<Part, 'Color' | 'Size'>): Row => ({
    label,
    kind: 'tap',
    text: style[`${part}Name`],
    tap: () => choose(part),
  })
  // Colours and sizes are lists, so their names are joined: 红 and 黑 show as 红,黑. With nothing
  // chosen the text is empty.
  const traits = (label: string, part: 'Color' | 'Size'): Row => ({
    label,
    kind: 'tap',
    text: style[`${part}List`].map(({ Name }) => Name).join(','),
    tap: () => choose(part),
    isRequired,
  })

  // The commission row follows DeductType: 'R' labels it as a percentage, 'N' hides it. The
  // supplier is asked for only while the style has no Id.
  const main: Row[] = [
    { ...text('款号', 'Code', 18), isRequired },
    { ...text('款式', 'Name', 18), isRequired },
    { ...choice('类别', 'Category'), isRequired },
    { ...choice('品牌', 'Brand'), isRequired },
    { ...choice('单位', 'Unit'), isRequired },
    number('进货价', 'PurcPrice', { isRequired, isShown: hasInPriceGrant }),
    number('零售价', 'SalePrice', { isRequired }),
    number('最低售价', 'MinPrice'),
    { label: '营业员提成', field: 'DeductType', kind: 'list', list: commissions },
    number(style.DeductType === 'R' ? '提成（%）' : '提成金额', 'DeductValue', {
      placeholder: '请输入',
      isShown: style.DeductType !== 'N',
    }),
    traits('花色', 'Color'),
    traits('尺码', 'Size'),
    { ...choice('供应商', 'Vendor'), isShown: !style.Id },
  ]

  // The purchase rate is hidden by the same grant as the purchase price above, in step with
  // styleFaults, which then checks neither.
  const prices: Row[] = [
    number('会员价', 'VipPrice'),
    number('批发价', 'TradePrice', { isShown: openPF() }),
    number('吊牌价', 'LabelPrice'),
    number('零售价折扣率', 'SaleRate'),
    number('进货价折扣率', 'PurcRate', { isShown: hasInPriceGrant }),
  ]

  const others: Row[] = [
    { label: '允许积分', field: 'IsScore', kind: 'switch' },
    { label: '允许折扣', field: 'IsDiscount', kind: 'switch' },
    number('积分值', 'ScoreValue', { kind: 'number', placeholder: '0' }),
    choice('季节', 'Season'),
    choice('年份', 'Year'),
    choice('材质', 'Material'),
    text('产地', 'Producer'),
    text('安全标准', 'SafetyStandard'),
    text('执行标准', 'ExecutiveStandard'),
    text('面料', 'Fabric'),
    text('里料', 'Lining'),
    text('说明', 'Description', 50),
  ]

  return { main, prices, others }
}
