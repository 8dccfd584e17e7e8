import { call, listCall, withLines, type PageAsk } from '@/bll/call'
import type { DocumentLine } from '@/bll/product/line'
import { isVarsen } from '@/common/edition'
import { session } from '@/common/session'
import { formatImage, withImages } from './product/reshape'
import {
  asRows,
  endOf,
  isNew,
  type SheetGoodsQuery,
  type SheetListQuery,
  type SheetRow,
} from './sheetCalls'

/**
 * Where the goods of a price list come from: 1 a price adjustment, 2 a promotion, 3 the operator's
 * choice, 4 all fresh goods.
 */
export type ScaleSheetType = '1' | '2' | '3' | '4'

/** Fresh goods, at the price that the scales get. */
export interface ScaleGoods extends DocumentLine {
  /** Of its line in a stored price list. */
  DetailSheetId?: number
}

interface TransferScaleLine {
  Id?: number
  TransferScaleItemId: number
  SpecialPrice: DocumentLine['Price']
}

/** A price list for the scales of one branch. */
export interface TransferScaleSheetRecord {
  BranchId: number
  QVTransferScaleSheetDetail: TransferScaleLine[]
  // From when the prices count, as yyyy-mm-dd and hh:mm.
  EffectiveDate: string
  EffectiveTime: string
  /** Empty until it has been stored. */
  Id: string
  SheetType: ScaleSheetType
  IsClearingScale: boolean
  // The price adjustment or promotion that it quotes.
  VoucherNoId?: string
  VoucherNo?: string
}

const row = (name: string, key: string, verb = key) => ({
  name,
  key,
  older: `qvtool/transferscale/${verb}`,
  cacheTime: 180,
})

export const QueryTransferScaleSheet = listCall<SheetListQuery, SheetRow>({
  ...row('传秤首页获取单据数据', 'QueryTransferScaleSheet'),
  ask: ({ begin, end, ...query }) => ({
    ...query,
    BranchId: isVarsen() ? session.reportselectBranchId : session.homeselectBranchId,
    StartDate: begin,
    EndDate: endOf(end),
  }),
  answer: asRows,
})

export const DeleteTransferScaleSheet = call<{ SheetId: number }>({
  ...row('删除传秤单', 'DeleteTransferScaleSheet'),
  writes: true,
})

/** Price adjustments are 1, promotions 2. */
export type QuotedType = 1 | 2

interface ImportQuery extends PageAsk {
  BranchId: number
  SheetType: QuotedType
  SheetNo: string
}

/** Here 2 is approved too, which elsewhere is 1 alone. */
const ALSO_APPROVED = 2

export const QueryImportSheetList = listCall<ImportQuery, SheetRow>({
  ...row('传秤单引用单据', 'QueryImportSheetList'),
  answer: (reply) => ({
    ...reply,
    rows: reply.rows.map((sheet) =>
      sheet.Status === ALSO_APPROVED ? { ...sheet, stateName: '已审核' } : sheet,
    ),
  }),
})

export const QueryImportSheetDetail = call<
  { SheetId: number; SheetType: QuotedType; BranchId: number },
  ScaleGoods[] | null
>({
  ...row('传秤单引用单据明细', 'QueryImportSheetDetail'),
  answer(reply) {
    formatImage(reply.Data)
    return reply
  },
})

/** Each branch has its own prices. */
export const QueryTransferScaleItem = listCall<
  SheetGoodsQuery & { BranchId: number },
  ScaleGoods,
  { ResultType?: number }
>({
  ...row('传秤商品查询', 'QueryTransferScaleItem'),
  ask: ({ isPrecise, ...query }) => ({ ...query, IsPreciseQuery: isPrecise }),
  answer: withImages,
})

interface StoredScaleSheet {
  QVTransferScaleSheet: Pick<
    TransferScaleSheetRecord,
    'BranchId' | 'SheetType' | 'IsClearingScale'
  > & {
    SheetNoFormat: string
    /** 1 is approved. */
    Status: number
    /** With the time. */
    EffectiveDate: string
  }
  QVTransferScaleSheetDetail: ScaleGoods[]
}

export const QueryTransferScaleSheetDetail = call<
  { SheetId: number; BranchId: number },
  StoredScaleSheet
>({
  ...row('传秤单明细查询', 'QueryTransferScaleSheetDetail'),
  answer(reply) {
    const { QVTransferScaleSheet: header, QVTransferScaleSheetDetail: lines } = reply.Data ?? {}
    formatImage(lines)
    return withLines(reply, header && lines)
  },
})

export const SaveTransferScaleSheet = call<TransferScaleSheetRecord, { Id?: number } | null>({
  ...row('传秤单保存', 'SaveTransferScaleSheet'),
  writes: true,
  adds: isNew,
})

export const ApproveTransferScaleSheet = call<{ BranchId: number; SheetId: number }>({
  ...row('传秤单审核', 'ApproveTransferScaleSheet'),
  writes: true,
})

/** Whether scales may get the prices of promotions: "Y" or "N". */
export const IsSupportSpecialPrice = call<void, string>(
  row('是否允许特价传秤', 'IsSupportSpecialPriceDownstream'),
)

/** Some goods come without what a line of a price list needs. */
export const QueryAllFreshItems = call<{ BranchId: number }, ScaleGoods[]>({
  ...row('查询全部生鲜商品', 'QueryAllFreshItems', 'GetAllTransferScaleFreshItem'),
  answer: ({ Data, ...reply }) => ({
    ...reply,
    Data: (Data ?? []).map((goods) => ({
      ...goods,
      ItemId: goods.ItemId || Number(goods.Id),
      Price: goods.Price || 0,
      DetailSheetId: goods.DetailSheetId || 0,
    })),
  }),
})
