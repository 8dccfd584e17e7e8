/*
 * Describes retail price sheets to the shared pricing screens: how they are listed, begun, loaded,
 * saved and approved. A new sheet comes from create and a stored one from sheetOf; both settle in
 * pricedIn which branch's prices stand as the old ones. A sheet that reaches other branches than
 * that one is shared, and save then narrows its AdjustType to the changed kinds, so that untouched
 * prices don't replace those of other branches. If the backend refuses some branches, refusing
 * reads which, and without takes them off.
 */
import { branchNameOf } from '@/bll/branch'
import { toNumber } from '@/bll/product/sheetFormat'
import { isQuaden, isZB } from '@/common/edition'
import { toNothing } from '@/common/failures'
import { money } from '@/common/numberFormat'
import type { ResponseEnvelope } from '@/common/records'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { showModal, type Options } from '@/common/wxp'
import { ALL_BRANCHES, opener, type PriceSheet, type PricingFamily } from '@/kit/pricing/family'
import { beginLine, kindsOf, retailKinds, sharingDoubt } from '@/kit/pricing/prices'
import {
  approveItemPriceAdjust,
  createItemPriceAdjust,
  deleteItemPriceAdjustSheet,
  editItemPriceAdjust,
  getPriceAdjustSheet,
  getPriceAdjustSheetDetail,
  queryItemPriceAdjustSheetProduct,
  type PriceAdjustDetail,
  type PriceAdjustEntry,
  type PriceAdjustLine,
} from '@/services/product'
import { getQueryPISheetDetail } from '@/services/psReceiveSheet'
import { dayOf } from '@/utils/date'
import { changedKinds, offeredKinds, sharedKinds } from './untouched'

const route = (screen: string) => `pages/pageAdjust/${screen}/${screen}`

const routes = {
  list: route('adjustOrder'),
  query: route('orderQuery'),
  form: route('orderAdd'),
  cart: route('addProduct'),
  detail: route('adjustPriceList'),
  success: route('adjustSuccess'),
}

/** What the editor is opened with for a new sheet. */
export interface NewPrices extends Options {
  addAdjustType: number
  selectedBranches: { BranchId: number; BranchName: string }[]
  takeEffectDate?: string
  memo?: string
  /** A purchase receipt whose goods the sheet begins with. */
  receiveSheetId?: number
  /** Goods that the sheet begins with. */
  goods?: PriceAdjustLine[]
}

