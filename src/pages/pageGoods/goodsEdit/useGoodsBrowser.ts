import { reactive, ref, shallowRef } from 'vue'
import { handleNoneItemsByType } from '@/bll/noneItems'
import type { Choice } from '@/common/pickers'
import { usePagedList } from '@/common/usePagedList'
import { showToast } from '@/common/wxp'
import { noFilters } from '@/components2/qv-report-query-select/filterRows'
import {
  getQueryItemNew,
  type BrowsedGoods,
  type BrowserQuery,
  type Category,
} from '@/services/product'
import { goodsFilters, type GoodsFilters } from '../components/goodsFilters'
import { furtherConditions } from './furtherConditions'

export type GoodsBrowser = ReturnType<typeof useGoodsBrowser>

/** The goods files by text, category and filters. A text that is not on file goes to `offerNew`. */
export function useGoodsBrowser(always: BrowserQuery, offerNew?: (text: string) => unknown) {
  const text = ref('')
  const category = shallowRef<Category>()
  const filters = reactive(noFilters(goodsFilters))
  let latest: BrowserQuery | undefined
  /** While browsing, answers may come from storage. All pages of a list are of one age. */
  let mayBeStored = true
  /** An empty list means something to whoever has just looked for it. */
  let isSearch = true
  const list = usePagedList<BrowsedGoods, BrowserQuery>(
    async (query) => {
      latest = query
      const answer = await getQueryItemNew(query, mayBeStored)
      const isEmpty = answer?.Code === 0 && answer.rows.length === 0 && query.PageIndex === 0
      if (isEmpty && isSearch && latest === query) explainNone(answer, query.Query)
      return answer
    },
    { keyOf: ({ ItemId }) => ItemId },
  )

  /** The further conditions hold for this list alone. */
  function find(useCache: boolean, further: BrowserQuery = {}) {
    // The column wins over a category chosen among the filters.
    const { Code } = category.value ?? filters.Category
    mayBeStored = useCache
    isSearch = true
    return list.reload({
      Query: text.value,
      ...(Code && { CategoryId: 0, ParentType: 3, ParentCode: Code }),
      ...(isSet(filters.Brand) && { BrandId: Number(filters.Brand.Id) }),
      ...(isSet(filters.Vendor) && { VendorId: Number(filters.Vendor.Id) }),
      ...always,
      ...further,
    })
  }

  /** After a change, at the row where the operator is. */
  function renew() {
    mayBeStored = false
    isSearch = false
    return list.renew()
  }

  /** By now something else may stand in the field. */
  function explainNone(answer: { ResultType?: number }, searched = '') {
    const isUnknown = handleNoneItemsByType(answer, searched, false)
    if (offerNew && isUnknown && searched.trim()) offerNew(searched)
    else showToast('暂无更多数据', 1000)
  }

  function search() {
    category.value = undefined
    return find(false)
  }

  function lookUp(code: string) {
    text.value = code
    return search()
  }

  function browse(current?: Category) {
    category.value = current
    text.value = ''
    return find(true)
  }

  function filterBy(name: 'Brand' | 'Vendor', choice: Choice) {
    filters[name] = choice
    return find(true)
  }

  function filter(chosen: GoodsFilters) {
    Object.assign(filters, chosen)
    category.value = undefined
    return find(true, furtherConditions(chosen))
  }

  function resetFilters() {
    Object.assign(filters, noFilters(goodsFilters))
    text.value = ''
    return find(true)
  }

  return {
    text,
    category,
    filters,
    list,
    find,
    renew,
    search,
    lookUp,
    browse,
    filterBy,
    filter,
    resetFilters,
  }
}

const isSet = ({ Id }: Choice) => Number(Id) > 0
