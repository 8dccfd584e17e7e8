import { tellFailure } from './failures'
import type { ResponseEnvelope } from './records'
import { showMessage } from './wxp'

/**
 * Tells whether a call succeeded, and otherwise shows why, once. A call that ended with nothing
 * needs no word: the login screen has opened, or the operator has left. Nor does an exception, which
 * callers turn into nothing by `.catch(toNothing)`: the request layer has told of it.
 */
export function succeeded<Reply extends ResponseEnvelope>(
  reply: Reply | undefined,
  otherwise = '请求失败，请重试！',
): reply is Reply {
  return !refused(reply, otherwise) && reply !== undefined
}

/**
 * Tells whether a change was surely not made, and shows why. Without an answer it may have been:
 * whatever shows it has to load again.
 */
export function refused(reply: ResponseEnvelope | undefined, otherwise = '请求失败，请重试！') {
  if (!reply || reply.Code === 0) return false
  const reason = reply.Message || otherwise
  tellFailure(reason, () => showMessage(reason))
  return true
}

/**
 * The data that is asked for, null where there is none. Nothing when it can't be had, which the
 * operator has been told.
 */
export async function dataOf<Data>(
  asking: Promise<ResponseEnvelope<Data> | undefined>,
  otherwise?: string,
): Promise<Data | null | undefined> {
  const reply = await asking
  return succeeded(reply, otherwise) ? (reply.Data ?? null) : undefined
}
