import { handleFormat, type Numeric } from '@/common/numberFormat'
import { session } from '@/common/session'

// These change the lines of a reply where they stand, and take whatever the reply holds there.

/** Blanks the pictures that the back ends show for goods without one. */
export function formatImage(lines: unknown) {
  for (const line of listOf<{ ImagePath?: string | null }>(lines)) {
    if (line.ImagePath?.includes('/shanpin')) line.ImagePath = ''
  }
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

/** Newer lines call the goods `Id`, `Code` and `Name`; documents know them by longer names. */
export function formatItem(lines: unknown) {
  for (const line of listOf<Record<string, unknown>>(lines)) {
    Object.assign(line, { ItemId: line.Id, ItemCode: line.Code, ItemName: line.Name })
  }
}

const listOf = <Line>(lines: unknown) => (Array.isArray(lines) ? (lines as Line[]) : [])

const numberIn = (text: unknown) => Number(String(text).replaceAll(',', '')) || 0
