/*
 * Turns the stored till settings into form rows and back again. everyRow lays out the settings by
 * tab and group for the current edition. readSettings keeps those that are shown, fills in
 * defaults and makes the switches boolean, saleTabs adds to each row whether it is locked, and
 * written turns the booleans back into stored texts. As written sends just what it is given, a
 * setting that readSettings dropped is not sent along with its result.
 */
import { isJN, isOnlyQuaden, isQuaden } from '@/common/edition'
import type { FormRow } from '@/kit/form/formRow'
import type { SaleSetting } from '@/services/saleSetting'

/** What the tills go by, by name. */
export type SaleSettings = Record<string, string | number | boolean>

/** A setting, and what it is where the tenant has never set it. */
type SaleRow = FormRow<string> & { field: string; unset: string | number | boolean }

/** The only switch that is stored as "1" and "0". */
const AS_NUMBER = 'IsSpecialPricedDownElectronicScale'
/**
 * Whatever is not listed here counts as on. A set compares without converting, so the text 0 and
 * the number 0 both have to be named.
 */
const OFF = new Set<unknown>(['N', '0', 0, false])

/**
 * A switch is off and shown unless told otherwise. The third argument is what holds where nothing
 * is stored, the fourth whether the edition has it.
 */
const turn = (field: string, label: string, unset = false, isShown = true): SaleRow => ({
  field,
  label,
  kind: 'switch',
  unset,
  isShown,
})

/**
 * Rounding to half a yuan is stored as 7 in the quaden family and as 5 elsewhere. It has to stay
 * last, because cutting the list to five entries is what takes it away for the editions that lack
 * it.
 */
const roundings = () =>
  [
    { Id: '0', Name: '实款实收' },
    { Id: '1', Name: '抹掉角以下的金额' },
    { Id: '2', Name: '抹掉元以下的金额' },
    { Id: '3', Name: '元以下的金额四舍五入' },
    { Id: '4', Name: '角以下的金额四舍五入' },
    { Id: isQuaden() ? '7' : '5', Name: '四舍五入到五角' },
  ].slice(0, isJN() ? 5 : 6)

/** The edition's settings by group and tab. */
function everyRow(): Record<string, Record<string, SaleRow[]>> {
  // Rows for which this is false stay in the layout but are marked as not shown.
  const isOther = !isQuaden()
  return {
    销售设置: {
      无档销售: [
        turn('IsAutoFreshNo', '开启电子秤码无档销售', true),
        turn('IsAutoBarcode', '开启国标条码无档销售', true),
        turn('IsDefineItemNo', '开启自编码无档销售', true),
        turn('IsAutoPriceCreate', '开启输入价格销售', true),
        // What lies outside its limits is told once the field is left.
        {
          field: 'AutoPrice',
          label: '销售价格不能大于',
          kind: 'digit',
          isText: true,
          min: -Infinity,
          unset: 100,
        },
      ],
      促销与价格控制: [
        turn('Pos_Speprice_All', '促销商品可以进行整单议价', false, isOther),
        turn('pos_show_promfrtext', '开启前台销售时显示满减提醒', false, isOther),
        turn('DOWN_ItemChangesPriceShowLowestPrice', '前台改价界面显示最低售价'),
        turn('change_item_price', '前台议价同时修改档案售价', true, isOther),
        turn('SyncPosPriceToItemWhenZero', '前台议价为0不修改档案价格', false, isOther),
        turn('pos_return_tj', '非按单退货可取特价退货', false, !isOnlyQuaden()),
        turn(AS_NUMBER, '是否特价下传电子秤', false, !isOnlyQuaden()),
      ],
      前台操作控制: [
        {
          field: 'SmallChangeRound',
          label: '收银金额尾数处理',
          kind: 'list',
          list: roundings(),
          unset: '0',
        },
        turn(isQuaden() ? 'IsQuicklyEraseZero' : 'DOWN_QuickMoling', '前台快速抹零'),
        turn('IsHungBill', '允许挂单数量控制', true, isOther),
        {
          field: 'HungBillNum',
          label: '挂单数量不能超过',
          kind: 'digit',
          isText: true,
          min: -Infinity,
          unset: 5,
          isShown: isOther,
        },
        turn('IsProhibitSaleRcaTime', '前台收银对账不允许修改时间', false, isOther),
        turn('PosAccountMoneyHidden', '前台收银对账隐藏金额', false, isOther),
        turn('DOWN_SetHarlunePayCodeByPosClient', '按Pos机配置HarlunePay支付'),
        turn('EntervipNopage', '前台输入会员时不关闭会员界面'),
      ],
    },
    小票设置: {
      '': [
        turn('DOWN_IsWXPayPushBill', '微信支付推送电子小票', true),
        turn('DOWN_IsWXPayPushBillThenNotPrintBill', '推送电子小票打印纸质小票', true),
        { field: 'NewBillPrintTitle', label: '小票打印标题', maxlength: 32, unset: '' },
        { field: 'BillPrintBranch', label: '小票打印门店信息', maxlength: 64, unset: '' },
        {
          field: 'EmailAdress',
          label: '小票打印门店网址',
          maxlength: 128,
          unset: '',
          isShown: isOther,
        },
      ],
    },
  }
}

