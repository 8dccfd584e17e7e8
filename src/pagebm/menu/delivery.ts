/*
 * Describes the distribution entries: requests, transfers and deliveries, each with its right and
 * screen. Two generations of transfers live side by side, and the session switch isUseNewDelivery
 * decides which are open. Paths that depend on the edition are resolved when the menu is built.
 */
import type { MenuRecord, MenuRecords, MenuState } from './record'

/**
 * Leaving an edition out, as with rt, does not hide the entry. It is still offered to those with
 * the grant, and a tap then leads to the refusal screen.
 */
const chains: MenuRecord['useType'] = [
  'varsen',
  'morvel',
  'dalvo',
  'jn',
  'gw',
  'quaden',
  'quadenPro',
  'pb',
]

/** Where the newer distribution is in use, its own entries take the place of transfers. */
const transfers = ({ isSolvane, session }: MenuState) => !(session.isUseNewDelivery && isSolvane())

export const delivery = {
  requireOrder: {
    id: 256,
    name: '要货',
    icon: 'ClipboardList',
    routeType: 22,
    path: '/pages/pageRequire/requireGoods/requireGoods',
  },
  transferOrder: {
    id: 512,
    name: '调拨',
    icon: 'ArrowRightLeft',
    routeType: 24,
    // The screen's title lookup uses the resolved path too, so the DOOrderList screen is called 调拨
    // on quaden alone.
    path: ({ isQuaden }) =>
      isQuaden()
        ? '/pages/pageDOOrder/DOOrderList/DOOrderList'
        : '/pages/pageDBOrder/dbOrderList/dbOrderList',
    open: transfers,
    useType: chains,
  },
  transferReceiveOrder: {
    id: 8192,
    name: '调拨收货',
    icon: 'PackageCheck',
    routeType: 25,
    path: ({ isQuaden }) =>
      isQuaden()
        ? '/pages/pageDIOrder/DIOrderList/DIOrderList'
        : '/pages/pageDBOrder/dbShOrderList/dbShOrderList',
    open: transfers,
    useType: chains,
  },
  deliveryOrder: {
    id: 16384,
    name: '配送申请',
    icon: 'ClipboardPen',
    routeType: 28,
    path: '/pages/pagePsApply/psApplyList/psApplyList',
  },
  deliveryReceiveOrder: {
    id: 32768,
    name: '配送收货',
    icon: 'Truck',
    routeType: 29,
    path: '/pages/pagePsReceive/psReceiveGoods/psReceiveGoods',
  },
  newTransferReceiveOrder: {
    KeyId: 51,
    name: '配送入库',
    icon: 'ArrowDownToLine',
    routeType: 27,
    path: '/pages/pageDIOrder/DIXYOrderList/DIXYOrderList',
    // Depends on the switch alone, not on isSolvane. Quaden with the switch on therefore shows
    // these entries next to the older transfers, while varsen shows just these.
    open: ({ session }) => session.isUseNewDelivery,
  },
  newTransferOrder: {
    KeyId: 50,
    name: '配送出库',
    icon: 'ArrowUpFromLine',
    routeType: 26,
    path: '/pages/pageDOOrder/DOXYOrderList/DOXYOrderList',
    open: ({ session }) => session.isUseNewDelivery,
  },
} satisfies MenuRecords