/** Sheets that change up to fifteen prices of a goods. */
export const retailPrices: PricingFamily = {
  code: 'AD',
  name: '调价单',
  routes,
  points: {
    list: '调价单单据列表',
    query: '调价单单据查询条件',
    cart: '商品调价-选择商品/编辑单据',
    detail: '调价单详情-已审核',
    success: '调价单-成功页',
  },
  list: {
    async load({ begin, end, SheetNo, Status, PageIndex }) {
      const reply = await getPriceAdjustSheet({
        SheetType: 0,
        TakeEffectStatus: -1,
        SheetNo,
        Status,
        PageIndex,
        BeginDate: begin,
        EndDate: end,
        Sort: [{ Name: 'OperDate', Direction: false }],
      })
      const named = (row: PriceAdjustEntry) => ({
        ...row,
        BranchName: row.BranchRang === 1 ? '全部门店' : row.BranchNames,
      })
      return reply && { ...reply, rows: reply.rows.map(named) }
    },
    remove: deleteItemPriceAdjustSheet,
    open: opener(routes),
  },
  kinds: ({ AdjustType }) => kindsOf(AdjustType),
  find: ({ text: Query, CategoryIds, BrandIds, PageIndex, PageSize }, { branches, pricedIn }) =>
    queryItemPriceAdjustSheetProduct({
      CategoryIds,
      BrandIds,
      Query,
      PageIndex,
      PageSize,
      BranchId: pricedIn,
      ...askedForOthers(branches),
    }),
  begin: (goods) => beginLine(goods, retailKinds),
  goodsFacts: ({ Specification, SalePrice, UnitName = '' }) =>
    `${Specification ? `【规格】${Specification} ` : ''}${money(toNumber(SalePrice))}/${UnitName}`,
  note: (sheet) => (isShared(sheet) ? `现价取自${nameOfPriced(sheet)}` : undefined),
  doubt: (sheet) =>
    isShared(sheet)
      ? sharingDoubt(sheet.lines, sharedKinds(sheet), `${nameOfPriced(sheet)}的现价`)
      : undefined,
  create,
  // Yields undefined when the request fails or brings no Data. For a shared sheet, save may have
  // stored fewer kinds than the operator had ticked, so offeredKinds works out from the sheet and
  // ticked which ones to show again.
  async load(Id, ticked = 0) {
    const reply = await getPriceAdjustSheetDetail({ Id })
    if (!succeeded(reply) || !reply.Data) return undefined
    const sheet = sheetOf(reply.Data)
    return isShared(sheet) ? { ...sheet, AdjustType: offeredKinds(sheet, ticked) } : sheet
  },
  save(sheet) {
    const { Id, ModifiedCount, day, memo, lines, kept } = sheet
    // A line with ItemId 0 stands for a stored line that was removed. It still goes out in
    // SheetDetails, but must not count when the changed kinds are worked out.
    const left = lines.filter(({ ItemId }) => ItemId !== 0)
    const AdjustType = isShared(sheet) ? changedKinds({ ...sheet, lines: left }) : sheet.AdjustType
    const BranchIds = sheet.branches.map((branch) => Number(branch.Id))
    // kept is spread last, so what a loaded sheet brought along replaces the defaults for a new
    // one. An empty day goes out as null.
    const record = {
      BranchIds,
      BranchRang: BranchIds.includes(ALL_BRANCHES) ? 1 : 0,
      AdjustType,
      TakeEffectDate: day || null,
      Memo: memo,
      SheetType: 0,
      VoucherNo: '',
      SheetDetails: lines,
      ...(isQuaden() && { IsBranchSetItem: false, SheetBranchDetails: [] }),
      ...kept,
    } as const
    return Id
      ? editItemPriceAdjust({ ...record, Id, ModifiedCount })
      : createItemPriceAdjust(record)
  },
  approve: approveItemPriceAdjust,
  // The refusal is told by the wording of Message alone; any other reply, or one without ids,
  // gives an empty list.
  refusing(reply: ResponseEnvelope<{ RemoveBranchIds?: number[] }>) {
    const isAboutBranches = reply.Message?.includes('不允许总部调价，请从已选门店中移除')
    return (isAboutBranches && reply.Data?.RemoveBranchIds) || []
  },
  // A branch can't be taken out of ALL_BRANCHES, so that entry first becomes the list in
  // controlBranchs. If all chosen branches refuse, the result is empty.
  without(sheet, refusing) {
    const isForAll = sheet.branches.some(({ Id }) => Id === ALL_BRANCHES)
    const chosen = isForAll ? session.controlBranchs : sheet.branches
    const branches = chosen.filter(({ Id }) => !refusing.includes(Number(Id)))
    // The prices of one that has gone don't become those of the only one that stays.
    const isForeign = branches.length === 1 && isShared({ ...sheet, branches })
    // Example: branches 3 and 2 with pricedIn 3 and an AdjustType of 10. Once 3 has gone, 2 is
    // left with old prices that aren't its own, so AdjustType shrinks to the changed kinds, say 8.
    return { branches, ...(isForeign && { AdjustType: changedKinds(sheet) }) }
  },
  saveText: '提交调价单',
  rise: 'red',
}

/** Of several branches, the one whose prices stand as the old ones. */
function pricedBranch(branches: PriceSheet['branches']): number {
  const ids = branches.map(({ Id }) => Number(Id))
  const own = session.branchId
  const isAtOwn = ids.includes(ALL_BRANCHES) || ids.includes(own)
  return isAtOwn ? own : (ids[0] ?? own)
}

/**
 * Adds flags for quaden alone; elsewhere both spreads add nothing. There IsBranchManage goes along
 * when the sheet reaches a branch other than the session's, or when isZB() is false, and
 * IsBranchChangePrice just in the latter case.
 */
