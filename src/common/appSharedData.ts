import { reactive } from 'vue'
import type { Choice } from './pickers'

interface QueryConditions {
  startTime_orderQuery?: string
  endTime_orderQuery?: string
  /** The state chosen last; -1, or 2 in some lists, stands for all. */
  statusId_orderQuery?: number | ''
  selectCustomerObj_orderQuery?: Choice
  selectSupplierObj_orderQuery?: Choice
  selectBranchObj_orderQuery?: Choice
  selectOperatorObj_orderQuery?: Choice
  selectApproverObj_orderQuery?: Choice
}

/** What document lists and their query form hand to each other for as long as the app runs. */
export const AppSharedData: QueryConditions = reactive({})

/** Another account must not search with the conditions of the one before. */
export function clearAppSharedData() {
  for (const name of Object.keys(AppSharedData)) delete AppSharedData[name as keyof QueryConditions]
}
