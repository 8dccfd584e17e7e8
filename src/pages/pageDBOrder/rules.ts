import { getChainSetting } from '@/services/setting'

/** What the tenant allows in transfers. */
export interface TransferRules {
  /** A receipt says that everything has come which was sent. */
  keepsQuantities: boolean
  keepsPrices: boolean
}

/** As long as nobody knows what is allowed, prices may change, and what was sent may not. */
export async function loadRules(isReceipt: boolean): Promise<TransferRules> {
  // The request layer has told of an exception.
  const reply = await getChainSetting().catch(() => undefined)
  const settings = (reply?.Code === 0 && reply.Data) || []
  const isOn = (code: string) => settings.some(({ Code, Value }) => Code === code && Value === 'Y')
  if (!isReceipt) {
    return { keepsQuantities: false, keepsPrices: isOn('IsAllocationSheetNotAllowToUpdatePrice') }
  }
  const isHeld = isOn('IsDBByOriginalSheetsControll')
  return { keepsQuantities: isHeld || settings.length === 0, keepsPrices: isHeld }
}
