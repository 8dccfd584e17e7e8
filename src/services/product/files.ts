import { call, listCall, type PageAsk, type Sort } from '@/bll/call'
import type { Params } from '@/bll/parameter'
import { pictureUpload } from '@/bll/pictureUpload'
import type { Numeric } from '@/common/numberFormat'
import type { ResponseEnvelope } from '@/common/records'
import { formatImage } from './reshape'

type YesNo = 'Y' | 'N'

/** A goods file. It holds many more fields, which only the goods editor knows. */
export interface Item {
  Id?: number
  /** "99999999" stands for goods without a code of their own. */
  Code: string
  Name: string
  Mnemonic?: string
  SelfCode?: string
  ImagePath?: string | null
  SalePrice?: Numeric
  PurcPrice?: Numeric
  SaleTax?: Numeric
  PurchaseTax?: Numeric
  BatchFlag?: YesNo
  UnifiedWay?: number
  VendorCode?: string
  /** 0 normal, 1 purchase stopped, 2 sale stopped, 3 eliminated. */
  Status?: number | string
  [field: string]: unknown
}

/** Nothing in `ItemData` when the code names no goods. */
export const queryItemDetailByItemCode = call<
  { Code: string; IsQueryStock?: boolean },
  unknown,
  { ItemData?: Item | null }
>({
  name: '通过货号获取商品详情',
  key: 'queryItemDetailByItemCode',
  older: 'qvtool/ClientQVTool/QueryItemDetailByItemCode',
  cacheTime: 3,
  answer(reply) {
    if (reply.ItemData) formatImage([reply.ItemData])
    return reply
  },
})

/** What is edited would otherwise be stored with the picture that stands for none. */
function withoutPlaceholder(reply: ResponseEnvelope<Item | null>) {
  if (reply.Data) formatImage([reply.Data])
  return reply
}

export const getGoodDetail = call<{ Id: number }, Item | null>({
  name: '获取商品详情',
  key: 'getGoodDetail',
  newer: 'api/v1/item/{Id}',
  send: 'get',
  answer: withoutPlaceholder,
})

/** What is known of a code beyond the tenant's own goods. */
export const cloudItemQuery = call<
  { ItemCode: string },
  unknown,
  { ItemData?: { Item?: Item | null } | null }
>({
  name: '搜索云库商品',
  key: 'cloudItemQuery',
  older: 'qvtool/ClientQVTool/clouditemquery',
  cacheTime: 1800,
})

/** Tells a refusal by itself. */
export const getDefaultValues = call<void, unknown, { Item: Item; IsDirectAdjustPrice: unknown }>({
  name: '获取商品档案默认值',
  key: 'DefaultValues',
  older: 'qvtool/ClientQVTool/DefaultValues',
  dataVerify: { messageReplace: '查询商品默认值失败' },
})

/** Another package of a goods that has just been filed. */
export interface PackageTwin {
  /** The new goods is: 0 neither, 1 the small package, 2 the large one. */
  ItemType: 0 | 1 | 2
  Code?: string
  Name?: string
  UnitId?: number
  UnitName?: string
  SalePrice?: Numeric
  /** Small packages in the large one. */
  Qty?: number
  IsExist?: boolean
}

/** Some answers say nothing. */
type NewGoodsId = { ItemId: number } | null

/** The older back end's way to save a goods file, new or not. */
export const getSaveItemInfo = call<
  { Item: Item; [price: string]: unknown },
  NewGoodsId,
  { info?: PackageTwin }
>({
  name: '提交保存新建商品档案',
  key: 'getSaveItemInfo',
  older: 'qvtool/ClientQVTool/SaveItemInfo',
  writes: true,
  ask: (params) => ({ ...params, IsJoinTenant: false }),
  answer: ({ Data, ...reply }) => ({ ...reply, Data: { ItemId: Number(Data) } }),
})

export const createItemInfo = call<Item, NewGoodsId>({
  name: '商品新增保存',
  key: 'createItemInfo',
  newer: 'api/v1/item/createv2',
  writes: true,
})

export const editItemInfo = call<Item>({
  name: '商品编辑保存',
  key: 'editItemInfo',
  newer: 'api/v1/item/editv2',
  writes: true,
})

/** Status 0 restores stopped and eliminated goods. */
export const saveItemStatus = call<{ ItemId: number; Status: 0 | 1 | 2 | 3 }>({
  name: '保存商品状态',
  key: 'SaveItemStatus',
  older: 'qvtool/ClientQVTool/SaveItemStatus',
  writes: true,
})

/** `Data` is a text to add to the message of success. */
export const deleteGoods = call<{ ItemIds: string[] }, string | null>({
  name: '删除商品',
  key: 'deleteGoods',
  newer: 'api/v1/item/delete',
  writes: true,
})

