/*
 * Maps each cart's route to the call that turns recognised goods into document lines, and to the
 * rule for prices that were read. `importWith` joins three parts: the service call, a function
 * that picks the parties from the header, and the price rule. Some rules answer at once and others
 * ask the back end first, so `takesPrices` has to be awaited: a pending promise would count as
 * true.
 */
import type { DocumentLine } from '@/bll/product'
import { isDalvo, isQuaden, isVarsen } from '@/common/edition'
import { toNothing } from '@/common/failures'
import type { ResponseEnvelope } from '@/common/records'
import { session } from '@/common/session'
import { loadWholesaleSettings } from '@/kit/wholesale/settings'
import { CRImportItem } from '@/services/crSheet'
import { DOImportItem } from '@/services/doSheet'
import { PIOCRImportItem, type ImportItem } from '@/services/ocr'
import { POImportItem } from '@/services/poSheet'
import { branchIds, yhGeneraSheetDetail, type RequisitionHeader } from '@/services/requireSheet'
import { ROImportItem } from '@/services/roSheet'
import { getChainSetting } from '@/services/setting'
import type { SheetHeader } from '@/services/sheetCalls'
import { SEImportItem } from '@/services/wholesaleOrder'
import type { CustomerHeader } from '@/services/wholesaleCalls'
import { SRImportItem } from '@/services/wholesaleReturn'
import { SWImportItem } from '@/services/wholesaleSale'

type Send<Asked> = (
  ask: Asked & { Items: ImportItem[] },
) => Promise<ResponseEnvelope<DocumentLine[] | null> | undefined>

/** How recognised goods become lines of a kind of document. */
interface DocumentImport {
  send(header: SheetHeader, Items: ImportItem[]): ReturnType<Send<object>>
  /** Prices that were read are shown and go along: the operator may see and change them there. */
  takesPrices(): boolean | Promise<boolean>
  /** Which price on file counts where none was read. */
  priceName: string
}

/**
 * `Asked` ties the two functions together: what `ask` picks must be what `send` takes besides the
 * items.
 */
function importWith<Header extends SheetHeader, Asked>(
  send: Send<Asked>,
  ask: (header: Header) => Asked,
  takesPrices: DocumentImport['takesPrices'] = () => false,
): DocumentImport {
  return {
    // The cast is unchecked at run time. The cart has to hand over a header with the fields that
    // its `ask` function reads, or they go out undefined.
    send: (header, Items) => send({ ...ask(header as Header), Items }),
    takesPrices,
    priceName: '价格',
  }
}

/**
 * Functions rather than values, because the grants belong to the session and are read anew at each
 * call.
 */
const seesCosts = () => session.hasInPriceGrant
const seesDeliveryPrices = () => session.hasDeliveryPriceGrant
async function mayChangePrices() {
  const settings = await loadWholesaleSettings()
  // Settings that couldn't be had forbid changes, but settings without this entry allow them,
  // since nothing but "N" forbids.
  return settings !== undefined && settings.WholesaleModifyPrice !== 'N'
}

/** The older back end keeps no price that was entered for a requisition. */
async function mayAskPrices() {
  // Settled from the session and edition first, so that no request is made where the answer is no
  // anyway.
  if (!isVarsen() || !session.hasDeliveryPriceGrant) return false
  if (isQuaden()) return true
  const reply = await getChainSetting().catch(toNothing)
  // A failed request or a code other than 0 gives false. Once there is a good answer, just "Y"
  // forbids prices, and a missing entry allows them.
  return reply?.Code === 0 && reply.settings.IsYHDisableEditPrice !== 'Y'
}

const ofSupplier = ({ BranchId, VendorId }: SheetHeader & { VendorId: number }) => ({
  BranchId,
  VendorId,
})
/** What is bought, or goes back, is entered at cost. */
const purchaseImport = (send: Send<ReturnType<typeof ofSupplier>>): DocumentImport => ({
  ...importWith(send, ofSupplier, seesCosts),
  priceName: '进价',
})
/**
 * Spreading `false` adds nothing, so outside that edition the request has no `Discount` key at
 * all, not even an undefined one.
 */
const ofCustomer = ({ BranchId, CustomerId, Discount }: CustomerHeader) => ({
  BranchId,
  CustomerId,
  ...(isDalvo() && { Discount }),
})
const ofBranches = ({ BranchId, DBranchId }: SheetHeader & { DBranchId: number }) => ({
  BranchId,
  DBranchId,
})
const ofBranch = ({ BranchId }: SheetHeader) => ({ BranchId })

export const requisitionImport = importWith<RequisitionHeader, ReturnType<typeof branchIds>>(
  yhGeneraSheetDetail,
  branchIds,
  mayAskPrices,
)
/**
 * The table below holds this same object, so the receipt cart and importers of this constant share
 * one set of rules.
 */
export const receiptImport = purchaseImport(PIOCRImportItem)

/** By the cart that the lines are for. */
export const documentImports: Record<string, DocumentImport> = {
  'pages/pagePOSheet/buyOrderCommit/buyOrderCommit': purchaseImport(POImportItem),
  'pages/pageReceive/receiveGoodsCommit/receiveGoodsCommit': receiptImport,
  'pages/pageReturn/returnGoodsCommit/returnGoodsCommit': purchaseImport(ROImportItem),
  'pages/pageRequire/requireGoodsCommit/requireGoodsCommit': requisitionImport,
  'pages/pageDOOrder/DOOrderCommit/DOOrderCommit': importWith(
    DOImportItem,
    ofBranches,
    seesDeliveryPrices,
  ),
  'pages/pagePfOrder/pfOrderCommit/pfOrderCommit': importWith(
    SEImportItem,
    ofCustomer,
    mayChangePrices,
  ),
  'pages/pagePfSaleOrder/pfSaleOrderCommit/pfSaleOrderCommit': importWith(
    SWImportItem,
    ofCustomer,
    mayChangePrices,
  ),
  'pages/pagePfReturnOrder/pfReturnOrderCommit/pfReturnOrderCommit': importWith(
    SRImportItem,
    ofCustomer,
    mayChangePrices,
  ),
  'pages/pagetnInventory/inventoryListCommit/inventoryListCommit': importWith(
    CRImportItem,
    ofBranch,
  ),
}
