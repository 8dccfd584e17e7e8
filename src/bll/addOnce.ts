import { isUnanswered } from '@/common/http'
import type { ResponseEnvelope } from '@/common/records'
import { showModal, topScreen, type Screen } from '@/common/wxp'

const REPEATED = '上次提交的结果未知，可能已经生效。再次提交可能会重复，是否继续？'

/** Asks whether what may be there already goes out once more. */
export const mayRepeat = () => showModal({ content: REPEATED })

/** What may have been added without an answer, by the screens that sent it. */
const unheard = new WeakMap<Screen, Set<string>>()

/**
 * Sends something that would be there twice if it went out again. Where the answer to the last one got
 * lost, the same screen asks first, and resolves with nothing if nobody wants that.
 */
export async function addOnce<Reply extends ResponseEnvelope | undefined>(
  what: string,
  send: () => Promise<Reply>,
) {
  const screen = topScreen()
  const lost = (screen && unheard.get(screen)) ?? new Set<string>()
  if (screen) unheard.set(screen, lost)
  if (lost.has(what) && !(await mayRepeat())) return undefined
  try {
    const reply = await send()
    if (reply?.Code === 0) lost.delete(what)
    return reply
  } catch (error) {
    if (isUnanswered(error)) lost.add(what)
    throw error
  }
}
