import { onlyApply } from '@/common/adapter'
import { useScreen } from '@/common/wxp'
import { useFieldCheck } from '@/components2/shared/useFieldCheck'

/**
 * Saves what stands on this component's form, once at a time and unless a field refuses its text.
 * Nobody leaves meanwhile: the answer has to find its screen open.
 */
export function useSave(save: () => Promise<unknown>) {
  const { hooks } = useScreen()
  const areFieldsSound = useFieldCheck()
  const stay = () => true

  async function run() {
    if (!areFieldsSound()) return
    hooks.back.add(stay)
    try {
      await save()
    } finally {
      hooks.back.delete(stay)
    }
  }

  return () => onlyApply(run)
}
