/*
 * Turns the granted reports into titled tile groups and into the favourites offered first.
 */
import type { FavouriteKind, TileGroup } from '@/kit/home/useFavourites'
import {
  firstFavourites,
  getCategories,
  grantedReports,
  type ReportMenuItem,
} from '@/pagebm/reportMenu'

/**
 * The order is that of grantedReports, not of the names, and names that aren't granted drop out.
 */
const named = (names: string[]) => grantedReports().filter(({ name }) => names.includes(name))

export const reportGroups = (): TileGroup<ReportMenuItem>[] =>
  Object.entries(getCategories())
    .map(([title, names]) => ({ title, tiles: named(names) }))
    .filter(({ tiles }) => tiles.length > 0)

export const reportFavourites: FavouriteKind<ReportMenuItem> = {
  type: 'Report',
  store: 'commonReport',
  available: grantedReports,
  // Worked out on call, so it follows the current session.
  defaults: () => named(firstFavourites),
  inMenuOrder: true,
  full: '常用功能最多只能保存50个',
}
