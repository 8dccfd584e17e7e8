import { shallowRef } from 'vue'
import { succeeded } from '@/common/succeeded'
import { showMessage, useDelayedBack } from '@/common/wxp'
import { getPurchaseSet, savePurchaseSet, type PurchaseSet } from '@/services/setting'
import { settled } from './rules'

/**
 * The tenant's purchase settings. Each change is saved at once, with all the others; when that
 * fails, everything is again as it was last saved.
 */
export function usePurchaseSet() {
  const settings = shallowRef<PurchaseSet>()
  const leave = useDelayedBack()
  let saved: PurchaseSet | undefined
  let lastSave = Promise.resolve()

  async function load() {
    // The request layer has told of an exception.
    const reply = await getPurchaseSet().catch(() => undefined)
    if (reply?.Code === 0) {
      saved = settled(reply.Data)
      settings.value = saved
      return
    }
    if (reply) await showMessage(reply.Message || '获取采购设置失败，请重试')
    await leave(0)
  }
  void load()

  function change<Name extends keyof PurchaseSet>(name: Name, value: PurchaseSet[Name]) {
    if (!settings.value || settings.value[name] === value) return
    settings.value = settled({ ...settings.value, [name]: value })
    lastSave = lastSave.then(save)
  }

  async function save() {
    const sent = settings.value
    // A failure may have taken the change back before its turn came.
    if (!sent || sent === saved) return
    try {
      const reply = await savePurchaseSet(sent)
      if (succeeded(reply, '保存采购设置失败，请重试')) saved = sent
      else settings.value = saved
    } catch {
      // It may have been saved all the same.
      await load()
    }
  }

  return { settings, change }
}
