/**
 * What the names of amounts, quantities and rates end with; further prices have a digit behind.
 * Those of switches may end so too, and that of an account, whose digits are no number.
 */
const NUMBER_FIELD =
  /^(?!Is|Allow|Show|.*account$).*(amount|amt|money|gmv|price|cost|profit|commission|transaction|qty|quantity|count|stock|score|factor|rate|tax|percent|proportion|discount|discountlimit|creditline)\d?$/i

const known = new Map<string, boolean>()

function isNumberField(name: string): boolean {
  const answer = known.get(name) ?? NUMBER_FIELD.test(name)
  known.set(name, answer)
  return answer
}

/** The text itself, where it is no number. */
export const asNumber = (text: string) =>
  /\d$/.test(text) && Number.isFinite(+text) ? +text : text

/**
 * Back ends differ in how they write a record. Here, in the record itself, a field of null becomes
 * one that was left out, and amounts, quantities and rates that are texts become numbers.
 */
export function makePlain(value: object) {
  if (Array.isArray(value)) {
    for (const part of value) if (typeof part === 'object' && part !== null) makePlain(part)
    return
  }
  const record = value as Record<string, unknown>
  for (const name in record) {
    const part = record[name]
    // Deleting it would make all further reading slow.
    if (part === null) record[name] = undefined
    else if (typeof part === 'object') makePlain(part)
    else if (typeof part === 'string' && isNumberField(name)) record[name] = asNumber(part)
  }
}
