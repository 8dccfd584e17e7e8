import { call } from '@/bll/call'

/** The lending partner's own program, where a loan is applied for. */
interface LoanApplication {
  AppId: string
  AppPage: string
}

export const getFqActivityForApplet = call<void, LoanApplication | null>({
  name: '获取贷款申请小程序',
  key: 'getFqActivityForApplet',
  newer: 'api/v1/FqActivity/GetInfoForApplet',
})
