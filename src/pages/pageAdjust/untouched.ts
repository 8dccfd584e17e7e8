import { toNumber } from '@/bll/product/sheetFormat'
import type { PriceSheet } from '@/kit/pricing/family'
import { retailKinds, type PriceKind } from '@/kit/pricing/prices'
import type { PriceAdjustLine } from '@/services/product'

type Prices = Pick<PriceSheet, 'AdjustType' | 'lines'>

/** As many as fit into a question. */
const NAMED = 5

/** Also those that the operator may not see. */
const tickedIn = (AdjustType: number) =>
  retailKinds.flatMap((kind, place) =>
    AdjustType & (2 ** place) ? [{ kind, bit: 2 ** place }] : [],
  )

const isChanged = (line: PriceAdjustLine, { before, now }: PriceKind) =>
  line[now] != null && (line[before] == null || toNumber(line[now]) !== toNumber(line[before]))

/** The ticked kinds that some line changes. */
const enteredKinds = ({ AdjustType, lines }: Prices): number =>
  tickedIn(AdjustType)
    .filter(({ kind }) => lines.some((line) => isChanged(line, kind)))
    .reduce((bits, { bit }) => bits | bit, 0)

/**
 * What a sheet for several branches is about: the kinds that it changes. The others would bring the
 * prices of one branch to all. Where nothing is changed, just that is meant.
 */
export const changedKinds = (sheet: Prices) => enteredKinds(sheet) || sheet.AdjustType

/** What a stored sheet offers whoever had `ticked` kinds that it was saved without. */
export function offeredKinds({ AdjustType, lines }: Prices, ticked: number): number {
  const left = ticked & ~AdjustType
  return enteredKinds({ AdjustType: left, lines }) ? AdjustType : AdjustType | left
}

/** Names the goods whose old prices go to all branches too, since others change that kind. */
export function untouchedGoods(sheet: Prices): string | undefined {
  const kinds = tickedIn(changedKinds(sheet)).map(({ kind }) => kind)
  const found = sheet.lines.flatMap((line) => {
    const untouched = kinds.filter((kind) => line[kind.now] != null && !isChanged(line, kind))
    const names = untouched.map(({ name }) => name).join('、')
    return names ? [`${line.ItemName}：${names}`] : []
  })
  const rest = found.length > NAMED ? [`…… 共${found.length}种商品`] : []
  return [...found.slice(0, NAMED), ...rest].join('\n') || undefined
}
