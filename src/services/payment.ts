import { call, listCall, type PageAsk, type Sort } from '@/bll/call'

/** A way to pay at the till. */
export interface Payment {
  Id: number
  Code: string
  Name: string
  /** 1 in use, 0 stopped. */
  Status: number
  /** 1 is the tenant's own. The others keep code and name, and 0 can't even be stopped. */
  PaymentType: number
  IsOpenCashBox: boolean
  /** It earns points. */
  IsOpenScore: boolean
  /** Members may pay for recharges with it. */
  IsAllowCharge: boolean
}

export interface PaymentForm extends Pick<
  Payment,
  'Code' | 'Name' | 'IsOpenCashBox' | 'IsOpenScore' | 'IsAllowCharge'
> {
  IsEnabled: boolean
  /** It can be stopped here. */
  IsShowOpenSwtich: boolean
}

export const createPayment = call<PaymentForm>({
  name: '新增付款方式',
  key: 'createPayment',
  newer: 'api/v1/Payment/create',
  writes: true,
  adds: true,
})

export const editPayment = call<PaymentForm & { Id: number }>({
  name: '编辑付款方式',
  key: 'editPayment',
  newer: 'api/v1/Payment/edit',
  writes: true,
})

export const getPaymentIndex = listCall<PageAsk & { Sort: Sort; Query: string }, Payment>({
  name: '查询付款方式列表',
  key: 'getPaymentIndex',
  newer: 'api/v1/Payment/index',
})

export const deletePayment = call<{ Ids: number[] }>({
  name: '删除付款方式',
  key: 'deletePayment',
  newer: 'api/v1/Payment/delete',
  writes: true,
})
