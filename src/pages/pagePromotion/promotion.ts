import { GetDecimalPrecision } from '@/bll/product'
import { changedOnto, type Together } from '@/common/changedOnto'
import { isQuaden } from '@/common/edition'
import { formatFloatOfNum } from '@/common/numberFormat'
import type { Choice } from '@/common/pickers'
import { session } from '@/common/session'
import { enteredOnto } from '@/kit/goods/enteredOnto'
import type { PlanGoods, PlanLine, PubPlanSheet, RangeFlag, StoredPlan } from '@/services/promotion'
import { kindOf, rangeNames, stepOf } from './kinds'
import { terms, type TermField, type Terms } from './terms'

type Header = Omit<StoredPlan, 'DetailList' | 'SendList' | 'DiscountList' | 'ItemFlag'>

/** A promotion as the screens know it: with lines for single goods, or with parts. */
export interface Promotion extends Header {
  lines: PromotionLine[]
  parts: PromotionPart[]
  /** Goods that don't take part, where the parts don't say so themselves. */
  excluded: PartGoods[]
}

/** Rows are told apart by this while they are edited: whatever else they say may change. */
interface Keyed {
  /** Never sent. */
  key?: number
}

export const newKey = () => Math.random()

export interface PromotionLine extends Terms, Keyed {
  /** 0 until it is stored. */
  MasterId: number
  ItemId: number
  ItemCode: string
  ItemName: string
  SelfCode?: string | null
  UnitName?: string | null
  SalePrice: number
  Memo: string
}

/** The whole shop, or a category, brand or supplier. */
export interface PromotionPart extends Terms, Keyed {
  /** For the whole shop just a number that tells its parts apart. */
  ItemId: number
  Code: string
  Name: string
  goods: PartGoods[]
  /** These goods alone take part. Otherwise all but these do. */
  isOnlyGoods: boolean
}

export type PartGoods = Required<Pick<PlanGoods, 'ItemId' | 'Code' | 'Name'>>

type Scope = Pick<PubPlanSheet, 'RuleNo' | 'RangeFlag'>

/** Which goods don't take part is said once, for the whole promotion. */
export const excludesOnce = (range: RangeFlag) => isQuaden() && 'CBS'.includes(range)

/** The goods of a discount on the whole shop travel in the header. */
const sendsGoodsAhead = ({ RuleNo, RangeFlag }: Scope) => RuleNo === 'DD' && RangeFlag === 'A'

export function promotionOf(plan: StoredPlan): Promotion {
  const { DetailList, SendList, DiscountList: _, ItemFlag, ...header } = plan
  const { RangeFlag } = header
  const stored = DetailList ?? []
  if (RangeFlag === 'I') return { ...header, lines: stored.map(lineOf), parts: [], excluded: [] }

  const isApart = excludesOnce(RangeFlag)
  const parts = stored.map((line): PromotionPart => {
    const isAhead = sendsGoodsAhead(plan)
    const all = (isAhead ? SendList : line.SendList) ?? []
    const goods = isApart ? all.filter(isAlone) : all
    const flag = isAhead ? ItemFlag : goods[0]?.ItemFlag
    return {
      key: newKey(),
      ...termsIn(line),
      ItemId: line.ItemId,
      Code: line.Code ?? '',
      Name: line.Name || (RangeFlag === 'A' ? rangeNames.A : ''),
      goods: goods.map(nameOf),
      isOnlyGoods: isApart || flag === 'F',
    }
  })
  const others = stored[0]?.SendList?.filter((goods) => !isAlone(goods)) ?? []
  return { ...header, lines: [], parts, excluded: isApart ? others.map(nameOf) : [] }
}

const isAlone = ({ ItemFlag }: PlanGoods) => ItemFlag === 'F'
const nameOf = ({ ItemId, Code, Name = '' }: PlanGoods): PartGoods => ({ ItemId, Code, Name })

