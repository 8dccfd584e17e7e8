import { onlyOnceRun } from '@/common/adapter'
import { isVarsen } from '@/common/edition'
import { session, type SysSetting } from '@/common/session'
import { requestSysSetting } from '@/services/setting'

/** What the older back end always uses. */
export const olderSetting: SysSetting = {
  PriceFormat: '#########0.0000',
  QtyFormat: '#########0.00',
  AmountFormat: '#########0.00',
  Type: 'interna',
}

/** Without masks, numbers keep four decimals. */
const unmasked = { PriceFormat: '', QtyFormat: '', AmountFormat: '' }

/** How the tenant writes numbers and reckons weeks; asked for once a login. */
export async function getSysSetting(): Promise<SysSetting> {
  return session.sysSetting ?? onlyOnceRun('getSysSetting', setSysSetting)
}

/** Loads the system setting anew. */
export async function setSysSetting(): Promise<SysSetting> {
  const setting = isVarsen() ? await load() : { ...olderSetting }
  session.sysSetting = setting
  return setting
}

async function load(): Promise<SysSetting> {
  const reply = await requestSysSetting()
  if (reply?.Code !== 0 || !reply.Data) throw new Error(reply?.Message || '获取系统设置失败')
  const weeksBeginOnMonday = reply.Data.ThisWeekAndLastWeekCalculateRule === 1
  return { ...unmasked, ...reply.Data, Type: weeksBeginOnMonday ? 'standard' : 'interna' }
}

const DEFAULT_LIMIT = 300

/** The most lines that a document of this kind may have. */
export function getSheetLimitByType(type?: string): number {
  const limitOf = (wanted?: string) =>
    session.SheetLimitOptionList.find(({ SheetType }) => SheetType === wanted)
  const limit = limitOf(type) ?? limitOf('Default')
  return Number(limit?.MaxRowNum) || DEFAULT_LIMIT
}
