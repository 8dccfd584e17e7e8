import { call, ofTenant } from '@/bll/call'
import type { DocumentLine } from '@/bll/product/line'
import { detailOf, listOf, removeOf, type BrandHeader } from './deliveryCalls'
import { formatImage } from './product/reshape'
import { saveCall, type StoredFields } from './sheetCalls'

/** What a receipt says of goods that the brand tenant has shipped. */
export interface ReceiptHeader extends BrandHeader {
  /** Number and id of the shipment. */
  VoucherNo: string
  VoucherNoId: number | null
}

export const getQueryWRSheetList = listOf(
  {
    name: '配送收货首页获取单据数据',
    key: '_getQueryWRSheetList',
    older: 'qvtool/ClientQVTool/QueryWRSheetList',
  },
  'WRSheetList',
)

export const getQueryWRSheetDetail = detailOf<ReceiptHeader>({
  name: '查询配送收货单明细',
  key: 'getQueryWRSheetDetail',
  older: 'qvtool/ClientQVTool/QueryWRSheetDetail',
})

const saveReceipt = saveCall({
  name: '提交保存配送收货单据',
  key: 'getSaveWRSheets',
  older: 'qvtool/ClientQVTool/SaveWRSheets',
})

export const getSaveWRSheets = (record: object) => saveReceipt({ ...record, IsJoinTenant: true })

const approveReceipt = call<StoredFields & ReceiptHeader>({
  name: '审核配送收货单据',
  key: 'getApproveWRSheets',
  older: 'qvtool/ClientQVTool/ApproveWRSheets',
  writes: true,
  ask: ({ Id, ModifiedCount, SheetNo, VoucherNo, VoucherNoId }) => ({
    Id,
    ModifiedCount,
    SheetNo,
    VoucherNo,
    VoucherNoId,
    TransNo: 'WR',
  }),
})

export async function getApproveWRSheets(receipt: StoredFields & ReceiptHeader) {
  const reply = await approveReceipt(receipt)
  // The back end leaves the place for the number unfilled.
  return reply && { ...reply, Message: reply.Message?.replace('[{0}]', '') }
}

export const getDeltetWRSheets = removeOf(
  {
    name: '删除配送收货单据',
    key: 'getDeltetWRSheets',
    older: 'qvtool/ClientQVTool/DeltetWRSheets',
  },
  'WR',
)

/** What the brand tenant has shipped. */
export const getRequireWPSheetList = listOf(
  {
    name: '获取配送单据数据',
    key: 'getQueryWPSheetList',
    older: 'qvtool/ClientQVTool/QueryWPSheetList',
  },
  'WPSheetList',
)

export const getQueryWPSheetDetail = detailOf<BrandHeader>({
  name: '查询配送单明细',
  key: 'getQueryWPSheetDetail',
  older: 'qvtool/ClientQVTool/QueryWPSheetDetail',
  ask: ofTenant,
})

/** A purchase receipt, from whose goods a price adjustment can begin, at the prices of this branch. */
export const getQueryPISheetDetail = call<
  { SheetId: number; BranchId?: number },
  unknown,
  { StockSheetDetailList: DocumentLine[] }
>({
  name: '查询采购收货单明细',
  key: 'getQueryPISheetDetail',
  older: 'qvtool/ClientQVTool/QueryPISheetDetail',
  cacheTime: 180,
  ask: ofTenant,
  answer(reply) {
    formatImage(reply.StockSheetDetailList)
    return reply
  },
  has: { StockSheetDetailList: [] },
})
