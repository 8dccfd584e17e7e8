import { call, withRecord } from '@/bll/call'

/** How the tenant's tills sell, and what their receipts say. */
export interface SaleSetting {
  /** By name; some are missing. Switches are "Y" and "N", and one of them "1" and "0". */
  settings: Record<string, string | number | boolean | null | undefined>
  /** Those that the operator may only see. */
  ReadOnlySettings?: string[]
}

export const getSaleSettings = call<void, SaleSetting>({
  name: '获取销售设置和小票设置',
  key: 'getSaleSettings',
  newer: 'api/v1/SaleSetting/index',
  send: 'get',
  cacheTime: 180,
  answer: (reply) => withRecord(reply, reply.Data?.settings),
})

/** Takes all settings that the edition shows, by name. */
export const updateSaleSetting = call<Record<string, string | number>>({
  name: '设置保存',
  key: 'updateSaleSetting',
  newer: 'api/v1/salesetting/save',
  writes: true,
})

/** Which notices the operator gets: "Y" and "N" by name. */
export const getMessagePushSetting = call<void, Record<string, string | undefined>>({
  name: '获取销售设置和小票设置',
  key: 'getMessagePushSetting',
  newer: 'api/v1/MessagePushSetting',
  send: 'get',
  cacheTime: 180,
  has: { Data: {} },
})

export const updateMessagePushSetting = call<Record<string, 'Y' | 'N'>>({
  name: '设置保存',
  key: 'updateMessagePushSetting',
  newer: 'api/v1/MessagePushSetting/save',
  writes: true,
})
