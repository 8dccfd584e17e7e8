import { call } from '@/bll/call'
import { session } from '@/common/session'

/** The page of the AI adviser. It offers the functions that the list names, as JSON text. */
export const getAIWebUrl = call<{ FunctionList?: string }, string>({
  name: '获取AI管家地址',
  key: 'getAIWebUrl',
  newer: 'api/v1/AIReport/getreportanalysisurl',
  cacheTime: 2700,
  useCache: true,
})

/** The page of the AI customer service. */
export const getAICustomerWebUrl = call<void, string>({
  name: '获取AI客服地址',
  key: 'getAICustomerWebUrl',
  newer: 'api/v1/aicustomer/url',
  send: 'get',
  ask: () => ({ TenantId: session.tenantId, OperatorCode: session.operatorCode }),
  cacheTime: 600,
  useCache: true,
})
