/*
 * Turns the drawer's filters into query fields and leaves out those that are unset, so that they
 * don't narrow the list.
 */
import type { BrowserQuery } from '@/services/product'
import type { GoodsFilters } from '../components/goodsFilters'
import type { PriceRange } from '../components/priceRange'

/** What the drawer asks for besides category, brand and supplier. */
export function furtherConditions(filters: GoodsFilters): BrowserQuery {
  // Unset is -1 for the business way and an empty text for the others, so 0 passes as a choice.
  const { ItemType, BusinessWay, MeasureFlag, IsStock, PriceRange, DaysCreated, NoImage } = filters
  // An empty text or "." gives NaN, which fails `days > 0` below.
  const days = Number.parseInt(DaysCreated, 10)
  return {
    ...(ItemType.Id !== '' && { ItemType: String(ItemType.Id) }),
    ...(BusinessWay.Id !== -1 && { BusinessWay: Number(BusinessWay.Id) }),
    ...(MeasureFlag.Id !== '' && { MeasureFlag: String(MeasureFlag.Id) }),
    ...(IsStock.Id !== '' && { IsStock: String(IsStock.Id) }),
    ...(PriceRange.type !== '' && priceConditions(PriceRange)),
    ...(days > 0 && { CreateRang: days }),
    ...(NoImage && { IsUploadImage: false }),
  }
}

/**
 * Each bound stands alone: an empty begin with "20" as end yields just `PriceRangEnd: 20`.
 */
function priceConditions({ type, beginValue, endValue }: PriceRange) {
  return {
    PriceType: String(type),
    ...(beginValue !== '' && { PriceRangBegin: Number.parseFloat(beginValue) }),
    ...(endValue !== '' && { PriceRangEnd: Number.parseFloat(endValue) }),
  }
}
