import { inject, onScopeDispose, provide, type InjectionKey } from 'vue'
import { showToast } from '@/common/wxp'

/** A field as those see it who take over what it holds. */
interface CheckedField {
  /** Why its text is refused, if it is. */
  fault(): string | undefined
  focus(): void
}

const fieldsKey: InjectionKey<Set<CheckedField>> = Symbol('fields')

/**
 * Looks after the number fields inside this component. A refused text leaves the bound value as it
 * was, so ask the returned function before you use what was entered: it tells the operator of the
 * first fault, leads to its field, and returns false. Dialogs ask by themselves.
 */
export function useFieldCheck(): () => boolean {
  const fields = new Set<CheckedField>()
  provide(fieldsKey, fields)
  return () => areSound(fields)
}

const fieldsAround = () => inject(fieldsKey, () => new Set<CheckedField>(), true)

/** For what takes fields off the screen: a refused text would be lost with its field, unseen. */
export function useFieldsAround(): () => boolean {
  const fields = fieldsAround()
  return () => areSound(fields)
}

/** For a question before the fields are left: whether one of them refuses its text. */
export function useRefusedAround(): () => boolean {
  const fields = fieldsAround()
  return () => [...fields].some((field) => field.fault())
}

/** For a field: looks after it with all others around it, or alone. */
export function useCheckedField(field: CheckedField): () => boolean {
  const fields = fieldsAround()
  fields.add(field)
  onScopeDispose(() => fields.delete(field))
  return () => areSound(fields)
}

function areSound(fields: Set<CheckedField>): boolean {
  const faulty = [...fields].find((field) => field.fault())
  if (!faulty) return true
  showToast(faulty.fault() ?? '', 3000)
  faulty.focus()
  return false
}
