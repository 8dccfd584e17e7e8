import { session } from '@/common/session'
import type { FavouriteKind, TileGroup } from '@/kit/home/useFavourites'
import { firstFavourites, getAllReportItem, getCategories, type ReportMenuItem } from './reportMenu'

/** What the tenant has and the operator may see. */
function grantedReports(): ReportMenuItem[] {
  const { reportAuthority } = session
  const isGranted = ({ apiName }: ReportMenuItem) =>
    reportAuthority?.some(({ Name }) => Name === apiName) ?? true
  return getAllReportItem().filter((report) => report.open !== false && isGranted(report))
}

const named = (names: string[]) => grantedReports().filter(({ name }) => names.includes(name))

export const reportGroups = (): TileGroup<ReportMenuItem>[] =>
  Object.entries(getCategories())
    .map(([title, names]) => ({ title, tiles: named(names) }))
    .filter(({ tiles }) => tiles.length > 0)

export const reportFavourites: FavouriteKind<ReportMenuItem> = {
  type: 'Report',
  store: 'commonReport',
  available: grantedReports,
  defaults: () => named(firstFavourites),
  inMenuOrder: true,
  full: '常用功能最多只能保存50个',
}
