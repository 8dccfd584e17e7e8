import { GetDecimalPrecision } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { isVarsen } from '@/common/edition'
import { session } from '@/common/session'
import type { PriceAdjustLine } from '@/services/product'

/** One of the prices that a sheet can change, and the fields of a line that hold it. */
export interface PriceKind {
  name: string
  before: string
  now: string
  decimals(): number
  max?: number
}

const twoDecimals = () => 2
const tenantDecimals = () => GetDecimalPrecision('PriceFormat')

const named = (name: string, field: string, decimals = twoDecimals): PriceKind => ({
  name,
  before: `Org${field}`,
  now: field,
  decimals,
})

/** Each stands for the bit of its place in a sheet's `AdjustType`. */
export const retailKinds: PriceKind[] = [
  named('进货价', 'PurcPrice', tenantDecimals),
  named('零售价', 'SalePrice'),
  named('最低售价', 'MinPrice'),
  named('会员价', 'VipPrice'),
  ...[2, 3, 4, 5].map((level) => named(`会员价${level}`, `VipPrice${level}`)),
  named('批发价', 'TradePrice', tenantDecimals),
  ...[2, 3, 4, 5].map((level) => named(`批发价${level}`, `TradePrice${level}`, tenantDecimals)),
  named('配送价', 'DistributionPrice', tenantDecimals),
  { ...named('扣率%', 'NewJointRate'), before: 'NewOrgJointRate', max: 100 },
]

/** What a sheet with this `AdjustType` shows, and lets the operator change. */
export const kindsOf = (AdjustType: number) =>
  retailKinds.filter(
    ({ now }, place) =>
      AdjustType & (2 ** place) && (now !== 'PurcPrice' || session.hasInPriceGrant),
  )

/** The goods as a line whose prices are still the old ones. What the goods doesn't tell stays out. */
export function beginLine<Goods extends object>(goods: Goods, kinds: PriceKind[]) {
  const line: Record<string, unknown> = { ...goods, Id: 0 }
  for (const { before, now } of kinds) {
    if (line[now] == null) delete line[now]
    else line[before] = line[now]
  }
  return line as Goods & PriceAdjustLine
}

export const isChanged = (line: PriceAdjustLine, { before, now }: PriceKind) =>
  line[now] != null && (line[before] == null || toNumber(line[now]) !== toNumber(line[before]))

/** As many as fit into a question. */
const NAMED = 5

/** Asks before the old prices of one place, as named in `whose`, go to all branches of a sheet. */
export function sharingDoubt(lines: PriceAdjustLine[], kinds: PriceKind[], whose: string) {
  const found = lines.flatMap((line) => {
    const untouched = kinds.filter((kind) => line[kind.now] != null && !isChanged(line, kind))
    const names = untouched.map(({ name }) => name).join('、')
    return names ? [`${line.ItemName}：${names}`] : []
  })
  if (found.length === 0) return undefined
  const rest = found.length > NAMED ? [`…… 共${found.length}种商品`] : []
  const goods = [...found.slice(0, NAMED), ...rest].join('\n')
  return `以下价格没有改动，审核后各门店都将按${whose}执行：\n${goods}\n是否继续提交？`
}

/** In percent of the old price. */
export function changeOf(line: PriceAdjustLine, { before, now }: PriceKind): number {
  const old = toNumber(line[before])
  return old === 0 || line[now] == null ? 0 : ((toNumber(line[now]) - old) / old) * 100
}

/** What is earned by these prices, in percent, where the purchase price stands beside them. */
export function marginOf(line: PriceAdjustLine, { now }: PriceKind, shown: PriceKind[]) {
  const isSold = now === 'SalePrice' || now.startsWith('VipPrice')
  if (!isVarsen() || !isSold || !shown.some((kind) => kind.now === 'PurcPrice')) return undefined
  const price = toNumber(line[now])
  return price === 0 ? 0 : ((price - toNumber(line.PurcPrice)) / price) * 100
}