/** `Code` names the section of the goods file that `Data` belongs to. */
export const batchEditItems = call<{ ItemIds: number[]; Code: string; Data: Params }>({
  name: '批量修改商品',
  key: 'batchEditItems',
  newer: 'api/v1/item/batchedit',
  showLoading: false,
  writes: true,
  // A price that rises by a part of itself would rise once more.
  adds: ({ Code, Data }) => Code === 'PriceInfo' && Data.BasePrice === Data.Price,
})

export const batchCreateGoods = call<{ Items: Item[] }>({
  name: '批量新增商品',
  key: 'batchcreate',
  newer: 'api/v1/item/batchcreate',
  writes: true,
})

/** `Qty` is the new stock. */
export const stockAdjust = call<{ ItemId: number; Qty: Numeric }>({
  name: '库存调整',
  key: 'stockAdjust',
  newer: 'api/v1/item/stockadjust',
  writes: true,
})

/** A free code for a new goods, or with `Type` a free self code. */
export const getCreateCode = call<
  {
    CodeData?: { cId: 143; mFlag: 'P'; type: 'SelfCode' }
    Type?: 'SelfCode'
    CategoryCode: string
    MeasureFlag: string
  },
  unknown,
  { ItemCode: string }
>({
  name: '获取生成商品条码',
  key: 'getQvGross',
  older: 'qvtool/ClientQVTool/CreateAutoItemCode',
})

/** How the back office wants goods files to be kept. */
export interface GoodsSettings {
  /** What a new goods file begins with. */
  DefaultValue: Partial<Item> & {
    ItemType?: string
    ProductGroupId?: number
    ProductGroupCode?: string
    ProductGroupName?: string
  }
  BasicSetting: {
    IsVipPriceChangeBySalePrice?: YesNo
    IsAllowMultiVipPrice?: YesNo
    MultiVipPriceCount?: number
    IsAllowMultiTradePrice?: YesNo
    MultiTradePriceCount?: number
    /** The self code is the last `LastItemCodeMumber` characters of the code. */
    IsUseLastItemCode?: YesNo
    LastItemCodeMumber?: number
    IsAllowItemCodeEdit?: YesNo
    [name: string]: unknown
  }
  AdjustPriceSetting?: { AdjustType?: number; IsDirectAdjustPrice?: YesNo }
  /** What a new clothing style begins with besides. */
  ItemStyleDefaultValue?: {
    ItemStyleColors?: { ItemColorId?: number | null; Name: string }[] | null
    ItemStyleSizes?: { ItemSizeId?: number | null; Name: string }[] | null
    [field: string]: unknown
  } | null
}

/** Without a word of the tenant's, each of them is off. */
const settingGroups = { Data: { DefaultValue: {}, BasicSetting: {} } }

export const getGoodSettings = call<void, GoodsSettings>({
  name: '获取商品后台设置',
  key: 'GetItemSettings',
  older: 'qvtool/ClientQVTool/GetItemSettings',
  has: settingGroups,
})

export const getGoodSettingsNew = call<void, GoodsSettings>({
  name: '获取后台商品设置by前后端分离api',
  key: 'GetItemSettingsNew',
  newer: 'api/v1/item/setting',
  send: 'get',
  has: settingGroups,
})

// Branches apply for new goods, and the head office approves them.

export const createApplyItemInfo = call<Item, NewGoodsId>({
  name: '申请商品新增',
  key: 'createApplyItemInfo',
  newer: 'api/v1/ItemPrev/create',
  writes: true,
})

export const editApplyItemInfo = call<Item>({
  name: '申请商品编辑',
  key: 'editApplyItemInfo',
  newer: 'api/v1/ItemPrev/edit',
  writes: true,
})

export const getApplyItemInfo = call<{ Id: number }, Item | null>({
  name: '获取申请商品',
  key: 'getApplyItemInfo',
  newer: 'api/v1/ItemPrev/{Id}',
  send: 'get',
  answer: withoutPlaceholder,
})

export interface Application {
  Id: number
  Name: string
  Code: string
  SelfCode: string
  BranchName: string
  OperatorCode: string
  OperatorName: string
}

export const getApplyItemList = listCall<
  PageAsk & {
    Sort: Sort
    Query: string
    /** 0 for all branches. */
    BranchId: number
    /** 0 is still to be approved. */
    ApproveStatus: 0
  },
  Application,
  { Data: { Count: number } }
>({
  name: '获取申请商品列表',
  key: 'getApplyItemList',
  newer: 'api/v1/ItemPrev/Index',
  cacheTime: 180,
})

export const approveApplyItem = call<{ ItemIds: number[] }>({
  name: '审核申请的商品',
  key: 'ApproveApplyItem',
  newer: 'api/v1/ItemPrev/approve',
  writes: true,
})

/** Sends a goods picture of the phone. The reply's `Path` is where the back end keeps it. */
export const uploadImage = pictureUpload<{ Path: string }>(
  { name: '上传商品图片', key: 'uploadImage', url: 'qvtool/ClientQVTool/UpLoadFile' },
  { Type: 0 },
)
