import { call, listCall, withLines, type PageAsk, type Sort } from '@/bll/call'
import type { Numeric } from '@/common/numberFormat'
import type { PriceAdjustLine } from './product'
import { formatItem, nameGoods, readStatus } from './product/reshape'

interface CostAdjustLine {
  /** Of the line; 0 until it is stored. */
  Id?: number
  /** 0 removes a stored line. */
  ItemId: number
  PurcPrice: Numeric
  /** Before the adjustment. */
  CostPrice: Numeric
  NewCostPrice: Numeric
  /** In stock. */
  Qty: Numeric
}

/** A line with the names of its goods. */
export type CostLine = CostAdjustLine & PriceAdjustLine

interface CostAdjustSheet {
  /** Where the new cost prices hold; -1 stands for all branches. A stored sheet may have none. */
  Branchs?: number[]
  CostAdjustSheetDetails: CostAdjustLine[]
  Memo: string
}

interface SavedCosts {
  Id: number
  SheetNo: string
}

const path = (verb: string) => `api/v1/CostAdjustSheet/${verb}`

export const getCostPriceAdjustSheet = listCall<
  PageAsk & {
    /** A part of the number. */
    Query: string
    /** -1 all, 0 unapproved, 1 approved. */
    Status: number
    BeginDate: string
    EndDate: string
    BranchId: number
    Sort: Sort
  },
  { Id: number; SheetNoFormat: string; Status: number; OperName: string; OperDate: string }
>({
  name: '获取成本调价单列表',
  key: 'getCostPriceAdjustSheet',
  newer: path('index'),
  cacheTime: 180,
  answer(reply) {
    readStatus(reply.rows)
    return reply
  },
})

export const deleteCostPriceAdjustSheet = call<{ Id: number }>({
  name: '删除成本调价单',
  key: 'deleteCostPriceAdjustSheet',
  newer: path('delete'),
  writes: true,
})

export const getCostPriceAdjustSheetDetails = call<
  { Id: number },
  {
    Id: number
    ModifiedCount: number
    /** 0 unapproved, 1 approved. */
    Status?: number
    /** May be missing where the costs hold in all branches. */
    Branchs?: { Id: number; Name: string }[]
    Memo: string | null
    CostAdjustSheetDetails: CostLine[] | null
  } | null
>({
  name: '查询成本调价单详情',
  key: 'getCostPriceAdjustSheetDetails',
  newer: path('{+Id}'),
  send: 'get',
  answer(reply) {
    nameGoods(reply.Data?.CostAdjustSheetDetails)
    readStatus([reply.Data ?? {}])
    return withLines(reply, reply.Data?.CostAdjustSheetDetails)
  },
})

export const addCostPriceAdjustSheet = call<
  CostAdjustSheet & {
    /** Approves the sheet at once. */
    ApproveSheet?: boolean
  },
  SavedCosts
>({
  name: '新增成本调价单',
  key: 'addCostPriceAdjustSheet',
  newer: path('create'),
  writes: true,
  adds: true,
})

export const editCostPriceAdjustSheet = call<
  CostAdjustSheet & { Id: number; ModifiedCount: number },
  SavedCosts
>({
  name: '编辑成本调价单',
  key: 'editCostPriceAdjustSheet',
  newer: path('edit'),
  writes: true,
})

export const approveCostPriceAdjustSheet = call<{ Id: number; ModifiedCount: number }>({
  name: '审核成本调价单',
  key: 'approveCostPriceAdjustSheet',
  newer: path('approve'),
  writes: true,
})

/** Each goods comes as a line whose new cost is still the old one. */
export const queryCostPriceAdjustSheetItem = listCall<
  PageAsk & { CategoryIds: number[]; BrandIds: number[]; Query: string; BranchIds: number[] },
  CostLine
>({
  name: '成本调价单查询商品',
  key: 'queryCostPriceAdjustSheetItem',
  newer: path('queryselectitem'),
  answer(reply) {
    formatItem(reply.rows)
    for (const row of reply.rows) {
      Object.assign(row, { Qty: row.StockQty, NewCostPrice: row.CostPrice })
    }
    return reply
  },
})
