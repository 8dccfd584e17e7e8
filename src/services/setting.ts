import { call } from '@/bll/call'

type Settings = Record<string, string>

/** The tenant's system setting: number masks, the week rule, price limits. */
export const requestSysSetting = call<void, Record<string, unknown> | undefined>({
  name: '获取后台系统设置',
  key: 'getSysSetting',
  newer: 'api/v1/systemsetting',
  send: 'get',
  showLoading: false,
  // Without the masks no number could be written.
  getLastData: true,
})

/** "Y" and "N" by name. */
export const getPurchaseSettingNew = call<void, Settings>({
  name: '获取后台采购设置',
  key: 'GetPurchaseSettingNew',
  newer: 'api/v1/purchase/setting',
  send: 'get',
  showLoading: false,
})

export const getChainSetting = call<void, { Code: string; Value: string }[]>({
  name: '获取后台连锁设置',
  key: 'GetChainSetting',
  older: 'qvtool/ClientQVTool/GetChainSetting',
  showLoading: false,
})

/** The same settings from the newer back end, by code. */
export const getChainSettingNew = call<void, Settings>({
  name: '获取后台连锁设置',
  key: 'GetChainSettingNew',
  newer: 'api/v1/chain/setting',
  send: 'get',
  showLoading: false,
})

/** The lines below the tenant's tickets. */
export const getSystemSetting = call<void, Record<string, { Value: string }>>({
  name: '获取后台销售设置（小票注脚信息）',
  key: 'GetSystemSetting',
  older: 'qvtool/ClientQVToolSystemSetting/GetSystemSetting',
  showLoading: false,
})
