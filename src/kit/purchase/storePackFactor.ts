import type { DocumentLine } from '@/bll/product'
import { isMorvel, isVarsen } from '@/common/edition'
import { toNothing } from '@/common/failures'
import { batchEditItems, updateItemPackFactor } from '@/services/product'

/** Keeps the pieces per box that were entered for a line, everywhere by the older call. */
export function storeReceivedPackFactor(
  { ItemId, PackFactor = 1 }: DocumentLine,
  before: DocumentLine,
) {
  if (PackFactor === before.PackFactor || isMorvel()) return
  updateItemPackFactor({ ItemId, PackFactor }).catch(toNothing)
}

/** Keeps the pieces per box that were entered for a line with its goods. Nobody waits for it. */
export function storePackFactor({ ItemId, PackFactor = 1 }: DocumentLine, before: DocumentLine) {
  if (PackFactor === before.PackFactor || isMorvel()) return
  const stored = isVarsen()
    ? batchEditItems({ ItemIds: [ItemId], Code: 'BaseInfo', Data: { PackFactor } })
    : updateItemPackFactor({ ItemId, PackFactor })
  stored.catch(toNothing)
}
