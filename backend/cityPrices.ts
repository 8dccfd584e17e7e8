import { goodsOf, perTenant } from './goods'
import { ok, type Area, type Ask } from './server'
import { addressOf } from './tenant'

const MORE_TIMES = 5

/** How often each tenant may still ask what a goods costs elsewhere. */
const timesOf = perTenant(() => ({ left: 3 }))

// This service names its fields with small first letters.

function enquire({ tenant, params }: Ask<{ ItemCode: string }>) {
  const times = timesOf(tenant)
  const city = addressOf(tenant)?.City ?? ''
  if (!city || times.left === 0) return ok({ city, prices: null })
  times.left--
  const known = goodsOf(tenant).goods.find(({ Code }) => Code === params.ItemCode)
  const prices = known
    ? [
        { shopName: '联华超市文一路店', price: known.SalePrice },
        {
          shopName: '世纪联华购物中心（城西店）',
          price: Number((known.SalePrice * 1.1).toFixed(1)),
        },
      ]
    : []
  return ok({ city, prices })
}

export const cityPrices: Area = {
  calls: {
    'api/v1/aiprice/enquiryprice': enquire,
    'api/v1/aiprice/addaipricetime': ({ tenant }) => {
      timesOf(tenant).left += MORE_TIMES
      return ok()
    },
  },
}
