import { onlyOnceRun } from './adapter'
import { REQUEST_TIMEOUT, settings } from './config'
import { CacheType } from './enums'
import { tellFailure } from './failures'
import { hideSecrets, log } from './log'
import { byChosenRoute, offerOtherRoute } from './networkRoute'
import { getCacheSycn, purgeCache, removeCacheSync, setCacheSycn } from './newCache'
import { readAnswer } from './plainAnswer'
import type { ResponseEnvelope } from './records'
import { session } from './session'
import { tellUnknownResult } from './unknownResult'
import {
  isOpen,
  platform,
  showLoading,
  showMessage,
  topScreen,
  TransportError,
  undisturbed,
  type HttpAnswer,
  type Screen,
} from './wxp'

/** What a request's own check says of an answer: fine, send again, or end without an answer. */
export type Verdict = 'check-true' | 'resend' | 'no-login'

/** The code of the answer that the app makes up while there is no network. */
export const OFFLINE = -999
const MOST_RESENDS = 2
/** Seconds. */
const LAST_GOOD_LIFE = 30 * 24 * 3600
const ROUTE_ERRORS = new Set([0, 500, 501, 502, 503, 504, 505, 506, 507, 509, 510, 600])
/** Failures that the operator has heard of, from the request itself or from one that it needed. */
const told = new WeakSet<Error>()
/** Failures of changes that may have been made all the same. */
const unanswered = new WeakSet<Error>()

/** Nobody knows whether the change was made whose call has failed so. */
export const isUnanswered = (error: unknown) => error instanceof Error && unanswered.has(error)

/** How many changes have been dealt with. */
let changes = 0

/** The failure of a change that has been made, though its answer is of no use. */
export function lostAnswer(isQuiet = false): Error {
  const error = new TransportError('服务器返回的数据无法识别')
  told.add(error)
  unanswered.add(error)
  if (!isQuiet) tellLostAnswer()
  return error
}

const tellLostAnswer = () => void onlyOnceRun('resultUnknown', () => tellUnknownResult('网络错误'))

type Manner = Partial<
  Pick<HttpRequest, 'showLoading' | 'reader' | 'isQuiet' | 'timeout' | 'isAnew'>
>
let manner: Manner = {}

function inManner<T>(how: Manner, ask: () => T): T {
  const before = manner
  manner = { ...before, ...how }
  try {
    return ask()
  } finally {
    manner = before
  }
}

/**
 * Refreshes what stands on the screen already: what `ask` requests before it first waits doesn't
 * hold the screen, unless it changes something.
 */
export const behindScreen = <T>(ask: () => T, isShown = true) =>
  isShown ? inManner({ showLoading: false }, ask) : ask()

/** Whoever comes for what is asked ahead mustn't wait long for an answer that was lost. */
export const QUIET_TIMEOUT = 5000

/** Likewise for what is asked ahead of its time: nobody hears of a refusal or a failure. */
export const quietly = <T>(ask: () => T) => inManner({ isQuiet: true, timeout: QUIET_TIMEOUT }, ask)

/** Asks even where an answer is stored, which the new one replaces. */
export const anew = <T>(ask: () => T) => inManner({ isAnew: true }, ask)

/** What `ask` requests holds this screen, even if it is asked for while another one covers it. */
export const holding = <T>(reader: Screen | undefined, ask: () => T) => inManner({ reader }, ask)

/**
 * One request to a JSON service. It ends with the service's answer, with nothing when it needed a
 * login and there was none, or was refused to somebody who has left, or with an exception after the
 * operator has been told.
 */
export class HttpRequest {
  /** For the log. */
  name = ''
  /** For the log, and part of the stored answer's identity. */
  key = ''
  host = ''
  url = ''
  method: 'GET' | 'POST' = 'POST'
  header: Record<string, string> = { 'content-type': 'application/json' }
  params: unknown = undefined
  /** An answer may come from storage, and is kept there for `cacheTime` seconds. */
  isCache: boolean | undefined = true
  cacheTime: number | undefined = 60
  /** The answer is kept, but doesn't come from storage. */
  isAnew: boolean | undefined = false
  /** Without a connection, the last answer that was good serves instead. */
  getLastData: boolean | undefined = false
  showLoading: boolean | undefined = true
  showLoadingTitle: string | undefined = undefined
  /** The screen that waits for the answer, where that isn't the one on top. */
  reader: Screen | undefined = undefined
  timeout: number | undefined = undefined
  /** Changes something on the server, so it must not go out twice or be answered from storage. */
  writes: boolean | undefined = false

