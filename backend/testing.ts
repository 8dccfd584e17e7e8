import { login, startAccount } from '../src/bll/account'
import type { Params } from '../src/bll/parameter'
import { getSysSetting } from '../src/bll/sysSetting'
import { decodeConfig } from '../src/common/config'
import { resetSession } from '../src/common/session'
import { browserCredentials } from '../src/platform/browser/credentials'
import { platform, usePlatform } from '../src/platform/platform'
import {
  TransportError,
  type HttpAnswer,
  type HttpMessage,
  type HttpUpload,
} from '../src/platform/services'
import { startBackend } from './index'
import type { Backend } from './server'

/** Tenant codes of the local back end, one for each family of editions. */
export const tenants = {
  varsen: '80001',
  morvel: '80002',
  quaden: '80003',
  rt: '80004',
  dalvo: '80006',
  /** Varsen, for shops that sell clothes. */
  clothing: '80007',
}

/** A fresh back end behind the app's requests, and a phone on which nobody has logged in. */
export function connectBackend(): Backend {
  const backend = startBackend()
  localStorage.clear()
  resetSession()
  decodeConfig()
  startAccount()
  usePlatform({
    credentials: browserCredentials,
    http: {
      send: (message) => deliver(backend, message),
      upload: (message) => ({ answer: deliverFile(backend, message), abort: () => undefined }),
    },
  })
  return backend
}

/** Connects a back end and logs an operator in: 1001 owner, 1002 manager, 1003 clerk. */
export async function loggedInBackend(edition: keyof typeof tenants = 'varsen', operator = '1001') {
  const backend = connectBackend()
  await login(operator, 'demo', tenants[edition])
  await getSysSetting()
  backend.received.length = 0
  return backend
}

/** Nothing here has files: a path is itself what its file holds. */
async function deliverFile(backend: Backend, upload: HttpUpload) {
  const { url, headers, fields, fileField, filePath } = upload
  const body = new FormData()
  for (const [name, value] of Object.entries(fields)) body.append(name, value)
  body.append(fileField, new File([filePath], 'file'))
  const address = new URL(url, 'http://localhost')
  const response = await backend(new Request(address, { method: 'POST', headers, body }))
  return { status: response.status, body: await response.text() }
}

async function deliver(backend: Backend, { url, timeout, ...message }: HttpMessage) {
  const tooLate = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new TransportError('timeout', true)), timeout)
  })
  const answer = backend(new Request(new URL(url, 'http://localhost'), message))
  const response = await Promise.race([answer, tooLate])
  return { status: response.status, body: await response.text() }
}

/** The back end does what it is asked by this path, but another answer arrives. */
function replaceAnswers(
  path: string,
  replace: (answer: HttpAnswer, message: HttpMessage) => HttpAnswer,
) {
  const { http } = platform
  const send: typeof http.send = async (message) => {
    const answer = await http.send(message)
    const isMeant = new URL(message.url, 'http://localhost').pathname.endsWith(path)
    return isMeant ? replace(answer, message) : answer
  }
  usePlatform({ http: { ...http, send } })
}

/** Has this path answer otherwise, such as a back end that leaves something out. */
export const alterAnswers = <Reply>(path: string, alter: (reply: Reply, asked: Params) => void) =>
  replaceAnswers(path, (answer, message) => {
    const reply = JSON.parse(answer.body) as Reply
    alter(reply, JSON.parse(message.body || '{}') as Params)
    return { ...answer, body: JSON.stringify(reply) }
  })

/** Nobody hears the answers to this path, or the next so many. What was asked for is done. */
export function loseAnswers(path: string, times = Infinity) {
  let lost = 0
  replaceAnswers(path, (answer) => (lost++ < times ? { status: 404, body: '' } : answer))
}

/** Nobody hears the answer to the first request that holds this text. What it asks for is done. */
export function loseAnswerTo(text: string) {
  let isLost = false
  replaceAnswers('', (answer, { body }) => {
    if (isLost || !body?.includes(text)) return answer
    isLost = true
    return { status: 404, body: '' }
  })
}
