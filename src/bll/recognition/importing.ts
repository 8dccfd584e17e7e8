import type { DocumentLine } from '@/bll/product'
import { reckoned } from '@/bll/product/arithmetic'
import { toNothing } from '@/common/failures'
import { formatFloatOfNum, times } from '@/common/numberFormat'
import type { ResponseEnvelope } from '@/common/records'
import { succeeded } from '@/common/succeeded'
import { showMessage, showModal } from '@/common/wxp'
import type { ImportItem } from '@/services/ocr'
import { priceTroubles, type PriceDoubt } from './figures'
import { ratioOf } from './measures'
import { amountTrouble } from './products'

/** A goods on file, with what was read of it. */
export interface ReadGoods {
  Id: number
  Code: string
  Name: string
  Qty: number
  /** For one of the unit, or of the goods' own. */
  Price?: number
  /** What they came to on paper, which tells for which one. */
  Amount?: number
  /** Of the price, unless the operator has seen to it. */
  Doubt?: PriceDoubt
  /** What was counted; nothing for the goods' own unit. */
  UnitName?: string
}

type Import = (items: ImportItem[]) => Promise<ResponseEnvelope<DocumentLine[] | null> | undefined>

/**
 * Has a back end make lines of what was read, one for each goods. Before they go on, the operator is
 * told where they aren't what was read. Nothing when the import failed, or the operator would rather
 * fill in the prices that are missing.
 */
export async function importRead(
  read: ReadGoods[],
  send: Import,
  priceName = '价格',
): Promise<DocumentLine[] | undefined> {
  if (!(await mayTakeFilePrices(read, priceName))) return undefined
  const groups = new Map<number, ReadGoods[]>()
  for (const goods of read) groups.set(goods.Id, [...(groups.get(goods.Id) ?? []), goods])
  const items = [...groups.values()].map(itemOf)
  const reply = await send(items).catch(toNothing)
  if (!succeeded(reply)) return undefined
  const remarks: string[] = []
  const arrived = new Set<ImportItem>()
  const lines = (reply.Data ?? []).map((line) => {
    const item =
      items.find(({ Id }) => Id === goodsIn(line)) ??
      items.find(({ Code }) => Code === line.ItemCode)
    const told = item && groups.get(item.Id)
    if (!told) return line
    arrived.add(item)
    const own = inOwnUnit(line, item, told, remarks)
    if (!Number(own.Qty)) {
      const counts = told.map(({ Qty, UnitName = '' }) => `${Qty}${UnitName}`).join('、')
      remarks.push(`${nameOf(line, told)}：数量 ${counts} 取舍后为 0，不会录入`)
    }
    return own
  })
  const missing = items
    .filter((item) => !arrived.has(item))
    .map(({ Id }) => groups.get(Id)?.[0]?.Name)
  if (missing.length > 0) remarks.push(`未能导入：${missing.join('、')}`)
  if (remarks.length > 0) await showMessage(remarks.join('\n'), '请核对以下商品')
  return lines
}

/** Where a paper has no price to read, the one on file counts, but never unasked. */
async function mayTakeFilePrices(read: ReadGoods[], priceName: string): Promise<boolean> {
  const priceless = read.filter(({ Price, Doubt }) => Doubt && Price === undefined)
  if (priceless.length === 0) return true
  const names = priceless.map(({ Name }) => Name).join('”、“')
  const isUnread = priceless.some(({ Doubt }) => Doubt === 'unread')
  const reason = isUnread ? `商品“${names}”的单价未能识别` : '单据上没有单价'
  return showModal({ content: `${reason}，按档案${priceName}录入？` })
}

const nameOf = ({ ItemName }: DocumentLine, [first]: ReadGoods[]) => ItemName || first?.Name
const goodsIn = ({ ItemId, Id }: DocumentLine) => ItemId ?? Id

function itemOf(told: ReadGoods[]): ImportItem {
  const { Id = 0, Code = '' } = told[0] ?? {}
  const Price = told.find((goods) => goods.Price)?.Price ?? 0
  return {
    Id,
    Code,
    Qty: reckoned('QtyFormat', total(told.map(({ Qty }) => Qty))),
    Price: reckoned('PriceFormat', Price),
  }
}

const total = (numbers: number[]) => numbers.reduce((sum, number) => sum + number, 0)

