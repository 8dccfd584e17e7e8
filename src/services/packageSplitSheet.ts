import { call, listCall } from '@/bll/call'
import type { DocumentLine } from '@/bll/product/line'
import { formatItem, nameGoods } from './product/reshape'
import { sheetCalls, type SheetGoodsQuery, type SheetHeader } from './sheetCalls'

/** What a document says by which a shop makes a goods of others: they are its lines. */
export interface ProcessingHeader extends SheetHeader {
  /** The finished goods. */
  ItemId: number
  Code: string
  Name: string
  SelfCode?: string
  ImagePath?: string
  /** How many were made. */
  Qty: number
}

const newer = 'api/v1/PackageSplitSheet/'

export const {
  list: getPackageSplitSheetIndex,
  detail: getPackageSplitSheetDetail,
  add: createPackageSplitSheet,
  edit: editPackageSplitSheet,
  remove: deletePackageSplitSheet,
  approve: approvePackageSplitSheet,
} = sheetCalls<ProcessingHeader>({
  code: 'JG',
  newer,
  idField: 'id',
  linesField: 'SheetDetails',
  tellsDay: true,
  always: { Query: '' },
  list: ['获取组合拆分单列表', 'getPackageSplitSheetIndex'],
  detail: ['获取组合拆分单详情', 'getPackageSplitSheetDetail'],
  add: ['组合拆分单新增', 'createPackageSplitSheet'],
  edit: ['组合拆分单编辑', 'editPackageSplitSheet'],
  remove: ['删除组合拆分单', 'deletePackageSplitSheet'],
  approve: ['审核组合拆分单', 'approvePackageSplitSheet'],
})

/** Goods that are made of others when a document says so. */
const COMBINED = 'U'

export const queryPackageSplitItem = listCall<SheetGoodsQuery, DocumentLine>({
  name: '选择组合商品',
  key: 'queryPackageSplitItem',
  newer: `${newer}queryselectitem`,
  ask: ({ isPrecise = false, ...query }) => ({
    ...query,
    Precise: isPrecise,
    ItemType: COMBINED,
    Sort: [{ Name: 'Code', Direction: true }],
    Quries: [],
    IsManyQuery: false,
    ItemMode: 0,
    IsAllowPackageCodeQuery: false,
    MeasureFlag: '',
    LimitStatus: [],
    TransNo: '',
  }),
  answer(reply) {
    formatItem(reply.rows)
    for (const goods of reply.rows) goods.Price = Number(goods.PurcPrice ?? 0)
    return reply
  },
})

/** One of the goods that a finished one is made of. */
export interface Component extends DocumentLine {
  /** So many go into one. */
  RecipeQty: number
  CostPrice: number
}

export const queryPackageSplitItemDetail = call<{ itemId: number }, Component[]>({
  name: '获取组合商品明细',
  key: 'queryitemdetail',
  newer: `${newer}queryitemdetail`,
  answer(reply) {
    nameGoods(reply.Data)
    for (const component of reply.Data ?? []) {
      const { DetailItemId, Qty } = component as Component & { DetailItemId: number }
      Object.assign(component, { ItemId: DetailItemId, RecipeQty: Qty })
    }
    return reply
  },
  has: { Data: [] },
})
