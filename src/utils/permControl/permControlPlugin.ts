import { onScopeDispose, reactive, ref } from 'vue'
import { call } from '@/bll/call'
import { isVarsen } from '@/common/edition'
import { takeReason } from '@/common/failures'
import { back, onShow, showMessage, showModal, topScreen, useScreen } from '@/common/wxp'
import { NO_RIGHT } from '@/pagebm/access'
import { strategies, type Action, type Strategy } from './strategies'

/** What the operator may do on a screen. */
export type PermConfig = Record<`has${Action}`, boolean>

/** Answers the granted actions, or nothing where none are restricted. */
const getSheetPermission = call<{ Key: string }, string[] | null>({
  name: '获取单据操作权限',
  key: 'GetSheetPermission',
  older: 'qvtool/ClientQVToolSystemSetting/GetSheetPermission',
})

const UNREACHABLE = { Code: -1, Message: '', Data: null }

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

  async function load([{ key, complete }, actions]: Strategy) {
    const Key = typeof key === 'function' ? key(screen.options) : key
    for (const advice of ['请重试！', '请稍后重试！']) {
      const reply = await getSheetPermission({ Key }).catch(() => UNREACHABLE)
      if (!reply || isGone) return
      if (reply.Code === 0) {
        if (reply.Data) restrict(actions, complete?.(reply.Data) ?? reply.Data)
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
    void showMessage(NO_RIGHT)
  }

  function leave() {
    if (topScreen() === screen) back()
  }

  onShow(refuse)
  if (strategy) void load(strategy)
  return { permConfig, ready }
}
