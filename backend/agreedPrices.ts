/*
 * Keeps the wholesale prices agreed with single customers, one list per tenant, and answers the
 * calls that list, add and change them. `priceFor` gives the agreed price, or the goods'
 * `TradePrice` where there is none. Adding and changing work on the very array that `pricesOf`
 * returns, so later lookups see the result. A further call gives the code picture for a customer's
 * mall.
 */
import { money } from './amounts'
import { goodsById, goodsOf, perTenant, type Goods } from './goods'
import { findGoods, type GoodsQuery } from './goodsSearch'
import { codePicture } from './officialAccount'
import { partnersOf } from './partners'
import { ok, refuse, type Area, type Ask } from './server'
import type { Tenant } from './world'

/**
 * `Id` numbers the prices themselves, while `ItemId` points to the goods. The prices at the start
 * are nine tenths of the trade price: 12.50 becomes 11.25.
 */
interface AgreedPrice {
  Id: number
  CustomerId: number
  ItemId: number
  AppointPrice: number
}

/** The first customer has agreed on prices already. */
const pricesOf = perTenant((tenant): AgreedPrice[] =>
  goodsOf(tenant)
    .goods.slice(0, 6)
    .map(({ Id: ItemId, TradePrice }, index) => ({
      Id: index + 1,
      CustomerId: 1,
      ItemId,
      AppointPrice: money(TradePrice * 0.9),
    })),
)

/** What a customer pays for a goods. */
export const priceFor = (tenant: Tenant, customerId: number, { Id, TradePrice }: Goods) =>
  pricesOf(tenant).find((price) => price.CustomerId === customerId && price.ItemId === Id)
    ?.AppointPrice ?? TradePrice

type PriceQuery = GoodsQuery & { CustomerId: number }

function list({ tenant, params }: Ask<PriceQuery>) {
  // The empty `LimitStatus` overrides whatever the caller sent.
  const found = findGoods(goodsOf(tenant), { ...params, LimitStatus: [] }).hits
  const goodsWith = ({ ItemId }: AgreedPrice) => found.find(({ goods }) => goods.Id === ItemId)
  const own = pricesOf(tenant).filter(({ CustomerId }) => CustomerId === params.CustomerId)
  return ok(
    own.flatMap((price) => {
      // Goods that the search didn't find drop out here; the rest keep the order of the agreed
      // prices.
      const hit = goodsWith(price)
      return hit ? [tellPrice(price, hit.goods)] : []
    }),
  )
}

const tellPrice = ({ Id, ItemId, AppointPrice }: AgreedPrice, goods: Goods) => ({
  Id,
  ItemId,
  ItemCode: goods.Code,
  ItemName: goods.Name,
  ImagePath: goods.ImagePath,
  UnitName: goods.UnitName,
  TradePrice: goods.TradePrice,
  AppointPrice,
})

interface NewPrices {
  CustomerId: number
  ItemList: { Id: number; AppointPrice: number }[]
}

function create({ tenant, params: { CustomerId, ItemList } }: Ask<NewPrices>) {
  const prices = pricesOf(tenant)
  const isKnown = ({ Id }: { Id: number }) =>
    prices.some((price) => price.CustomerId === CustomerId && price.ItemId === Id)
  // Both checks come before anything is added, so a single bad item refuses the whole list and
  // leaves the prices unchanged.
  if (ItemList.some(isKnown)) return refuse('该商品已有约定价')
  if (!ItemList.every(({ Id }) => goodsById(tenant, Id))) return refuse('商品不存在')
  // Numbers go on from the length: after 6 prices, two new ones get 7 and 8. That stays unique as
  // long as prices are never removed.
  const added = ItemList.map(({ Id: ItemId, AppointPrice }, index) => ({
    Id: prices.length + index + 1,
    CustomerId,
    ItemId,
    AppointPrice,
  }))
  prices.push(...added)
  return ok(added.map(({ Id }) => Id))
}

function edit({ tenant, params }: Ask<{ Id: number; AppointPrice: number }>) {
  // Looked up by the price's own id, not by that of the goods.
  const price = pricesOf(tenant).find(({ Id }) => Id === params.Id)
  if (!price) return refuse('约定价不存在')
  price.AppointPrice = params.AppointPrice
  return ok()
}

/** Every other customer has used the mall. */
function mallCode({ tenant, params }: Ask<{ CustomerId: number }>) {
  const customer = partnersOf(tenant).customers.find(({ Id }) => Id === params.CustomerId)
  if (!customer) return refuse('客户不存在')
  return ok({
    result: { data: codePicture(`http://localhost/mall/${tenant.code}/${customer.Id}`) },
    Phone: customer.Phone,
    MallStatus: customer.Id % 2 ? 'N' : 'Y',
  })
}

export const agreedPrices: Area = {
  calls: {
    'qvtool/ClientQVTool/GetWhslePriceList': list,
    'qvtool/ClientQVTool/CreateWhslePrice': create,
    'qvtool/ClientQVTool/EditWhslePrice': edit,
    'qvtool/ClientQVTool/OrderingMall': mallCode,
  },
}
