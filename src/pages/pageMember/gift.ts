import { formatFloatOfNum, times } from '@/common/numberFormat'
import type { MemberGift } from '@/services/member'

/** A gift as it stands on the screen: so many pieces for so many points. */
export interface GiftLine extends MemberGift {
  Name: string
  ImagePath: string
  ExchangeQty: number
  MaxQty: number
  Points: number
  PerPoint: number
}

export const lineOf = (gift: MemberGift): GiftLine => ({
  ...gift,
  Name: gift.ItemName,
  ImagePath: gift.ItemImagePath ?? '',
  ExchangeQty: gift.Qty,
  MaxQty: gift.LimiteQty,
  Points: gift.Score,
  PerPoint: formatFloatOfNum(gift.Score / (gift.Qty || 1), 4),
})

/** What is offered together costs what the offer says, though its pieces may not. */
export const withPieces = (line: GiftLine, ExchangeQty: number): GiftLine => ({
  ...line,
  ExchangeQty,
  Points:
    ExchangeQty === line.Qty ? line.Score : formatFloatOfNum(times(ExchangeQty, line.PerPoint)),
})

export const exchangeOf = (line: GiftLine) => ({
  ...line,
  PerScore: line.PerPoint,
  Qty: line.ExchangeQty,
  Score: line.Points,
})
