/** What most pickers answer. */
export interface Choice {
  Id: number | string
  Name: string
  Code?: string
}

/** `current` is what is chosen so far. */
type Picker<Options = object> = { ask: { current?: Choice } & Options; answer: Choice }

/** With `showAllItem` the list begins with "全部"; `showAdd` false hides the way to a new entry. */
type ConditionPicker<Options = object> = Picker<
  { showAllItem?: boolean; showAdd?: boolean } & Options
>

/** What each picker is asked with, and what it answers. */
export interface Pickers {
  supplier: ConditionPicker<{ VenderType?: string; status?: string[] }>
  customer: Picker
  branch: Picker
  operator: Picker<{ queryLoginBranch?: boolean }>
  /** With `canCheckEveryItem` a category that has others below it can be chosen too. */
  category: ConditionPicker<{ canCheckEveryItem?: boolean }>
  brand: ConditionPicker
  reportCustomer: ConditionPicker
  member: ConditionPicker
  memberCategory: ConditionPicker
  cashier: ConditionPicker
  /** `onlyType` narrows the list to one kind of business. */
  transNoType: ConditionPicker<{ onlyType?: string }>
}

/** The screen behind each picker. */
export const pickerRoutes: Record<keyof Pickers, string> = {
  supplier: 'pages/supplierType/supplierType',
  customer: 'pages/customerType/customerType',
  branch: 'pages/pageUser/branchList/branchList',
  operator: 'pages/userType/userType',
  category: 'pages/goodsType/goodsType',
  brand: 'pages/goodsBrand/goodsBrand',
  reportCustomer: 'pages/pageCustomer/customerType/customerType',
  member: 'pages/pageReports/memberQuery/memberQuery',
  memberCategory: 'pages/pageReports/memberCategory/memberCategory',
  cashier: 'pages/pageReports/oper/oper',
  transNoType: 'pages/pageReports/transNoType/transNoType',
}
