import type { ResponseEnvelope } from '@/common/records'
import { createParams, type Params } from './parameter'
import { uploadFile, type OnProgress, type UploadCall } from './upload'

/** The function that sends a picture of the phone with the common parameters, and `fixed` ones. */
export function pictureUpload<Fields>(row: UploadCall, fixed: Params = {}) {
  return async (
    filePath: string,
    onProgress?: OnProgress,
    params: Params = {},
  ): Promise<(ResponseEnvelope & Fields) | undefined> => {
    const request = await createParams(params, fixed)
    if (!request) return undefined
    const fields = { request: JSON.stringify(request) }
    const { data } = await uploadFile(row, filePath, fields, onProgress)
    return JSON.parse(data)
  }
}
