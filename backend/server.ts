import { signature } from '../src/bll/signature'
import { awkward, paged, runsOut } from './awkward'
import { createWorld, type Operator, type Tenant, type World } from './world'

type Params = Record<string, unknown>

/** What a call is answered from. */
export interface Ask<Own = Params> {
  params: Own
  /** The first part of the address: an edition's name, or a service such as "platform". */
  host: string
  token: string
  world: World
  tenant: Tenant
  operator: Operator
}

export interface Answer {
  Code: number
  Message?: string
  Data?: unknown
  [field: string]: unknown
}

type Handler = (ask: Ask<never>) => Answer | Response | Promise<Answer>

/** The calls of one area, by path. "{Id}" stands for one part of a path. */
export type Calls = Record<string, Handler>

export interface Area {
  calls: Calls
  /** Calls that need no login. */
  openCalls?: Calls
  /** Calls that the app doesn't sign either: they see for themselves who may make them. */
  unsignedCalls?: Calls
}

export const ok = (Data: unknown = null, fields: object = {}): Answer => ({
  Code: 0,
  Message: '',
  Data,
  ...fields,
})

export const refuse = (Message: string, Code = 1): Answer => ({ Code, Message, Data: null })

/** The record that a request carries, without what every request tells about who asks. */
export function recordIn<Own extends object>(params: Own): Own {
  const { Shopid: _shop, OperatorId: _operator, BranchId: _branch, ...own } = params as Params
  return own as Own
}

/** How the back end misbehaves, for tests and for trying things out. */
export interface Trouble {
  /** Milliseconds before each answer. */
  delay?: number
  /** An HTTP status instead of an answer. */
  status?: number
  /** Never answers. */
  silent?: boolean
  /** Does what is asked, and says nothing of it. */
  terse?: boolean
  /** Only calls whose path contains this are troubled. */
  path?: string
}

export interface Backend {
  (request: Request): Promise<Response>
  /**
   * Answers everything as it is asked for, and complete. Otherwise it plays a real back end, which
   * may keep to its own page size, leave out what is empty, write amounts as texts and forget logins.
   */
  isKind: boolean
  world: World
  trouble: Trouble
  /** The path and the parameters of every call so far. */
  received: { path: string; params: Params }[]
}

/**
 * The passport service hands out the token that the others ask for; files are for everybody, and
 * printers belong to others.
 */
const UNSIGNED = new Set(['passport', 'passport2', 'files', 'printers'])

const ADDRESS = /^\/backend[^/]*\/(\w+)\/(?:common\/)?(.*)$/

export function createBackend(areas: Area[], signingKey: string): Backend {
  const calls = areas.flatMap(({ calls: area }) => compile(area))
  const openCalls = areas.flatMap(({ openCalls: area = {} }) => compile(area))
  const unsignedCalls = areas.flatMap(({ unsignedCalls: area = {} }) => compile(area))

  async function handle(request: Request): Promise<Response> {
    const url = new URL(request.url)
    const [, host = '', path = ''] = ADDRESS.exec(decodeURI(url.pathname)) ?? []
    const params = await readParams(request, url)
    backend.received.push({ path, params })
    const { delay, status, silent, terse } = path.includes(backend.trouble.path ?? '')
      ? backend.trouble
      : {}
    if (silent) return new Promise(() => undefined)
    if (delay) await new Promise((resolve) => setTimeout(resolve, delay))
    if (status) return new Response('', { status })
    const reply = await answer(host, path, params, request.headers)
    if (reply instanceof Response) return reply
    const told = terse ? ok() : reply
    return Response.json(backend.isKind ? told : awkward(path, told))
  }

  async function answer(host: string, path: string, params: Params, headers: Headers) {
    const unsigned = find(unsignedCalls, path)
    const open = unsigned ?? find(openCalls, path)
    const known = open ?? find(calls, path)
    if (!known) return refuse(`本地后台没有这个接口：${path}`, 404)
    if (!unsigned && !UNSIGNED.has(host) && !isSigned(params, headers)) {
      return refuse('签名错误', 101)
    }

    const { world } = backend
    const token = headers.get('apptoken') ?? ''
    if (!backend.isKind && runsOut(backend.received)) world.logins.delete(token)
    const login = world.logins.get(token)
    if (!open && !login) return refuse('登录已失效', 103)
    if (!open && login?.isReplaced) return refuse('账号已在其他设备登录', 108)
    const asked = backend.isKind ? params : paged(params)
    const ask = { ...login, params: { ...asked, ...known.parts }, host, token, world }
    return known.handler(ask as unknown as Ask<never>)
  }

  function isSigned(params: Params, headers: Headers): boolean {
    const names = ['apptoken', 'timestamp', 'noncestr']
    const signed = Object.fromEntries(names.map((name) => [name, headers.get(name)]))
    // A file goes along unsigned.
    const texts = Object.entries(params).filter(([, value]) => !(value instanceof File))
    return (
      headers.get('sign') === signature({ ...Object.fromEntries(texts), ...signed }, signingKey)
    )
  }

  const backend: Backend = Object.assign(handle, {
    world: createWorld(),
    isKind: false,
    trouble: {},
    received: [],
  })
  return backend
}

interface Compiled {
  pattern: RegExp
  handler: Handler
}

function compile(calls: Calls): Compiled[] {
  return Object.entries(calls).map(([path, handler]) => ({
    pattern: new RegExp(`^${path.replaceAll(/\{(\w+)\}/g, '(?<$1>[^/]+)')}$`, 'i'),
    handler,
  }))
}

function find(calls: Compiled[], path: string) {
  for (const { pattern, handler } of calls) {
    const match = pattern.exec(path)
    if (match) return { handler, parts: { ...match.groups } }
  }
  return undefined
}

async function readParams(request: Request, url: URL): Promise<Params> {
  const query = Object.fromEntries(url.searchParams)
  if (request.method === 'GET') return query
  const type = request.headers.get('content-type') ?? ''
  if (type.includes('form-data')) return Object.fromEntries(await request.formData())
  const text = await request.text()
  return { ...query, ...(text ? (JSON.parse(text) as object) : {}) }
}
