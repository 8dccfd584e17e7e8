import { ref } from 'vue'
import { holdScans } from '@/bll/useScan'
import { onlyApply } from '@/common/adapter'
import { useUndisturbed } from '@/common/wxp'
import { useFieldCheck } from '@/components2/shared/useFieldCheck'

/**
 * Saves what stands on this component's form, once at a time and unless a field refuses its text.
 * Nobody leaves meanwhile, and no scan brings something else onto the form.
 */
export function useSave<Given extends unknown[]>(save: (...given: Given) => Promise<unknown>) {
  const undisturbed = useUndisturbed()
  const areFieldsSound = useFieldCheck()
  const isSaving = ref(false)
  holdScans(isSaving)

  async function run(...given: Given) {
    if (!areFieldsSound()) return
    isSaving.value = true
    await undisturbed(() => save(...given)).finally(() => (isSaving.value = false))
  }

  return (...given: Given) => onlyApply(() => run(...given))
}
