import { onScopeDispose, reactive, ref } from 'vue'
import { isVarsen } from '@/common/edition'
import { takeReason } from '@/common/failures'
import { back, onShow, showModal, topScreen, useScreen } from '@/common/wxp'
import { tellNoRight } from '@/pagebm/access'
import { askSheetRights } from './sheetRights'
import { keyOf, strategies, type Action, type Strategy } from './strategies'

/** What the operator may do on a screen. */
export type PermConfig = Record<`has${Action}`, boolean>

/**
 * The operator's rights on this screen. Everything is allowed until they are known; approving
 * waits for `ready`, which stays false where they can't be fetched.
 */
export function usePermConfig() {
  const screen = useScreen()
  const permConfig = reactive<PermConfig>({
    hasIndex: true,
    hasCreate: true,
    hasEdit: true,
    hasDelete: true,
    hasApprove: true,
    hasPrint: true,
    hasAdjustPrice: true,
    hasStop: true,
  })
  const strategy = isVarsen() ? strategies[screen.route] : undefined
  const ready = ref(!strategy)
  let isGone = false
  onScopeDispose(() => {
    isGone = true
  })

  async function load([kind, actions]: Strategy) {
    const Key = keyOf(kind, screen.options)
    for (const advice of ['请重试！', '请稍后重试！']) {
      const reply = await askSheetRights(Key)
      if (!reply || isGone) return
      if (reply.Code === 0) {
        if (reply.Data) restrict(actions, kind.complete?.(reply.Data) ?? reply.Data)
        ready.value = true
        return
      }
      const content = `${reply.Message ?? ''}${advice}`
      // This question tells of the failure.
      takeReason()
      if (!(await showModal({ title: '获取权限失败', content }))) return
    }
    leave()
  }

  function restrict(actions: Action[], granted: string[]) {
    const names = new Set(granted.map((name) => name.toLowerCase()))
    for (const action of actions) permConfig[`has${action}`] = names.has(action.toLowerCase())
    refuse()
  }

  /** What the operator may not see goes first. It may lie below others until they come back. */
  function refuse() {
    if (permConfig.hasIndex || topScreen() !== screen) return
    leave()
    void tellNoRight()
  }

  function leave() {
    if (topScreen() === screen) back()
  }

  onShow(refuse)
  if (strategy) void load(strategy)
  return {
    permConfig,
    ready,
    /** A new document opens only for those who may create it. */
    maySave: (isStored: boolean) => !isStored || permConfig.hasEdit,
  }
}
