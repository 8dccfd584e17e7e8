import { getHost } from '@/common/config'
import type { RootType } from '@/common/enums'
import { CacheType } from '@/common/enums'
import { failure, HttpRequest, type Verdict } from '@/common/http'
import { removeCacheSync } from '@/common/newCache'
import type { ResponseEnvelope } from '@/common/records'
import { session } from '@/common/session'
import { filterEmoji } from '@/common/text'
import { showMessage, TransportError } from '@/common/wxp'
import { apiToken } from './apiToken'
import { loginGate, renewRefused, TOKEN_EXPIRED } from './loginGate'
import { createParams, signedHeader, type Params } from './parameter'

const NOT_DONE = '登录已失效，刚才的提交没有执行，请核对后重新提交'

/** How a refusal is shown by the request itself. */
interface DataVerify {
  /** Shown in place of any message. */
  messageReplace?: string
  /** A message that contains `messageSource` is shown as `messageTransfer`. */
  messageSource?: string
  messageTransfer?: string
}

export interface ApiRequestOptions extends Partial<
  Omit<HttpRequest, 'request' | 'method' | 'header' | 'host' | 'params'>
> {
  hostType?: RootType
  /** Goes to the services that all editions of the newer back end have in common. */
  isUseCommomApi?: boolean
  /** The caller's own parameters. */
  param2?: Params
  header2?: Record<string, string>
  /** In place of the token of whoever is logged in. */
  token?: string
  /** Codes that the caller deals with itself. */
  exposeErrorCode?: number[]
  dataVerify?: DataVerify
}

/** A call to one of the back ends: signed, and by a logged-in operator unless it says otherwise. */
export class ApiRequest extends HttpRequest {
  private readonly param2: Params | undefined
  private readonly header2: Record<string, string>
  private readonly ownToken: string | undefined
  private readonly exposeErrorCode: number[]
  private readonly dataVerify: DataVerify | undefined
  protected override needsLogin = true
  private isSigned = true
  private sentToken = ''
  private refusedToken = ''
  /** For whom the request is made: it concerns nobody else. */
  private asker = ''

  constructor(options: ApiRequestOptions) {
    const { hostType, isUseCommomApi, param2, header2, token, ...more } = options
    const { exposeErrorCode, dataVerify, ...rest } = more
    super({ ...rest, host: getHost(hostType, isUseCommomApi) })
    this.param2 = param2
    this.header2 = header2 ?? {}
    this.ownToken = token
    this.exposeErrorCode = exposeErrorCode ?? []
    this.dataVerify = dataVerify
  }

  async post<Reply = ResponseEnvelope>(): Promise<Reply | undefined> {
    return this.sendAsOperator<Reply>('POST', withoutEmoji(this.param2))
  }

  async get<Reply = ResponseEnvelope>(): Promise<Reply | undefined> {
    return this.sendAsOperator<Reply>('GET', this.param2)
  }

  /** The caller's parameters alone, for somebody who may not be logged in. */
  postWithoutCom<Reply = ResponseEnvelope>() {
    return this.sendOwnParams<Reply>('POST')
  }

  getWithoutCom<Reply = ResponseEnvelope>() {
    return this.sendOwnParams<Reply>('GET')
  }

  /** Nothing but the address, which says all there is to say, and carries its own signature. */
  postWithoutComAndHead<Reply = ResponseEnvelope>() {
    return this.sendAddress<Reply>('POST')
  }

  getWithoutComAndHead<Reply = ResponseEnvelope>() {
    return this.sendAddress<Reply>('GET')
  }

  /** Forgets the stored answer to exactly this request. */
  async clearHttpCache() {
    if (!this.isCache) return
    this.params = await createParams(withoutEmoji(this.param2))
    removeCacheSync(this.cacheId(), CacheType.http)
  }

