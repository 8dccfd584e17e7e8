import { call, withRecord, withRows, type CallRow, type Rows } from '@/bll/call'
import type { Numeric } from '@/common/numberFormat'
import type { ResponseEnvelope } from '@/common/records'

/** A recharge that was paid or credited without the other. */
export interface AbnormalRecharge {
  Id: number
  /** 1 money, 3 a service; others have only a name. */
  TransType: number
  TransTypeName?: string | null
  CreateDate: string
  Phone: string | null
  /** The number of the card. */
  Code: string | null
  RealPay: Numeric
}

/** Both as texts. */
export interface OneRecharge {
  QueryWriteId: string
  TransType: string
}

/** What is done about them, under the name that both back ends know. */
const writeOffCall = <Ask extends object | void, Data = unknown, Fields = unknown>(
  action: string,
  row: CallRow<Ask, ResponseEnvelope<Data> & Fields>,
) =>
  call<Ask, Data, Fields>({
    ...row,
    newer: `qvtool/writeoff/${action}`,
    older: `qvtool/ClientQVToolWriteOff/${action}`,
  })

export const QueryWriteOff = writeOffCall<void, unknown, Rows<AbnormalRecharge>>('QueryWriteOff', {
  name: 'Ostrel核销列表',
  key: 'QueryWriteOff',
  cacheTime: 200,
  answer: withRows(),
  has: { rows: [{ RealPay: 0 }] },
})

export interface RechargeDetail {
  result: {
    Name: string | null
    Phone: string | null
    Code: string | null
    SavingRemainAmt: Numeric
    OrderNo: string
    CreateDate: string
    RealPay: Numeric
  }
  /** What the member recharged in the last seven days. */
  detiles?: { Name: string; OperDate: string; RealAmount: Numeric }[] | null
  /** The service that was recharged, and how often it can still be used. */
  service?: { Name: string; RemainQty: Numeric } | null
}

export const WriteOffDetail = writeOffCall<OneRecharge, RechargeDetail>('QueryWriteOffDetail', {
  name: 'Ostrel核销详情',
  key: 'QueryWriteOffDetail',
  cacheTime: 200,
  answer: (reply) => withRecord(reply, reply.Data?.result),
})

/** Credits it. */
export const WriteOff = writeOffCall<OneRecharge>('WriteOff', {
  name: 'Ostrel核销',
  key: 'WriteOff',
  writes: true,
})

/** Voids it. */
export const CancelWriteOff = writeOffCall<OneRecharge>('CancelWriteOff', {
  name: '会员取消核销',
  key: 'CancelWriteOff',
  writes: true,
})
