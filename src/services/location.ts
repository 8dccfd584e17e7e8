/*
 * Keeps the places on a branch's shelves and ties goods to them. Places are listed, created,
 * edited and deleted by one group of calls; the goods are looked up by another, then put on a
 * place or released from it by their ids. Both lists and the creation of a place go through the
 * same helper, which fixes the warehouse at 0.
 */
import { call, listCall, type PageAsk, type Sort } from '@/bll/call'
import type { Params } from '@/bll/parameter'
import { formatItem, formatImage } from './product/reshape'

/** A place on the shelves of a branch. */
export interface ItemLocation {
  Id: number
  /** The branch's code with four digits of its own. */
  Code: string
  Name: string
  BranchId: number
  WarehouseId: number
}

const byCode: Sort = [{ Name: 'Code', Direction: true }]
/**
 * WarehouseId stands after the spread, so 0 wins over whatever the caller passes: { BranchId: 3,
 * WarehouseId: 5 } goes out with 0.
 */
const inNoWarehouse = (params: object): Params => ({ ...params, WarehouseId: 0 })

export const getLocationList = listCall<
  PageAsk & { BranchId: number; Query: string },
  ItemLocation
>({
  name: '获取库位列表',
  key: 'getLocationList',
  newer: 'api/v1/ItemLocation/index',
  // A Sort within the query would be replaced here, so pages keep one order by code.
  ask: (query) => inNoWarehouse({ ...query, Sort: byCode }),
})

export const createLocation = call<Pick<ItemLocation, 'Code' | 'Name' | 'BranchId'>>({
  name: '新增库位',
  key: 'createLocation',
  newer: 'api/v1/ItemLocation/create',
  writes: true,
  ask: inNoWarehouse,
})

export const editLocation = call<Omit<ItemLocation, 'WarehouseId'>>({
  name: '编辑库位',
  key: 'editLocation',
  newer: 'api/v1/ItemLocation/edit',
  writes: true,
})

/**
 * The Id has its slot in the path, and Data can be null, so check it before use.
 */
export const getLocationDetail = call<{ Id: number }, ItemLocation | null>({
  name: '获取库位详情',
  key: 'getLocationDetail',
  newer: 'api/v1/ItemLocation/{+Id}',
  send: 'get',
})

export const deleteLocation = call<{ Ids: number[] }>({
  name: '删除库位',
  key: 'deleteLocation',
  newer: 'api/v1/ItemLocation/delete',
  writes: true,
})

/** A goods with its place in a branch, if it has one, and the stock at which it is ordered again. */
export interface PlacedGoods {
  ItemId: number
  ItemCode: string
  ItemName: string
  SelfCode?: string | null
  UnitName?: string | null
  ItemLocationId?: number | null
  MinStock?: number | null
  /** What fills the place. */
  MaxStock?: number | null
}

export const getLocationProducts = listCall<
  PageAsk & { BranchId: number; Query: string; CategoryIds: number[]; BrandIds: number[] },
  PlacedGoods,
  { ResultType?: number }
>({
  name: '查询库位商品',
  key: 'getLocationProducts',
  newer: 'api/v1/item/query',
  ask: (query) => inNoWarehouse({ ...query, Sort: byCode }),
  // Both helpers are called for what they do to the rows in place; their results aren't used.
  answer(reply) {
    formatItem(reply.rows)
    formatImage(reply.rows)
    return reply
  },
})

/** Puts goods on a place, whatever place they had. */
export const saveProductLocation = call<{
  BranchId: number
  ItemLocationId: number
  ItemStockIndicatorDetail: { ItemId: number; MinStock: number; MaxStock: number }[]
}>({
  name: '保存商品库位',
  key: 'saveProductLocation',
  newer: 'api/v1/ItemStockIndicator/create',
  writes: true,
})

export const cancelProductLocation = call<{
  BranchId: number
  ItemLocationId: number
  ItemIds: number[]
}>({
  name: '取消商品库位绑定',
  key: 'cancelProductLocation',
  newer: 'api/v1/ItemStockIndicator/delete',
  writes: true,
})
