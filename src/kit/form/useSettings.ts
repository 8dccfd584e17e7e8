import { computed, shallowRef, watch, type Ref } from 'vue'
import { takeReason, toNothing } from '@/common/failures'
import { onLeave, showMessage, useDelayedBack } from '@/common/wxp'
import { useLoaded } from '../useLoaded'

interface SettingsOptions<Settings> {
  /** The record as it is now. Without one, the operator has been told why. */
  read: () => Promise<Settings | undefined>
  /** Resolves with false when the change was surely not made, and rejects when nobody knows. */
  save: (settings: Settings) => Promise<boolean>
  /** What else changes with it. */
  alongWith?: (change: Partial<Settings>) => Partial<Settings>
  /** Whether what was typed may be saved. Otherwise it tells why, and the old value comes back. */
  accepts?: (typed: Partial<Settings>) => boolean
}

/**
 * One record of settings, without a save button. The back end knows only whole records, which others
 * change too: so each change is put into the record as it is now, one after the other. Meanwhile the
 * screen shows them as made; those that fail are taken back.
 */
export function useSettings<Settings extends object>({
  read,
  save,
  alongWith = () => ({}),
  accepts = () => true,
}: SettingsOptions<Settings>) {
  type Change = Partial<Settings>

  const { loaded: stored, state, load } = useLoaded(read)
  /** Those whose saves have not ended. */
  const changes = shallowRef<Change[]>([])
  /** Texts whose fields have not been left, and those that were refused. */
  const typed = shallowRef<Change>({})
  /** Those of them that are numbers for the back end. */
  const numbers = new Set<keyof Settings>()
  const withAll = (all: Change[]): Settings | undefined =>
    stored.value && Object.assign({}, stored.value, ...all)
  const changed = computed(() => withAll(changes.value))
  const settings = computed(() => withAll([...changes.value, typed.value]))
  let lastSave = Promise.resolve(true)
  /** What the operator leaves behind with another "back". */
  let refused: Change | undefined

  const isNews = (wanted: Change) =>
    (Object.keys(wanted) as (keyof Settings)[]).some(
      (name) => String(wanted[name]) !== String(changed.value?.[name] ?? ''),
    )

  /** Resolves with whether the record has it now. */
  async function change(wanted: Change): Promise<boolean> {
    // It may be on its way.
    if (!isNews(wanted)) return changes.value.length === 0 || lastSave
    const own = { ...wanted, ...alongWith(wanted) }
    changes.value = [...changes.value, own]
    lastSave = lastSave.then(() => put(own))
    return lastSave
  }

  const readNow = () => read().catch(toNothing)

  async function put(own: Change): Promise<boolean> {
    const before = await readNow()
    const after = before && { ...before, ...own }
    const isSaved = after && (await save(after).catch(toNothing))
    // Without an answer, it may have been saved all the same.
    const now = before && isSaved === undefined ? await readNow() : isSaved ? after : before
    if (now) stored.value = now
    else if (before) state.value = 'failed'
    changes.value = changes.value.filter((one) => one !== own)
    return isSaved === true
  }

  /** Shows what is being typed. It counts once its field is left. */
  function type(name: keyof Settings, text: unknown, isNumber = false) {
    typed.value = { ...typed.value, [name]: text }
    if (isNumber) numbers.add(name)
  }

  function valueOf(name: keyof Settings) {
    const text: unknown = typed.value[name]
    if (!numbers.has(name)) return text
    // Whoever empties a number gets the old one back.
    return text === '' ? changed.value?.[name] : Number(text)
  }

  /** A text that could not be saved stays, and is sent when its field is left again. */
  async function leaveField(name: keyof Settings) {
    if (!(name in typed.value)) return
    const text = typed.value[name]
    const wanted = { [name]: valueOf(name) } as Change
    const isDone = !accepts(wanted) || (await change(wanted))
    if (!isDone || typed.value[name] !== text) return
    const { [name]: _, ...others } = typed.value
    typed.value = others as Change
  }

  const hasTyped = () => Object.keys(typed.value).length > 0

  let isFinishing = false

  async function finish(goOn: () => void) {
    if (isFinishing) return
    isFinishing = true
    for (const name of Object.keys(typed.value)) await leaveField(name as keyof Settings)
    await lastSave
    isFinishing = false
    if (hasTyped()) refused = typed.value
    else goOn()
  }

  onLeave((goOn) => {
    const isBusy = changes.value.length > 0 || (hasTyped() && typed.value !== refused)
    if (isBusy && goOn) void finish(goOn)
    return isBusy
  })

  return { settings, state, load, change, type, leaveField }
}

/** For a screen that closes, once the operator has read why its settings can't be had. */
export function useCloseOnFailure(state: Ref<string>) {
  const leave = useDelayedBack()
  watch(state, async (now) => {
    if (now !== 'failed') return
    await showMessage(takeReason() || '加载失败')
    await leave(0)
  })
}
