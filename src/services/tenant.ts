import { call } from '@/bll/call'
import { RootType } from '@/common/enums'

export interface TenantContact {
  Contact: string
  Phone: string
}

export const getTenantContact = call<void, TenantContact>({
  name: '获取商户资料',
  key: 'GetTenantContact',
  newer: 'client/QVToolTenant/GetTenantContact',
})

export const saveTenantContact = call<TenantContact>({
  name: '保存商户资料',
  key: 'SaveTenantContact',
  newer: 'client/QVToolTenant/SaveTenantContact',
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
})

export const saveTenantAddress = call<TenantAddress>({
  name: '保存门店地址',
  key: 'SaveTenantAddress',
  newer: 'client/QVToolTenantAddress/SaveTenantAddress',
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
  newer: 'platform/api/Agent/GetAgentHonorInfo',
  hostType: RootType.platform,
  send: 'get',
  cacheTime: 1200,
  useCache: true,
})
