/*
 * Sends the app's requests from a browser: plain ones through fetch, file uploads through
 * XMLHttpRequest. Both answer with status and body whatever the status is, so the caller has to
 * judge a 404 or 500 itself. Failures to get an answer at all become a TransportError.
 */
import type { Http, HttpAnswer, HttpMessage, HttpUpload, UploadTask } from '../services'
import { TransportError } from '../services'

export const browserHttp: Http = {
  async send({ url, method, headers, body, timeout }: HttpMessage): Promise<HttpAnswer> {
    // The one signal covers the wait for the headers and the reading of the body alike, so a body
    // that stalls counts as a timeout too.
    const signal = AbortSignal.timeout(timeout)
    try {
      // Answers would outlive the login in the browser's own cache.
      const cache = 'no-store'
      const response = await fetch(url, { method, headers, body, signal, cache })
      return { status: response.status, body: await response.text() }
    } catch {
      // What browsers say of a failure is in English, and always the same.
      throw new TransportError(signal.aborted ? '请求超时' : '网络连接失败', signal.aborted)
    }
  },

  upload(upload: HttpUpload): UploadTask {
    // Only the older request object reports how much of a body has gone out.
    const request = new XMLHttpRequest()
    let aborted = false
    const answer = new Promise<HttpAnswer>((resolve, reject) => {
      request.addEventListener('load', () =>
        resolve({ status: request.status, body: request.responseText }),
      )
      request.addEventListener('error', () => reject(new TransportError('网络连接失败')))
      request.addEventListener('timeout', () => reject(new TransportError('上传超时', true)))
      // Rounded down, so 999 of 1000 bytes give 99, and 100 appears only once all bytes are out. A
      // total of 0 would otherwise divide by zero.
      request.upload.addEventListener('progress', ({ loaded, total }) =>
        upload.onProgress?.(total > 0 ? Math.floor((loaded / total) * 100) : 0),
      )
      const start = async () => {
        const form = await formOf(upload)
        // While the file is still being read there is no open request for abort() to stop; without
        // this check the upload would go out after all.
        if (aborted) return
        request.open('POST', upload.url)
        request.timeout = upload.timeout
        for (const [name, value] of Object.entries(upload.headers)) {
          request.setRequestHeader(name, value)
        }
        request.send(form)
      }
      // The file is read before the request is opened, so a failure there raises none of the
      // request's events and has to reject the answer here.
      start().catch(() => reject(new TransportError('文件无法读取')))
    })
    return {
      answer,
      abort() {
        aborted = true
        request.abort()
      },
    }
  },
}

export async function formOf({ filePath, fileField, fields }: HttpUpload): Promise<FormData> {
  const file = await (await fetch(filePath)).blob()
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  form.append(fileField, file, fileName(filePath, file))
  return form
}

function fileName(path: string, file: Blob): string {
  const name = path.split('/').at(-1) ?? ''
  // A blob address ends in an id without a dot, so the type supplies the ending: image/jpeg gives
  // "id.jpeg", and an empty type gives "id.bin".
  return name.includes('.') ? name : `${name}.${file.type.split('/').at(-1) || 'bin'}`
}
