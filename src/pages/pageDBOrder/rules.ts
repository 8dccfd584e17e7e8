import { getChainSetting } from '@/services/setting'

/** What the tenant allows in transfers. */
export interface TransferRules {
  /** A receipt says that everything has come which was sent. */
  keepsQuantities: boolean
  keepsPrices: boolean
}

/** As long as nobody knows what is allowed, prices may change, and what was sent may not. */
export async function loadRules(isReceipt: boolean): Promise<TransferRules> {
  const reply = await getChainSetting().catch(() => undefined)
  const settings = reply?.Code === 0 ? reply.settings : {}
  if (!isReceipt) {
    return {
      keepsQuantities: false,
      keepsPrices: settings.IsAllocationSheetNotAllowToUpdatePrice === 'Y',
    }
  }
  const isHeld = settings.IsDBByOriginalSheetsControll === 'Y'
  return { keepsQuantities: isHeld || Object.keys(settings).length === 0, keepsPrices: isHeld }
}
