/** What most pickers answer. */
export interface Choice {
  Id: number | string
  Name: string
  Code?: string
}

/** What each picker is asked with, and what it answers. `current` is what is chosen so far. */
export interface Pickers {
  supplier: {
    ask: { current?: Choice; VenderType?: string; status?: string[] }
    answer: Choice
  }
  customer: { ask: { current?: Choice }; answer: Choice }
  branch: { ask: { current?: Choice }; answer: Choice }
  operator: { ask: { current?: Choice; queryLoginBranch?: boolean }; answer: Choice }
}

/** The screen behind each picker. */
export const pickerRoutes: Record<keyof Pickers, string> = {
  supplier: 'pages/supplierType/supplierType',
  customer: 'pages/customerType/customerType',
  branch: 'pages/pageUser/branchList/branchList',
  operator: 'pages/userType/userType',
}
