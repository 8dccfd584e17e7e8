/*
 * Tells for each route under which name the operator's rights are asked for, and which actions
 * matter there. `usePermConfig` looks a screen up in `strategies`, resolves the name with `keyOf`,
 * and lets `complete` extend the answer before it sets its flags. `mayCreate` uses `beginnings`
 * instead, to decide whether a form or cart may open for a new document. Both tables share the
 * same kinds, so a changed key affects both uses. A route missing from a table is simply
 * unrestricted there, so a misspelt one raises no error.
 */
import { isDalvo, isQuaden } from '@/common/edition'
import { session } from '@/common/session'
import type { Options } from '@/common/wxp'

/** What an operator may be allowed, as the back end calls it. */
export type Action =
  | 'Index'
  | 'Create'
  | 'Edit'
  | 'Delete'
  | 'Approve'
  | 'Print'
  | 'AdjustPrice'
  | 'Stop'

/** A kind of document, for which the back end grants actions. */
interface Kind {
  /**
   * A function where the name depends on the edition, the session or what the screen was opened
   * with. `keyOf` calls it anew for each question, so it must not rely on an earlier result.
   */
  key: string | ((options: Options) => string)
  /** Adds the actions that are granted along with others. */
  complete?: (granted: string[]) => string[]
}

/**
 * The edition is read when the key is needed. A plain string would keep the one that held when the
 * module loaded, while the session may change editions later. The same screen asks for
 * "Subsite/#/poSheet/list" in the Dalvo edition and for "POSheet" in others.
 */
const poSheet: Kind = { key: () => (isDalvo() ? 'Subsite/#/poSheet/list' : 'POSheet') }
const piSheet: Kind = { key: () => (isDalvo() ? 'Subsite/#/piSheet/list' : 'PISheet') }
const roSheet: Kind = { key: () => (isDalvo() ? 'Subsite/#/roSheet/list' : 'ROSheet') }
const stockSheet: Kind = {
  key: () => (isDalvo() ? 'Subsite/#/stockAdjustSheet/list' : 'StockAdjustSheet'),
}
const lossSheet: Kind = {
  key: 'FrmlossSheet',
  // In the Quaden edition Edit is granted whatever the answer lists: Create and Print become
  // Create, Print and Edit, so the detail screen denies only Approve. The answer itself is copied,
  // not changed. An answer of null never gets here, as it restricts nothing.
  complete: (granted) => (isQuaden() ? [...granted, 'Edit'] : granted),
}
/**
 * From here on, a plain string is asked for in every edition that asks at all.
 */
const switchSheet: Kind = { key: 'Subsite/#/switchSheet/list' }
const usageSheet: Kind = { key: 'Subsite/#/consumerSheet/list' }
const yhSheet: Kind = { key: 'Subsite/#/yhSheet/list' }
/**
 * Two lists, DOOrderList and DOXYOrderList, share these rights, so whoever is refused one is
 * refused the other.
 */
const doSheet: Kind = { key: 'Subsite/#/doSheet/list' }
/**
 * Lists and details of arrivals use this key whatever the session says. Only the beginning of a
 * new one goes through `newArrival`, so the newer distribution doesn't loosen the rights to stored
 * ones.
 */
const diSheet: Kind = { key: 'Subsite/#/diSheet/list' }
const transfer: Kind = { key: 'AllocationSheet' }
/**
 * Used directly only by the list of receipts, which needs no options to know what it shows. The
 * screens that serve both sorts go through `anyTransfer`.
 */
