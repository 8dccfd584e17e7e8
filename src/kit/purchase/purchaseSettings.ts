import { computed } from 'vue'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { getPurchaseSettingNew } from '@/services/setting'

/** "Y" and "N" by name. */
export type PurchaseSettings = Record<string, string>

let asking: Promise<void> | undefined

/** The tenant's purchase settings; none when they can't be had, and the next reader asks again. */
export async function loadPurchaseSettings(failure?: string): Promise<PurchaseSettings> {
  if (!session.purchaseSettings) await (asking ??= ask(failure).finally(() => (asking = undefined)))
  return session.purchaseSettings ?? {}
}

async function ask(failure?: string) {
  const reply = await getPurchaseSettingNew().catch(() => undefined)
  if (succeeded(reply, failure)) session.purchaseSettings = reply.Data
}

/** For what shows before they have come: there are none until then. */
export function usePurchaseSettings() {
  void loadPurchaseSettings()
  return computed(() => session.purchaseSettings ?? {})
}
