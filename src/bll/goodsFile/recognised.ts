import type { RecognisedGoods } from '@/common/pickers'
import type { GoodsFile, StoredGoods } from './file'
import { changeBusinessWay, changeSupplier, mnemonicOf } from './rules'

/** A recognised goods, and where it is to go. */
export interface Recognition {
  goods: RecognisedGoods
  isSpoken: boolean
  /** The supplier of the document that it belongs to. */
  supplier?: Pick<GoodsFile, 'VendorId' | 'VendorName'>
}

/** Fills in what was recognised of a new goods. */
export function takeRecognised(file: GoodsFile, { goods, isSpoken, supplier }: Recognition) {
  const { ItemCode, ItemName, UnitId, UnitName, VendorId: Id, VendorName: Name = '' } = goods
  Object.assign(file, { Code: ItemCode, Name: ItemName, Mnemonic: mnemonicOf(ItemName) })
  if (supplier) {
    Object.assign(file, supplier, { PurcPrice: goods.Price || '0' })
    changeBusinessWay(file, Number(goods.BusinessWay) || 0)
    return
  }
  if (isSpoken) file.MeasureFlag = 'Z'
  else Object.assign(file, told(goods))
  if (Id) {
    const { BusinessWay: Type, JointRate } = goods
    changeSupplier(file, { Id, Name, JointRate, Type: Type === undefined ? Type : Number(Type) })
  }
  if (UnitId) Object.assign(file, { UnitId, UnitName })
}

const TOLD = [
  'SalePrice',
  'PurcPrice',
  'Specification',
  'MeasureFlag',
  'CategoryId',
  'CategoryName',
] as const

const told = (goods: RecognisedGoods): StoredGoods =>
  Object.fromEntries(TOLD.filter((field) => goods[field]).map((field) => [field, goods[field]]))