const transferReceipt: Kind = { key: 'AllocationRecSheet' }
/** Transfers and their receipts share some screens. */
const anyTransfer: Kind = {
  key({ orderInfo, orderType }) {
    // The document's own type comes first, then the option, and without either it is a transfer.
    // Only null or undefined passes on to the next. Any type other than "DB" counts as a receipt:
    // an `orderInfo` with "DBSH" asks for "AllocationRecSheet", even if the option says "DB".
    const type = (orderInfo as { orderType?: string } | undefined)?.orderType ?? orderType ?? 'DB'
    return type === 'DB' ? 'AllocationSheet' : 'AllocationRecSheet'
  },
}
/** Where the newer distribution is in use, its list offers new receipts to everybody. */
const newArrival: Kind = { key: () => (session.isUseNewDelivery ? '' : 'Subsite/#/diSheet/list') }
/**
 * The check for "index" is exact, although names are compared in any case later on. So "index"
 * alone becomes "index" and "edit", which allows editing in the cart, while "Index" alone leaves
 * it denied.
 */
const scaleSheet: Kind = {
  key: 'TransferScaleSheet',
  // Whoever sees these documents may edit them, where the back end answers in lower case.
  complete: (granted) => (granted.includes('index') ? [...granted, 'edit'] : granted),
}
const wholesaleOrder: Kind = { key: 'WholesalePreSheet' }
const wholesaleSale: Kind = { key: 'WholesaleSaleSheet' }
const wholesaleReturn: Kind = { key: 'WholesaleRefundSheet' }
/**
 * Both areas that count stock, pagetnInventory and pageQuiklyInventory, use this kind, so a grant
 * or a refusal holds in both.
 */
const countSheet: Kind = { key: 'CRSheet' }
const countBatch: Kind = { key: 'CheckBatchNo' }
/**
 * Lists and details of differences are judged apart from the counts, so the right to edit a count
 * says nothing about approving a difference.
 */
const countDifference: Kind = { key: 'CheckBatchNoDetailSheet' }
/**
 * Its detail screen is the only one that asks about Stop; elsewhere `hasStop` stays true without
 * having been checked.
 */
const promotion: Kind = { key: 'Subsite/#/promotionCenter/list' }
const priceSheet: Kind = { key: 'ItemPriceAdjustSheet' }
const costSheet: Kind = { key: 'CostAdjustSheet' }

/**
 * Index is what decides whether the screen may stay: without it `usePermConfig` closes the screen,
 * so it belongs only in rows where that is wanted. What a row leaves out stays allowed, so a list
 * reports `hasEdit` as true whatever the back end grants.
 */
const list: Action[] = ['Create', 'Delete', 'Index']
/**
 * Edit matters here for a stored document only, as `maySave` lets new ones pass. Whether a new one
 * may be begun is decided before the cart opens, through `beginnings`.
 */
const cart: Action[] = ['Edit']
/**
 * Index isn't asked about, so the document can still be read by those who lack these rights. Rows
 * that need one more action spread this into a new array, because the constant is shared and
 * adding to it would change the other details.
 */
const detail: Action[] = ['Create', 'Edit', 'Approve', 'Print']
/**
 * These screens follow a finished document, so they ask only about starting another and printing
 * this one. Some rows ask about just one of the two, and the other then stays allowed.
 */
const success: Action[] = ['Create', 'Print']

/** The name under which the rights to it are asked for. */
export const keyOf = ({ key }: Kind, options: Options) =>
  typeof key === 'function' ? key(options) : key

/** Whose rights count on a screen, and which actions it asks about. It allows all others. */
export type Strategy = [Kind, Action[]]

