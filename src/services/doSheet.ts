import type { DocumentLine } from '@/bll/product/line'
import { distributionCalls, type DistributionHeader, type QuotedRow } from './distributionCalls'
import { goodsCall, importCall } from './sheetCalls'

const newer = 'api/v1/chain/sheet/do/'

const calls = distributionCalls({
  code: 'DO',
  newer,
  list: ['查询调拨单列表DO', 'getDOSheetList'],
  detail: ['查询调拨单详情', 'getDOSheetDetail'],
  approve: ['审核调拨单DO', 'approveDOSheet'],
  add: ['新增调拨单DO', 'addDOSheet'],
  edit: ['编辑调拨单DO', 'editDOSheet'],
  remove: ['删除调拨单DO', 'deleteDOSheet'],
  quotable: ['查询调拨单引用的要货单的列表', 'getRefYHSheetList'],
  quoted: ['查询调拨单引用的要货单的详情', 'getRefYHSheetDetail'],
})

/** Documents by which a branch, mostly the head office, ships goods to another one. */
export const {
  list: getDOSheetList,
  detail: getDOSheetDetail,
  approve: approveDOSheet,
  add: addDOSheet,
  edit: editDOSheet,
  remove: deleteDOSheet,
  quotable: getRefYHSheetList,
} = calls

/** A requisition, whose lines remember how much was asked for. */
export async function getRefYHSheetDetail(row: QuotedRow) {
  const reply = await calls.quoted(row)
  if (reply?.Code !== 0) return reply
  return { ...reply, lines: reply.lines.map((line) => ({ ...line, OriginalQty: line.Qty })) }
}

type Branches = Pick<DistributionHeader, 'BranchId' | 'DBranchId'>

export const queryDOItem = goodsCall<Branches & { BusinessWay: -1; WarehouseId?: number }>(
  ['调拨单查询商品', 'queryDOItem'],
  newer,
)

/** Goods that become lines may tell what they cost by a name of their own. */
export const withPurchasePrice = (goods: DocumentLine): DocumentLine => ({
  ...goods,
  PurcPrice: goods.PurcPrice ?? goods.ItemPurcPrice,
})

export const DOImportItem = importCall<Branches>(
  ['调拨单导入商品', 'DOImportItem'],
  `${newer}generasheetdetail`,
  withPurchasePrice,
)
