/*
 * Answers calls about the storage places of a branch and the stock limits of the goods kept there,
 * from data made up in memory for a tenant. shelvesOf gives the places and indicators that the
 * handlers work on, and a change lasts because they alter that one object. Binding goods to a
 * place adds indicators, which then keep the place from being deleted and lend its Id and limits
 * to the goods that findWithPlaces returns.
 */
import type { ItemLocation } from '../src/services/location'
import { goodsOf, perTenant } from './goods'
import { findGoods, tell, type GoodsQuery } from './goodsSearch'
import { newerPage } from './paging'
import { ok, refuse, type Area, type Ask } from './server'
import type { Branch } from './world'

/** Where a goods lies in a branch, and how much there should be of it. */
interface Indicator {
  BranchId: number
  ItemLocationId: number
  ItemId: number
  MinStock: number
  MaxStock: number
}

/**
 * Some handlers put a new array in a field and others push to the old one, so hold on to the
 * object and read its arrays afresh.
 */
interface Shelves {
  places: ItemLocation[]
  indicators: Indicator[]
}

const codeOf = ({ Code }: Pick<Branch, 'Code'>, number: number) =>
  Code + String(number).padStart(4, '0')

/** How many places there are, by the branch's code. */
const placeCounts: Record<string, number> = { '000': 45, '001': 1200, '002': 8 }

/**
 * Place Ids start from ten thousand times the branch's: branch 2 gets 20001, 20002 and so on. More
 * than 10,000 places in a branch would run into the Ids of the next. A branch whose code has no
 * count gets no places.
 */
const shelvesOf = perTenant(({ branches }): Shelves => {
  const places = branches.flatMap((branch) =>
    Array.from({ length: placeCounts[branch.Code] ?? 0 }, (_, index): ItemLocation => ({
      Id: branch.Id * 10_000 + index + 1,
      // The third is from before codes began with the branch's.
      Code: index === 2 ? `KW${branch.Id}` : codeOf(branch, index + 1),
      Name: index === 1 ? '冷藏区靠墙第二排货架最上层（仅限整箱堆放请勿混放）' : nameOf(index),
      BranchId: branch.Id,
      WarehouseId: 0,
    })),
  )
  // The first five places of a branch hold goods 1 to 5, with minimums of 0, 10, 20, 30 and 40.
  const indicators = branches.flatMap(({ Id: BranchId }) =>
    places
      .filter((place) => place.BranchId === BranchId)
      .slice(0, 5)
      .map(({ Id: ItemLocationId }, index) => ({
        BranchId,
        ItemLocationId,
        ItemId: index + 1,
        MinStock: index * 10,
        MaxStock: 100,
      })),
  )
  return { places, indicators }
})

/**
 * Index 95 gives B区2排6层: nine full tens wrap round to B, it lies past the first 80, and the 5 left
 * over counts from 1.
 */
const nameOf = (index: number) =>
  `${'ABCDEFGH'.charAt(Math.floor(index / 10) % 8)}区${Math.floor(index / 80) + 1}排${(index % 10) + 1}层`

interface PlaceQuery {
  PageIndex: number
  PageSize: number
  BranchId: number
  Query: string
}

function list({ tenant, params }: Ask<PlaceQuery>) {
  // Code and name are searched as one text, and an empty Query matches every place of the branch.
  const found = shelvesOf(tenant).places.filter(
    ({ BranchId, Code, Name }) =>
      BranchId === params.BranchId && (Code + Name).includes(params.Query),
  )
  // This sorts the copy that filter made, so the stored order stays.
  found.sort((one, other) => one.Code.localeCompare(other.Code))
  return ok(newerPage(found, params))
}

function create({ tenant, params }: Ask<Omit<ItemLocation, 'Id'>>) {
  const { Code, Name, BranchId, WarehouseId } = params
  const { places } = shelvesOf(tenant)
  // A code must be new among all the tenant's branches, not just in this one.
  if (places.some((place) => place.Code === Code)) return refuse(`库位编码${Code}已存在`)
  // The 0 makes the first Id 1 when no places are left, as Math.max of nothing is -Infinity.
  const Id = Math.max(0, ...places.map((place) => place.Id)) + 1
  places.push({ Id, Code, Name, BranchId, WarehouseId })
  return ok()
}

