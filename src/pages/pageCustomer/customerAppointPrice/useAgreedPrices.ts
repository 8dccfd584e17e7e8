/*
 * Holds the state behind a customer's list of agreed prices and writes changes back. A search
 * fills found, and the watcher merges it into lines and stored; a scan opens a listed line or adds
 * the goods on top; savePrice then writes whatever line is in edited. The map of stored prices
 * outlives each search, so goods outside the current result still keep their Id.
 */
import { ref, watch } from 'vue'
import { toNothing } from '@/common/failures'
import type { GoodsChoice } from '@/common/pickers'
import { succeeded } from '@/common/succeeded'
import { showToast } from '@/common/wxp'
import { useLoaded } from '@/kit/useLoaded'
import {
  createWhslePrice,
  editWhslePrice,
  getWhslePriceList,
  type AgreedPrice,
} from '@/services/partner'
import { getProductSelectItem } from '@/services/product'

/** Without an `Id` it hasn't been saved. */
export type PriceLine = Omit<AgreedPrice, 'Id'> & { Id?: number }

/**
 * Product rows and price lines name code and name differently, so only ItemId is certain here;
 * newLine settles the rest.
 */
type FoundGoods = Partial<GoodsChoice & PriceLine> & { ItemId: number }

/**
 * Spread over a query, it drops categories and brands chosen before, which could hide goods looked
 * up by code.
 */
const allGoods = { CategoryIds: [] as number[], BrandIds: [] as number[] }

/** The prices agreed with a customer: goods not saved yet, then what was found. */
export function useAgreedPrices(customer: { CustomerId: number; BranchId: number }) {
  const query = ref({ Query: '', ...allGoods })
  const lines = ref<PriceLine[]>([])
  const edited = ref<PriceLine>()
  /** By goods, whatever the list is showing: none gets a second price. */
  const stored = new Map<number, PriceLine>()

  const {
    loaded: found,
    state,
    load: find,
  } = useLoaded(async () => {
    const reply = await getWhslePriceList({ ...customer, ...query.value })
    // A failed request gives undefined, a customer without prices an empty list; scan relies on
    // the difference.
    return succeeded(reply) ? reply.Data : undefined
  })

  watch(found, (prices = []) => {
    for (const price of prices) stored.set(price.ItemId, price)
    // The map must be filled before this: goods that have just got a price would otherwise be
    // listed twice.
    const unsaved = lines.value.filter(({ Id, ItemId }) => !Id && !stored.has(ItemId))
    lines.value = [...unsaved, ...prices]
    if (prices.length === 0) showToast('搜索不到商品', 3000)
    // A line that is being entered stays open; a single result is opened only when there is none.
    if (prices.length === 1) edited.value ??= prices[0]
  })

  function add(goods: FoundGoods[]) {
    const shown = new Set(lines.value.map(({ ItemId }) => ItemId))
    const added = goods.filter(({ ItemId }) => !shown.has(ItemId))
    // A remembered line brings its Id along, so saving it changes the price instead of creating
    // another.
    lines.value.unshift(...added.map((one) => stored.get(one.ItemId) ?? newLine(one)))
  }

  async function scan(code: string) {
    query.value = { Query: code, ...allGoods }
    // Which goods have a price must be known first.
    if (!found.value) return find()
    const line = lines.value.find(({ ItemCode }) => ItemCode === code)
    if (line) edited.value = line
    else await findGoods()
  }

  async function findGoods() {
    const precise = { ...customer, ...query.value, IsPreciseQuery: true, PageIndex: 0 }
    const reply = await getProductSelectItem(precise).catch(toNothing)
    if (!succeeded(reply)) return
    add(reply.rows)
    if (reply.rows.length === 0) showToast('搜索不到商品', 3000)
  }

  async function savePrice(typed: string | number) {
    // An empty text becomes 0, which may be saved; 1.2.3 becomes NaN and is refused below.
    const price = Number(typed)
    const { value: line } = edited
    if (!line) return
    if (!Number.isFinite(price)) return showToast('约定价只能输入数字', 2000)
    if (price < 0) return showToast('输入约定价不能为负数', 2000)
    // Three outcomes: an Id leads to a change, 0 to a new price, and undefined, after a failed
    // lookup, to no write at all.
    const known = line.Id ?? (await storedId(line))
    if (known === undefined) return
    const Id = await (known ? change(known, price) : create(line, price))
    if (!Id) return
    // A search may have replaced the list during the requests, so the line is looked up again by
    // its goods.
    const shown = lines.value.find(({ ItemId }) => ItemId === line.ItemId)
    if (shown) {
      Object.assign(shown, { Id, AppointPrice: price })
      stored.set(line.ItemId, shown)
    }
    edited.value = undefined
    showToast(known ? '保存成功' : '新增成功', 3000)
  }

  /** 0 without a stored price. One may have come from another phone, or before a failed load. */
  async function storedId({ ItemId, ItemCode }: PriceLine) {
    const ask = { ...customer, ...allGoods, Query: ItemCode }
    const reply = await getWhslePriceList(ask).catch(toNothing)
    if (!succeeded(reply)) return undefined
    return reply.Data.find((price) => price.ItemId === ItemId)?.Id ?? 0
  }

  async function change(Id: number, AppointPrice: number) {
    const reply = await editWhslePrice({ ...customer, Id, AppointPrice }).catch(toNothing)
    return succeeded(reply) ? Id : undefined
  }

  async function create(line: PriceLine, AppointPrice: number) {
    const ItemList = [{ Id: line.ItemId, AppointPrice }]
    const reply = await createWhslePrice({ ...customer, ItemList }).catch(toNothing)
    if (!succeeded(reply)) return undefined
    // Data can be null even on success; the Id is then asked for.
    return (reply.Data as number[] | null)?.[0] ?? storedId(line)
  }

  return { query, lines, edited, state, find, scan, add, savePrice }
}

const newLine = (goods: FoundGoods): PriceLine => ({
  ItemId: goods.ItemId,
  ItemCode: goods.ItemCode ?? goods.Code ?? '',
  ItemName: goods.ItemName ?? goods.Name ?? '',
  ImagePath: goods.ImagePath ?? '',
  UnitName: goods.UnitName ?? '',
  AppointPrice: goods.AppointPrice ?? 0,
  TradePrice: goods.TradePrice ?? 0,
})
