import { handleFormat, type Numeric } from '@/common/numberFormat'
import { session } from '@/common/session'

// These change the lines of a reply where they stand, and take whatever the reply holds there.

/** Blanks the pictures that the back ends show for goods without one. */
export function formatImage(lines: unknown) {
  for (const line of listOf<{ ImagePath?: string | null }>(lines)) {
    if (line.ImagePath?.includes('/shanpin')) line.ImagePath = ''
  }
}

/** For the `answer` of a list. */
export function withImages<Reply extends { rows: unknown[] }>(reply: Reply) {
  formatImage(reply.rows)
  return reply
}

/** Rounds every field whose name ends in "Price", as the tenant writes prices. */
export function formatPrice(lines: unknown) {
  const mask = session.sysSetting?.PriceFormat
  if (!mask) return
  for (const line of listOf<Record<string, Numeric>>(lines)) {
    for (const [name, value] of Object.entries(line)) {
      if (name.endsWith('Price')) line[name] = numberIn(handleFormat(value, mask))
    }
  }
}

/** Some answers write the state of a document, which decides what can be done with it, as a text. */
export function readStatus(sheets: { Status?: number }[]) {
  for (const sheet of sheets) if (sheet.Status !== undefined) sheet.Status = Number(sheet.Status)
}

/** Lines that name their goods `Code` and `Name` also get the names that carts know. */
export function nameGoods(lines: unknown) {
  for (const line of listOf<Record<string, unknown>>(lines)) {
    Object.assign(line, { ItemCode: line.Code, ItemName: line.Name })
  }
}

/** The same for goods themselves, whose `Id` is the `ItemId` of the line they may become. */
export function formatItem(lines: unknown) {
  nameGoods(lines)
  for (const line of listOf<Record<string, unknown>>(lines)) line.ItemId = line.Id
}

const listOf = <Line>(lines: unknown) => (Array.isArray(lines) ? (lines as Line[]) : [])

const numberIn = (text: unknown) => Number(String(text).replaceAll(',', '')) || 0
