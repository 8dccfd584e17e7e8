import { call, withRows, type Rows } from '@/bll/call'

/** A single goods and its bundle, one of them given and the other new: for the older back end. */
export interface Bundle {
  IsCreate: boolean
  /** The given one is the bundle. */
  IsFatherItem: boolean
  /** The given one. What follows describes the new one, except for `Qty`. */
  ItemId: number
  Code: string
  Name: string
  ShortName: string
  SalePrice: number | string
  /** At most 10 characters. */
  Mnemonic: string
  UnitId: number
  UnitName: string
  VendorId: number
  /** Single goods in the bundle. */
  Qty: number | string
}

export const addPackageItem = call<Bundle>({
  name: '添加捆绑商品',
  key: 'addPackageItem',
  older: 'qvtool/ClientQVTool/AddPackageItem',
  writes: true,
})

/** A new bundle, for the newer back end. */
export interface ParentBundle {
  /** The single goods. */
  ItemId: number
  ParentId: 0
  ParentItemCode: string
  ParentSalePrice: number | string
  ParentItemName: string
  ParentUnitId: number
  /** Single goods in the bundle. */
  Qty: number | string
}

export const addPackageItemNew = call<ParentBundle>({
  name: '添加捆绑商品',
  key: 'addPackageItemNew',
  newer: 'api/v1/itemdetail/createparent',
  writes: true,
})

/** Replaces the components that a combination goods is made of. */
export const itemPackageSplitSave = call<{
  Id: number
  sheetDetails: { ItemId: number; Qty: string; ConversionRetio: string }[]
}>({
  name: '组合商品保存',
  key: 'itemPackageSplitSave',
  newer: 'api/v1/itempackagesplit/save',
  writes: true,
})

export interface Component {
  ItemId?: number
  /** The goods, where there is no `ItemId`. */
  Id?: number
  Code: string
  Name: string
  Qty: number
  ConversionRetio: number
}

export const queryItemPackageSplitDetail = call<{ ItemId: number }, unknown, Rows<Component>>({
  name: '查询成分商品明细',
  key: 'queryItemPackageSplitDetail',
  newer: 'api/v1/itempackage/queryitempackagesplitdetail',
  answer: withRows(),
})

/** The packages that a goods may be counted in; `Factor` is what one holds. */
export const getItempackageDetail = call<
  { ItemId: number },
  { Id: number; Code: string; UnitName: string; Factor: number }[]
>({
  name: '获取商品多包装设置',
  key: 'getItempackageDetail',
  older: 'qvtool/clientqvtool/QueryItemPackageDetail',
  cacheTime: 120,
  has: { Data: [] },
})

export const updateItemPackFactor = call<{ ItemId: number; PackFactor: number }>({
  name: '更新商品进货规格字段',
  key: 'updateItemPackFactor',
  older: 'qvtool/ClientQVTool/UpdateItemPackFactor',
  writes: true,
  showLoading: false,
})

/** A further barcode of the same goods. */
export interface ExtraCode {
  Id: number
  Code: string
}

export const getItemMultiCodeIndex = call<{ ItemId: number }, unknown, Rows<ExtraCode>>({
  name: '获取一品多码',
  key: 'getItemMultiCodeIndex',
  newer: 'api/v1/itemmultcode/index',
  answer: withRows(),
})

// These two take the goods' id as text only.
const withTextId = (params: { ItemId: number }) => ({ ...params, ItemId: String(params.ItemId) })

export const createItemMultiCode = call<{ ItemId: number; AddItems: string[] }>({
  name: '新增一品多码',
  key: 'createItemMultiCode',
  newer: 'api/v1/itemmultcode/Create',
  writes: true,
  ask: withTextId,
})

export const deleteItemMultiCode = call<{ ItemId: number; DeleteItems: number[] }>({
  name: '删除一品多码',
  key: 'deleteItemMultiCode',
  newer: 'api/v1/itemmultcode/Delete',
  writes: true,
  ask: withTextId,
})

export const getItemCodes = call<{ ItemId: number }, unknown, Rows<ExtraCode>>({
  name: '获取商品一品多码',
  key: 'getItemCodes',
  older: 'qvtool/ClientQVToolItemMultCode/GetItemMultCode',
  answer: withRows(),
})

export const saveItemCodes = call<{
  ItemId: number
  DeleteItems: number[]
  AddItems: string[]
}>({
  name: '保存商品一品多码',
  key: 'saveItemCodes',
  older: 'qvtool/ClientQVToolItemMultCode/SaveItemMultCode',
  writes: true,
})