  /** Runs behind the operator's back: no indicator, no questions, no messages. */
  isQuiet: boolean | undefined = false

  /** It went out and no answer has come: the server may have done what it asks. */
  protected isUnanswered = false
  protected needsLogin = false
  /** The screen that asked, once its operator leaves it. A question may still keep them there. */
  private left: Screen | undefined

  constructor(options: Partial<HttpRequest> = {}) {
    Object.assign(this, options, options.writes ? {} : manner)
  }

  async request<Reply = ResponseEnvelope>(): Promise<Reply | undefined> {
    if (platform.network.type() === 'none') {
      return this.lastGood<Reply>() ?? ({ Code: OFFLINE, Message: '当前网络不可用' } as Reply)
    }
    const mayStore = this.isCache && !this.writes
    if (mayStore && !this.isAnew) {
      const stored = getCacheSycn<Reply>(this.cacheId(), CacheType.http)
      if (stored) return { ...stored, isStored: true }
    } else {
      removeCacheSync(this.cacheId(), CacheType.http)
    }

    const before = changes
    try {
      const reply = await this.waitFor(() => this.exchange())
      // Its caller would tell of a refusal on whatever screen shows by now.
      if (this.isGivenUp() && !isGood(reply)) return undefined
      // A change that was made meanwhile may be missing in it.
      const isCurrent = mayStore && changes === before
      if (isCurrent && isGood(reply)) this.keep(CacheType.http, reply, this.cacheTime ?? 60)
      if (this.getLastData && isGood(reply)) this.keep(CacheType.lastGood, reply, LAST_GOOD_LIFE)
      return reply as Reply | undefined
    } catch (error) {
      const lastGood = this.lastGood<Reply>()
      if (lastGood) return lastGood
      this.tellFailure(error)
      throw error
    } finally {
      // Stored answers may be from before the change, which may have been made without an answer too.
      if (this.writes && !this.isQuiet) {
        changes++
        purgeCache([CacheType.http])
      }
    }
  }

  /**
   * After an error status, or 0 where no server could be reached. The base lets the operator choose
   * another network route.
   */
  protected async checkDomainError(status: number): Promise<Verdict> {
    if (!this.isHeard() || this.lastGood() || !ROUTE_ERRORS.has(status)) return 'check-true'
    if (!(await offerOtherRoute())) return 'check-true'
    return this.writes ? 'check-true' : 'resend'
  }

  /** After an answer that could be read. */
  protected async solveError(_reply: unknown): Promise<Verdict> {
    return 'check-true'
  }

  /** Asked again for each sending, since a new login changes the header. */
  protected async buildHeader(): Promise<Record<string, string>> {
    return this.header
  }

  protected cacheId(): string {
    const { tenantId, branchId, operatorId } = session
    const who = JSON.stringify({ tenantId, branchId, operatorId })
    return `${this.key}${this.url}${who}${JSON.stringify(this.params)}`
  }

  /** Whoever has gone on to something else hears no more of what they no longer wait for. */
  protected isHeard(): boolean {
    return !this.isQuiet && !this.isGivenUp()
  }

  private isGivenUp(): boolean {
    return this.left !== undefined && !isOpen(this.left)
  }

  /**
   * Holds the screen until all is over: what is entered while a login is renewed would be missing.
   * What shows no indicator holds nobody.
   */
  private async waitFor<T>(exchange: () => Promise<T>): Promise<T> {
    if (this.isQuiet || !this.showLoading) return exchange()
    const screen = topScreen()
    const reader = this.writes ? undefined : (this.reader ?? screen)
    const release = showLoading(this.showLoadingTitle, {
      reader,
      left: () => (this.left = reader),
      needsNoLogin: !this.needsLogin,
    })
    const asked = this.writes ? undisturbed(screen, exchange) : exchange()
    return asked.finally(release)
  }

