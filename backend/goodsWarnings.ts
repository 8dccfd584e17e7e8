/*
 * Lists goods whose stock in a branch is too low or too high, lets them be eliminated, and lists
 * lots near their expiry. Both lists start from `findGoods`, filter the hits and page last. The
 * actions feed back into the lists: eliminating sets a status that the search leaves out by
 * default, and dealt-with ids go into the tenant's `handledOf` set, which the shelf-life list
 * reads.
 */
import dayjs from 'dayjs'
import { goodsOf, perTenant, type Goods } from './goods'
import { findGoods, tell, type GoodsQuery } from './goodsSearch'
import { olderPage } from './paging'
import { ok, refuse, type Area, type Ask } from './server'

interface WarningQuery extends GoodsQuery {
  WarningType: number | string
  SelectBranchId: number
  isAll?: number | boolean
}

/** Types 5 and 6 lead to an order, so they warn of goods that run out; the others of slow ones. */
function isWarned({ Stock }: Goods, type: number, branchId: number): boolean {
  // A branch without an entry counts as 0, so types 5 and 6 warn of it. The limits themselves
  // don't warn: 9 is low but 10 isn't, and 76 is slow but 75 isn't.
  const qty = Stock[branchId] ?? 0
  return type >= 5 ? qty < 10 : qty > 75
}

function listWarnings({ tenant, params }: Ask<WarningQuery>) {
  const { SelectBranchId, WarningType, isAll } = params
  const world = goodsOf(tenant)
  const warned = findGoods(world, params)
    .hits.map(({ goods }) => goods)
    .filter((goods) => isWarned(goods, Number(WarningType), SelectBranchId))
  const rowOf = (goods: Goods) => ({
    ...tell(world, goods, SelectBranchId),
    ItemId: goods.Id,
    CreateTime: goods.CreateDate,
    CreateDays: dayjs().diff(goods.CreateDate, 'day'),
  })
  // `ItemIdList` and `TotalCount` cover all pages, so that everything can be chosen when only one
  // page is loaded.
  return ok(null, {
    ItemWarningInfoList: olderPage(warned, params).map(rowOf),
    ItemIdList: isAll ? warned.map(({ Id }) => Id) : undefined,
    TotalCount: warned.length,
  })
}

function eliminate({ tenant, params }: Ask<{ ItemIdList: number[] }>) {
  // Going through the goods and not the ids ignores unknown ids and counts a repeated one once,
  // which keeps the number in the message right.
  const chosen = goodsOf(tenant).goods.filter(({ Id }) => params.ItemIdList.includes(Id))
  if (chosen.length === 0) return refuse('请先选择需淘汰商品！')
  // Writes to the tenant's own goods, so later searches see it. It must stay the value that
  // `findGoods` excludes by default.
  for (const goods of chosen) goods.Status = 3
  return { ...ok(), Message: `已淘汰 ${chosen.length} 个商品` }
}

/** The ids of warnings that were dealt with. */
const handledOf = perTenant(() => new Set<number>())

/** Every ninth goods that keeps only so long has a lot that is about to expire, or has expired. */
function warningsOf({ Id, ValidityDays }: Goods, handled: Set<number>) {
  if (ValidityDays === 0 || Id % 9 !== 0 || handled.has(Id)) return []
  // Runs from -5 to 14: goods 180 gives -5 and has expired, goods 9 gives 4 and is about to. With
  // 0, as for goods 45, it expires today and isn't yet called expired.
  const RemainDays = (Id % 20) - 5
  const expiry = dayjs().add(RemainDays, 'day').format('YYYY-MM-DD')
  return [
    {
      Id,
      ExpirationTimeDesc: expiry,
      ValidityStatusDesc: RemainDays < 0 ? '过期' : '临期',
      RemainDays,
    },
  ]
}

function listShelfLife({ tenant, params }: Ask<GoodsQuery>) {
  const handled = handledOf(tenant)
  // Goods without a warning go before paging, or pages would come out short or empty.
  const rows = findGoods(goodsOf(tenant), params)
    .hits.map(({ goods }) => ({
      Name: goods.Name,
      Code: goods.Code,
      ShelfLifeWarningInfos: warningsOf(goods, handled),
    }))
    .filter(({ ShelfLifeWarningInfos }) => ShelfLifeWarningInfos.length > 0)
  return ok(olderPage(rows, params))
}

export const goodsWarnings: Area = {
  calls: {
    'qvtool/ClientQVTool/GetItemWarningList': listWarnings,
    'qvtool/ClientQVTool/ItemWarningEliminate': eliminate,
    'qvtool/clientqvtool/GetShelfLifeWarningList': listShelfLife,
    'qvtool/clientqvtool/UpdateShelfLifeWarning': ({ tenant, params }: Ask<{ Ids: number[] }>) => {
      // A warning carries the id of its goods, so these are the ids that `warningsOf` looks up.
      // Adding one twice changes nothing.
      for (const id of params.Ids) handledOf(tenant).add(id)
      return ok()
    },
  },
}
