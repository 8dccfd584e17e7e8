import { toNothing } from '@/common/failures'
import { getChainSetting } from '@/services/setting'

/** What the tenant allows in transfers. */
export interface TransferRules {
  /** A receipt says that everything has come which was sent. */
  keepsQuantities: boolean
  keepsPrices: boolean
}

/**
 * Without settings, prices may change, and what was sent may not. As long as nobody knows them, prices
 * may not either.
 */
export async function loadRules(isReceipt: boolean): Promise<TransferRules> {
  const reply = await getChainSetting().catch(toNothing)
  if (reply?.Code !== 0) return { keepsQuantities: isReceipt, keepsPrices: true }
  const { settings } = reply
  if (!isReceipt) {
    return {
      keepsQuantities: false,
      keepsPrices: settings.IsAllocationSheetNotAllowToUpdatePrice === 'Y',
    }
  }
  const isHeld = settings.IsDBByOriginalSheetsControll === 'Y'
  return { keepsQuantities: isHeld || Object.keys(settings).length === 0, keepsPrices: isHeld }
}
