import { TransportError } from '../services'
import type { Questions } from './questions'

interface Reply {
  id: number
  answer?: unknown
  error?: string
  news?: unknown
  timedOut?: true
}

interface Waiting {
  resolve: (answer: never) => void
  reject: (error: TransportError) => void
  onNews?: (news: never) => void
}

const waiting = new Map<number, Waiting>()
let port: MessagePort | undefined
let lastId = 0

/** Waits for the phone, and resolves with its model. */
export function connectPhone(): Promise<string> {
  return new Promise((resolve) => {
    addEventListener('message', function take({ source, data, ports }) {
      // Pages in frames can send messages too, but have a source.
      if (source || !ports[0]) return
      removeEventListener('message', take)
      port = ports[0]
      port.addEventListener('message', (reply) => hear(JSON.parse(String(reply.data)) as Reply))
      port.start()
      resolve(String(data))
    })
  })
}

/**
 * Rejects with the phone's own reason, for the operator. Once the signal aborts, the phone stops,
 * and the promise never settles.
 */
export function ask<Name extends keyof Questions>(
  name: Name,
  about: Questions[Name]['about'],
  onNews?: (news: Questions[Name]['news']) => void,
  signal?: AbortSignal,
): Promise<Questions[Name]['answer']> {
  return new Promise((resolve, reject) => {
    if (signal?.aborted) return
    const id = ++lastId
    waiting.set(id, { resolve, reject, onNews })
    post({ id, ask: name, about })
    signal?.addEventListener('abort', () => {
      if (waiting.delete(id)) post({ id })
    })
  })
}

function post(message: object) {
  port?.postMessage(JSON.stringify(message))
}

function hear({ id, answer, error, news, timedOut }: Reply) {
  const asker = waiting.get(id)
  if (news !== undefined) return asker?.onNews?.(news as never)
  waiting.delete(id)
  if (timedOut) asker?.reject(new TransportError('等待超时', true))
  else if (error !== undefined) asker?.reject(new TransportError(error))
  else asker?.resolve(answer as never)
}
