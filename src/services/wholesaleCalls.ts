import { call, listCall } from '@/bll/call'
import type { DocumentLine } from '@/bll/product/line'
import { formatFloatOfNum } from '@/common/numberFormat'
import type { QuoteQuery } from './quoteCalls'
import {
  asRows,
  goodsCall,
  importCall,
  newerSheet,
  newestFirst,
  sheetCalls,
  withoutDashes,
  withoutTimes,
  type GoodsReply,
  type Names,
  type RecognisedGoods,
  type SheetGoodsQuery,
  type SheetHeader,
  type SheetRow,
  type StoredSheet,
} from './sheetCalls'

/** What documents say that are made out to a wholesale customer. */
export interface CustomerHeader extends SheetHeader {
  CustomerId: number
  WarehouseId: number
  /** The salesman. */
  WorkerId: number
  /** Number of the document that this one quotes, without dashes. */
  VoucherNo?: string
  /** Percent of the usual prices, where whole documents have a rate. */
  Discount?: number
  // Told of stored documents.
  CustomerCode?: string
  CustomerName?: string
  CustomerPhone?: string
  CustomerAddress?: string
  WarehouseName?: string
  WorkerName?: string
  ApproverName?: string
  /** What the customer owes, and how much that may be. Without a line, nobody asks. */
  SumNoPayAmount?: number
  CreditLine?: number | null
}

type GoodsAsk = Pick<CustomerHeader, 'CustomerId' | 'Discount'> &
  Partial<Pick<CustomerHeader, 'BranchId' | 'WarehouseId'>>

interface WholesaleNames extends Omit<
  Parameters<typeof sheetCalls>[0],
  'code' | 'newer' | 'linesField' | 'always'
> {
  goods: Names
  import: Names
}

const LINES = 'WhslesaleSheetDetails'
const area = (code: string) => `api/v1/Whslesale/sheet/${code.toLowerCase()}/`

export type WholesaleCalls = ReturnType<typeof wholesaleCalls>

/** The calls of a family that is made out to customers. All editions share one back end for them. */
export function wholesaleCalls(code: 'SE' | 'SW' | 'SR', names: WholesaleNames) {
  const newer = area(code)
  const search = goodsCall<GoodsAsk & { BusinessWay: number; IsStock: string }>(names.goods, newer)
  const importLines = importCall<Pick<GoodsAsk, 'BranchId' | 'CustomerId'>>(
    names.import,
    `${newer}generasheetdetail`,
  )

  return {
    ...sheetCalls<CustomerHeader>({
      ...names,
      code,
      newer,
      linesField: LINES,
      always: { CustomerId: 0 },
    }),

    /** The goods at the prices of this customer. */
    async goods(query: SheetGoodsQuery & GoodsAsk): Promise<GoodsReply | undefined> {
      const reply = await search({ ...query, BusinessWay: -1, IsStock: '' })
      if (reply?.Code !== 0) return reply
      return { ...reply, rows: reply.rows.map((goods) => atRate(goods, query.Discount)) }
    },

    /** Likewise. A price that was read stays as it was read. */
    async importGoods({
      Discount,
      ...ask
    }: Omit<GoodsAsk, 'WarehouseId'> & { Items: RecognisedGoods[] }) {
      const reply = await importLines(ask)
      if (!reply?.Data) return reply
      const read = new Set(ask.Items.filter(({ Price }) => Price).map(({ Id }) => Id))
      // What a line comes to was reckoned at another price.
      const priced = (line: DocumentLine) =>
        read.has(line.ItemId) ? line : { ...atRate(line, Discount), Amount: undefined }
      return { ...reply, Data: reply.Data.map(priced) }
    },
  }
}

/** A document's rate lowers or raises the customer's own price. */
function atRate(goods: DocumentLine, Discount?: number): DocumentLine {
  const { Price } = goods
  if (!Discount) return { OriginalPrice: Price, ...goods }
  const atOwnRate = formatFloatOfNum((Number(Price) * Discount) / 100, 4)
  return { ...goods, Discount, OriginalPrice: Price, Price: Discount === 100 ? Price : atOwnRate }
}

/** The calls by which a family finds the approved documents that its own may quote. */
export function wholesaleQuoteCalls(code: 'SW' | 'SR', names: { list: Names; detail: Names }) {
  const [name, key] = names.list
  const [detailName, detailKey] = names.detail
  return {
    list: listCall<QuoteQuery, SheetRow>({
      name,
      key,
      newer: `${area(code)}queryrefsheet`,
      cacheTime: 180,
      ask: ({ SheetNo, ...query }) => ({
        ...query,
        Query: withoutDashes(SheetNo),
        IsFilterVoucher: 1,
        Sort: newestFirst,
      }),
      answer: (reply) => withoutTimes(asRows(reply)),
    }),

    detail: call<
      { PullInMasterId: number; SheetNo: string; IsSumNoPayAmount?: true },
      unknown,
      StoredSheet<CustomerHeader>
    >({
      name: detailName,
      key: detailKey,
      newer: `${area(code)}queryrefsheetdetail`,
      cacheTime: 180,
      answer: (reply) => newerSheet(reply, LINES),
    }),
  }
}
