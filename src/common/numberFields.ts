/**
 * What the names of amounts, quantities and rates end with; further prices have a digit behind.
 * Those of switches may end so too.
 */
const NUMBER_FIELD =
  /^(?!Is|Allow|Show).*(amount|amt|money|gmv|price|cost|profit|commission|transaction|qty|quantity|count|stock|score|factor|rate|tax|percent|proportion|discount)\d?$/i

const known = new Map<string, boolean>()

function isNumberField(name: string): boolean {
  const answer = known.get(name) ?? NUMBER_FIELD.test(name)
  known.set(name, answer)
  return answer
}

/**
 * Some back ends write amounts, quantities and rates as texts. They become numbers here, in the
 * record itself; whatever is no number stays as it is.
 */
export function readNumbers<T extends object>(value: T): T {
  const record = value as Record<string, unknown>
  for (const name in record) {
    const part = record[name]
    if (typeof part === 'string') {
      if (isNumberField(name)) record[name] = asNumber(part)
    } else if (typeof part === 'object' && part !== null) readNumbers(part)
  }
  return value
}

/** The text itself, where it is no number. */
export const asNumber = (text: string) =>
  /\d$/.test(text) && Number.isFinite(+text) ? +text : text
