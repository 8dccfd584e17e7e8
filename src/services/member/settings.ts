import { call } from '@/bll/call'

/** How the tills treat members, by name; "Y" and "N" are switches. The app knows some of them. */
export type MemberSetting = Record<string, string | number | null>

export const getMemberSet = call<void, MemberSetting>({
  name: '获取会员设置',
  key: 'getMemberSet',
  newer: 'api/v1/MemberSetting/index',
  send: 'get',
  cacheTime: 180,
  has: { Data: {} },
})

export const saveMemberSet = call<MemberSetting>({
  name: '保存会员设置',
  key: 'saveMemberSet',
  newer: 'api/v1/MemberSetting/save',
  writes: true,
})
