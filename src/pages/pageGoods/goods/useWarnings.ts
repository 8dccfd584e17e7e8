import { computed, reactive, ref, shallowRef } from 'vue'
import type { Choice } from '@/common/pickers'
import { session } from '@/common/session'
import { usePagedList } from '@/common/usePagedList'
import { showMessage } from '@/common/wxp'
import { getItemWarningList, type ItemWarning } from '@/services/product'

interface Conditions {
  SelectBranchId: number
  CategoryIds: number[]
  BrandIds: number[]
  PageSize?: number
}

/** So many goods can be chosen at once. */
const MOST = 100

/** The goods that a branch is warned of, and those of them that the operator has chosen. */
export function useWarnings(WarningType: string) {
  const branch = ref<Choice>({ Id: session.selectBranchId, Name: session.selectBranchName })
  const filter = shallowRef({ CategoryIds: [] as number[], BrandIds: [] as number[] })
  const total = ref(0)
  /** Their ids, whether or not their rows have been loaded. */
  const chosen = reactive(new Set<number>())
  const isAllChosen = computed(() => total.value > 0 && chosen.size >= total.value)
  let latest: Conditions | undefined
  /** With `isAll` 1 the answer also names all goods that match. */
  let how: { isAll: 0 | 1; useCache: boolean } = { isAll: 0, useCache: false }
  const list = usePagedList<ItemWarning, Conditions>(
    async (query) => {
      latest = query
      const { isAll, useCache } = how
      const answer = await getItemWarningList({ ...query, WarningType, isAll }, useCache)
      if (answer?.Code === 0 && query.PageIndex === 0 && latest === query) {
        total.value = answer.TotalCount
        for (const id of (isAll && answer.ItemIdList) || []) chosen.add(id)
      }
      return answer
    },
    { keyOf: ({ ItemId }) => ItemId },
  )

  /** A new list begins with nothing chosen, or with all of it. */
  function find(useCache: boolean, isAll: 0 | 1 = 0) {
    chosen.clear()
    how = { isAll, useCache }
    return list.reload({
      ...filter.value,
      SelectBranchId: Number(branch.value.Id),
      ...(isAll && { PageSize: MOST }),
    })
  }

  function toggle({ ItemId }: ItemWarning) {
    if (!chosen.delete(ItemId)) chosen.add(ItemId)
  }

  async function toggleAll() {
    if (isAllChosen.value) chosen.clear()
    else if (total.value > MOST) await showMessage('数据太多了，请手动选择商品')
    // Stored answers may hold goods that were eliminated a moment ago.
    else await find(false, 1)
  }

  return { branch, filter, total, chosen, isAllChosen, list, find, toggle, toggleAll }
}