  private async exchange(): Promise<unknown> {
    for (let resends = 0; ; resends++) {
      const { status, body, error } = await this.send()
      const isError = status < 200 || status > 299
      const reply = isError ? undefined : readAnswer(body)
      this.isUnanswered = isError
      const verdict = await (isError ? this.checkDomainError(status) : this.solveError(reply))
      if (verdict === 'no-login') return undefined
      if (verdict === 'resend' && resends < MOST_RESENDS) continue
      if (isError) throw error ?? new TransportError(`服务器错误（${status}）`)
      return reply
    }
  }

  private async send(): Promise<HttpAnswer & { error?: unknown }> {
    const isGet = this.method === 'GET'
    const headers = await this.buildHeader()
    const address = byChosenRoute(this.host + this.url)
    const message = {
      url: isGet ? withQuery(address, this.params) : address,
      method: this.method,
      headers,
      body: isGet || this.params === undefined ? undefined : JSON.stringify(this.params),
      timeout: this.timeout ?? REQUEST_TIMEOUT,
    }
    this.isUnanswered = true
    const answer = await platform.http.send(message).catch(unreachable)
    this.logExchange(answer.status, answer.body)
    return answer
  }

  private tellFailure(error: unknown) {
    log.error(this.name, this.key, error)
    const mayBeDone = this.writes && this.isUnanswered
    if (mayBeDone && error instanceof Error) unanswered.add(error)
    if (!this.isHeard() || (error instanceof Error && told.has(error))) return
    if (error instanceof Error) told.add(error)
    const text = error instanceof Error ? error.message : String(error)
    const timedOut = error instanceof TransportError && error.timedOut
    const content = timedOut ? '请求超时，请重试' : text
    // Another request's failure must not hide that of a change.
    if (mayBeDone) {
      tellLostAnswer()
    } else {
      const tell = () => onlyOnceRun('networkError', () => showMessage(content, '网络错误'))
      tellFailure(content, tell)
    }
  }

  private keep(type: CacheType, value: unknown, seconds: number) {
    setCacheSycn({ id: this.cacheId(), value, type, timed: Date.now() + seconds * 1000 })
  }

  private lastGood<Reply>(): Reply | undefined {
    return this.getLastData ? getCacheSycn<Reply>(this.cacheId(), CacheType.lastGood) : undefined
  }

  private logExchange(status: number, body: string) {
    if (!settings.printHttpLog) return
    const lines = [
      `┌ ${this.name} ${this.key}`,
      // The query of a shared link opens what was shared.
      `│ ${this.method} ${this.url.replace(/\?.*/, '')}`,
      `│ ${JSON.stringify(this.params, hideSecrets)}`,
      `└ ${status} ${this.maskedReply(body)}`,
    ]
    log.info(lines.join('\n'))
  }

  /** What a call named after a secret answers is one. */
  private maskedReply(body: string): string {
    try {
      return JSON.stringify({ [this.key]: JSON.parse(body) }, hideSecrets)
    } catch {
      return body
    }
  }
}

/**
 * The exception for the callers of a request that can't be made. Unless it `isQuiet`, the operator
 * is told why.
 */
export function failure(message: string, isQuiet: boolean): Error {
  const error = new TransportError(message)
  if (isQuiet) return error
  void showMessage(message)
  told.add(error)
  return error
}

function unreachable(error: unknown) {
  if (error instanceof TransportError) return { status: 0, body: '', error }
  throw error
}

function isGood(reply: unknown): boolean {
  return (reply as ResponseEnvelope | undefined)?.Code === 0
}

/** Records and lists travel as their JSON text. */
function withQuery(address: string, params: unknown): string {
  const query = new URLSearchParams()
  for (const [name, value] of Object.entries(params ?? {})) {
    if (value === undefined || value === null) continue
    query.set(name, typeof value === 'object' ? JSON.stringify(value) : String(value))
  }
  if (query.size === 0) return address
  return `${address}${address.includes('?') ? '&' : '?'}${query}`
}
