import type { Answer } from './server'

type Params = Record<string, unknown>

/** No page has more rows, however many are asked for. */
const PAGE = 20

/** Keeps to the back end's own page size. */
export function paged(params: Params): Params {
  const sizes = ['PageSize', 'pageSize'].filter((name) => Number(params[name]) > PAGE)
  return { ...params, ...Object.fromEntries(sizes.map((name) => [name, PAGE])) }
}

/** So often in a row the same is asked before a login runs out. */
const PATIENCE = 4

/** A login may run out in the middle of whatever asks again and again. */
export function runsOut(received: { path: string; params: Params }[]): boolean {
  const latest = new Set(received.slice(-PATIENCE).map((call) => JSON.stringify(call)))
  return received.length >= PATIENCE && latest.size === 1
}

const AMOUNT = /(Amount|Amt|Price|Cost|Profit|Qty|Rate|Percent|Proportion|CreditLine)$/

const MOMENT = /^\d{4}-\d\d-\d\d \d\d:\d\d(:\d\d)?$/

/** These tell even the answer's own code as a text. */
const STORY = /MonthReport/

/**
 * The answer as real back ends may write it: what is empty is null or left out, amounts, quantities
 * and rates are texts, and the newer ones write moments to the millisecond.
 */
export function awkward(path: string, answer: Answer): Answer {
  const isStory = STORY.test(path)
  const isNewer = path.startsWith('api/')
  const told = JSON.parse(JSON.stringify(answer), function (this: unknown, name, value: unknown) {
    if (Array.isArray(this)) return value
    if (isEmpty(value)) return (path + name).length % 2 ? null : undefined
    if (isNewer && typeof value === 'string' && MOMENT.test(value)) return asMoment(value)
    const isAmount = AMOUNT.test(name) || (name === 'Value' && isStory)
    return isAmount && typeof value === 'number' ? asText(value) : value
  }) as Answer
  return isStory ? { ...told, Code: String(told.Code) as unknown as number } : told
}

const isEmpty = (value: unknown) =>
  value === '' || value === null || (Array.isArray(value) && value.length === 0)

/** With two decimals at least. */
const asText = (value: number) => {
  const text = String(value)
  return /\.\d\d|e/.test(text) ? text : value.toFixed(2)
}

/** As "2027-01-02T12:45:35.123". */
const asMoment = (time: string) => `${time.replace(' ', 'T').padEnd(19, ':00')}.123`
