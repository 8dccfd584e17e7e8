/*
 * Sorts lines under the entries of a column and narrows them to the chosen one. The categories are
 * requested once, on setup, and `tops` follows their arrival. `column` and `rows` both go by
 * `entryOf`, so an entry is offered for just the lines that it will show.
 */
import { computed, shallowRef } from 'vue'
import type { DocumentLine } from '@/bll/product'
import { toNothing } from '@/common/failures'
import { succeeded } from '@/common/succeeded'
import { getQvGoodsCategory, type Category } from '@/services/product'
import { isOther } from '../cart/line'
import { topCategories } from './topCategories'

interface Entry {
  Id: number
  Name: string
}

const ALL: Entry = { Id: 0, Name: '全部' }
/** The goods that nobody had asked for. */
const OTHERS: Entry = { Id: -1, Name: '新增' }

/**
 * The lines of a document by their topmost category, with `areOwn` only those that name it
 * themselves. Only categories that have any are offered.
 */
export function useLineCategories(lines: () => DocumentLine[], areOwn = false) {
  const categories = shallowRef<Category[]>([])
  const tops = computed(() => topCategories(categories.value))
  const current = shallowRef(ALL)

  async function load() {
    const reply = await getQvGoodsCategory(undefined, true).catch(toNothing)
    if (succeeded(reply, '请求失败,请重试!')) categories.value = reply.rows
  }
  void load()

  function entryOf(line: DocumentLine): Entry {
    if (isOther(line)) return OTHERS
    const id = Number(line.CategoryId)
    const top = tops.value.get(id)
    // An unknown category falls to ALL, and so does a nested one with `areOwn`: if 3 stands under
    // 1, a line of 3 has top 1, which is not 3.
    return top && (!areOwn || top.Id === id) ? top : ALL
  }

  const column = computed(() => {
    const used = new Set(lines().map((line) => entryOf(line).Id))
    // ALL stays even without lines, and OTHERS comes last.
    return [ALL, ...[...categories.value, OTHERS].filter(({ Id }) => used.has(Id))]
  })
  const rows = computed(() =>
    current.value.Id === ALL.Id
      ? lines()
      : lines().filter((line) => entryOf(line).Id === current.value.Id),
  )

  return {
    column,
    current,
    rows,
    showOthers: () => (current.value = OTHERS),
    showCategoryOf: (line: DocumentLine) => (current.value = entryOf(line)),
  }
}
