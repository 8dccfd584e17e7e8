/*
 * Declares the calls behind the member pickers: categories, as a searched page or as one whole
 * list, and members by a search text.
 */
import { call, listCall, withRows, type PageAsk, type Rows, type Sort } from '@/bll/call'
import type { Choice } from '@/common/pickers'

export const queryMemberCategory = listCall<PageAsk & { Query?: string }, Choice>({
  name: '查询会员类别',
  key: 'queryMemberCategory',
  newer: 'api/v1/MemberCategory/Query',
  showLoading: false,
})

export const getMemberCategoryList = call<void, unknown, Rows<Choice>>({
  name: '获取会员类别列表',
  key: 'getMemberCategoryList',
  older: 'qvtool/ClientQVTool/GetMemberCategoryList',
  cacheTime: 200,
  answer: withRows('MemberCategoryList'),
})

export const getMemberListNew = listCall<PageAsk & { Query: string; Sort?: Sort }, Choice>({
  name: '查询会员列表',
  key: 'getMemberListNew',
  newer: 'api/v1/member/query',
  cacheTime: 180,
  // Stands after the spread, so pages hold 20 members whatever `PageSize` the caller passes.
  ask: (params) => ({ ...params, PageSize: 20 }),
})
