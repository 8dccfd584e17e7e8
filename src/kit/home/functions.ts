import { computed } from 'vue'
import { isDalvo, isVarsen } from '@/common/edition'
import { session } from '@/common/session'
import {
  filterByAuthority,
  flattenObject,
  getDefaultMenuList,
  getDefaultMenusObject,
  isGranted,
  type MenuEntry,
  type MenuGroups,
} from '@/pagebm/authority'
import { approveAccount, openPF } from '@/pagebm/modules'
import type { FavouriteKind, TileGroup } from './useFavourites'

/** What the operator may use. */
const grantedMenu = computed(() =>
  filterByAuthority(getDefaultMenuList().typeList, session.operatorGrant),
)

const isHeld = (entry: MenuEntry) => isGranted(entry, session.operatorGrant)

/** False for an operator who is left with what is offered to everybody. */
export const holdsAnyGrant = () => flattenObject(grantedMenu.value).some(isHeld)

/** What the applications tab offers, by group. */
export function functionGroups(): TileGroup<MenuEntry>[] {
  const menu = grantedMenu.value
  const isNewer = isVarsen()
  const groups: [title: string, group: keyof MenuGroups, isShown?: boolean][] = [
    ['待办', 'dbList', isNewer],
    ['商品', 'spList'],
    ['AI', 'aiList', isNewer && !approveAccount()],
    ['采购', 'cgList'],
    isNewer ? ['配送', 'psList'] : ['库存', 'kcList'],
    ['批发', 'pfList', isNewer && openPF()],
    isNewer ? ['库存', 'kcList'] : ['配送', 'psList'],
    ['会员', 'hyList', !isDalvo() || session.isSaleModule],
    ['零售', 'lsList'],
    ['财务', 'cwList', isNewer],
    ['系统', 'xtList'],
  ]
  return groups
    .filter(([, group, isShown = true]) => isShown && menu[group].length > 0)
    .map(([title, group]) => ({ title, tiles: menu[group] }))
}

const documentGroups = ['cgList', 'psList', 'kcList', 'pfList'] as const

/** The screens behind which the documents lie that the operator may use. */
export const documentRoutes = () =>
  documentGroups.flatMap((group) =>
    grantedMenu.value[group].map(({ path = '' }) => path.replace(/^\/|\?.*/g, '')),
  )

const isOpen = ({ open }: MenuEntry) => open

/** On the applications tab they begin with what the operator was granted. */
export const functionFavourites: FavouriteKind<MenuEntry> = {
  type: 'Function',
  store: 'commonFunc',
  available: () => flattenObject(grantedMenu.value),
  defaults() {
    const { OCRProductAdd, OCRReceiveOrder, aiAdviser, aiCustomer } = getDefaultMenusObject()
    const granted = [OCRReceiveOrder, aiAdviser, aiCustomer].filter(isHeld)
    return [OCRProductAdd].filter(isOpen).concat(granted)
  },
  full: '常用功能最多只能添加50个',
}

/** On the workplace they begin with what the edition has, so that there is always something. */
export const workplaceFavourites: FavouriteKind<MenuEntry> = {
  ...functionFavourites,
  defaults() {
    const { OCRProductAdd, OCRReceiveOrder, aiAdviser, aiCustomer } = getDefaultMenusObject()
    const open = [OCRProductAdd, OCRReceiveOrder, aiAdviser].filter(isOpen)
    return open.concat([aiCustomer].filter(isHeld))
  },
}
