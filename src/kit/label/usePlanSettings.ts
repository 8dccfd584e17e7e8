import { toNothing } from '@/common/failures'
import { showMessage, closeScreen, useScreen } from '@/common/wxp'
import { getPromotionPlanSetting } from '@/services/setting'

export type PlanSettings = Record<string, string | undefined>

/**
 * How the tenant marks goods down. Where it can't be known, or `objection` finds that it is switched
 * off, the operator is told, and leaves.
 */
export function usePlanSettings(objection: (settings: PlanSettings) => string | undefined) {
  /** Empty until `ready` has resolved. */
  const settings: PlanSettings = {}
  const screen = useScreen()

  async function load(): Promise<boolean> {
    const reply = await getPromotionPlanSetting().catch(toNothing)
    const known = reply?.Code === 0 ? reply.Data : undefined
    for (const { Code, Value } of known ?? []) settings[Code] = Value
    const reason = known ? objection(settings) : reply?.Message || '请求设置失败'
    if (reason) {
      await showMessage(reason)
      closeScreen(screen)
    }
    return !reason
  }

  return { settings, ready: load() }
}
