import { call, listCall, type PageAsk } from '@/bll/call'
import { ApiRequest } from '@/bll/http'
import type { QvTenantInfo } from '@/bll/tenantInfo'
import { unconfirmed } from '@/bll/unconfirmed'
import { getHostType } from '@/common/config'
import { isVarsen } from '@/common/edition'
import { RootType } from '@/common/enums'
import type { ResponseEnvelope } from '@/common/records'
import type { OperatorGrant } from '@/common/session'

/** What the platform service knows of a tenant before anybody has logged in. */
export interface TenantHome {
  TenantId: number
  TenantCode: string
  TenantName: string
  ProductType: number
}

/** The tenant account behind a phone number, an e-mail address or a QQ account. */
interface BoundAccount {
  TenantCode: string
  OperatorCode: string
}

export type LoginReply = ResponseEnvelope & { QvTenantInfo?: QvTenantInfo }

const FIND_TENANT = {
  name: '查询商户',
  key: 'GetTenantByCode',
  url: unconfirmed.tenant,
  hostType: RootType.platform,
  isCache: false,
}

/** How a login is asked for: on a token of its own, which nobody has logged in on. */
interface LoginCall {
  token: string
  showLoading?: boolean
  isQuiet?: boolean
  timeout?: number
}

export function findTenant(TenantCode: string, how: LoginCall) {
  const request = new ApiRequest({ ...FIND_TENANT, ...how, param2: { TenantCode } })
  return request.postWithoutCom<ResponseEnvelope<TenantHome | null>>()
}

/** Each generation of back end has a login of its own, on the tenant's own host. */
export function requestLogin(
  { ProductType, TenantId }: Pick<TenantHome, 'ProductType' | 'TenantId'>,
  account: { OperatorCode: string; Password: string },
  how: LoginCall,
) {
  return new ApiRequest({
    name: '登录',
    key: 'login',
    url: isVarsen(ProductType) ? unconfirmed.newerLogin : unconfirmed.olderLogin,
    hostType: getHostType(ProductType),
    isUseCommomApi: isVarsen(ProductType),
    isCache: false,
    ...how,
    // Whoever changes accounts is still logged in with another tenant.
    header2: { TenantId: String(TenantId) },
    param2: { TenantId, ...account },
  }).postWithoutCom<LoginReply>()
}

export const findBoundAccount = call<{ Account: string }, BoundAccount>({
  name: '查询绑定账号',
  key: 'GetBoundAccount',
  newer: unconfirmed.boundAccount,
  hostType: RootType.platform,
  send: 'postWithoutCom',
})

/** The messaging app's id of whoever holds the phone, for a login code of that app. */
export const getOpenId = call<
  { js_code: string },
  unknown,
  { success: boolean; data?: { openid: string; unionid: string } }
>({
  name: '获取OpenId',
  key: 'getOpenId',
  older: 'qvtool/WXQVTool/GetOpenID',
  send: 'getWithoutCom',
  ask: ({ js_code }) => ({ js_code, APPType: 1 }),
})

export const requestOperatorGrant = call<{ AppType: 1 }, unknown, OperatorGrant>({
  name: '获取首页操作权限',
  key: 'getOperatorGrant',
  older: 'qvtool/ClientQVTool/GetOperatorGrant',
  cacheTime: 1200,
})

/** Logs the desktop back office in that shows this code, in the name of the operator. */
export const confirmDesktopLogin = call<{ Code: string }>({
  name: '确认登录电脑端后台',
  key: 'ConfirmDesktopLogin',
  newer: unconfirmed.desktopLogin,
  hostType: RootType.platform,
  writes: true,
})

export interface Registration {
  TenantName: string
  Contact: string
  Phone: string
  Password: string
  /** The service agent whose code was scanned. */
  AgentCode: string
}

/** Answers with the new tenant's first account. */
export const registerTenant = call<Registration, BoundAccount>({
  name: '注册商户',
  key: 'RegisterTenant',
  newer: unconfirmed.registration,
  hostType: RootType.platform,
  send: 'postWithoutCom',
  writes: true,
})

/** The tiles that an operator has chosen, one record for each kind. */
export interface CommonFunctionSetting {
  /** 0 until it is saved. */
  Id: number
  Type: 'Function' | 'Report'
  /** Their names in the order chosen, joined by ",". */
  MenuCode: string
}

export const getCommonFunctionSettingIndex = listCall<
  PageAsk & { Query: CommonFunctionSetting['Type'] },
  CommonFunctionSetting
>({
  name: '获取常用功能',
  key: 'getCommonFunctionSettingIndex',
  newer: 'api/v1/CommonFunctionSetting/index',
})

export const saveCommonFunctionSetting = call<CommonFunctionSetting, { Id?: number } | null>({
  name: '保存常用功能',
  key: 'saveCommonFunctionSetting',
  newer: 'api/v1/CommonFunctionSetting/save',
  writes: true,
})

interface AgreementLog {
  TenantCode: string
  OperCode: string
  OperName: string
  AgreementType: 1
  ClientType: string
  /** The reply tells where the agreement stands. */
  IsReturnConfigLink: true
  TelePhone: string
  UserIp: string
}

interface AgreementState {
  /** The operator has read the agreement that is in force. */
  IsRead: boolean
  /** There is one in force. */
  Status: boolean
  /** Its address without "https://". */
  Link: string
}

export const AddAgreementLog = call<AgreementLog, AgreementState>({
  name: '检查用户协议',
  key: 'AddAgreementLog',
  newer: 'platform/api/Agreement/AddAgreementLog',
  hostType: RootType.platform,
  showLoading: false,
})
