import { toNothing } from '@/common/failures'
import { succeeded } from '@/common/succeeded'
import { showMessage } from '@/common/wxp'
import { cloudItemQuery, getGoodDetail, queryItemDetailByItemCode } from '@/services/product'
import type { GoodsFile, StoredGoods } from './file'

/** What a shop settles for itself, whatever the library says. */
const ownFields = new Set<string>([
  'Id',
  'ImagePath',
  'IsStock',
  'StockQty',
  'CostPrice',
  'LowerStock',
  'UpperStock',
  'JointRate',
  'UnifiedWay',
  'BatchFlag',
  'SaleTax',
  'PurchaseTax',
  'ProductGroupId',
] satisfies (keyof GoodsFile)[])

/** What the library says where it knows nothing, by the fields that it then says nothing of. */
const placeholders = {
  未分类: ['CategoryId', 'CategoryCode', 'CategoryName'],
  无品牌: ['BrandId', 'BrandName'],
  自采供应商: ['VendorId', 'VendorName'],
} as const

const known = (stored: StoredGoods): StoredGoods =>
  Object.fromEntries(Object.entries(stored).filter(([, value]) => value))

/**
 * A goods of the library that all tenants share. The tenant's defaults fill in what the library
 * doesn't know, but for category and brand only where it says so.
 */
export function libraryGoods(found: StoredGoods, defaults: StoredGoods): StoredGoods {
  const unknown = [found.CategoryName, found.BrandName, found.VendorName].flatMap(
    (name) => placeholders[name as keyof typeof placeholders] ?? [],
  )
  const none = { CategoryId: 0, CategoryCode: '', CategoryName: '', BrandId: 0, BrandName: '' }
  const told = Object.entries(known(found)).filter(([field]) => !ownFields.has(field))
  return {
    ...defaults,
    ...none,
    ...Object.fromEntries(told),
    ...Object.fromEntries(unknown.map((field) => [field, defaults[field]])),
  }
}

/** What the shared library knows of a code, if anything. */
export async function findInLibrary(ItemCode: string): Promise<StoredGoods | undefined> {
  const reply = await cloudItemQuery({ ItemCode }, true).catch(toNothing)
  return reply?.Code === 0 ? (reply.ItemData?.Item ?? undefined) : undefined
}

/**
 * The tenant's goods with this code; null when there is none. Nothing at all when the back end
 * couldn't say: the operator has been told.
 */
export async function findOnFile(
  Code: string,
  useCache = false,
): Promise<StoredGoods | null | undefined> {
  const reply = await queryItemDetailByItemCode({ Code }, useCache).catch(toNothing)
  if (reply?.Code === 1 && reply.Message === '商品不存在') return null
  return succeeded(reply, '请求失败') ? (reply.ItemData ?? null) : undefined
}

/** The tenant's goods with this id. Nothing at all when it can't be had: the operator knows why. */
export async function findById(Id: number): Promise<StoredGoods | undefined> {
  const reply = await getGoodDetail({ Id }).catch(toNothing)
  if (!succeeded(reply, '请求失败')) return undefined
  if (!reply.Data) void showMessage('商品数据为空')
  return reply.Data ?? undefined
}