function termsIn(line: Partial<Record<TermField, number | null>>): Terms {
  const fields = Object.keys(terms) as TermField[]
  return Object.fromEntries(fields.map((field) => [field, line[field] ?? undefined]))
}

/** Prices and quantities come as the tenant writes them. */
function lineOf({ Code, Name = '', ...line }: PlanLine): PromotionLine {
  const price = GetDecimalPrecision('PriceFormat')
  const quantity = GetDecimalPrecision('QtyFormat')
  return {
    key: newKey(),
    MasterId: line.MasterId ?? 0,
    ItemId: line.ItemId,
    ItemCode: Code,
    ItemName: Name,
    SelfCode: line.SelfCode,
    UnitName: line.UnitName,
    SalePrice: formatFloatOfNum(line.SalePrice ?? 0, price),
    SpecialPrice: formatFloatOfNum(line.SpecialPrice ?? 0, price),
    LimitQty: formatFloatOfNum(line.LimitQty ?? 0, quantity),
    Qty: formatFloatOfNum(line.Qty ?? 0, quantity),
    Discount: line.Discount ?? 1,
    NewJointRate: line.NewJointRate ?? 0,
    Amount: line.Amount ?? 0,
    OtherAmount: line.OtherAmount ?? 0,
    Memo: line.Memo ?? '',
  }
}

export function planOf(promotion: Promotion): PubPlanSheet {
  const { Id, ModifiedCount, RangeFlag, lines, parts, excluded } = promotion
  const header = headerOf(promotion)
  if (RangeFlag === 'I') {
    const { tenantId: TenantId } = session
    const DetailList = lines.map((line, index) => ({
      ...termsIn(line),
      RowNo: index + 1,
      MasterId: line.MasterId,
      ItemId: line.ItemId,
      Code: line.ItemCode,
      Name: line.ItemName,
      SalePrice: line.SalePrice,
      TenantId,
      Memo: line.Memo,
    }))
    return { Id, TenantId, ModifiedCount, ...header, SendList: [], DetailList }
  }

  const isAhead = sendsGoodsAhead(promotion)
  const goodsOf = (part?: PromotionPart) => part?.goods.map((goods) => sentWith(part, goods)) ?? []
  const DetailList = parts.map((part, index) => ({
    Id: 0,
    RowNo: index + 1,
    ItemId: part.ItemId,
    Code: part.Code,
    Qty: formatFloatOfNum(part.Qty ?? 0),
    Amount: formatFloatOfNum(part.Amount ?? 0),
    OtherAmount: formatFloatOfNum(part.OtherAmount ?? 0),
    // A till multiplies prices by it, also where the promotion takes off an amount.
    Discount: formatFloatOfNum(part.Discount || 1, 4),
    NewJointRate: formatFloatOfNum(part.NewJointRate ?? 0, 4),
    SendList: isAhead ? [] : goodsOf(part),
  }))
  if (excludesOnce(RangeFlag)) {
    const others = excluded.map((goods): PlanGoods => ({
      Id: goods.ItemId,
      ...goods,
      ItemFlag: 'E',
    }))
    DetailList[0]?.SendList.push(...others)
  }
  const SendList = isAhead ? goodsOf(parts[0]) : []
  if (Id) return { Id, ModifiedCount, ...header, DetailList, ...(isAhead && { SendList }) }
  const ItemFlag = parts[0]?.goods.length ? flagOf(parts[0]) : 'E'
  return { ...header, ItemFlag, DetailList, SendList, DiscountList: [] }
}

const flagOf = ({ isOnlyGoods }: PromotionPart) => (isOnlyGoods ? 'F' : 'E')

const sentWith = (part: PromotionPart, { ItemId, Code }: PartGoods): PlanGoods => ({
  Id: 0,
  ItemId,
  Code,
  ItemFlag: flagOf(part),
})

