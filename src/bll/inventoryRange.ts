/** What a batch can cover. */
export const rangeList = [
  { Id: 0, Type: '单品盘点' },
  { Id: 1, Type: '类别盘点' },
  { Id: 2, Type: '品牌盘点' },
  { Id: 3, Type: '全场盘点' },
  { Id: 4, Type: '供应商盘点' },
] as const

/** A category, a brand or a supplier that a batch covers. */
export interface CheckDetailEntry {
  Id: number
  Code: string
  Name: string
}

export const rangeName = (id: number) => rangeList.find(({ Id }) => Id === id)?.Type

/** These cover what is picked for them. */
export const hasPicks = (range: number) => [1, 2, 4].includes(range)

/** What was picked for a batch, which keeps it as JSON text. */
export const picksOf = (detail: string | undefined) =>
  (detail ? JSON.parse(detail) : []) as CheckDetailEntry[]

interface RangedGoods {
  CategoryCode?: unknown
  BrandCode?: unknown
}

/** Whether a goods lies in the range. Only a search can tell whose goods come from a supplier. */
export function checkGoodsRange(goods: RangedGoods, range: number, detail?: string): boolean {
  const codes = () => picksOf(detail).map(({ Code }) => Code)
  if (range === 1) return codes().some((code) => String(goods.CategoryCode).startsWith(code))
  if (range === 2) return codes().some((code) => isSame(code, goods.BrandCode))
  return true
}

/**
 * Whether a count sheet of this batch may hold the line. Stored lines don't tell where they belong:
 * they were let in before.
 */
export const isCovered = (
  line: RangedGoods,
  batch: { CheckRange: number; CheckDetail?: string } | undefined,
) =>
  !batch || !('CategoryCode' in line) || checkGoodsRange(line, batch.CheckRange, batch.CheckDetail)

/** Some back ends tell codes as numbers, without their leading zeros. */
const isSame = (a: unknown, b: unknown) =>
  typeof a === typeof b ? a === b : Number(a) === Number(b)
