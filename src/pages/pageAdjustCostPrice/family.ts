/*
 * Describes cost price sheets to the shared pricing screens: routes, texts, calls and the one kind
 * of price that they change. A stored sheet comes in through load, which brings the reply into the
 * common shape, and goes out through save, which turns it back into a record; create gives the
 * same shape for a new sheet. AdjustType and day are only fillers for that shape, and save leaves
 * them out. Branches pass through idsOf on their way to the server, in the search as in the save.
 */
import { toNumber } from '@/bll/product/sheetFormat'
import { amount } from '@/common/numberFormat'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import type { Choice } from '@/common/pickers'
import { ALL_BRANCHES, opener, type PricingFamily } from '@/kit/pricing/family'
import { beginLine, sharingDoubt, type PriceKind } from '@/kit/pricing/prices'
import {
  addCostPriceAdjustSheet,
  approveCostPriceAdjustSheet,
  deleteCostPriceAdjustSheet,
  editCostPriceAdjustSheet,
  getCostPriceAdjustSheet,
  getCostPriceAdjustSheetDetails,
  queryCostPriceAdjustSheetItem,
  type CostLine,
} from '@/services/costAdjust'
import CostFigures from './components/CostFigures.vue'

/**
 * Folder and file of a screen share one name: route('costOrderAdd') gives
 * pages/pageAdjustCostPrice/costOrderAdd/costOrderAdd. The results have to match the keys under
 * which the screens are registered.
 */
const route = (screen: string) => `pages/pageAdjustCostPrice/${screen}/${screen}`

const routes = {
  list: route('costAdjustOrder'),
  query: route('costOrderQuery'),
  form: route('costOrderAdd'),
  cart: route('costAddProduct'),
  detail: route('costAdjustPriceList'),
  success: route('costAdjustSuccess'),
}

const costPrice: PriceKind = {
  name: '成本价',
  before: 'CostPrice',
  now: 'NewCostPrice',
  // Sets no limit to the decimals, so that a cost such as 1.2345 can be entered whole.
  decimals: () => Infinity,
}

/** Of a stored sheet that names no branches, and must go back as it came. */
const unnamed: Choice = { Id: '', Name: '' }

/**
 * Gives undefined and not an empty list when no branch is named, so that a sheet loaded as
 * [unnamed] is saved without branches again. Otherwise the ids become numbers: an Id of '3' gives
 * [3].
 */
function idsOf(branches: Choice[]) {
  const named = branches.filter(({ Id }) => Id !== unnamed.Id)
  return named.length > 0 ? named.map(({ Id }) => Number(Id)) : undefined
}

/** Sheets that change what goods cost the shop. */
export const costPrices: PricingFamily = {
  code: 'CA',
  name: '成本调价单',
  routes,
  points: {
    list: '成本调价单单据列表',
    query: '成本调价单单据查询条件',
    cart: '成本调价单-选择商品/编辑单据',
    detail: '成本调价单详情-已审核',
    success: '成本调价单-成功页',
  },
  list: {
    // The branch chosen for reports comes first; that of the session counts only where the former
    // is null or undefined.
    load: ({ begin, end, SheetNo, Status, PageIndex }) =>
      getCostPriceAdjustSheet({
        Query: SheetNo,
        Status,
        PageIndex,
        BeginDate: begin,
        EndDate: end,
        BranchId: session.reportselectBranchId ?? session.branchId,
        Sort: [{ Name: 'OperDate', Direction: false }],
      }),
    remove: deleteCostPriceAdjustSheet,
    open: opener(routes),
  },
  // Whoever lacks the grant for purchase prices is offered no kind of price at all.
  kinds: () => (session.hasInPriceGrant ? [costPrice] : []),
  // The search takes an empty list where idsOf has undefined for a sheet without named branches.
  find: ({ text: Query, CategoryIds, BrandIds, PageIndex, PageSize }, { branches }) =>
    queryCostPriceAdjustSheetItem({
      CategoryIds,
      BrandIds,
      Query,
      PageIndex,
      PageSize,
      BranchIds: idsOf(branches) ?? [],
    }),
  begin: (goods) => beginLine(goods, [costPrice]),
  line: CostFigures,
  facts: ({ PurcPrice }) => `进价：${amount(toNumber(PurcPrice))}`,
  // Only a sheet for all branches can raise a question, because its costs then replace those of
  // each branch. For named branches the answer is undefined.
  doubt: ({ branches, lines }) =>
    branches.some(({ Id }) => Id === ALL_BRANCHES)
      ? sharingDoubt(lines, [costPrice], '单据上的原成本价')
      : undefined,
  // The Id of 0 marks a sheet that is not stored yet, and save goes by it.
  create: async ({ selectBranch }) => ({
    Id: 0,
    ModifiedCount: 0,
    branches: selectBranch ? [selectBranch as Choice] : [],
    AdjustType: 0,
    day: '',
    memo: '',
    lines: [],
  }),
  // A failed reply and one without data both give undefined. A sheet without branches gets the
  // unnamed one in their place, which idsOf takes out again when it is saved.
  async load(id) {
    const reply = await getCostPriceAdjustSheetDetails({ Id: id })
    if (!succeeded(reply) || !reply.Data) return undefined
    const { Id, ModifiedCount, Status, Branchs, Memo, CostAdjustSheetDetails } = reply.Data
    return {
      Id,
      ModifiedCount,
      branches: Branchs ?? [unnamed],
      AdjustType: 0,
      day: '',
      memo: Memo ?? '',
      lines: CostAdjustSheetDetails ?? [],
      isClosed: Boolean(Status),
    }
  },
  // BranchId is the branch where the operator works, whereas Branchs are those whose costs change.
  // ModifiedCount goes back as it was loaded. An Id of 0 adds a sheet, and another one edits the
  // sheet that has it.
  save({ Id, ModifiedCount, branches, memo, lines }) {
    const record = {
      Id,
      BranchId: session.branchId,
      Branchs: idsOf(branches),
      ModifiedCount,
      CostAdjustSheetDetails: lines as CostLine[],
      Memo: memo,
    }
    return Id ? editCostPriceAdjustSheet(record) : addCostPriceAdjustSheet(record)
  },
  approve: approveCostPriceAdjustSheet,
  saveText: '提交成本调价单',
  rise: 'green',
}
