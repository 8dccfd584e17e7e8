import { isVarsen } from '@/common/edition'
import { lostAnswer } from '@/common/http'
import { log } from '@/common/log'
import type { Rows } from '@/common/pages'
import type { ResponseEnvelope } from '@/common/records'
import { session } from '@/common/session'
import { isRecord } from '@/platform/plainCopy'
import { ApiRequest, type ApiRequestOptions } from './http'
import type { Params } from './parameter'
import { addOnce } from './addOnce'
import { makeWhole, type Whole } from './whole'

type Send =
  | 'post'
  | 'get'
  | 'postWithoutCom'
  | 'getWithoutCom'
  | 'postWithoutComAndHead'
  | 'getWithoutComAndHead'

export type { Rows }

/** One back-end call, as a row of its area's module in `services/`. */
export interface CallRow<Ask, Reply> extends Pick<
  ApiRequestOptions,
  | 'name'
  | 'key'
  | 'hostType'
  | 'cacheTime'
  | 'showLoading'
  | 'showLoadingTitle'
  | 'isQuiet'
  | 'timeout'
  | 'getLastData'
  | 'exposeErrorCode'
  | 'dataVerify'
  | 'header2'
> {
  /**
   * The path on the newer and on the older back end; a single one serves all editions. "{Id}" in
   * it is filled from the parameters, and "{+Id}" stays among them too. Paths under "api/v1/" go to
   * the common service by themselves.
   */
  newer?: string
  older?: string
  /** Where the newer path is used, unless that is wherever `isVarsen` holds. */
  isNewer?: () => boolean
  send?: Send
  /** How the newer back end is asked, where that differs. */
  newerSend?: Send
  /** Changes something on the server: never resent, never answered from storage. */
  writes?: true
  /**
   * What it adds would be there twice if it were sent once more after a lost answer. Where one screen
   * adds for many, or many things, this tells them apart.
   */
  adds?: true | ((params: Ask) => boolean | number | string)
  /** Answers may come from storage even when the caller doesn't say so. */
  useCache?: true
  /** The parameters as the chosen back end wants them. */
  ask?: (params: Ask, isNewer: boolean) => Params
  /** The reply as the screens know it. Newer replies take the older field names here. */
  answer?: (reply: Reply, isNewer: boolean, asked: Ask) => Reply
  /**
   * What the reply always has: lists, and the texts and figures that screens show. Back ends leave
   * out what is empty; then it is as it stands here. Without a whole record in `Data`, the reply is
   * a failed one. Never name what decides something, such as a debt, a limit or a right, nor what an
   * editor sends back.
   */
  has?: Whole<Reply>
}

/**
 * The function behind a row: `(params?, useCache?)`. It resolves with the envelope, or with
 * nothing when nobody is logged in.
 */
export function call<Ask extends object | void = void, Data = unknown, Fields = unknown>(
  row: CallRow<Ask, ResponseEnvelope<Data> & Fields>,
) {
  type Reply = ResponseEnvelope<Data> & Fields

  return async (
    ...[params, useCache = row.useCache]: undefined extends Ask
      ? [params?: Ask & object, useCache?: boolean]
      : [params: Ask, useCache?: boolean]
  ): Promise<Reply | undefined> => {
    const { newer, older, isNewer = isVarsen, ask, answer = asTold, has, ...how } = row
    const { send = 'post', newerSend = send, writes, adds, ...options } = how
    const goesToNewer = older === undefined || (newer !== undefined && isNewer())
    const own: Params = ask ? ask(params as Ask, goesToNewer) : { ...(params as object) }
    const { url, params: param2 } = fillPath((goesToNewer ? newer : older) ?? '', own)
    const request = new ApiRequest({
      ...options,
      url,
      param2,
      isUseCommomApi: isCommon(url),
      isCache: useCache === true && !writes,
      writes,
    })
    async function exchange() {
      const reply = await request[goesToNewer ? newerSend : send]<Reply>()
      // Whoever has asked for a list finds an empty one.
      if (reply?.Code !== 0) return reply && (writes ? reply : { rows: [], ...reply })
      const known = read(reply, () => complete(answer(reply, goesToNewer, params as Ask), has), row)
      // What can't be used must not come from storage again.
      if (known.Code !== 0) await request.clearHttpCache()
      return known
    }
    const addition = typeof adds === 'function' ? adds(params as Ask) : adds
    return addition ? addOnce(`${row.key} ${addition}`, exchange) : exchange()
  }
}

const asTold = <Reply>(reply: Reply) => reply

/** A whole record can't be made up. */
function complete<Reply extends ResponseEnvelope>(reply: Reply, has: { Data?: unknown } = {}) {
  return isRecord(has.Data) && !reply.Data ? { ...reply, ...unusable } : makeWhole(reply, has)
}

/** An answer that can't be taken apart is as good as none. */
function read<Reply extends ResponseEnvelope>(
  reply: Reply,
  answer: () => Reply,
  { name, writes, isQuiet }: Pick<ApiRequestOptions, 'name' | 'writes' | 'isQuiet'>,
): Reply {
  try {
    return answer()
  } catch (error) {
    log.error(name, error instanceof Error ? error.stack : error)
    if (writes) throw lostAnswer(isQuiet)
    return { ...reply, ...unusable }
  }
}

