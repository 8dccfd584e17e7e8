import { toNothing } from '@/common/failures'
import { formatFloatOfNum, times } from '@/common/numberFormat'
import { showMessage, TransportError } from '@/common/wxp'
import { judgeIsNewItem2, type CheckedGoods } from '@/services/ocr'
import { getUnite } from '@/services/product'
import {
  priceFrom,
  priceReader,
  priceTroubles,
  readNumber,
  readPrice,
  type Counted,
  type PriceDoubt,
} from './figures'
import { readSentences } from './sentences'

/** A goods as a recording or a photo named it. What couldn't be read is missing. */
export interface RecognizedProduct {
  name: string
  /** As it was read, where the file has a name for it. */
  readName?: string
  code: string
  barcode: string
  qty?: number
  unit?: string
  itemsize?: string
  price?: number
  saleprice?: number
  amount?: number
  /** Of a photo's prices, until the operator has seen to them. Speech needs none. */
  doubts?: { price?: PriceDoubt; saleprice?: PriceDoubt }
  /** Of the goods on file; nothing where there is none. */
  Id?: number | null
  /** What new goods get besides. */
  MeasureName?: string
  CategoryName?: string
  VendorName?: string
}

type Told = Record<string, unknown>

/** The goods in a recognition's reply, wherever it has them. */
export async function parseRecognitionResult(reply: Told): Promise<RecognizedProduct[]> {
  const data = reply.Data as Told | null | undefined
  const places = [data?.itemlist, reply.Items, data?.Items, reply.itemlist, reply.Text, reply]
  const told = places.find((place) => Array.isArray(place) || (place && typeof place === 'string'))
  if (Array.isArray(told)) return readProducts(told.filter(Boolean))
  return typeof told === 'string' ? readText(told) : []
}

/** The goods in what was said, with the tenant's own units where these can be had. */
export async function readText(text: string): Promise<RecognizedProduct[]> {
  const units = await getUnite(undefined, true).catch(toNothing)
  const names = units?.Code === 0 ? units.rows.map(({ Name }) => Name) : []
  return readSentences(text, names).map((goods) => ({ ...goods, code: '', barcode: '' }))
}

const amountIn = (told: Told) => told.amount || told.Amount

function readProducts(lines: Told[]): RecognizedProduct[] {
  // Some services write 0 where they have read none.
  const priceIn = (told: Told) => told.price || told.Price || undefined
  const salePriceIn = (told: Told) => told.saleprice || undefined
  const readCost = priceReader(lines.map(priceIn), lines.map(amountIn))
  const readSalePrice = priceReader(lines.map(salePriceIn))
  return lines.map((told) => {
    const read = readProduct(told)
    const unit = read.unit || unitPriced([priceIn(told), salePriceIn(told)], read)
    const product = { ...read, unit }
    const { price, doubt } = readCost(priceIn(told), product)
    const sale = readSalePrice(salePriceIn(told), { unit })
    const doubts = { price: doubt, saleprice: sale.doubt }
    return completed({ ...product, price, saleprice: sale.price, doubts })
  })
}

function readProduct(told: Told): RecognizedProduct {
  const first = (...names: string[]) => names.map((name) => told[name]).find(Boolean)
  const text = (...names: string[]) => String(first(...names) ?? '').trim()
  const { value: qty, unit } = readNumber(first('qty', 'Qty', 'quantity', 'Quantity'))
  const code = text('itemno', 'itemNo', 'code', 'Code', 'Barcode', 'barcode')
  return {
    name: text('itemname', 'itemName', 'Name', 'name'),
    code,
    barcode: text('barcode', 'Barcode') || code,
    qty,
    // The column may tell in what the goods are sold, beside "10箱".
    unit: unit || text('unit', 'Unit'),
    itemsize: text('itemsize', 'itemSize'),
    amount: readPrice(amountIn(told)).value,
  }
}

/** Of price and amount, one follows from the other. */
export function completed(product: RecognizedProduct): RecognizedProduct {
  const { qty, price = priceFrom(product), amount } = product
  if (!qty) return product
  return { ...product, price, amount: amount ?? (price && formatFloatOfNum(times(price, qty))) }
}

/** Why the operator has to look at a line of a document, if they do. Not all documents have prices. */
export function troubleOf(product: RecognizedProduct, hasPrice = true): string | undefined {
  const { Id, qty, price, amount, doubts } = product
  if (!Id) return '系统无此产品，请调整'
  if (!isCounted(qty)) return '数量未能识别，请填写'
  const doubt = hasPrice && doubts?.price
  return (doubt && priceTroubles[doubt]) || amountTrouble(qty, price, amount)
}

/** One of the three must have been misread where they don't fit. */
export function amountTrouble(qty: number, price?: number, amount?: number): string | undefined {
  if (price === undefined || amount === undefined) return undefined
  // Prices on paper have been rounded to the fen.
  const tolerance = 0.005 * (qty + 1) + 1e-9
  return Math.abs(price * qty - amount) > tolerance ? '金额与数量、单价不符，请核对' : undefined
}

/** What is counted, where only "36.00/箱" tells that. Beside a quantity, the amount has to agree. */
export function unitPriced(prices: unknown[], { qty, amount }: Counted): string | undefined {
  const priced = prices.map(readPrice).find(({ unit }) => unit)
  if (!priced || qty === undefined) return priced?.unit
  return amount === undefined || amountTrouble(qty, priced.value, amount) ? undefined : priced.unit
}

export const isCounted = (qty: number | undefined): qty is number => qty !== undefined && qty > 0

/** The goods on file that is meant: a code decides; a name only where none does, and if it is unique. */
export function goodsNamed(
  { code, name }: { code?: string; name?: string },
  found: CheckedGoods[],
): (CheckedGoods & { Id: number }) | undefined {
  const known = found.filter((goods): goods is CheckedGoods & { Id: number } => Boolean(goods.Id))
  const coded = code && known.find((goods) => goods.Code === code || goods.MatchCode === code)
  if (coded) return coded
  const named = name ? known.filter((goods) => goods.Name === name) : []
  return new Set(named.map(({ Id }) => Id)).size === 1 ? named[0] : undefined
}

/** The goods on file that the operator means by a code or a name that they have typed. */
export async function findGoods(typed: { code?: string; name?: string }) {
  const Codes = [typed.code, typed.name].filter((text) => text !== undefined && text !== '')
  return goodsNamed(typed, await checked(Codes as string[]))
}

/** The products with the goods on file that they are. Rejects when that can't be found out. */
export async function withGoods<Product extends RecognizedProduct>(products: Product[]) {
  const found = await checked(products.map(({ code, name }) => code || name))
  return products.map((product) => {
    const { code, name } = product
    // Beside a code, the name hasn't been asked for: what bears it is the goods of another line.
    const goods = goodsNamed(code ? { code } : { name }, found)
    return goods
      ? { ...product, Id: goods.Id, code: goods.Code, name: goods.Name, readName: name }
      : product
  })
}

/** Says why something can't be recognised, unless the request layer has told of it. */
export async function tellTrouble(error: unknown, title?: string) {
  if (!(error instanceof TransportError)) await showMessage((error as Error).message, title)
}

async function checked(Codes: string[]): Promise<CheckedGoods[]> {
  const reply = await judgeIsNewItem2({ Mode: 1, Codes })
  if (reply?.Code !== 0) throw new Error(reply?.Message || '货号验证请求失败，请重试！')
  return reply.Data.filter(Boolean)
}
