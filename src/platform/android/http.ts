/*
 * Sends requests and uploads through the phone, and turns its failures into a TransportError with
 * a text for the operator. An upload is first encoded as a form, then sent as a single POST in
 * base64.
 */
import { formOf } from '../browser/http'
import { TransportError, type Http } from '../services'
import { toBase64 } from './base64'
import { ask } from './bridge'

/** Back ends answer no page of another origin, so requests go through the phone. */
export const androidHttp: Http = {
  send: (message) => ask('send', message).catch(explain),

  upload(upload) {
    const stop = new AbortController()
    async function send() {
      // A Response encodes the form and names the boundary in its content-type. The header must go
      // along, or the receiver can't split the fields.
      const form = new Response(await formOf(upload).catch(unreadable))
      const { url, timeout, onProgress } = upload
      const type = form.headers.get('content-type') ?? ''
      const headers = { ...upload.headers, 'content-type': type }
      const bytes = await toBase64(await form.blob())
      const message = { url, method: 'POST', headers, bytes, timeout }
      return ask('send', message, onProgress, stop.signal).catch(explain)
    }
    // After an abort, ask leaves the answer pending. If the form is still being encoded, nothing
    // is sent at all.
    return { answer: send(), abort: () => stop.abort() }
  },
}

/**
 * The phone's own reason is dropped; only whether time ran out is kept.
 */
function explain(error: unknown): never {
  const timedOut = error instanceof TransportError && error.timedOut
  throw new TransportError(timedOut ? '请求超时' : '网络连接失败', timedOut)
}

function unreadable(): never {
  throw new TransportError('文件无法读取')
}