  private async sendAsOperator<Reply>(method: 'GET' | 'POST', own: Params | undefined) {
    this.method = method
    this.params = await createParams(own)
    if (this.writes && !this.isQuiet && loginGate.isResuming()) throw failure(NOT_DONE, false)
    this.asker = currentOperator()
    return this.params ? this.request<Reply>() : undefined
  }

  private sendOwnParams<Reply>(method: 'GET' | 'POST') {
    this.method = method
    this.params = this.param2
    this.needsLogin = false
    return this.request<Reply>()
  }

  private sendAddress<Reply>(method: 'GET' | 'POST') {
    this.method = method
    this.isSigned = false
    this.needsLogin = false
    return this.request<Reply>()
  }

  protected override async buildHeader() {
    if (!this.isSigned) return this.header
    const { isQuiet, refusedToken: refused } = this
    this.sentToken = this.ownToken ?? (await apiToken({ isQuiet, refused }))
    return signedHeader(this.params, this.header2, this.sentToken)
  }

  protected override async checkDomainError(status: number): Promise<Verdict> {
    const verdict = await super.checkDomainError(status)
    // Choosing another route takes time.
    return verdict === 'resend' && this.hasLostAsker() ? 'no-login' : verdict
  }

  protected override async solveError(reply: unknown): Promise<Verdict> {
    if (this.hasLostAsker()) {
      // A change is never passed over in silence.
      this.isUnanswered = true
      if (this.writes) throw new TransportError('登录已变更')
      return 'no-login'
    }
    if (!reply || (this.writes && !tellsResult(reply))) {
      this.isUnanswered = true
      throw new TransportError('服务器返回的数据无法识别')
    }
    const { Code, Message } = reply as ResponseEnvelope
    if (Code === 0 || this.exposeErrorCode.includes(Code)) return 'check-true'
    const verdict = this.needsLogin ? await this.renewLogin(Code) : this.renewToken(Code)
    if (verdict === 'check-true' && this.dataVerify && this.isHeard()) {
      void showMessage(this.refusal(Message))
    }
    return verdict
  }

  /** Whoever asked has logged out or changed accounts: the answer concerns nobody any more. */
  private hasLostAsker(): boolean {
    return this.needsLogin && this.asker !== currentOperator()
  }

  private renewToken(code: number): Verdict {
    if (!this.isSigned || this.ownToken || code !== TOKEN_EXPIRED) return 'check-true'
    this.refusedToken = this.sentToken
    return 'resend'
  }

  private async renewLogin(code: number): Promise<Verdict> {
    const renewal = await renewRefused(code, this.sentToken, this.isQuiet)
    // What nobody waits for leaves the login screen to the next tap.
    if (renewal === undefined || (this.isQuiet && !renewal)) return 'check-true'
    if (!renewal || this.hasLostAsker()) return 'no-login'
    // It may have been done elsewhere since: the operator decides.
    if (this.writes && renewal === 'asked') throw failure(NOT_DONE, false)
    return 'resend'
  }

  private refusal(message = ''): string {
    const { messageSource, messageTransfer, messageReplace } = this.dataVerify ?? {}
    if (messageSource && messageTransfer && message.includes(messageSource)) return messageTransfer
    return messageReplace || message || '请求失败，请重试！'
  }
}

export const currentOperator = () => `${session.tenantId}_${session.operatorId}`

/** Without a code, which some services write small, nobody knows what has become of a change. */
const tellsResult = (reply: unknown) => 'Code' in (reply as object) || 'code' in (reply as object)

/** The back ends can't store emoji, which phone keyboards offer for every memo. */
function withoutEmoji(params: Params | undefined): Params | undefined {
  if (typeof params?.Memo === 'string') return { ...params, Memo: filterEmoji(params.Memo) }
  const master = params?.Master as Params | undefined
  if (typeof master?.Memo !== 'string') return params
  return { ...params, Master: { ...master, Memo: filterEmoji(master.Memo) } }
}
