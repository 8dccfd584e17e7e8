import type { PageQuery } from '@/common/usePagedList'
import type { GoodsConditions, GoodsPage } from './useFoundGoods'

/** What a goods is known by, on file and as a line. */
export interface NamedGoods {
  ItemId: number
  ItemCode: string
  ItemName: string
  /** The code that the shop gave it. */
  SelfCode?: string | null
  UnitName?: string | null
}

/** How goods become lines that hold values, such as new prices, in place of quantities. */
export interface LineRules<Goods extends NamedGoods, Line extends NamedGoods = Goods> {
  find(query: GoodsConditions & PageQuery): Promise<GoodsPage<Goods> | undefined>
  /** The line that a found goods becomes. */
  begin(goods: Goods): Line
  /** The most lines that there may be. */
  limit: number
  /** A goods may have several lines. */
  repeats?: boolean
  /** What a found goods says besides its name and code. */
  facts?(goods: Goods): string
  /** What speaks against a line that was just edited: its dialog stays open. */
  slip?(line: Line): string | undefined
  /** What speaks against a line beside the others: the same, and nothing is saved. */
  fault?(line: Line, others: Line[]): string | undefined
  words: {
    /** Asked before a line leaves. */
    removal: string
    /** Asked before all lines leave at once. Without it, they can't. */
    clearing?: string
    /** Said of a goods that is a line already. Without these, its line opens. */
    again?: { ticked: string; found: string }
  }
}

export const fullCode = ({ ItemCode, SelfCode }: Pick<NamedGoods, 'ItemCode' | 'SelfCode'>) =>
  SelfCode ? `${ItemCode} (${SelfCode})` : ItemCode
