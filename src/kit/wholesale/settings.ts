import { toNothing } from '@/common/failures'
import { succeeded } from '@/common/succeeded'
import { getPFSetting } from '@/services/wholesalePre'

type Code =
  | 'WholesaleModifyPrice'
  | 'IsWhslePriceNotUnderMinSalePrice'
  | 'IsWhslePriceNotUnderPurcPrice'
  | 'WhsleAutoSettle'

/** "Y" or "N". What the back end doesn't name is neither. */
export type WholesaleSettings = Partial<Record<Code, string>>

/** The tenant's wholesale settings, perhaps as they were a minute ago; nothing if they can't be had. */
export async function loadWholesaleSettings(
  useCache = true,
): Promise<WholesaleSettings | undefined> {
  const reply = await getPFSetting(undefined, useCache).catch(toNothing)
  if (!succeeded(reply, '获取批发设置失败')) return undefined
  return Object.fromEntries(reply.Data.map(({ Code, Value }) => [Code, Value]))
}
