import { call } from '@/bll/call'
import { unconfirmed } from '@/bll/unconfirmed'
import { RootType } from '@/common/enums'

export interface TenantContact {
  Contact: string
  Phone: string
}

export const getTenantContact = call<void, TenantContact>({
  name: '获取商户资料',
  key: 'GetTenantContact',
  newer: unconfirmed.contact,
  has: { Data: {} },
})

export const saveTenantContact = call<TenantContact>({
  name: '保存商户资料',
  key: 'SaveTenantContact',
  newer: unconfirmed.savingContact,
  writes: true,
})

export interface TenantAddress {
  Province: string
  City: string
  County: string
  /** The county's official number, of six digits. */
  AreaCode: string
  Address: string
}

interface StoredAddress extends TenantAddress {
  /** 0 while the address is not complete. */
  Status: 0 | 1
}

export const GetMinTenantAddress = call<{ TenantId: number }, StoredAddress>({
  name: '获取门店地址',
  key: 'GetMinTenantAddress',
  newer: 'client/QVToolTenantAddress/GetMinTenantAddress',
  has: { Data: { Address: '' } },
})

export const saveTenantAddress = call<TenantAddress>({
  name: '保存门店地址',
  key: 'SaveTenantAddress',
  newer: unconfirmed.savingAddress,
  writes: true,
})

/** How to reach the tenant's service agent, whose name the session has. */
export interface AgentHonor {
  Contact: string
  Phone: string
  Address: string
  Level?: { Name: string; AppletIconPath?: string }
}

/** Answers without data where the tenant has no agent. */
export const getAgentHonorInfo = call<{ TenantId: number }, AgentHonor | null>({
  name: '获取授权服务商',
  key: 'GetAgentHonorInfo',
  newer: unconfirmed.agent,
  hostType: RootType.platform,
  send: 'get',
  cacheTime: 1200,
  useCache: true,
})
