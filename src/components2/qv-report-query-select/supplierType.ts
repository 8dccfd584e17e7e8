import { call } from '@/bll/call'

/** The numbers of the business ways that the tenant may use with suppliers. */
export const getSupplierType = call<void, number[]>({
  name: '获取供应商类型',
  key: 'getSupplierType',
  newer: 'api/v1/vendor/type',
  send: 'get',
  cacheTime: 180,
  useCache: true,
})
