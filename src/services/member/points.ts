import { call } from '@/bll/call'
import type { OfMember } from './profile'

/** What a member can have for points. Further fields go back with it. */
export interface MemberGift {
  Id: number
  ItemName: string
  ItemImagePath?: string | null
  /** So many pieces cost `Score` points. */
  Qty: number
  Score: number
  /** The most pieces at once. */
  LimiteQty: number
}

export interface MemberAccount {
  MemberId?: number | null
  MemberCode?: string | null
  CardNo?: string | null
  Name?: string | null
  Phone?: string | null
  MemberCategoryName?: string | null
  RemainScore?: number | null
  MemberGifts?: MemberGift[] | null
}

/** One member, by card or phone number. */
export const getMemberList = call<
  { MemberCode: string; isQueryGift: boolean },
  unknown,
  MemberAccount
>({
  name: '查询会员/查询会员和能兑换的礼品',
  key: 'getMemberList',
  older: 'qvtool/member/GetByMemberCode',
})

/** Answers what the member has now. `RemainScore` is what the operator saw. */
export const updateScore = call<OfMember & { Score: number; RemainScore: number }, number | null>({
  name: '积分充减',
  key: 'updateScore',
  older: 'qvtool/member/MemberScoreUpdate',
  writes: true,
  adds: ({ MemberId }) => MemberId,
})

/** Answers what the member has now. */
export const exchangeScore = call<
  OfMember & { MemberGifts: (MemberGift & { PerScore: number })[] },
  number | null
>({
  name: '积分兑换',
  key: 'exchangeScore',
  older: 'qvtool/member/MemberScoreExchange',
  writes: true,
  adds: ({ MemberId, MemberGifts }) => [MemberId, ...MemberGifts.map(({ Id }) => Id)].join(),
})
