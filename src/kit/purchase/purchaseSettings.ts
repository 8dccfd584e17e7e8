import { computed } from 'vue'
import { isVarsen } from '@/common/edition'
import { toNothing } from '@/common/failures'
import { quietly } from '@/common/http'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { showMessage } from '@/common/wxp'
import { getPurchaseSettingNew } from '@/services/setting'

/** "Y" and "N" by name. */
export type PurchaseSettings = Record<string, string>

type Reply = Awaited<ReturnType<typeof getPurchaseSettingNew>>

let asking: Promise<void> | undefined

/**
 * The tenant's purchase settings. Until they can be had, nothing that they might forbid may go on: the
 * operator has been told, and the next reader asks again.
 */
export async function loadPurchaseSettings(
  failure?: string,
): Promise<PurchaseSettings | undefined> {
  if (asking || !session.purchaseSettings) {
    await (asking ??= ask((reply) => succeeded(reply, failure)))
  }
  return session.purchaseSettings ?? undefined
}

/**
 * For a form that begins a document: what the head office has changed meanwhile holds from now on. The
 * form can be filled in until the answer comes. If that takes long, what is known goes on holding.
 */
export function renewPurchaseSettings() {
  if (session.purchaseSettings) asking ??= quietly(() => ask((reply) => reply?.Code === 0))
}

async function ask(isAnswered: (reply: Reply) => boolean) {
  const reply = await getPurchaseSettingNew().catch(toNothing)
  if (reply && isAnswered(reply)) session.purchaseSettings = reply.Data ?? {}
  asking = undefined
}

/** Whether goods may be received that no order has asked for. Otherwise the operator is told why not. */
export async function mayReceiveUnordered(): Promise<boolean> {
  const settings = isVarsen() ? await loadPurchaseSettings() : {}
  if (settings?.IsMustQuotePreOrder !== 'Y') return Boolean(settings)
  await showMessage('采购设置了必须引用采购订单，请先选择订货单号')
  return false
}

/** For what shows before they have come: there are none until then. */
export function usePurchaseSettings() {
  void loadPurchaseSettings()
  return computed(() => session.purchaseSettings ?? {})
}