/** Imports know no units: "10箱" comes back as 10 bottles, unless a back end has seen to it itself. */
function inOwnUnit(line: DocumentLine, item: ImportItem, told: ReadGoods[], remarks: string[]) {
  const name = nameOf(line, told)
  const isAsRead = Number(line.Qty) === item.Qty
  const factors = told.map(({ UnitName }) => factorOf(UnitName, line))
  const foreign = told.filter((_, index) => factors[index] === undefined)
  for (const unit of new Set(foreign.map(({ UnitName }) => UnitName))) {
    remarks.push(`${name}：识别的单位是“${unit}”，档案单位是“${line.UnitName}”，请核对数量`)
  }
  // Whatever it made of boxes and bottles together, it was told of one number.
  if (!isAsRead && new Set(factors).size > 1) {
    remarks.push(`${name}：识别到不同的单位，请核对数量`)
  }
  const worths = told.map((goods, index) => worthOf(goods, factors[index]))
  const prices = worths.flatMap(({ price }) => price ?? [])
  for (const trouble of new Set(worths.flatMap((worth) => worth.trouble ?? []))) {
    remarks.push(`${name}：${trouble}`)
  }
  for (const { Qty, Price = 0, UnitName } of isAsRead ? told : []) {
    if (UnitName || !isForBox(Price, line)) continue
    remarks.push(`${name}：单价 ${Price} 像是整箱的价格，请核对数量 ${Qty}${line.UnitName ?? ''}`)
  }
  const isPriceAsRead = isAsRead && Number(line.Price) === item.Price
  const Price = (isPriceAsRead && prices.find(Boolean)) || line.Price
  // A back end may know better what the goods cost.
  if (prices.some((price) => price !== Number(Price))) {
    const read = [...new Set(prices)].join('、')
    remarks.push(`${name}：识别的单价是 ${read}，单据单价是 ${Price}，请核对`)
  }
  // The price of a bottle is rounded, which some hundred of them would make dearer than the paper says.
  const isWorthAsRead = isPriceAsRead && prices.length === told.length && new Set(prices).size === 1
  const Amount = isWorthAsRead
    ? formatFloatOfNum(total(worths.map(({ amount }) => amount)))
    : undefined
  if (!isAsRead || factors.every((factor) => factor === 1 || factor === undefined)) {
    return { ...line, Amount: Amount ?? line.Amount }
  }
  const Qty = total(told.map((goods, index) => times(goods.Qty, factors[index] ?? 1)))
  return { ...line, Qty: reckoned('QtyFormat', Qty), Price, Amount }
}

/** How many of its own units such a one has; nothing when that isn't known. */
function factorOf(read = '', { UnitName, PackFactor = 1 }: DocumentLine): number | undefined {
  const [unit, own] = [read, String(UnitName ?? '')].map((name) => name.trim().toLowerCase())
  if (!unit || unit === own) return 1
  if (/^整?箱$/.test(unit)) return PackFactor > 1 ? PackFactor : undefined
  return ratioOf(unit, own ?? '')
}

/** Papers without units may count boxes: such a price is nearer to that of a box than of a bottle. */
function isForBox(price: number, line: DocumentLine): boolean {
  const { PackFactor = 1, PurcPrice, ItemPurcPrice, SalePrice } = line
  // Wholesale prices lie between these.
  const onFile = Math.max(...[PurcPrice, ItemPurcPrice, SalePrice].map((one) => Number(one) || 0))
  return PackFactor > 1 && onFile > 0 && price > Math.sqrt(PackFactor) * onFile
}

/** What one of its own unit costs, and all of them; `trouble` where the paper contradicts itself. */
function worthOf({ Qty, Price, Amount, Doubt }: ReadGoods, factor = 1) {
  if (Price === undefined) return { amount: 0 }
  const trouble = amountTrouble(Qty, Price, Amount)
  // Beside boxes may stand what a bottle costs.
  if (trouble && !amountTrouble(times(Qty, factor), Price, Amount)) {
    return { price: reckoned('PriceFormat', Price), amount: Amount ?? 0 }
  }
  const amount = trouble || Amount === undefined ? times(Qty, Price) : Amount
  return {
    price: reckoned('PriceFormat', Price / factor),
    amount,
    trouble: trouble ?? (Doubt && priceTroubles[Doubt]),
  }
}
