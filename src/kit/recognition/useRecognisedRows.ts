import { computed, ref } from 'vue'
import { sumQty } from '@/bll/product'
import { priceFrom, type PriceDoubt } from '@/bll/recognition/figures'
import { findGoods, goodsNamed, isCounted, tellTrouble } from '@/bll/recognition/products'
import { toNothing } from '@/common/failures'
import { formatFloatOfNum, sum, times } from '@/common/numberFormat'
import type { NewGoods, RecognisedGoods } from '@/common/pickers'
import { succeeded } from '@/common/succeeded'
import { showMessage, showModal } from '@/common/wxp'
import { shopAddsGoods } from '@/pagebm/modules'
import { judgeIsNewItem } from '@/services/ocr'

/** A recognised line on its way to a document or to the goods files. */
export interface RecognisedRow extends RecognisedGoods {
  /** 0 for goods that have no file. */
  ItemId: number
  /** Nothing where it couldn't be read. */
  Qty?: number
  Price?: number
  /** As the paper says, until the operator has corrected the line. */
  Amount?: number
  /** Of the prices on a paper, until the operator has seen to them. */
  Doubts?: Partial<Record<'Price' | 'SalePrice' | 'PurcPrice', PriceDoubt>>
  /** What the paper calls it, where the file has a name for it. */
  ReadName?: string
}

export interface RowEntry {
  name?: string
  code: string
  qty?: number
  price?: number
}

const HIGHEST_PRICE = 999_999

/** Names and codes on file may end in a blank, which no field keeps. */
const changed = (entered: string | undefined, known: string) =>
  entered === undefined || entered.trim() === known.trim() ? undefined : entered

/** What a line says once the operator has seen to its numbers. */
function counted(row: RecognisedRow, qty?: number, price?: number): Partial<RecognisedRow> {
  const { Qty, Price, Amount, Doubts } = row
  const Reckoned = Doubts?.Price && price === Price ? priceFrom({ qty, amount: Amount }) : undefined
  const isAsTold = Reckoned !== undefined || (qty === Qty && price === Price)
  return {
    Qty: qty,
    Price: Reckoned ?? price,
    Amount: isAsTold ? Amount : undefined,
    Doubts: (Reckoned ?? price) === undefined ? Doubts : undefined,
  }
}

/** The lines, which the operator corrects. `file` has a goods filed for one that has none. */
export function useRecognisedRows(
  begun: RecognisedRow[],
  file: (goods: RecognisedRow) => Promise<(NewGoods & { Price?: number }) | undefined>,
) {
  const rows = ref(begun)
  const edited = ref<RecognisedRow>()
  const fresh = computed(() => rows.value.filter(({ ItemId }) => !ItemId))

  async function fileRow(row: RecognisedRow) {
    if (!shopAddsGoods()) return
    const answer = await file(row)
    if (!answer) return
    const { PurcPrice, ...filed } = answer
    const Doubts = filed.Price === undefined ? row.Doubts : undefined
    Object.assign(row, { ...filed, Doubts }, PurcPrice && { PurcPrice })
  }

  async function remove(row: RecognisedRow) {
    if (!(await showModal({ content: `确认删除商品【${row.ItemCode}】？` }))) return
    rows.value = rows.value.filter((other) => other !== row)
    edited.value = undefined
  }

  /** Another code or name makes it the line of another goods, which may have to be filed first. */
  async function confirm({ name, code, qty, price }: RowEntry) {
    const row = edited.value
    if (!row) return
    if (price && price > HIGHEST_PRICE) return showMessage(`商品价格不能高于${HIGHEST_PRICE}`)
    const typed = { code: changed(code, row.ItemCode), name: changed(name, row.ItemName) }
    const isOther = Boolean(typed.code || typed.name)
    try {
      const goods = isOther ? await findGoods(typed) : undefined
      Object.assign(row, counted(row, qty, price))
      edited.value = undefined
      const ownName = row.ReadName ?? row.ItemName
      if (goods) {
        const { Id: ItemId, Code: ItemCode, Name: ItemName } = goods
        Object.assign(row, { ItemId, ItemCode, ItemName, ReadName: ownName })
      } else if (isOther || !row.ItemId) {
        // It isn't the goods that it was, even if the new one doesn't get filed.
        const ItemCode = row.ItemId && !typed.code ? '' : code
        const ItemName = typed.name ?? ownName
        Object.assign(row, { ItemId: 0, ItemCode, ItemName, ReadName: undefined })
        // The editor has a submission of its own, which this one must not hold up.
        void fileRow(row)
      }
    } catch (error) {
      await tellTrouble(error)
    }
  }

  /** Looks once more which goods are on file. Tells whether the lines can go on as they are. */
  async function check(): Promise<boolean> {
    const codes = rows.value.map(({ ItemCode }) => ItemCode).filter(Boolean)
    const repeats = codes.filter((code, index) => codes.indexOf(code) < index)
    if (repeats.length > 0) {
      await showMessage(`有重复商品货号${JSON.stringify(repeats)}`)
      return false
    }
    const reply = await judgeIsNewItem({ Codes: codes }).catch(toNothing)
    if (!succeeded(reply, '货号验证请求失败，请重试！')) return false
    for (const row of rows.value) {
      row.ItemId = goodsNamed({ code: row.ItemCode }, reply.Data)?.Id ?? 0
    }
    return true
  }

  return {
    rows,
    edited,
    fresh,
    fileRow,
    remove,
    confirm,
    check,

    /** For a document: tells whether its lines can be made of what is on file. */
    async isReady(): Promise<boolean> {
      const uncounted = rows.value.find(({ ItemId, Qty }) => ItemId && !isCounted(Qty))
      if (uncounted) {
        await showMessage(`请先填写商品“${uncounted.ItemName}”的数量`)
        return false
      }
      if (!(await check())) return false
      if (fresh.value.length === rows.value.length) {
        await showMessage('当前商品全部为未建档商品，无法提交，请先建档')
        return false
      }
      const content = '有未建档商品，提交后将过滤新品，是否继续提交？'
      return fresh.value.length === 0 || showModal({ content })
    },

    /** What the lines can be imported with. */
    read: () =>
      rows.value
        .filter(({ ItemId }) => ItemId)
        .map(({ ItemId, ItemCode, ItemName, Qty = 0, Price, Amount, UnitName, Doubts }) => ({
          Id: ItemId,
          Code: ItemCode,
          Name: ItemName,
          Qty,
          Price,
          Amount,
          UnitName,
          Doubt: Doubts?.Price,
        })),
  }
}

export const amountOf = ({ Qty = 0, Price = 0 }: RecognisedRow) =>
  formatFloatOfNum(times(Qty, Price))

export const totalsOf = (rows: RecognisedRow[]) => ({
  count: rows.reduce((total, { Qty }) => sumQty(total, Qty), 0),
  price: rows.reduce((total, row) => sum(total, amountOf(row)), 0),
})
