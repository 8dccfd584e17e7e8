import { computed } from 'vue'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { getPurchaseSettingNew } from '@/services/setting'

/** The tenant's purchase settings, "Y" and "N" by name. There are none until they have come. */
export function usePurchaseSettings() {
  if (!session.purchaseSettings) void load()
  return computed(() => session.purchaseSettings ?? {})
}

async function load() {
  const reply = await getPurchaseSettingNew().catch(() => undefined)
  if (succeeded(reply)) session.purchaseSettings = reply.Data
}
