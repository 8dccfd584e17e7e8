import { toNothing } from '@/common/failures'
import type { ResponseEnvelope } from '@/common/records'
import { succeeded } from '@/common/succeeded'
import { showMessage } from '@/common/wxp'

/** The code for a new record. Without one nothing may be created, and the operator is told. */
export async function recordCode(
  asking: Promise<ResponseEnvelope<string> | undefined>,
  otherwise?: string,
) {
  const reply = await asking.catch(toNothing)
  if (!succeeded(reply, otherwise)) return undefined
  if (!reply.Data) void showMessage('未能取得新的编码，请稍后再试')
  return reply.Data || undefined
}