const isCommon = (path: string) => path.startsWith('api/v1/')

function fillPath(path: string, params: Params): { url: string; params: Params } {
  const rest = { ...params }
  const url = path.replaceAll(/\{(\+?)(\w+)\}/g, (whole, stays: string, name: string) => {
    // A host's own mark, such as "{route}", is somebody else's to fill.
    if (!(name in params)) return whole
    if (!stays) delete rest[name]
    return encodeURIComponent(String(params[name] ?? ''))
  })
  return { url, params: rest }
}

/** For calls that want the tenant a second time, beside the common `Shopid`. */
export const ofTenant = (params: object): Params => ({ ...params, TenantId: session.tenantId })

/** Lists are asked for in pages, counted from 0 whichever back end answers. */
export interface PageAsk {
  PageIndex: number
  /** 20 unless given. */
  PageSize?: number
}

/** By these fields in turn; with `Direction` the smallest comes first. */
export type Sort = { Name: string; Direction: boolean }[]

export interface ListRow<Ask, Reply> extends CallRow<Ask, Reply> {
  /** The field with the rows, where that isn't `Data`. */
  rowsField?: string
  /** The field for the page's number, where that isn't `PageIndex`. */
  pageField?: string
  /** The number of the first page: 0 under "api/v1/", and 1 elsewhere, unless given. */
  firstPage?: 0 | 1
}

/** The function behind a list's row: its reply has the page's lines as `rows`. */
export function listCall<Ask extends PageAsk, Row, Fields = unknown>({
  rowsField,
  pageField = 'PageIndex',
  firstPage,
  ask = (params) => ({ ...params }) as unknown as Params,
  answer = asTold,
  ...row
}: ListRow<Ask, ResponseEnvelope & Rows<Row> & Fields>) {
  return call<Ask, unknown, Rows<Row> & Fields>({
    ...row,
    ask(params, isNewer) {
      const { PageIndex: _, ...own } = ask({ ...params, PageSize: params.PageSize || 20 }, isNewer)
      const path = (isNewer ? row.newer : row.older) ?? ''
      return { ...own, [pageField]: params.PageIndex + (firstPage ?? (isCommon(path) ? 0 : 1)) }
    },
    answer(reply, isNewer, asked) {
      const list = withRows(rowsField, asked.PageIndex * (asked.PageSize || 20))(reply)
      return list.Code === 0 ? answer(list, isNewer, asked) : list
    },
  })
}

/**
 * For the `answer` of a list that comes whole, perhaps in a field of its own. Back ends leave out a
 * list without rows. Where something speaks against that, the answer is a failed one.
 */
export const withRows =
  (field = 'Data', rowsBefore = 0) =>
  <Reply extends ResponseEnvelope & Rows<unknown>>(reply: Reply): Reply => {
    const rows = rowsOf(reply, field, rowsBefore)
    if (!rows) return { ...reply, rows: [], ...unusable }
    const rowsTold = rows.length + (reply.blankRows ?? 0)
    const isUncut = rowsBefore + rowsTold >= totalOf(reply)
    return { ...reply, rows, rowsTold, ...(isUncut && { isUncut }) }
  }

/** Likewise, for a list that screens read from `Data`. */
export function withList<Reply extends ResponseEnvelope<unknown[]>>(reply: Reply): Reply {
  const { rows: Data, ...told } = withRows()({ ...reply, rows: [] as unknown[] })
  return { ...told, Data } as unknown as Reply
}

/** What becomes of an answer that lacks what was asked for. */
export const unusable = { Code: -998, Message: '加载失败' }

/** For a record within `Data` that can't be made up: an answer without it is damaged. */
export const withRecord = <Reply extends ResponseEnvelope>(reply: Reply, record: unknown): Reply =>
  record ? reply : { ...reply, ...unusable }

/** No document is saved without lines, so an answer without them is damaged. */
export const withLines = <Reply extends ResponseEnvelope>(reply: Reply, lines: unknown): Reply =>
  Array.isArray(lines) && lines.length > 0 ? reply : { ...reply, ...unusable }

/** The reply's list: some replies are flat, others hold a page record in `Data`. */
function rowsOf(reply: object, field: string, rowsBefore: number): unknown[] | undefined {
  const { Data, ...flat } = reply as Record<string, unknown>
  const page = isRecord(Data) ? Data : {}
  const places = [page[field], flat[field], page.Data, Data === page ? undefined : Data]
  const isNone = !places.some(Boolean) && !hasRows({ ...flat, ...page }, rowsBefore)
  return places.find(Array.isArray) ?? (isNone ? [] : undefined)
}

/** How many rows all pages have, where that is told. */
function totalOf(reply: object): number {
  const { Data, TotalCount } = reply as Record<string, unknown>
  return Number((isRecord(Data) && Data.TotalCount) || TotalCount || Infinity)
}

/** `Count` may be one of pieces, which says nothing of a later page. */
const hasRows = ({ TotalCount, Count }: Record<string, unknown>, rowsBefore: number) =>
  Number(TotalCount ?? 0) > rowsBefore || (rowsBefore === 0 && Number(Count ?? 0) > 0)
