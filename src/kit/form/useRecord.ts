import { reactive, shallowRef } from 'vue'
import { onlyApply } from '@/common/adapter'
import { changedFields, changedOnto } from '@/common/changedOnto'
import { deepClone } from '@/common/copy'
import { toNothing } from '@/common/failures'
import type { ResponseEnvelope } from '@/common/records'
import { refused } from '@/common/succeeded'
import { useKnown } from '@/common/useKnown'
import {
  closeScreen,
  exposeOperations,
  open,
  showMessage,
  showModal,
  useScreen,
  useUndisturbed,
} from '@/common/wxp'

interface RecordOptions<Form, Stored, Reply> {
  /** What a new record begins with. */
  blank: Form
  /** The stored record, where the editor was opened with it. */
  stored?: Stored
  /**
   * Asks for the stored record as it is now; null when there is none any more. Where it can't be
   * had, the operator has been told why. A new record has none. Codes can be changed here: what is
   * `known` says by which one it may be stored.
   */
  read?: (known: Form) => Promise<Stored | null | undefined>
  formOf: (stored: Stored) => NoInfer<Form>
  /** The form as the record is `now`, with what was changed `here` since it was `opened`. */
  onto?: (now: Form, here: Form, opened: Form) => Form
  /**
   * Tells of a change, also of one whose answer was lost. Lists that load whenever they show need no
   * word.
   */
  tell?: (reply?: Reply) => unknown
  /** The route of the list that shows it. */
  list?: string
  /** Says a word of success and leaves the editor, where that isn't a screen of its own. */
  leave?: (word: string) => unknown
  removal?: {
    question: string
    send: () => Promise<NoInfer<Reply> | undefined>
    /** Said of a refusal that gives no reason. */
    failure?: string
  }
}

interface Ending<Reply> {
  /** Said of a refusal that gives no reason. */
  failure?: string
  /** What follows a success, in place of a word and the way back. */
  done?: (reply: Reply) => unknown
}

/**
 * The record that an editor changes, as it stands on the form. Back ends know only whole records,
 * which others change too: so `catchUp` puts what was changed here into the record as it is now,
 * before it is saved.
 */
export function useRecord<
  Form extends object,
  Stored = unknown,
  Reply extends ResponseEnvelope = ResponseEnvelope,
>({
  blank,
  stored: given,
  read,
  formOf,
  onto = changedOnto,
  tell,
  list,
  leave = useLeave(),
  removal,
}: RecordOptions<Form, Stored, Reply>) {
  const undisturbed = useUndisturbed()
  const stored = shallowRef(given)
  const form = reactive(deepClone(given ? formOf(given) : blank)) as Form
  const known = useKnown([form])
  if (list) exposeOperations({ showResults: () => open(list) })

  /** Takes over what is stored by now. */
  function settle(entered: Partial<Form> = form) {
    Object.assign(form, entered)
    known.states = known.states.map((state) => deepClone({ ...state, ...entered }))
  }

  const hasChanges = (among?: readonly (keyof Form)[]) =>
    known.states
      .flatMap((state) => changedFields(form, state))
      .some((field) => !among || among.includes(field))

  /** The record as it is now, by whichever code it may have been stored. */
  async function ask() {
    let record: Stored | null | undefined
    for (const state of known.states) {
      record = await read?.(state).catch(toNothing)
      if (record !== null) break
    }
    if (record) stored.value = record
    return record
  }

  async function load(): Promise<boolean> {
    if (!read || given) return true
    const record = await ask()
    if (record) settle(formOf(record))
    return Boolean(record)
  }

  /** Resolves with false, once the operator knows why, when the record can't be had. */
  async function catchUp(): Promise<boolean> {
    if (!read) return true
    const record = await ask()
    if (record === null) void showMessage('该资料已不存在，无法保存')
    if (!record) return false
    Object.assign(form, known.takeOver(formOf(record), form, onto))
    return true
  }

  /** Resolves with true when the change has surely been made. Otherwise what was entered stays. */
  async function finish(
    sending: Promise<Reply | undefined>,
    { failure = '保存失败，请重试', done = () => leave('保存成功') }: Ending<Reply> = {},
  ): Promise<boolean> {
    const sent = deepClone(form)
    const reply = await known.send(sent, () => sending)
    if (refused(reply, failure)) return false
    tell?.(reply)
    if (!reply) return false
    known.settle(sent)
    await done(reply)
    return true
  }

  async function askAndRemove() {
    if (!removal || !(await showModal({ content: removal.question }))) return
    const { send, failure = '请求失败' } = removal
    const reply = await send().catch(toNothing)
    if (refused(reply, failure)) return
    tell?.(reply)
    if (reply) await leave('删除成功')
  }

  return {
    form,
    stored,
    /** For `EditForm`. */
    editing: {
      load,
      catchUp,
      changes: {
        // What was sent may be stored: then even the form as it was loaded is a change.
        hasChanges: () => known.isUnsure() || hasChanges(),
        settle: () => known.settle(form),
      },
    },
    load,
    catchUp,
    settle,
    hasChanges,
    finish,
    leave,
    remove: () => onlyApply(() => undisturbed(askAndRemove)),
  }
}

function useLeave() {
  const screen = useScreen()
  return async (word: string) => {
    await showMessage(word)
    closeScreen(screen)
  }
}
