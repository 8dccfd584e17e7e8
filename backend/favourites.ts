/*
 * Remembers in memory the MenuCode that an operator saved for a kind, and hands it back as a page
 * of one record or none.
 */
import type { CommonFunctionSetting } from '../src/services/account'
import { newerPage, type Paging } from './paging'
import { ok, refuse, type Area, type Ask } from './server'
import type { Operator } from './world'

type Kind = CommonFunctionSetting['Type']

/** One record for each operator and kind. */
const kept = new WeakMap<Operator, Partial<Record<Kind, CommonFunctionSetting>>>()
let lastId = 0

export const favourites: Area = {
  calls: {
    'api/v1/CommonFunctionSetting/index': ({ operator, params }: Ask<Paging & { Query: Kind }>) => {
      const setting = kept.get(operator)?.[params.Query]
      return ok(newerPage(setting ? [setting] : [], params))
    },

    'api/v1/CommonFunctionSetting/save': ({ operator, params }: Ask<CommonFunctionSetting>) => {
      const { Id, Type, MenuCode } = params
      const settings = kept.get(operator) ?? {}
      // An Id of 0 claims that nothing is kept yet. If 7 is kept, sending 0 or 6 is refused, while
      // sending 7 replaces the MenuCode under the same Id.
      if (Id !== (settings[Type]?.Id ?? 0)) return refuse('常用功能已变更，请刷新后重试')
      settings[Type] = { Id: Id || ++lastId, Type, MenuCode }
      kept.set(operator, settings)
      return ok({ Id: settings[Type].Id })
    },
  },
}