function headerOf(promotion: Promotion) {
  const { PlanName, PlanMemo, RangeFlag, RuleNo, CardLimit, VipList, BranchList } = promotion
  const { BeginDate, EndDate, IsTime, TimeBegin, TimeEnd, Week } = promotion
  return {
    PlanName,
    PlanMemo: PlanMemo || PlanName,
    BeginDate,
    EndDate,
    IsTime: IsTime || '0',
    TimeBegin,
    TimeEnd,
    Week,
    CardLimit,
    VipList,
    BranchList,
    RangeFlag,
    RuleNo,
    MultipleFlag: promotion.MultipleFlag || '0',
    SectDis: promotion.SectDis || '0',
    OverNodis: promotion.OverNodis || '0',
    OrgiCond: promotion.OrgiCond || '0',
    OrgiCompute: promotion.OrgiCompute || '0',
    IsVipDay: promotion.IsVipDay || '0',
    IsSpecDay: promotion.IsSpecDay || '0',
  } as const
}

/** A promotion as it is `now`, with what was entered `here` since it `was` otherwise. */
export function promotionOnto(now: Promotion, here: Promotion, was: Promotion): Promotion {
  const lines = enteredOnto(now.lines, here.lines, was.lines, keyOf, termsOnto)
  const idOf = ({ key }: PromotionLine) => now.lines.find((line) => line.key === key)?.MasterId ?? 0
  return {
    ...now,
    lines: lines.map((line) => ({ ...line, MasterId: idOf(line) })),
    parts: enteredOnto(now.parts, here.parts, was.parts, keyOf, partOnto),
    excluded: enteredOnto(now.excluded, here.excluded, was.excluded, goodsKey),
  }
}

const keyOf = ({ key }: Keyed) => key

/**
 * The promotion as it is `now`, whose rows bear the keys that they are `known` by, or by which they
 * were added `here` too: nothing stands there twice, where two people have thought of it.
 */
export function asKnown(now: Promotion, known: Promotion[], here: Promotion): Promotion {
  const by = stepOf(now)
  const step = (row: Terms) => by && (row[by] ?? 0)
  const isWhole = now.RangeFlag === 'A'
  const lineTells = (line: PromotionLine) => `${line.ItemId} ${step(line)}`
  const partTells = (part: PromotionPart) => `${part.Code} ${step(part)}`
  return {
    ...now,
    lines: withKeys(
      now.lines,
      known.map(({ lines }) => lines),
      [({ MasterId }) => MasterId, lineTells],
      { rows: here.lines, tells: lineTells },
    ),
    parts: withKeys(
      now.parts,
      known.map(({ parts }) => parts),
      [isWhole ? ({ ItemId }) => `${ItemId}` : partTells],
      { rows: here.parts, tells: partTells },
      isWhole ? undefined : ({ Code }) => Code,
    ),
  }
}

/**
 * Finds each row again by what tells it for certain. The step of a category may just have been changed:
 * of those that were read, what is left of one category is taken in its order.
 */
function withKeys<Line extends Keyed>(
  rows: Line[],
  known: Line[][],
  tells: ((row: Line) => unknown)[],
  here: { rows: Line[]; tells: (row: Line) => unknown },
  roughly?: (row: Line) => unknown,
): Line[] {
  const keys = new Map<Line, number | undefined>()
  const taken = new Set<number | undefined>()
  const find = (among: Line[], tell: (row: Line) => unknown) => {
    for (const row of rows) {
      const same = (one: Line) => !taken.has(one.key) && tell(one) && tell(one) === tell(row)
      const found = keys.has(row) ? undefined : among.find(same)
      if (!found) continue
      keys.set(row, found.key)
      taken.add(found.key)
    }
  }
  for (const tell of tells) find(known.flat(), tell)
  if (roughly) find(known[0] ?? [], roughly)
  const isKnown = ({ key }: Line) => known.flat().some((row) => row.key === key)
  find(
    here.rows.filter((row) => !isKnown(row)),
    here.tells,
  )
  return rows.map((row) => (keys.has(row) ? { ...row, key: keys.get(row) } : row))
}

