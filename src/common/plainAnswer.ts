import { isRecord } from '@/platform/plainCopy'
import { TransportError } from './wxp'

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
const asNumber = (text: string) => (/\d$/.test(text) && Number.isFinite(+text) ? +text : text)

/**
 * Back ends differ in how they write a record. Here, in the record itself, a field of null becomes
 * one that was left out, and amounts, quantities and rates that are texts become numbers.
 */
function makePlain(value: object) {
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

/** What a back end has answered, in plain form. Throws a `TransportError` where it isn't JSON. */
export function readAnswer(body: string): unknown {
  try {
    const reply: unknown = JSON.parse(body)
    if (!isRecord(reply)) return reply
    makePlain(reply)
    if (typeof reply.Code === 'string') reply.Code = asNumber(reply.Code)
    if (!BLANK_ROW.test(body)) return reply
    return { ...withoutBlankRows(reply), blankRows: blankRowsIn(reply) }
  } catch {
    throw new TransportError('服务器返回的数据无法识别')
  }
}

const BLANK_ROW = /[[,]\s*null\b/

/** Screens read the fields of every row. Lists of numbers or texts keep their gaps. */
function withoutBlankRows<T>(value: T): T
function withoutBlankRows(value: unknown): unknown {
  if (Array.isArray(value)) {
    const holdsRecords = value.every((part) => typeof part === 'object')
    return (holdsRecords ? value.filter(Boolean) : value).map(withoutBlankRows)
  }
  if (!isRecord(value)) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, part]) => [name, withoutBlankRows(part)]),
  )
}

/** Those of the answer's own lists, not of lists in their rows. */
function blankRowsIn(value: unknown): number {
  if (Array.isArray(value)) return value.filter((row) => row === null).length
  if (!isRecord(value)) return 0
  return Object.values(value).reduce<number>((count, part) => count + blankRowsIn(part), 0)
}