/**
 * Rows without isShown, such as most text fields, count as shown. Only an explicit false drops
 * one.
 */
const shownRows = () =>
  Object.values(everyRow())
    .flatMap((groups) => Object.values(groups).flat())
    .filter(({ isShown }) => isShown !== false)

/** The rows as they stand with these settings. */
export function saleTabs(
  settings: SaleSettings,
  readOnly: string[],
): Record<string, Record<string, FormRow<string>[]>> {
  /** These limit what another setting allows. */
  const limits: Record<string, string> = {
    AutoPrice: 'IsAutoPriceCreate',
    HungBillNum: 'IsHungBill',
  }
  // A limit is locked only while its switch is exactly false: with IsHungBill off, HungBillNum can
  // not be edited. Other fields have no entry in limits, so the lookup gives undefined and only
  // readOnly can lock them.
  const isLocked = (field: string) =>
    readOnly.includes(field) || settings[limits[field] ?? ''] === false
  // Applies a function to each value and keeps the names and their order. It is used twice below,
  // for the tabs and for the groups inside them.
  const eachOf = <Part, Result>(parts: Record<string, Part>, tell: (part: Part) => Result) =>
    Object.fromEntries(Object.entries(parts).map(([name, part]) => [name, tell(part)]))
  // Each row is copied with its lock. Hidden rows are passed on as well, so the form has to heed
  // isShown.
  return eachOf(everyRow(), (groups) =>
    eachOf(groups, (rows) => rows.map((row) => ({ ...row, isLocked: isLocked(row.field) }))),
  )
}

/** What the edition shows of the stored settings. An emptied text stays empty. */
export const readSettings = ({ settings }: SaleSetting): SaleSettings =>
  Object.fromEntries(
    shownRows().map(({ field, kind, unset }) => {
      const stored = settings[field]
      // Both null and a missing value count as never set. An empty text does so only for a switch
      // or a list, which have no empty state: an empty IsHungBill becomes true, while an empty
      // AutoPrice stays as it is.
      const isUnset = stored == null || (stored === '' && (kind === 'switch' || kind === 'list'))
      return [field, isUnset ? unset : kind === 'switch' ? !OFF.has(stored) : stored]
    }),
  )

/** The settings as the back end stores them. */
export const written = (settings: SaleSettings): Record<string, string | number> =>
  Object.fromEntries(
    Object.entries(settings).map(([field, value]) => {
      // Only booleans are translated, so texts and numbers such as 5 pass through. A stored 1 for
      // the numeric switch is read as true and goes back as the text 1, where any other switch
      // would give Y.
      const [on, off] = field === AS_NUMBER ? ['1', '0'] : ['Y', 'N']
      return [field, typeof value === 'boolean' ? (value ? on : off) : value]
    }),
  )
