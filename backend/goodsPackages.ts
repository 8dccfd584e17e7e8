/*
 * Links goods with what they consist of, and handles their pack factor and extra barcodes. The map
 * from componentsOf leads from a goods id to its components; addBundle and saveComponents write to
 * it and listComponents reads it, so they need the same map back for a tenant every time. The
 * goods that addBundle adds is created through store. Extra barcodes live in the goods' own Codes
 * and take their ids from a list that all tenants share.
 */
import { codeTaken, store } from './goodsFiles'
import { forGoods, goodsById, goodsOf, perTenant, type Goods, type OneGoods } from './goods'
import { ok, refuse, type Area, type Ask } from './server'
import type { Tenant } from './world'

/**
 * ItemId is a goods id in the stored lists, but in firstQuantities and pair it is a distance: how
 * many ids before the combination the part lies.
 */
interface Component {
  ItemId: number
  Qty: number
  ConversionRetio: number
}

/** How much of the two goods before it a combination goods holds at first, by its kind. */
const firstQuantities: Record<string, Component[]> = {
  Z: [{ ItemId: 1, Qty: 1, ConversionRetio: 1 }],
  W: [{ ItemId: 1, Qty: 0, ConversionRetio: 0 }],
  M: [
    { ItemId: 1, Qty: 0, ConversionRetio: 60 },
    { ItemId: 2, Qty: 0, ConversionRetio: 40 },
  ],
}
const pair: Component[] = [
  { ItemId: 1, Qty: 2, ConversionRetio: 0.6667 },
  { ItemId: 2, Qty: 1, ConversionRetio: 0.3333 },
]

/**
 * Goods 10 of type 'M' gets 9 and 8, at 60 and 40; a type without an entry of its own uses pair,
 * with two of 9 and one of 8. The parts are copied, so the tables stay as they are.
 */
const firstComponents = ({ Id, ItemType }: Goods): [number, Component[]] => [
  Id,
  (firstQuantities[ItemType] ?? pair).map((part) => ({ ...part, ItemId: Id - part.ItemId })),
]

/** What the combination goods are made of, by their ids. */
export const componentsOf = perTenant((tenant) => {
  const combined = goodsOf(tenant).goods.filter(({ ItemType }) => ItemType !== 'G')
  return new Map(combined.map(firstComponents))
})

interface Bundle extends OneGoods {
  Code: string
  Name: string
  SalePrice: number | string
  UnitId: number
  Qty: number | string
  /** The given goods is the bundle, and the new one goes into it. */
  IsFatherItem?: boolean
}

function addBundle(tenant: Tenant, given: Goods, { Qty, IsFatherItem, ...bundle }: Bundle) {
  // The negated test also refuses a Qty that is no number: '12' passes, 1 and 'abc' don't.
  if (!(Number(Qty) > 1)) return refuse('包装数量必须大于 1')
  const { Code, Name, SalePrice, UnitId } = bundle
  const { CategoryId, BrandId } = given
  // No Id is passed, so store adds a new file. It returns 0 for a taken code, and then no link may
  // be made.
  const id = store(tenant, { Code, Name, SalePrice, UnitId, CategoryId, BrandId }, 0)
  if (!id) return codeTaken()
  // With given goods 5 and new goods 9, IsFatherItem makes 5 hold 9; otherwise 9 holds 5.
  const [parent, ItemId] = IsFatherItem ? [given.Id, id] : [id, given.Id]
  componentsOf(tenant).set(parent, [{ ItemId, Qty: Number(Qty), ConversionRetio: 1 }])
  return ok()
}

interface ParentBundle extends OneGoods {
  ParentItemCode: string
  ParentItemName: string
  ParentSalePrice: number | string
  ParentUnitId: number
  Qty: number | string
}

interface Split {
  Id: number
  sheetDetails: { ItemId: number; Qty: string; ConversionRetio: string }[]
}

