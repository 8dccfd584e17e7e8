import { call, withRecord } from '@/bll/call'
import type { DocumentLine } from '@/bll/product/line'
import { getHostType } from '@/common/config'
import type { Edition } from '@/common/edition'
import { formatImage } from './product/reshape'

/** The tenant's wholesale settings: "Y" and "N" by code. */
export const getPFSetting = call<void, { Code: string; Value: string }[]>({
  name: '批发设置参数',
  key: 'getPFSetting',
  older: 'qvtool/clientqvtool/GetWholesaleSetting',
  cacheTime: 60,
  // The database fills short codes up with blanks.
  answer: ({ Data, ...reply }) => ({
    ...reply,
    Data: (Data ?? [])
      .filter(({ Code }) => Code)
      .map((entry) => ({ ...entry, Code: entry.Code.trim() })),
  }),
})

interface ShareTokenRequest {
  SheetId: number
  BranchId: number
  CustomerId: number
}

/** Answers what opens the document to whoever has it. */
export const getPFOrderToken = call<ShareTokenRequest, string | undefined>({
  name: '获取批发订单详情的token',
  key: 'getPFOrderToken',
  older: 'qvtool/WholesalePre/CreateQrCode',
  answer: (reply) => ({
    ...reply,
    Data: (reply.Data as unknown as { Token?: string } | null)?.Token,
  }),
})

export const getPFOrderOnlyToken = call<ShareTokenRequest, string | undefined>({
  name: '获取批发订单详情的token(只获取token)',
  key: 'getPFOrderOnlyToken',
  older: 'qvtool/WholesalePre/Token',
})

/** A document as its customer may see it. */
export interface SharedWholesaleSheet {
  Master: {
    SheetNoFormat: string
    BranchName: string
    WarehouseName?: string
    CustomerName?: string
    WorkerName?: string
    Discount?: number
    Memo?: string
  }
  Detail: DocumentLine[]
}

/** Asks the back end of the edition whose tenant has shared the document. */
export async function getPFDetailByToken(
  params: { token: string },
  useCache: boolean,
  edition: Edition | undefined,
) {
  const reply = await call<{ token: string }, SharedWholesaleSheet>({
    name: '通过缓存token获取批发订单详情',
    key: 'getPFDetailByToken',
    older: 'qvtool/WholesalePre/QuerySheetInfoByCode',
    hostType: getHostType(edition),
    send: 'getWithoutCom',
    cacheTime: 200,
    answer(answer) {
      formatImage(answer.Data?.Detail)
      return withRecord(answer, answer.Data?.Master)
    },
    has: { Data: { Detail: [] } },
  })(params, useCache)
  return reply?.Message?.includes('过期') ? { ...reply, Message: '订单信息已过期' } : reply
}
