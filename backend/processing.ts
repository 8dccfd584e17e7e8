/*
 * Handles the sheets on which a branch turns components into finished goods. The header names the
 * finished goods and its quantity, and the lines hold the components used. createSheets supplies
 * the common calls, and this code gives it the names, the stock rule, the step on approval and the
 * examples. Both the composition call and the example lines get their components from
 * compositionOf.
 */
import { goodsById, goodsOf, type Goods } from './goods'
import { componentsOf } from './goodsPackages'
import { newerSearch, tell } from './goodsSearch'
import { ok, type Area, type Ask } from './server'
import { createSheets, type LineChange } from './sheets'
import type { Tenant } from './world'

/** What the shops make themselves, and what goes into one: both by the names of the goods. */
const recipes: Record<string, Record<string, number>> = {
  鲜到水果拼盘双拼小份: { 红富士苹果: 0.2, 砂糖橘: 0.15 },
  鲜到水果拼盘双拼大份: { 红富士苹果: 0.4, 砂糖橘: 0.3 },
  鲜到水果拼盘三拼小份: { 红富士苹果: 0.15, 砂糖橘: 0.1, 阳光玫瑰葡萄: 0.1 },
  鲜到水果拼盘三拼大份: { 红富士苹果: 0.3, 砂糖橘: 0.2, 阳光玫瑰葡萄: 0.2 },
}

const isMade = ({ Name }: Goods) => Name in recipes

/** The composition of a goods: the one that its file was given, or the first one. */
function compositionOf(tenant: Tenant, { Id, Name }: Goods) {
  // Recipes name goods, but lines need ids. A name that the tenant doesn't have becomes ItemId 0,
  // which the composition call drops if no goods has that id. A composition in componentsOf wins
  // even when it is an empty list, since only a missing one falls back to the recipe.
  const { goods } = goodsOf(tenant)
  const first = Object.entries(recipes[Name] ?? {}).map(([name, Qty]) => ({
    ItemId: goods.find((one) => one.Name === name)?.Id ?? 0,
    Qty,
  }))
  return componentsOf(tenant).get(Id) ?? first
}

function listComposition({ tenant, params }: Ask<{ itemId: number }>) {
  const finished = goodsById(tenant, params.itemId)
  const components = finished ? compositionOf(tenant, finished) : []
  return ok(
    components.flatMap(({ ItemId, Qty }) => {
      const goods = goodsById(tenant, ItemId)
      if (!goods) return []
      // The component's own Id goes out as DetailItemId, and its purchase price as CostPrice.
      const { Id: DetailItemId, ...rest } = tell(goodsOf(tenant), goods)
      return { ...rest, DetailItemId, Qty, CostPrice: goods.PurcPrice }
    }),
  )
}

/**
 * Recipe quantities are for one piece and get multiplied by the header's. Ten small two-fruit
 * platters at 0.2 and 0.15 need 2 and 1.5 of the two fruits.
 */
function exampleLines({ ItemId, Qty }: Record<string, unknown>, tenant: Tenant): LineChange[] {
  const finished = goodsById(tenant, ItemId)
  return (finished ? compositionOf(tenant, finished) : []).map((component) => {
    const { PurcPrice: Price = 0, UnitName } = goodsById(tenant, component.ItemId) ?? {}
    const qty = component.Qty * Number(Qty)
    return { ItemId: component.ItemId, Qty: qty, Price, UnitName, Amount: qty * Price }
  })
}

const sheets = createSheets({
  code: 'JG',
  newer: 'api/v1/PackageSplitSheet/',
  linesField: 'SheetDetails',
  replacesLines: true,
  fields: ['ItemId', 'Qty', 'Price', 'WorkerId', 'Memo'],
  names({ header }, tenant) {
    const { Code, Name, SelfCode, ImagePath } = goodsById(tenant, header.ItemId) ?? {}
    return { Code, Name, SelfCode, ImagePath }
  },
  // There is only a from side here: the finished goods stands in the header, not in a line, so
  // approved has to add it to the stock.
  stock: ({ branch }) => ({ from: branch.Id }),
  approved({ branch, header }, { tenant }) {
    // A branch without an entry counts from 0. Goods without a Stock record are passed over.
    const stock = goodsById(tenant, header.ItemId)?.Stock
    if (stock) stock[branch.Id] = (stock[branch.Id] ?? 0) + Number(header.Qty)
  },
  price: 'PurcPrice',
  // Sheet 5 takes the second of the made goods (5 % 4 = 1) and 20 pieces (10 + 2 * 5). Every
  // fourth sheet has a memo.
  example: (n, maker, tenant) => ({
    ItemId: goodsOf(tenant).goods.filter(isMade)[n % 4]?.Id,
    Qty: 10 + (n % 3) * 5,
    WorkerId: maker.id,
    Memo: n % 4 ? '' : '早市用',
  }),
  exampleLines,
})

export const processing: Area = {
  calls: {
    'api/v1/PackageSplitSheet/queryselectitem': newerSearch('PurcPrice', isMade),
    'api/v1/PackageSplitSheet/queryitemdetail': listComposition,
    ...sheets.calls,
  },
}
