import { filingTrouble } from '@/bll/recognition/figures'
import { fileGoods, unitIdOf } from '@/bll/recognition/newGoods'
import { tellTrouble, withGoods, type RecognizedProduct } from '@/bll/recognition/products'
import { eventEmit } from '@/common/broadcast'
import { pick } from '@/common/pick'
import { showMessage } from '@/common/wxp'
import { tellNoRight } from '@/pagebm/access'
import { mayAddGoods } from '@/pagebm/modules'

/** What all goods on a photographed list have in common. */
export interface PhotoParams {
  MeasureFlag?: string
  MeasureName?: string
  CategoryId?: number
  CategoryName?: string
  VendorId?: number
  VendorName?: string
  /** How the supplier trades. */
  BusinessWay?: number
  JointRate?: number | string
}

/** What the operator is shown of it. */
export const shownParams = ({ MeasureName, CategoryName, VendorName }: PhotoParams) => ({
  MeasureName,
  CategoryName,
  VendorName,
})

/** Has the operator file a goods by hand. Answers with what it has become, if it was filed. */
export async function fileByHand(
  product: RecognizedProduct,
  { MeasureName: _name, ...params }: PhotoParams,
): Promise<RecognizedProduct | undefined> {
  if (!mayAddGoods()) return void tellNoRight()
  const { name, code, barcode, itemsize, unit, price, saleprice } = product
  const item = {
    ...params,
    ItemCode: code || barcode,
    ItemName: name,
    Specification: itemsize,
    UnitId: await unitIdOf(unit),
    UnitName: unit,
    PurcPrice: price,
    SalePrice: saleprice,
  }
  const filed = await pick('newGoods', { from: 'OCRItemAdd', item })
  if (!filed) return undefined
  const { ItemId: Id, ItemCode, ItemName, PurcPrice, SalePrice } = filed
  const stored = { Id, code: ItemCode, name: ItemName, price: PurcPrice, saleprice: SalePrice }
  return { ...product, ...stored, doubts: undefined }
}

/** Files those of the goods that aren't on file. Tells whether the list is done with. */
export async function fileNew(
  recognised: RecognizedProduct[],
  { MeasureFlag, CategoryId, VendorId }: PhotoParams,
): Promise<boolean> {
  // Another list may have filed some of them meanwhile.
  const products = await withGoods(recognised).catch((error) => void tellTrouble(error))
  if (!products) return false
  const codes = new Set<string>()
  const isFirst = ({ code, barcode }: RecognizedProduct) => {
    const own = code || barcode
    return !own || codes.size < codes.add(own).size
  }
  const fresh = products.filter(({ Id }) => !Id).filter(isFirst)
  if (fresh.length === 0) {
    await showMessage('当前商品全部已建档，无需重复建档')
    return true
  }
  for (const { name, doubts } of fresh) {
    const trouble = filingTrouble(doubts?.saleprice, doubts?.price)
    if (trouble) {
      await showMessage(`商品“${name}”的${trouble}`)
      return false
    }
  }
  const isFiled = await fileGoods(
    fresh.map(({ name, code, barcode, itemsize, unit, price = 0, saleprice = 0, qty, amount }) => ({
      Name: name,
      Code: code || barcode,
      Specification: itemsize,
      UnitName: unit,
      Price: price,
      PurcPrice: price,
      SalePrice: saleprice,
      Qty: qty ?? 0,
      Amount: amount ?? 0,
      CategoryId,
      ...(MeasureFlag && { MeasureFlag }),
      ...(VendorId && { VendorId }),
    })),
  )
  if (isFiled) eventEmit('updateSalePrice')
  return isFiled
}
