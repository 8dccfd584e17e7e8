import { isUnanswered } from '@/common/http'
import type { ResponseEnvelope } from '@/common/records'
import { showAddress, showModal, topScreen, type Screen } from '@/common/wxp'

const REPEATED = '上次提交的结果未知，可能已经生效。再次提交可能会重复，是否继续？'

/** Asks whether what may be there already goes out once more. */
export const mayRepeat = () => showModal({ content: REPEATED })

const MARK = 'unheard '

/** This screen has sent something that may have been added, and asks by itself before it does so again. */
export const isUnheard = ({ options }: Screen) =>
  Object.keys(options).some((name) => name.startsWith(MARK) && options[name] === null)

/**
 * Sends something that would be there twice if it went out again. Where the answer to the last one got
 * lost, the same screen asks first, and resolves with nothing if nobody wants that.
 */
export async function addOnce<Reply extends ResponseEnvelope | undefined>(
  what: string,
  send: () => Promise<Reply>,
) {
  const screen = topScreen()
  const mark = MARK + what
  const mayBeThere = screen?.options[mark] === null
  /**
   * Options outlive a reload, which may come before the answer: the phone may end the app at any time.
   * What is null stands in no address.
   */
  function note(isLost: boolean) {
    if (screen) screen.options[mark] = isLost ? null : undefined
    showAddress()
  }

  if (mayBeThere && !(await mayRepeat())) return undefined
  note(true)
  try {
    const reply = await send()
    if (reply?.Code === 0 || !mayBeThere) note(false)
    return reply
  } catch (error) {
    if (!isUnanswered(error) && !mayBeThere) note(false)
    throw error
  }
}
