import { ref, shallowRef, watch, type Ref } from 'vue'
import { useScan } from '@/bll/useScan'
import { deepClone } from '@/common/copy'
import { onReachBottom, showMessage, showModal, showToast } from '@/common/wxp'
import { useBackToClose } from '@/components2/shared/useBackToClose'
import { hasRoom } from './lineLimit'
import type { LineRules, NamedGoods } from './lineRules'
import { useFoundGoods, type GoodsSearch } from './useFoundGoods'

export type GoodsLines<Goods extends NamedGoods, Line extends NamedGoods> = ReturnType<
  typeof useGoodsLines<Goods, Line>
>

/**
 * Lines that hold values, newest first, and the goods that may join them. A goods found alone joins
 * at once, and its dialog opens; of several the operator ticks some in the panel.
 */
export function useGoodsLines<Goods extends NamedGoods, Line extends NamedGoods>(
  rules: LineRules<Goods, Line>,
  begun: Line[] = [],
) {
  const lines = ref(deepClone(begun)) as Ref<Line[]>
  const found = useFoundGoods<Goods>(rules.find)
  const { text } = found
  const isPanelOpen = ref(false)
  /** Goods of several searches, until they join or the operator turns away from them. */
  const ticked = shallowRef<Goods[]>([])
  /** A copy of the line whose dialog is open. */
  const draft = ref() as Ref<Line | undefined>
  let edited: Line | undefined
  let editing = Promise.resolve()
  let close: () => void = () => undefined
  let latest = 0

  function edit(line: Line) {
    edited = line
    draft.value = deepClone(line)
    editing = new Promise((resolve) => {
      close = () => {
        draft.value = undefined
        resolve()
      }
    })
    return editing
  }

  const lineOf = ({ ItemId }: Goods) =>
    rules.repeats ? undefined : lines.value.find((line) => line.ItemId === ItemId)

  function turnAway() {
    isPanelOpen.value = false
    ticked.value = []
  }

  /** The first of them opens its dialog if it joins alone, or `isAsked` for. */
  async function join(goods: Goods[], isAsked = false) {
    const fresh = goods.filter((one) => !lineOf(one))
    if (!hasRoom(lines.value.length + fresh.length, rules.limit)) return
    turnAway()
    if (fresh.length === 0) return
    text.value = ''
    lines.value.unshift(...fresh.map(rules.begin))
    const [line] = lines.value
    if (line && (isAsked || fresh.length === 1)) await edit(line)
  }

  async function openAgain(line: Line, word?: string) {
    if (word) return void showToast(word, 3000)
    isPanelOpen.value = false
    text.value = ''
    await edit(line)
  }

  /** What was scanned or typed joins if it is found alone, whatever else is looked at meanwhile. */
  async function book(asked: string, isTyped?: true) {
    latest++
    isPanelOpen.value = false
    const page = await found.lookUp(asked, isTyped)
    await editing
    if (!page) return
    const [goods, another] = page.rows
    const line = goods && lineOf(goods)
    const others = ticked.value.filter(({ ItemId }) => ItemId !== goods?.ItemId)
    if (another || (!goods && others.length > 0)) isPanelOpen.value = true
    else if (line) await openAgain(line, rules.words.again?.found)
    else if (goods) await join([goods, ...others], true)
    else tellNone()
  }

  /** The goods of a category or brand are there to choose from, be it a single one. */
  async function narrow(chosen: typeof found.filter.value) {
    const own = ++latest
    isPanelOpen.value = false
    await found.narrow(chosen)
    if (own !== latest || found.hasFailed.value) return
    isPanelOpen.value = found.rows.value.length > 0 || ticked.value.length > 0
    if (found.rows.value.length === 0) tellNone()
  }
  const tellNone = () => showToast('未查询到相关商品', 2000)

  const { scan, type, booked } = useScan(book, { asksNumber: () => true })
  const search: GoodsSearch = {
    text,
    filter: found.filter,
    findTyped: () => (text.value.trim() ? type(text.value) : narrow(found.filter.value)),
    narrow,
  }
  onReachBottom(() => isPanelOpen.value && found.loadMore())
  useBackToClose(isPanelOpen, turnAway)
  watch(text, (now) => {
    if (!now) isPanelOpen.value = false
  })

  async function remove(line: Line) {
    if (!(await showModal({ content: rules.words.removal }))) return
    lines.value = lines.value.filter((one) => one !== line)
    close()
  }

  async function clear() {
    const content = rules.words.clearing
    if (content && (await showModal({ content }))) lines.value = []
  }

  /** What speaks against the line, or against what it is about to become. */
  const faultOf = (line: Line, next = line) =>
    rules.fault?.(
      next,
      lines.value.filter((one) => one !== line),
    )

  return {
    rules,
    lines,
    faultOf,
    found,
    search,
    scan,
    isPanelOpen,
    ticked,
    turnAway,
    join,
    draft,
    edit,
    remove,
    clear,
    removeEdited: () => edited && remove(edited),
    cancel: () => close(),
    confirm() {
      const slip = draft.value && rules.slip?.(draft.value)
      const fault = slip ?? (edited && faultOf(edited, draft.value))
      if (fault) return showMessage(fault)
      if (edited) Object.assign(edited, draft.value)
      close()
    },
    /** Whether a goods may be ticked beside so many others. The operator is told why not. */
    admits(goods: Goods, tickedCount: number) {
      const line = lineOf(goods)
      if (!line) return hasRoom(lines.value.length + tickedCount + 1, rules.limit)
      const word = rules.words.again?.ticked
      void (word ? showMessage(word) : openAgain(line))
      return false
    },
    /** Resolves when all that was scanned or typed before has been dealt with. */
    settled: booked,
  }
}
