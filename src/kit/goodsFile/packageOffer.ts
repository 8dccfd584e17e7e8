import type { GoodsFile } from '@/bll/goodsFile/file'
import { formatFloat, type Numeric } from '@/common/numberFormat'
import type { Choice } from '@/common/pickers'
import { showModal } from '@/common/wxp'
import type { PackageTwin } from '@/services/product'

/** A goods and its other package, a larger or a smaller one, as far as that is known. */
export interface PackageOffer {
  smallCode?: string
  largeCode?: string
  /** The given goods; the other of the two is missing. */
  smallItemId?: number
  largeId?: number
  /** What follows describes the other package. */
  name?: string
  salePrice?: Numeric
  selectedUnitObj?: Choice
  /** Small packages in a large one. */
  qty?: Numeric
  VendorId?: number | string
  IsCreate?: boolean
  /** It is on file already, and can't be changed here. */
  IsExist?: boolean
}

export const PACKAGES = 'pages/pageGoods/goodsPackageSet/goodsPackageSet'

/** For a large package of this goods. */
export const largePackageOf = (file: GoodsFile): PackageOffer => ({
  smallItemId: file.Id,
  smallCode: file.Code,
  name: file.Name,
  salePrice: file.SalePrice,
  selectedUnitObj: { Id: file.UnitId, Name: file.UnitName },
  VendorId: file.VendorId,
})

/** Asks whether the new goods and its twin are to be bound; resolves with what to begin with. */
export async function offerOf(
  file: GoodsFile,
  id: number,
  twin?: PackageTwin,
): Promise<PackageOffer | undefined> {
  if (!twin?.ItemType) return undefined
  const isSmall = twin.ItemType === 1
  const kind = isSmall ? '大包装商品' : '小包装商品'
  const isWanted = await showModal({
    title: `存在${kind}`,
    content: `经系统检测发现此商品存在另一${kind}，是否自动建立大小包装捆绑商品？`,
  })
  if (!isWanted) return undefined
  const { Code = '', IsExist = false, Qty = 0 } = twin
  const share = !isSmall && Qty ? formatFloat(Number(file.SalePrice) / Qty) : file.SalePrice
  return {
    ...(isSmall
      ? { smallItemId: id, smallCode: file.Code, largeCode: Code }
      : { largeId: id, largeCode: file.Code, smallCode: Code }),
    name: twin.Name || file.Name,
    salePrice: IsExist ? twin.SalePrice : share,
    qty: Qty,
    selectedUnitObj: { Id: twin.UnitId ?? '', Name: twin.UnitName || file.UnitName },
    VendorId: file.VendorId,
    IsCreate: true,
    IsExist,
  }
}
