import { onScopeDispose } from 'vue'
import { unbooked } from '@/bll/useScan'
import { useScreen } from '@/common/wxp'
import { useSave } from '@/kit/form/useSave'
import { tellMissed } from './useFoundGoods'

/**
 * As `useSave`, for lines that scans bring in. Where they close once they are saved, whatever was scanned
 * meanwhile is named.
 */
export function useSaveLines(save: () => Promise<unknown>) {
  const screen = useScreen()
  let isSaving = false
  onScopeDispose(() => {
    const missed = isSaving ? unbooked(screen) : []
    if (missed.length > 0) void tellMissed(missed.join('、'), '单据已保存')
  })

  return useSave(async () => {
    isSaving = true
    await save().finally(() => (isSaving = false))
  })
}