/** By route. A screen that isn't here allows everything. */
export const strategies: Record<string, Strategy | undefined> = {
  'pages/pagePOSheet/buyOrder/buyOrder': [poSheet, list],
  'pages/pagePOSheet/buyOrderCommit/buyOrderCommit': [poSheet, cart],
  'pages/pagePOSheet/checkOrderDetail/checkOrderDetail': [poSheet, detail],
  'pages/pagePOSheet/orderSuccess/orderSuccess': [poSheet, success],

  'pages/pageReceive/receiveGoods/receiveGoods': [piSheet, list],
  'pages/pageReceive/receiveGoodsCommit/receiveGoodsCommit': [piSheet, cart],
  'pages/pageReceive/receiveOrderPick/receiveOrderPick': [piSheet, cart],
  'pages/pageReceive/checkReceiveDetail/checkReceiveDetail': [piSheet, [...detail, 'AdjustPrice']],
  'pages/pageReceive/receiveSuccess/receiveSuccess': [piSheet, success],

  'pages/pageReturn/returnOrderList/returnOrderList': [roSheet, list],
  'pages/pageReturn/returnGoodsCommit/returnGoodsCommit': [roSheet, cart],
  'pages/pageReturn/checkReturnDetail/checkReturnDetail': [roSheet, detail],
  'pages/pageReturn/returnSuccess/returnSuccess': [roSheet, success],

  'pages/pageStock/stockOrder/stockOrder': [stockSheet, list],
  'pages/pageStock/stockOrderCommit/stockOrderCommit': [stockSheet, cart],
  'pages/pageStock/stockOrderDetail/stockOrderDetail': [stockSheet, detail],
  'pages/pageStock/stockOrderSuccess/stockOrderSuccess': [stockSheet, success],

  'pages/pageBS/BSOrder/BSOrder': [lossSheet, list],
  'pages/pageBS/BSOrderCommit/BSOrderCommit': [lossSheet, cart],
  'pages/pageBS/BSOrderDetail/BSOrderDetail': [lossSheet, detail],
  'pages/pageBS/BSOrderSuccess/BSOrderSuccess': [lossSheet, success],

  'pages/pageSwitch/switchOrder/switchOrder': [switchSheet, list],
  'pages/pageSwitch/switchOrderCommit/switchOrderCommit': [switchSheet, cart],
  'pages/pageSwitch/switchOrderDetail/switchOrderDetail': [switchSheet, detail],
  'pages/pageSwitch/switchOrderSuccess/switchOrderSuccess': [switchSheet, success],

  'pages/pageLSOrder/LSOrderList/LSOrderList': [usageSheet, list],
  'pages/pageLSOrder/LSOrderCommit/LSOrderCommit': [usageSheet, cart],
  'pages/pageLSOrder/LSOrderDetail/LSOrderDetail': [usageSheet, detail],
  'pages/pageLSOrder/LSOrderSuccess/LSOrderSuccess': [usageSheet, success],

  'pages/pageRequire/requireGoods/requireGoods': [yhSheet, list],
  'pages/pageRequire/requireGoodsCommit/requireGoodsCommit': [yhSheet, cart],
  'pages/pageRequire/checkRequireDetail/checkRequireDetail': [yhSheet, [...detail, 'AdjustPrice']],
  'pages/pageRequire/requireSuccess/requireSuccess': [yhSheet, ['Create']],

  'pages/pageDOOrder/DOOrderList/DOOrderList': [doSheet, list],
  'pages/pageDOOrder/DOXYOrderList/DOXYOrderList': [doSheet, list],
  'pages/pageDOOrder/DOOrderDetail/DOOrderDetail': [doSheet, detail],
  'pages/pageDOOrder/DOOrderSuccess/DOOrderSuccess': [doSheet, ['Print']],

  'pages/pageDIOrder/DIOrderList/DIOrderList': [diSheet, list],
  'pages/pageDIOrder/DIOrderDetail/DIOrderDetail': [diSheet, detail],
  'pages/pageDIOrder/DIOrderSuccess/DIOrderSuccess': [diSheet, ['Print']],

  'pages/pageDBOrder/dbOrderList/dbOrderList': [transfer, list],
  'pages/pageDBOrder/dbShOrderList/dbShOrderList': [transferReceipt, ['Delete', 'Index']],
  'pages/pageDBOrder/dbOrderCommit/dbOrderCommit': [transfer, cart],
  'pages/pageDBOrder/dbOrderPick/dbOrderPick': [anyTransfer, cart],
  'pages/pageDBOrder/dbOrderDetail/dbOrderDetail': [anyTransfer, detail],
  'pages/pageDBOrder/dbOrderSuccess/dbOrderSuccess': [anyTransfer, ['Print']],

  'pages/pageTransferScale/transferScaleOrder/transferScaleOrder': [scaleSheet, list],
  'pages/pageTransferScale/transferOrderCommit/transferOrderCommit': [scaleSheet, cart],
  'pages/pageTransferScale/transferOrderDetail/transferOrderDetail': [
    scaleSheet,
    ['Create', 'Edit', 'Approve'],
  ],
  'pages/pageTransferScale/transferSuccess/transferSuccess': [scaleSheet, ['Create']],

  'pages/pagePfOrder/pfOrder/pfOrder': [wholesaleOrder, list],
  'pages/pagePfOrder/pfOrderCommit/pfOrderCommit': [wholesaleOrder, cart],
  'pages/pagePfOrder/checkPfOrderDetail/checkPfOrderDetail': [wholesaleOrder, detail],
  'pages/pagePfOrder/pforderSuccess/pforderSuccess': [wholesaleOrder, success],

  'pages/pagePfSaleOrder/pfSaleOrder/pfSaleOrder': [wholesaleSale, list],
  'pages/pagePfSaleOrder/pfSaleOrderCommit/pfSaleOrderCommit': [wholesaleSale, cart],
  'pages/pagePfSaleOrder/pfOrderPick/pfOrderPick': [wholesaleSale, cart],
  'pages/pagePfSaleOrder/checkPfSaleOrderDetail/checkPfSaleOrderDetail': [wholesaleSale, detail],
  'pages/pagePfSaleOrder/pfSaleOrderSuccess/pfSaleOrderSuccess': [wholesaleSale, success],

  'pages/pagePfReturnOrder/pfReturnOrder/pfReturnOrder': [wholesaleReturn, list],
  'pages/pagePfReturnOrder/pfReturnOrderCommit/pfReturnOrderCommit': [wholesaleReturn, cart],
  'pages/pagePfReturnOrder/checkPfReturnOrderDetail/checkPfReturnOrderDetail': [
    wholesaleReturn,
    detail,
  ],
  'pages/pagePfReturnOrder/pfReturnOrderSuccess/pfReturnOrderSuccess': [wholesaleReturn, success],

  'pages/pagetnInventory/inventoryList/inventoryList': [countSheet, list],
  'pages/pagetnInventory/inventoryListCommit/inventoryListCommit': [countSheet, cart],
  'pages/pagetnInventory/checkInventoryListDetail/checkInventoryListDetail': [
    countSheet,
    ['Create', 'Edit'],
  ],
  'pages/pagetnInventory/inventoryCode/inventoryCode': [countBatch, ['Create', 'Index']],
  'pages/pagetnInventory/differenceList/differenceList': [countDifference, ['Delete', 'Index']],
  'pages/pagetnInventory/differenceDetail/differenceDetail': [countDifference, ['Edit', 'Approve']],

  'pages/pagePromotion/promotionCenterSheet/promotionCenterSheet': [promotion, list],
  'pages/pagePromotion/promotionCenterSheetCommit/promotionCenterSheetCommit': [promotion, cart],
  'pages/pagePromotion/promotionCenterSheetDetail/promotionCenterSheetDetail': [
    promotion,
    [...detail, 'Stop'],
  ],
  'pages/pagePromotion/promotionCenterSheetSuccess/promotionCenterSheetSuccess': [
    promotion,
    success,
  ],

  'pages/pageAdjust/adjustOrder/adjustOrder': [priceSheet, list],
  'pages/pageAdjust/addProduct/addProduct': [priceSheet, cart],
  'pages/pageAdjust/adjustSuccess/adjustSuccess': [priceSheet, ['Create', 'Edit', 'Approve']],

  'pages/pageAdjustCostPrice/costAdjustOrder/costAdjustOrder': [costSheet, list],
  'pages/pageAdjustCostPrice/costAddProduct/costAddProduct': [costSheet, cart],
  'pages/pageAdjustCostPrice/costAdjustSuccess/costAdjustSuccess': [
    costSheet,
    ['Create', 'Edit', 'Approve'],
  ],

  'pages/pageQuiklyInventory/inventoryListCommit/inventoryListCommit': [countSheet, cart],
  'pages/pageQuiklyInventory/checkInventoryListDetail/checkInventoryListDetail': [
    countSheet,
    ['Create', 'Edit'],
  ],
}