function edit({ tenant, params: { Id, Code, Name } }: Ask<ItemLocation>) {
  const place = shelvesOf(tenant).places.find((one) => one.Id === Number(Id))
  if (!place) return refuse('库位不存在')
  Object.assign(place, { Code, Name })
  return ok()
}

function remove({ tenant, params: { Ids } }: Ask<{ Ids: number[] }>) {
  const shelves = shelvesOf(tenant)
  // One bound place refuses the whole request, before any place is gone.
  if (shelves.indicators.some(({ ItemLocationId }) => Ids.includes(ItemLocationId))) {
    return refuse('库位已关联商品，不能删除')
  }
  shelves.places = shelves.places.filter(({ Id }) => !Ids.includes(Id))
  return ok()
}

interface Binding {
  BranchId: number
  ItemLocationId: number
  ItemStockIndicatorDetail: Pick<Indicator, 'ItemId' | 'MinStock' | 'MaxStock'>[]
}

function bind({ tenant, params }: Ask<Binding>) {
  const { BranchId, ItemLocationId, ItemStockIndicatorDetail: lines } = params
  const shelves = shelvesOf(tenant)
  if (!shelves.places.some(({ Id }) => Id === ItemLocationId)) return refuse('库位不存在')
  const ids = new Set(lines.map(({ ItemId }) => ItemId))
  // What the branch held on these goods goes first, at whatever place it was. Binding goods 3
  // elsewhere thus moves it and replaces its limits.
  shelves.indicators = [
    ...shelves.indicators.filter((one) => one.BranchId !== BranchId || !ids.has(one.ItemId)),
    ...lines.map((line) => ({ ...line, BranchId, ItemLocationId })),
  ]
  return ok()
}

function unbind({
  tenant,
  params: { BranchId, ItemLocationId, ItemIds },
}: Ask<Binding & { ItemIds: number[] }>) {
  const shelves = shelvesOf(tenant)
  // Branch, place and goods must all agree for a line to go. Goods not bound there are passed
  // over, and the answer is still ok.
  shelves.indicators = shelves.indicators.filter(
    (one) =>
      one.BranchId !== BranchId ||
      one.ItemLocationId !== ItemLocationId ||
      !ItemIds.includes(one.ItemId),
  )
  return ok()
}

function findWithPlaces({ tenant, params }: Ask<GoodsQuery>) {
  const { indicators } = shelvesOf(tenant)
  const world = goodsOf(tenant)
  const { hits, ResultType } = findGoods(world, params)
  const { Data, TotalCount } = newerPage(hits, params)
  const rows = Data.map(({ goods }) => {
    // Goods without an indicator in the branch get undefined in these three fields.
    const { ItemLocationId, MinStock, MaxStock } =
      indicators.find(
        ({ BranchId, ItemId }) => BranchId === params.BranchId && ItemId === goods.Id,
      ) ?? {}
    return { ...tell(world, goods, params.BranchId), ItemLocationId, MinStock, MaxStock }
  })
  return ok({ Data: rows, TotalCount, ResultType })
}

export const locations: Area = {
  calls: {
    'api/v1/ItemLocation/index': list,
    'api/v1/ItemLocation/create': create,
    'api/v1/ItemLocation/edit': edit,
    'api/v1/ItemLocation/delete': remove,
    'api/v1/ItemLocation/(?<Id>\\d+)': ({ tenant, params }: Ask<{ Id: string }>) => {
      // The Id is text taken from the path, while places keep numbers, so without Number() none
      // would match.
      const place = shelvesOf(tenant).places.find(({ Id }) => Id === Number(params.Id))
      return place ? ok(place) : refuse('库位不存在')
    },
    'api/v1/ItemStockIndicator/create': bind,
    'api/v1/ItemStockIndicator/delete': unbind,
    'api/v1/item/query': findWithPlaces,
  },
}
