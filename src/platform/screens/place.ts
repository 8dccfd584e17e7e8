import { isRecord, plainCopy } from '../plainCopy'

export type Options = Record<string, unknown>

/** A screen with the options it is opened with. */
export interface Place {
  /** The whole route, such as "pages/pageGoods/goods/goods". */
  route: string
  options: Options
  /** Whose it was when the browser's history took it in. */
  owner?: string
}

const SECRET = /password|^pwd$|^psw$|secret$/i
/** Longer options stay out of the address; the browser's history keeps them for a reload. */
const LONGEST_ADDRESS = 1500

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

/** The part of the page's address after "#". Only here are options turned into text. */
export function addressOf({ route, options }: Place): string {
  const query = new URLSearchParams()
  for (const [name, value] of Object.entries(options)) {
    if (value === undefined || value === null || SECRET.test(name)) continue
    query.set(name, typeof value === 'object' ? JSON.stringify(value) : String(value))
  }
  const text = query.toString()
  return text === '' || text.length > LONGEST_ADDRESS ? `/${route}` : `/${route}?${text}`
}

/** The place that a link names. All its options are texts. */
export function placeOfAddress(address: string): Place | undefined {
  const [path = '', query = ''] = splitOnce(address.replace(/^#?\/?/, ''), '?')
  return path.startsWith('pages/') ? { route: path, options: readQuery(query) } : undefined
}

export function withoutSecrets(options: Options): Options {
  return Object.fromEntries(Object.entries(options).filter(([name]) => !SECRET.test(name)))
}

/** The place of the address shown: as the history kept it, else as the address tells it. */
export function restoredPlace(state: unknown, address: string): Place | undefined {
  const kept = isRecord(state) ? state : {}
  const owner = String(kept.owner ?? '') || undefined
  if (typeof kept.route === 'string' && isRecord(kept.options)) {
    const place = { route: kept.route, options: kept.options, owner }
    if (addressOf(place) === address.replace(/^#/, '')) return place
  }
  const place = placeOfAddress(address)
  return place && { ...place, owner }
}

function readQuery(query: string): Options {
  return Object.fromEntries(new URLSearchParams(query))
}

function splitOnce(text: string, separator: string): [string, string] {
  const at = text.indexOf(separator)
  return at < 0 ? [text, ''] : [text.slice(0, at), text.slice(at + separator.length)]
}
