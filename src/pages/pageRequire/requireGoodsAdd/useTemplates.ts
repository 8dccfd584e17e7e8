/*
 * Keeps the list of templates and the chosen one in step with the asking branch, loading anew
 * whenever that branch changes.
 */
import { ref, shallowRef, watch, type Ref } from 'vue'
import { toNothing } from '@/common/failures'
import type { Choice } from '@/common/pickers'
import { succeeded } from '@/common/succeeded'
import { queryChainSheetTemplate, type RequisitionTemplate } from '@/services/requireSheet'
import { hasTemplates } from '../components/records'
import { NONE } from './useBranches'

/** The templates of the branch that asks for goods. Another branch has others. */
export function useTemplates(asking: Ref<Choice>) {
  const templates = shallowRef<RequisitionTemplate[]>([])
  const template = ref(NONE)

  async function load({ Id }: Choice) {
    // Cleared before the request, so that a template of the former branch can't stay chosen
    // meanwhile.
    template.value = NONE
    templates.value = []
    if (!Id || !hasTemplates()) return
    const reply = await queryChainSheetTemplate({ BranchId: Number(Id) }).catch(toNothing)
    // A slow reply for a branch that has since been replaced is ignored.
    if (Id === asking.value.Id && succeeded(reply)) templates.value = reply.rows
  }
  // Runs at once too, for a branch that is preset.
  watch(asking, load, { immediate: true })

  return { templates, template }
}
