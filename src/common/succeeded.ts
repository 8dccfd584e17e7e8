import type { ResponseEnvelope } from './records'
import { showMessage } from './wxp'

/**
 * Tells whether a call succeeded, and otherwise shows why, once. A call that ended with nothing
 * needs no word: the login screen has opened.
 */
export function succeeded<Reply extends ResponseEnvelope>(
  reply: Reply | undefined,
  otherwise = '请求失败，请重试！',
): reply is Reply {
  if (reply && reply.Code !== 0) void showMessage(reply.Message || otherwise)
  return reply?.Code === 0
}