function askedForOthers(branches: PriceSheet['branches']) {
  const isForOthers = branches.some(({ Id }) => Number(Id) !== session.branchId)
  return {
    ...(isQuaden() && (isForOthers || !isZB()) && { IsBranchManage: 'Y' as const }),
    ...(isQuaden() && !isZB() && { IsBranchChangePrice: 'Y' as const }),
  }
}

/** Prices of one branch go to others. */
const isShared = ({ branches, pricedIn }: PriceSheet) =>
  branches.some(({ Id }) =>
    Id === ALL_BRANCHES ? session.Branchs.length !== 1 : Number(Id) !== pricedIn,
  )

const nameOfPriced = ({ pricedIn = 0 }: PriceSheet) => branchNameOf(pricedIn) ?? ''

async function create(options: Partial<NewPrices>): Promise<PriceSheet> {
  const { addAdjustType = 0, selectedBranches = [], receiveSheetId } = options
  const branches = selectedBranches.map(({ BranchId: Id, BranchName: Name }) => ({ Id, Name }))
  const pricedIn = pricedBranch(branches)
  // pricedIn has to be known first, because the receipt is read for that branch. A receipt takes
  // precedence over goods.
  const goods = receiveSheetId ? await receivedGoods(receiveSheetId, pricedIn) : options.goods
  return {
    Id: 0,
    ModifiedCount: 0,
    branches,
    pricedIn,
    AdjustType: Number(addAdjustType),
    day: options.takeEffectDate ?? '',
    memo: options.memo ?? '',
    lines: (goods ?? []).map(retailPrices.begin),
  }
}

/** Each once, however many lines the receipt has for it. */
async function receivedGoods(SheetId: number, BranchId: number): Promise<PriceAdjustLine[]> {
  // A request that throws ends in the same question as one that is answered with an error code:
  // try again, or begin the sheet without goods.
  const reply = await getQueryPISheetDetail({ SheetId, BranchId }).catch(toNothing)
  if (reply?.Code === 0) {
    // The line ids belong to the receipt; on the price sheet these lines are new, which Id 0 says.
    const lines = reply.StockSheetDetailList.map((line) => ({ ...line, Id: 0 }))
    // A Map keeps the place of the first entry and the value of the last: items 6, 5, 5 become 6,
    // 5, with 5 taken from its second line.
    return [...new Map(lines.map((line) => [line.ItemId, line])).values()]
  }
  const title = reply?.Message || '请求失败，请重试！'
  const isWanted = await showModal({ title, content: '重新引用采购收货单进行快速调价' })
  return isWanted ? receivedGoods(SheetId, BranchId) : []
}

function sheetOf(told: PriceAdjustDetail): PriceSheet {
  const { Id, ModifiedCount, AdjustType, SheetType, IsBranchSetItem } = told
  const own = (told.ItemPriceAdjustBranch ?? []).map((branch) => ({
    Id: branch.BranchId,
    Name: branch.BranchName,
    Code: branch.BranchCode,
  }))
  // Some back ends leave out a 0, or write it as a text.
  const range = told.BranchRang ?? (own.length > 0 ? 0 : 1)
  // Range 0 and '0' both mean the listed branches. Without a range, listed branches are taken as 0
  // and an empty list as all branches.
  const branches = Number(range) === 0 ? own : [{ Id: ALL_BRANCHES, Name: '全部门店' }]
  return {
    Id,
    ModifiedCount,
    AdjustType,
    branches,
    pricedIn: pricedBranch(branches),
    day: dayOf(told.TakeEffectDate),
    memo: told.Memo ?? '',
    lines: told.SheetDetails ?? [],
    kept: {
      SheetType,
      ...(isQuaden() && {
        IsBranchSetItem: Boolean(IsBranchSetItem),
        SheetBranchDetails: told.SheetBranchDetails ?? [],
      }),
    },
    isClosed: Boolean(told.Status),
    hindrance: IsBranchSetItem ? '移动端当前不支持同单多门店独立调价，请使用PC端操作' : undefined,
  }
}
