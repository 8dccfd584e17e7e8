import type { UploadReply } from '@/bll/upload'
import { parseRecognitionResult, withGoods, type RecognizedProduct } from './products'

interface Words {
  /** Said of a refusal that doesn't explain itself. */
  refused: string
  /** Said where there were no goods to recognise. */
  empty: string
}

/**
 * The goods in a recording or a photo that is on its way, each with what is on file for it. Nothing
 * without a login; rejects with an error that tells the operator why there are none.
 */
export async function readUpload(
  sent: Promise<UploadReply | undefined>,
  words: Words,
): Promise<RecognizedProduct[] | undefined> {
  const upload = await sent.catch(({ msg }: { msg?: string }) => {
    throw new Error(msg || words.refused)
  })
  if (!upload) return undefined
  const reply = readReply(upload.data)
  if (reply.Code !== undefined && reply.Code !== 0) {
    throw new Error(inChinese(reply.Message || reply.ErrorCode) || words.refused)
  }
  const products = await parseRecognitionResult(reply)
  if (products.length === 0) throw new Error(String(reply.Message || words.empty))
  return withGoods(products)
}

/** The reasons that a recognition service gives, as the operator understands them. */
export function inChinese(reason: unknown): string {
  const text = String(reason || '')
  const isPoor = text.includes('The image is not supported or the image quality is poor')
  return isPoor ? '该图片不支持或图片质量过差' : text
}

/** What a recognition service says, or why it can't be understood. */
export function readReply(text: string): Record<string, unknown> {
  try {
    const reply = JSON.parse(text) as Record<string, unknown> | null
    return reply ?? { Code: -1, Message: '识别结果格式错误' }
  } catch {
    return { Code: -1, Message: '数据解析失败' }
  }
}
