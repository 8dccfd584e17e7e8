/*
 * Declares the rows by which the goods list can be filtered: shared rows for category, brand and
 * vendor, lists to choose from, a text row for days and two rows with components of their own.
 * GoodsFilters is derived from the same object, so adding or renaming a row changes the type of
 * the values as well. The lists are given as functions, so their choices are fetched when asked
 * for.
 */
import { toNothing } from '@/common/failures'
import type { Choice } from '@/common/pickers'
import type {
  FilterValues,
  ListRow,
  OwnRow,
  TextRow,
} from '@/components2/qv-report-query-select/filterRows'
import { brand, category, vendor } from '@/kit/report/rows'
import { getSupplierType } from '@/services/partner'
import { businessWays, getGoodTypes, measureFlags } from '@/services/product/goodsTypes'
import NoImageRow from './NoImageRow.vue'
import PriceRangeRow from './PriceRangeRow.vue'
import { noPriceRange, priceRangeFault, type PriceRange } from './priceRange'

const anything: Choice = { Id: '', Name: '全部' }
/**
 * Here -1 stands for no limit, where the other lists in this module use an empty text.
 */
const anyBusinessWay: Choice = { Id: -1, Name: '全部' }

const listRow = (label: string, list: ListRow['list'], none = anything): ListRow => ({
  kind: 'list',
  label,
  none,
  list,
})

/** The ways of doing business with suppliers that the tenant may use. */
async function listBusinessWays(): Promise<Choice[]> {
  // If the call fails or its Code is not 0, only the entry for all is offered.
  const reply = await getSupplierType().catch(toNothing)
  const allowed = reply?.Code === 0 ? reply.Data : []
  // Keeps the order of businessWays, whatever order the reply has.
  return [anyBusinessWay, ...businessWays.filter(({ Id }) => allowed.includes(Number(Id)))]
}

const daysCreated: TextRow = {
  kind: 'text',
  label: '近',
  none: '',
  placeholder: '请输入天数',
  inputType: 'number',
  unit: '天创建的商品',
}
const priceRange: OwnRow<PriceRange> = {
  kind: 'own',
  none: noPriceRange,
  component: PriceRangeRow,
  fault: priceRangeFault,
}
const noImage: OwnRow<boolean> = { kind: 'own', none: false, component: NoImageRow }

/** What the goods files are narrowed by, besides text and category column. */
export const goodsFilters = {
  Category: category,
  Brand: brand,
  Vendor: { ...vendor, label: '主供应商' },
  ItemType: listRow('商品类型', () => [
    anything,
    ...getGoodTypes().map(({ value, name }) => ({ Id: value, Name: name })),
  ]),
  BusinessWay: listRow('经营方式', listBusinessWays, anyBusinessWay),
  MeasureFlag: listRow('计价方式', () => [anything, ...measureFlags]),
  IsStock: listRow('管理库存', () => [anything, { Id: 'Y', Name: '是' }, { Id: 'N', Name: '否' }]),
  PriceRange: priceRange,
  DaysCreated: daysCreated,
  NoImage: noImage,
}

export type GoodsFilters = FilterValues<typeof goodsFilters>
