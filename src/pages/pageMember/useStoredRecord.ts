import { eventEmit } from '@/common/broadcast'
import type { ResponseEnvelope } from '@/common/records'
import { refused } from '@/common/succeeded'
import {
  closeScreen,
  exposeOperations,
  open,
  showMessage,
  showModal,
  useOptions,
  useScreen,
} from '@/common/wxp'
import { useSave } from '@/kit/form/useSave'

type Sending = Promise<ResponseEnvelope | undefined>

/**
 * The level or rule that this editor was opened with, if any. Once it has been saved or deleted, the
 * editor closes, and its list hears of it.
 */
export function useStoredRecord<Stored>({
  list,
  event,
  name,
  add,
  edit,
  remove,
}: {
  /** The route of the list. */
  list: string
  event: string
  name: string
  add: (record: Stored) => Sending
  edit: (record: Stored) => Sending
  remove: (ask: { ids: number[] }) => Sending
}) {
  const id = Number(useOptions<{ Id: number }>().Id ?? 0)
  const screen = useScreen()
  exposeOperations({ showResults: () => open(list) })

  async function finish(sending: Sending, success: string, failure: string) {
    const reply = await sending.catch(() => undefined)
    if (refused(reply, failure)) return
    eventEmit(event)
    // Without an answer, what was entered stays.
    if (!reply) return
    await showMessage(success)
    closeScreen(screen)
  }

  return {
    id,
    save: (record: Stored) =>
      finish(id ? edit(record) : add(record), '保存成功', '保存失败，请重试'),
    remove: useSave(async () => {
      if (!(await showModal({ content: `确认要删除该${name}？` }))) return
      await finish(remove({ ids: [id] }), '删除成功', '请求失败')
    }),
  }
}
