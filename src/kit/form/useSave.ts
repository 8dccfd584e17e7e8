import { onlyApply } from '@/common/adapter'
import { useScreen } from '@/common/wxp'

/** Saves once at a time. Nobody leaves meanwhile: the answer has to find its screen open. */
export function useSave(save: () => Promise<unknown>) {
  const { hooks } = useScreen()
  const stay = () => true
  return () =>
    onlyApply(async () => {
      hooks.back.add(stay)
      try {
        await save()
      } finally {
        hooks.back.delete(stay)
      }
    })
}
