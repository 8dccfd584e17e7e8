import { getHost, UPLOAD_TIMEOUT } from '@/common/config'
import { log } from '@/common/log'
import { byChosenRoute } from '@/common/networkRoute'
import type { ResponseEnvelope } from '@/common/records'
import { platform, type UploadTask } from '@/common/wxp'
import { currentOperator } from './http'
import { renewRefused } from './loginGate'
import { signedHeader } from './parameter'

export interface UploadCall {
  name: string
  key: string
  url: string
  isUseCommomApi?: boolean
}

/** What the server said, as it said it: `data` is the body's text. */
export interface UploadReply {
  statusCode: number
  data: string
}

export type OnProgress = (event: { progress: number }, task: UploadTask) => void

/**
 * Sends a file of the phone with the form's other fields. It fails with `{ flag: false, msg }`;
 * once aborted through its task, it neither succeeds nor fails.
 */
export async function uploadFile(
  call: UploadCall,
  filePath: string,
  fields: Record<string, string> = {},
  onProgress?: OnProgress,
  isAgain = false,
): Promise<UploadReply> {
  const asker = currentOperator()
  const { 'content-type': _, ...headers } = await signedHeader(fields)
  const upload = platform.http.upload({
    url: byChosenRoute(getHost(undefined, call.isUseCommomApi) + call.url),
    headers,
    filePath,
    fileField: 'file',
    fields,
    timeout: UPLOAD_TIMEOUT,
    onProgress: (progress) => onProgress?.({ progress }, task),
  })
  const task: UploadTask = {
    answer: upload.answer,
    abort() {
      log.info('取消了上传', call.name)
      upload.abort()
    },
  }
  const { status, body } = await upload.answer.catch((error: unknown) => {
    log.error(call.name, call.key, error)
    throw { flag: false, msg: error instanceof Error ? error.message : String(error) }
  })
  const isRenewed = !isAgain && (await renewRefused(codeOf(body), headers.apptoken))
  // What one operator has chosen is not sent for another.
  if (isRenewed && asker === currentOperator()) {
    return uploadFile(call, filePath, fields, onProgress, true)
  }
  onProgress?.({ progress: 100 }, task)
  return { statusCode: status, data: body }
}

function codeOf(body: string): unknown {
  try {
    return (JSON.parse(body) as ResponseEnvelope | null)?.Code
  } catch {
    return undefined
  }
}