/**
 * Builds pairs of route and kind for `Object.fromEntries`, naming each screen twice as its folder
 * and file: "pagePOSheet" with "buyOrderAdd" gives "pages/pagePOSheet/buyOrderAdd/buyOrderAdd". If
 * two calls gave the same route, the later kind would win silently. Being listed doesn't mean that
 * a right is needed each time: `mayCreate` asks for forms ending in "Add" whatever their options,
 * but for carts and pick screens only when they get no stored document.
 */
const begins = (kind: Kind, area: string, ...screens: string[]) =>
  screens.map((screen) => [`pages/${area}/${screen}/${screen}`, kind] as const)

/** The forms and carts of new documents, where their list offers them with the right to create one. */
export const beginnings: Record<string, Kind | undefined> = Object.fromEntries([
  ...begins(poSheet, 'pagePOSheet', 'buyOrderAdd', 'buyOrderCommit'),
  ...begins(piSheet, 'pageReceive', 'receiveGoodsAdd', 'receiveGoodsCommit', 'receiveOrderPick'),
  ...begins(roSheet, 'pageReturn', 'returnGoodsAdd', 'returnGoodsCommit'),
  ...begins(stockSheet, 'pageStock', 'stockOrderAdd', 'stockOrderCommit'),
  ...begins(lossSheet, 'pageBS', 'BSOrderAdd', 'BSOrderCommit'),
  ...begins(switchSheet, 'pageSwitch', 'switchOrderAdd', 'switchOrderCommit'),
  ...begins(usageSheet, 'pageLSOrder', 'LSOrderAdd', 'LSOrderCommit'),
  ...begins(yhSheet, 'pageRequire', 'requireGoodsAdd', 'requireGoodsCommit'),
  ...begins(doSheet, 'pageDOOrder', 'DOOrderAdd', 'DOOrderCommit', 'DOOrderPick'),
  ...begins(newArrival, 'pageDIOrder', 'DIOrderAdd', 'DIOrderCommit'),
  ...begins(transfer, 'pageDBOrder', 'dbOrderAdd', 'dbOrderCommit'),
  ...begins(scaleSheet, 'pageTransferScale', 'transferOrderAdd', 'transferOrderCommit'),
  ...begins(wholesaleOrder, 'pagePfOrder', 'pfOrderAdd', 'pfOrderCommit'),
  ...begins(wholesaleSale, 'pagePfSaleOrder', 'pfSaleOrderAdd', 'pfSaleOrderCommit', 'pfOrderPick'),
  ...begins(wholesaleReturn, 'pagePfReturnOrder', 'pfReturnOrderAdd', 'pfReturnOrderCommit'),
  ...begins(countSheet, 'pagetnInventory', 'inventoryListAdd', 'inventoryListCommit'),
  ...begins(
    countSheet,
    'pageQuiklyInventory',
    'inventoryListAdd',
    'inventoryListPick',
    'inventoryListCommit',
  ),
  // Its goods are chosen where those of stored ones are too.
  ...begins(promotion, 'pagePromotion', 'promotionCenterSheetAdd'),
  ...begins(priceSheet, 'pageAdjust', 'orderAdd', 'addProduct'),
  ...begins(costSheet, 'pageAdjustCostPrice', 'costOrderAdd', 'costAddProduct'),
])