/** Half of one offer and half of another would be one that nobody has made. */
const together: Together<PromotionLine & PromotionPart> = [
  [...(Object.keys(terms) as TermField[]), 'Memo'],
  ['isOnlyGoods', 'goods'],
]
const termsOnto = <Row extends Terms>(now: Row, here: Row, opened: Row) =>
  changedOnto(now, here, opened, together as Together<Row>)

function partOnto(now: PromotionPart, here: PromotionPart, opened: PromotionPart): PromotionPart {
  const part = termsOnto(now, here, opened)
  const isOneList = [now, here].every(({ isOnlyGoods }) => isOnlyGoods === opened.isOnlyGoods)
  return isOneList
    ? { ...part, goods: enteredOnto(now.goods, here.goods, opened.goods, goodsKey) }
    : part
}

const goodsKey = ({ ItemId }: PartGoods) => ItemId

/** The branches or member levels of a promotion. */
export const namesOf = (choices: Choice[] = []) => choices.map(({ Name }) => Name).join('|')

export const wholeDay = { TimeBegin: '00:00:00', TimeEnd: '23:59:59' }

/** A new part for the whole shop. */
export const wholeShop = (ItemId = 0): PromotionPart => ({
  key: newKey(),
  ItemId,
  Code: '',
  Name: rangeNames.A,
  goods: [],
  isOnlyGoods: false,
})

/** What the parts still lack before they can be saved. */
export function gapIn({ Id, RuleNo, RangeFlag, parts }: Promotion): string | undefined {
  const { terms: fields } = kindOf(RuleNo)
  const lacks = (field: TermField) => fields.includes(field) && parts.some((part) => !part[field])
  if (RangeFlag === 'A' && lacks('Discount')) return '请填写折扣。'
  if (lacks('Amount')) return '请填写买满金额。'
  if (lacks('OtherAmount')) return '请填写减少金额'
  if (parts.length > 0) return undefined
  if (RangeFlag === 'A') return `请至少填写一个${Id ? '' : rangeNames.A}明细`
  return `请选择至少一个${rangeNames[RangeFlag]}`
}

/** What contradicts itself in the promotion. */
export function clashIn(promotion: Promotion): string | undefined {
  const { RangeFlag, lines, parts, excluded } = promotion
  const by = stepOf(promotion)
  const steps = RangeFlag === 'I' ? lines : parts
  const same = by && sameStep(steps.map((one) => [codeOf(one), one[by] ?? 0]))
  if (same) return `第${same.join('、')}行【${terms[by].label}】重复，请修改后再保存`

  const ids = new Set(excluded.map(({ ItemId }) => ItemId))
  const both = parts.flatMap(({ goods }) => goods.filter(({ ItemId }) => ids.has(ItemId)))
  if (!excludesOnce(RangeFlag) || both.length === 0) return undefined
  const codes = both.slice(0, MOST_NAMED).map(({ Code }) => Code)
  const names = `${codes.join(',')}${both.length > MOST_NAMED ? '...' : ''}`
  return `当前不参与促销商品和仅参与促销商品存在重复商品[${names}]，请修改后再保存`
}

const MOST_NAMED = 5

const codeOf = (one: PromotionLine | PromotionPart) => ('ItemCode' in one ? one.ItemCode : one.Code)

/** The numbers of two lines with the same code and the same step. */
function sameStep(steps: [code: string, step: number][]): [number, number] | undefined {
  for (const first of new Set(steps.map(([code]) => code))) {
    const seen = new Map<number, number>()
    for (const [index, [code, step]] of steps.entries()) {
      if (code !== first) continue
      const earlier = seen.get(step)
      if (earlier) return [earlier, index + 1]
      seen.set(step, index + 1)
    }
  }
  return undefined
}
