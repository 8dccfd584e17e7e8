import { computed, ref } from 'vue'
import type { ResponseEnvelope } from '@/common/records'
import { usePagedList, type ListState, type PageQuery } from '@/common/usePagedList'
import { allGoods } from '@/kit/sheet/cart/useGoodsSearch'

interface Conditions extends ReturnType<typeof allGoods> {
  text: string
  /** The text is a whole code. */
  IsPreciseQuery: boolean
}

type Page<Row> = ResponseEnvelope & { rows: Row[] }

/** A list about goods, found by text, by category and brand, or by a scanned code. */
export function useFoundGoods<Row extends object>(
  load: (query: Conditions & PageQuery) => Promise<Page<Row> | undefined>,
) {
  const text = ref('')
  const filter = ref(allGoods())
  const list = usePagedList<Row, Conditions>(load)
  const find = (IsPreciseQuery = false) =>
    list.reload({ text: text.value, ...filter.value, IsPreciseQuery })

  /** For `ListEnd`. Before the first search there is nothing to wait for. */
  const state = computed((): ListState => {
    const { isLoading, isFinished, rowCount } = list.state.value
    return { ...list.state.value, isFinished: isFinished || (rowCount === 0 && !isLoading) }
  })

  return {
    ...list,
    state,
    text,
    filter,
    find,
    findTyped: () => find(),
    narrow(chosen: typeof filter.value) {
      filter.value = chosen
      return find()
    },
    /** A code is looked for among all goods. */
    findCode(code: string) {
      text.value = code
      filter.value = allGoods()
      return find(true)
    },
  }
}
