import { isDalvo, isOnlyMorvel, isVarsenSelf } from '@/common/edition'
import type { Choice } from '@/common/pickers'
import { open } from '@/common/wxp'

/** Only some editions explain a goods. */
export const hasItemQuery = () => isVarsenSelf() || isOnlyMorvel() || isDalvo()

/** In the branch of the report that leads there, or in all that it is about. */
export const openItemQuery = (id: number, branchId?: Choice['Id']) =>
  open('/pages/pageReports/itemQuery/itemQuery', { id, branchId })