function saveComponents({ tenant, params }: Ask<Split>) {
  const components = params.sheetDetails.map(({ ItemId, Qty, ConversionRetio }) => ({
    ItemId,
    Qty: Number(Qty),
    ConversionRetio: Number(ConversionRetio),
  }))
  // Replaces the earlier list whole. The key is made a number because a Map tells '5' from 5, and
  // listComponents looks up a number.
  componentsOf(tenant).set(Number(params.Id), components)
  return ok()
}

function listComponents({ tenant, params }: Ask<OneGoods>) {
  const components = componentsOf(tenant).get(Number(params.ItemId)) ?? []
  return ok({
    Data: components.map((component) => {
      // A component whose goods can't be found stays in the list, without Code and Name.
      const { Code, Name } = goodsById(tenant, component.ItemId) ?? {}
      return Object.assign({ Code, Name }, component)
    }),
  })
}

/**
 * Shared by all tenants and only added to: an id is a place in this list, so taking a code out
 * would change the ids of those after it.
 */
const seenCodes: string[] = []

/** A barcode keeps the id that it was first seen with. */
function idOf(code: string): number {
  if (!seenCodes.includes(code)) seenCodes.push(code)
  return seenCodes.indexOf(code) + 1
}

const extraCodes = ({ Codes }: Goods) => Codes.map((Code) => ({ Id: idOf(Code), Code }))

interface CodeChanges extends OneGoods {
  AddItems?: string[]
  DeleteItems?: number[]
}

const changeCodes = forGoods<CodeChanges>((goods, { tenant, params }) => {
  const { AddItems = [], DeleteItems = [] } = params
  const isTaken = (code: string) =>
    goodsOf(tenant).goods.some(({ Code, Codes }) => Code === code || Codes.includes(code))
  // Stands before the deletion, so a refused call changes nothing; a code that the same call would
  // delete still counts as taken.
  if (AddItems.some(isTaken)) return refuse('商品条形码已存在')
  const kept = goods.Codes.filter((code) => !DeleteItems.includes(idOf(code)))
  goods.Codes = [...kept, ...AddItems]
  return ok()
})

export const goodsPackages: Area = {
  calls: {
    'qvtool/ClientQVTool/AddPackageItem': forGoods<Bundle>((goods, { tenant, params }) =>
      addBundle(tenant, goods, params),
    ),
    'api/v1/itemdetail/createparent': forGoods<ParentBundle>((goods, { tenant, params: bundle }) =>
      addBundle(tenant, goods, {
        ItemId: goods.Id,
        Code: bundle.ParentItemCode,
        Name: bundle.ParentItemName,
        SalePrice: bundle.ParentSalePrice,
        UnitId: bundle.ParentUnitId,
        Qty: bundle.Qty,
      }),
    ),
    'api/v1/itempackagesplit/save': saveComponents,
    'api/v1/itempackage/queryitempackagesplitdetail': listComponents,
    'qvtool/clientqvtool/QueryItemPackageDetail': forGoods(({ Packages }) =>
      ok(Packages.map((pack, index) => Object.assign({ Id: index + 1 }, pack))),
    ),
    'qvtool/ClientQVTool/UpdateItemPackFactor': forGoods<OneGoods & { PackFactor: number }>(
      (goods, { params: { PackFactor } }) => {
        // Refuses a missing or non-numeric factor as well, since such a comparison is false.
        if (!(PackFactor > 0)) return refuse('进货规格必须大于 0')
        goods.PackFactor = PackFactor
        return ok()
      },
    ),
    'api/v1/itemmultcode/index': forGoods((goods) => ok(extraCodes(goods))),
    'api/v1/itemmultcode/Create': changeCodes,
    'api/v1/itemmultcode/Delete': changeCodes,
    'qvtool/ClientQVToolItemMultCode/GetItemMultCode': forGoods((goods) => ok(extraCodes(goods))),
    'qvtool/ClientQVToolItemMultCode/SaveItemMultCode': changeCodes,
  },
}
