import { isRecord, plainCopy } from '../plainCopy'

export type Options = Record<string, unknown>

/** A screen with the options it is opened with. */
export interface Place {
  /** The whole route, such as "pages/pageGoods/goods/goods". */
  route: string
  options: Options
  /** Whose it was when the browser's history took it in. */
  owner?: string
  /** The address of whatever opened it, where its own can't name the records that it needs. */
  origin?: string
}

/** Passwords, and a right that came with the opening: it may have ended by the time of a reload. */
const SECRET = /password|^pwd$|^psw$|secret$|^isOffered$/i
const ORIGIN = 'openedFrom'

/** Where an opener standing on `from` gets with "/pages/a/a", "pages/a/a?x=1" or "../a/a". */
export function resolvePlace(to: string, from: string, options: Options = {}): Place {
  // Older browsers resolve only addresses of a kind they know.
  const base = to.startsWith('pages/') ? 'http://app/' : `http://app/${from}`
  const [path = '', query = ''] = splitOnce(to, '?')
  return {
    route: new URL(path, base).pathname.slice(1),
    options: { ...readQuery(query), ...plainCopy(options) },
  }
}

/**
 * The part of the page's address after "#". Only here are options turned into text. Ids and kinds
 * stand in it; records, which may be somebody's, stay in the browser's history.
 */
export function addressOf({ route, options, origin }: Place): string {
  const query = new URLSearchParams()
  for (const [name, value] of Object.entries(options)) {
    if (value === undefined || typeof value === 'object' || SECRET.test(name)) continue
    query.set(name, String(value))
  }
  if (origin && holdsRecords(options)) query.set(ORIGIN, origin)
  const text = query.toString()
  return text ? `/${route}?${text}` : `/${route}`
}

/** The `origin` of whatever this screen opens. */
export const originBehind = (opener: Place) =>
  holdsRecords(opener.options) ? opener.origin : addressOf(opener)

const holdsRecords = (options: Options) =>
  Object.values(options).some((value) => typeof value === 'object' && value !== null)

/** The place that a link names, or where the way to it begins. All its options are texts. */
export function placeOfAddress(address: string): Place | undefined {
  const [route = '', query = ''] = splitOnce(address.replace(/^#?\/?/, ''), '?')
  if (!route.startsWith('pages/')) return undefined
  const { [ORIGIN]: origin, ...options } = readQuery(query)
  return (origin && placeOfAddress(origin)) || { route, options }
}

export function withoutSecrets(options: Options): Options {
  return Object.fromEntries(Object.entries(options).filter(([name]) => !SECRET.test(name)))
}

/** The place of the address shown: as the history kept it, else as the address tells it. */
export function restoredPlace(state: unknown, address: string): Place | undefined {
  const kept = isRecord(state) ? state : {}
  const owner = String(kept.owner ?? '') || undefined
  if (typeof kept.route === 'string' && isRecord(kept.options)) {
    const origin = String(kept.origin ?? '') || undefined
    const place = { route: kept.route, options: kept.options, owner, origin }
    if (addressOf(place) === address.replace(/^#/, '')) return place
  }
  const place = placeOfAddress(address)
  return place && { ...place, owner }
}

function readQuery(query: string): Record<string, string> {
  return Object.fromEntries(new URLSearchParams(query))
}

function splitOnce(text: string, separator: string): [string, string] {
  const at = text.indexOf(separator)
  return at < 0 ? [text, ''] : [text.slice(0, at), text.slice(at + separator.length)]
}
