import { call, listCall, withRows, type PageAsk, type Rows } from '@/bll/call'
import type { AccountChoice } from '@/common/pickers'

/** The merchant accounts that electronic payments go to, by number. */
export interface PayCodes {
  HrluPayCode?: string | null
  UnionPayCode?: string | null
}

export interface BranchPaySetting extends PayCodes {
  BranchId: number
  BranchCode: string
  BranchName: string
  /** As `BranchRecord` has it. */
  BranchType: string
  /** "N" shares the accounts of the head office. */
  IsPaymentIndependent: string
}

interface PosPaySetting extends PayCodes {
  PosclientId: number
  PosclientCode: string
  PosclientName?: string | null
}

/** An account that the tenant holds with one of the services. */
export interface MerchantAccount extends AccountChoice {
  mch_name?: string | null
  mch_open_date: string
  MchTypeName?: string
  pay_channel_name?: string
}

export const getBranchPaymentList = listCall<PageAsk & { Query: string }, BranchPaySetting>({
  name: '获取门店支付设置列表',
  key: 'getBranchPaymentList',
  newer: 'api/v1/PayInterfaceSetting/index',
})

export const getPosPaymentList = call<{ BranchId: number }, unknown, Rows<PosPaySetting>>({
  name: '获取门店的Pos机支付设置列表',
  key: 'getPosPaymentList',
  newer: 'api/v1/PayInterfaceSetting/getclientpaysetting',
  send: 'get',
  answer: withRows(),
})

/** `type` is 1 for HarlunePay and 2 for UnionPay. */
export const getPayAccountList = call<{ type: 1 | 2 }, unknown, Rows<MerchantAccount>>({
  name: '获取银联/HarlunePay账号列表',
  key: 'getPayAccountList',
  newer: 'api/v1/PayInterfaceSetting/getaccountlist',
  send: 'get',
  answer: withRows(),
})

/** Whose account it is: a branch's own with a `PosclientId` of 0, else the till's. */
export interface PayPlace {
  BranchId: number
  PosclientId: number
}

/** Without a number, there is no account any more. */
export const updateUnionPayAccountInfo = call<
  PayPlace & { UnionPayCode: string; UnionPayType: number | string }
>({
  name: '更新银联账号信息',
  key: 'updateUnionPayAccountInfo',
  newer: 'api/v1/PayInterfaceSetting/updateunionpay',
  writes: true,
})

export const updateHarlunePayAccountInfo = call<PayPlace & { HrluPayCode: string }>({
  name: '更新HarlunePay账号信息',
  key: 'updateHarlunePayAccountInfo',
  newer: 'api/v1/PayInterfaceSetting/updatehrlupay',
  writes: true,
})
