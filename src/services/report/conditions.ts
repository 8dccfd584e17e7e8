import { listCall, type PageAsk } from '@/bll/call'
import type { Choice } from '@/common/pickers'

/** The kinds of documents, which have a code in place of an id. */
export const transNoTypeQuery = listCall<PageAsk & { Query: string; Type?: string }, Choice>({
  name: '业务类型查询',
  key: 'transNoTypeQuery',
  newer: 'api/v1/SheetNo/query',
  answer: (reply) => ({
    ...reply,
    rows: reply.rows.map((type) => ({ ...type, Id: type.Code ?? '' })),
  }),
})
