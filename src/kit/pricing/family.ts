import type { Component } from 'vue'
import { changedOnto } from '@/common/changedOnto'
import type { Choice } from '@/common/pickers'
import type { ResponseEnvelope } from '@/common/records'
import type { PageQuery } from '@/common/usePagedList'
import { open, type Options } from '@/common/wxp'
import { enteredOnto } from '@/kit/goods/enteredOnto'
import type { GoodsConditions, GoodsPage } from '@/kit/goods/useFoundGoods'
import type { SheetFamily } from '@/kit/sheet/family'
import type { PriceAdjustLine } from '@/services/product'
import type { PriceKind } from './prices'

/** Stands for all branches. */
export const ALL_BRANCHES = -1

/** A sheet that changes prices, as its editor holds it. */
export interface PriceSheet {
  /** 0 until it is stored. */
  Id: number
  ModifiedCount: number
  branches: Choice[]
  /** The branch whose prices stand as the old ones, where branches have their own. */
  pricedIn?: number
  /** The bits of the prices that change, where a sheet can choose. */
  AdjustType: number
  /** From when the prices hold, as yyyy-mm-dd; empty where that is at once. */
  day: string
  memo: string
  lines: PriceAdjustLine[]
  /** What the app doesn't edit, and sends back. */
  kept?: object
  /** It is approved or stopped, and can only be looked at. */
  isClosed?: boolean
  /** Why the phone can't edit it. */
  hindrance?: string
}

type Answer<Reply = unknown> = Promise<(ResponseEnvelope & Reply) | undefined>

export interface SavedPrices {
  Id: number
  SheetNo: string
}

type Routes = Record<'list' | 'query' | 'form' | 'cart' | 'detail' | 'success', string>

/** What the screen after a save is opened with. */
export interface SuccessOptions extends Options {
  id: number
  modifiedCount: number
  /** The sheet's number. */
  orderCode: string
  /** Of all branches where the prices will hold. */
  BranchName: string
  /** The kinds of prices that its editor offers. */
  ticked: number
  /** The question has been answered, before the page was loaded again. */
  isApproved?: boolean
}

/** What sets the sheets for retail prices apart from those for costs. */
export interface PricingFamily extends Pick<SheetFamily, 'code' | 'name' | 'list'> {
  routes: Routes
  points: Record<Exclude<keyof Routes, 'form'>, string>
  kinds(sheet: PriceSheet): PriceKind[]
  find(
    query: GoodsConditions & PageQuery,
    sheet: PriceSheet,
  ): Promise<GoodsPage<PriceAdjustLine> | undefined>
  /** The line of a found goods, at its old prices. */
  begin(goods: PriceAdjustLine): PriceAdjustLine
  /** What a found goods says besides its name and code. */
  goodsFacts?(goods: PriceAdjustLine): string
  /** How a line tells its prices, where that isn't a table of the old and the new ones. */
  line?: Component
  /** What stands above the new prices while they are entered. */
  facts?(line: PriceAdjustLine): string
  /** What is to know of the old prices. */
  note?(sheet: PriceSheet): string | undefined
  /** What to ask before the sheet is saved. */
  doubt?(sheet: PriceSheet): string | undefined
  /** A new sheet, with what its editor was opened with. */
  create(options: Options): Promise<PriceSheet>
  /** The kinds that were `ticked` for it stay on offer, even if it was saved without some. */
  load(Id: number, ticked?: number): Promise<PriceSheet | undefined>
  save(sheet: PriceSheet): Answer<{ Data: SavedPrices }>
  approve(seen: Pick<PriceSheet, 'Id' | 'ModifiedCount'>): Answer
  /** The branches for which a save was refused, where it could go on without them. */
  refusing?(reply: ResponseEnvelope): number[]
  /** What changes in a sheet that goes on without them. */
  without?(sheet: PriceSheet, refusing: number[]): Partial<PriceSheet>
  /** On the button that saves. */
  saveText: string
  /** The colour of a rise. */
  rise: 'red' | 'green'
}

/** A sheet as it is `now`, with what was entered `here` since it `was` otherwise. */
export const sheetOnto = (now: PriceSheet, here: PriceSheet, was: PriceSheet): PriceSheet => ({
  ...changedOnto(now, here, was),
  lines: enteredOnto(now.lines, here.lines, was.lines, ({ ItemId }) => ItemId),
})

/** Which prices hold where, and from when. */
export function contentOf(family: PricingFamily, sheet: PriceSheet): string {
  const { AdjustType, day, branches, lines } = sheet
  const kinds = family.kinds(sheet)
  const prices = lines.map((line) => [
    line.ItemId,
    ...kinds.map(({ now }) => Number(line[now] ?? 0)),
  ])
  const places = branches.map(({ Id }) => Number(Id))
  return JSON.stringify([AdjustType, day, places.toSorted(), prices.toSorted()])
}

/** For a list: sheets that aren't approved go on in their editor. */
export const opener = (routes: Routes) => (route: string, options?: Options) => {
  if (!options) open(route)
  else open(options.status === 0 ? routes.cart : routes.detail, { id: options.sheetId })
}
