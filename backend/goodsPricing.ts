/*
 * Runs price adjustment sheets: drafts are checked, and on approval their prices go into the goods
 * files and the changes into a log. createPriceSheets handles the sheets as such, and the object
 * passed to it adds when a draft is refused, what approval does and which examples exist. Approval
 * fills the log in changesOf, which listChanges filters with concerns. A price is picked by its
 * bit in AdjustType, so the order of `prices` is part of the data format: an entry put in the
 * middle would move the bits after it.
 */
import dayjs from 'dayjs'
import { TenantType } from '../src/common/enums'
import { money } from './amounts'
import { goodsById, goodsOf, perTenant, type Goods } from './goods'
import { findGoods } from './goodsSearch'
import { newerPage, olderPage, type Paging } from './paging'
import { onlyWith } from './permission'
import {
  branchesOf,
  createPriceSheets,
  isForAll,
  now,
  setPrice,
  told,
  today,
  type Draft,
  type Line,
  type Sheet,
} from './priceSheets'
import { ok, refuse, type Area, type Ask } from './server'
import type { Branch, Tenant } from './world'

/**
 * With '会员价' and 'VipPrice' this gives VipPrice2 to VipPrice5, with the same digit after the shown
 * name.
 */
const levels = (name: string, field: string) =>
  [2, 3, 4, 5].map((level) => ({ Name: `${name}${level}`, field: `${field}${level}` }))

/** The prices that can be adjusted. Each has the bit of its place in `AdjustType`. */
const prices = [
  { Name: '进货价', field: 'PurcPrice' },
  { Name: '零售价', field: 'SalePrice' },
  { Name: '最低售价', field: 'MinPrice' },
  { Name: '会员价', field: 'VipPrice' },
  ...levels('会员价', 'VipPrice'),
  { Name: '批发价', field: 'TradePrice' },
  ...levels('批发价', 'TradePrice'),
  { Name: '配送价', field: 'DistributionPrice' },
  { Name: '扣率', field: 'NewJointRate' },
].map((price, place) => ({ ...price, Value: 2 ** place }))

/** Most tenants know few prices. */
const usual = new Set(['进货价', '零售价', '会员价', '批发价', '配送价'])

/**
 * Filters after the bits were given, so a price keeps its Value in a shorter offer: SalePrice is 2
 * and TradePrice 256 in both cases.
 */
const offeredPrices = ({ edition }: Tenant) =>
  prices.filter(({ Name }) => edition === TenantType.quaden || usual.has(Name))

interface RetailDraft extends Draft {
  AdjustType: number
  TakeEffectDate: string | null
  SheetType: number
  /** Its branches have prices of their own. */
  IsBranchSetItem?: boolean
  SheetBranchDetails?: unknown[]
}

/** As it is sent. */
interface RetailRecord extends Omit<RetailDraft, 'lines'> {
  SheetDetails: Line[]
}

/**
 * The two price fields hold whichever price PriceTypeName names, not the purchase price alone. The
 * goods is kept by reference, so the log shows its present name and code.
 */
interface Change {
  goods: Goods
  branch: Branch
  OperDate: string
  PriceTypeName: string
  OriginalPurcPrice: number
  NewPurcPrice: number
}

const changesOf = perTenant((): Change[] => [])

const sheets = createPriceSheets<RetailDraft>({
  kind: 'AD',

  refusal({ branches, edition }, draft) {
    // Rows without goods carry ItemId 0. A draft with no lines at all is refused too, since
    // `every` holds for an empty list.
    if (draft.lines.every(({ ItemId }) => ItemId === 0)) return refuse('单据没有商品')
    // Days are compared as text, which works while the year comes first. Today is allowed, and
    // null skips the check.
    if (draft.TakeEffectDate && draft.TakeEffectDate.slice(0, 10) < today()) {
      return refuse('生效日期不能小于今天')
    }
    // Franchise stores set their own prices. Most tenants only mind when one is named.
    const isMeant = (id: number) =>
      draft.BranchIds.includes(id) || (edition === TenantType.morvel && isForAll(draft))
    // Collects the stores of Type 'J' that the draft reaches: those listed in BranchIds and, in
    // one edition, also those covered by a sheet for all.
    const own = branches.filter(({ Id, Type }) => Type === 'J' && isMeant(Id))
    if (own.length === 0) return undefined
    const names = own.map(({ Name }) => Name).join('、')
    // The ids go along with the refusal, so the caller can tell which branches to take out.
    return {
      ...refuse(`${names}不允许总部调价，请从已选门店中移除`),
      Data: { RemoveBranchIds: own.map(({ Id }) => Id) },
    }
  },

  approved(tenant, sheet) {
    // No run of this back end lives to see a later day.
    if (sheet.TakeEffectDate && sheet.TakeEffectDate.slice(0, 10) > today()) return
    // An AdjustType of 3 has the bits 1 and 2 and picks PurcPrice and SalePrice. Other prices on
    // the lines are passed over, even when they are filled in.
    const adjusted = prices.filter(({ Value }) => sheet.AdjustType & Value)
    for (const line of sheet.lines) {
      const goods = goodsById(tenant, line.ItemId)
      // The goods may have been removed since the sheet was made; its line is skipped and the
      // others go on.
      if (!goods) continue
      for (const { Name: PriceTypeName, field } of adjusted) {
        // A price that nobody has entered stays as it is.
        if (line[field] == null) continue
        // A 0 gets this far and is set as a price; the test above stops null and undefined alone.
        const NewPurcPrice = Number(line[field])
        // A missing original turns into NaN and then 0, so the log shows the change as starting
        // from 0.
        const OriginalPurcPrice = Number(line[`Org${field}`]) || 0
        setPrice(goods, sheet, field, NewPurcPrice)
        // The price has been set by now; only the log entry is left out when it equals the
        // original on the line.
        if (OriginalPurcPrice === NewPurcPrice) continue
        const change = { goods, OperDate: now(), PriceTypeName, OriginalPurcPrice, NewPurcPrice }
        for (const branch of branchesOf(tenant, sheet)) {
          // Put in front, so the log runs from newest to oldest, the order in which listChanges
          // hands it to olderPage.
          changesOf(tenant).unshift({ ...change, branch })
        }
      }
    }
  },

  examples(tenant) {
    const { goods } = goodsOf(tenant)
    // Enters the present price as the new one and 90 percent of it as the original: a SalePrice of
    // 10 shows as raised from 9. Approving such a sheet writes the price that the goods had when
    // the example was made.
    const raised = (some: Goods[], Memo: string, more: Partial<RetailDraft> = {}) => ({
      BranchIds: [-1],
      AdjustType: 2,
      TakeEffectDate: null,
      Memo,
      SheetType: 0,
      lines: some.map(({ Id: ItemId, SalePrice, PurcPrice }) => ({
        Id: 0,
        ItemId,
        OrgSalePrice: money(SalePrice * 0.9),
        SalePrice,
        OrgPurcPrice: money(PurcPrice * 0.9),
        PurcPrice,
      })),
      ...more,
    })
    // The second branch, or 0 where the tenant has no second one.
    const store = tenant.branches[1]?.Id ?? 0
    const yesterday = dayjs().subtract(1, 'day').format('YYYY-MM-DD')
    const open = { Status: 0 } as const
    return [
      // As many lines as a sheet may have; the shop has fewer goods.
      {
        ...raised([...goods, ...goods].slice(0, 300), '全场调价', { BranchIds: [store] }),
        ...open,
      },
      { ...raised(goods.slice(5, 8), '没有及时审核', { TakeEffectDate: yesterday }), ...open },
      { ...raised(goods.slice(8, 9), '价格有误'), Status: 3 },
      ...(tenant.edition === TenantType.quaden
        ? [{ ...raised(goods.slice(9, 12), '各店定价', { IsBranchSetItem: true }), ...open }]
        : []),
      // This morning's sheet made fruit dearer, to buy and to sell.
      raised(goods.filter(({ MeasureFlag }) => MeasureFlag === 'Z').slice(0, 3), '当季水果调价', {
        AdjustType: 3,
      }),
    ]
  },
})

const draftOf = ({ SheetDetails, ...record }: RetailRecord): RetailDraft => ({
  BranchIds: record.BranchIds,
  AdjustType: record.AdjustType,
  TakeEffectDate: record.TakeEffectDate,
  Memo: record.Memo,
  SheetType: record.SheetType,
  IsBranchSetItem: record.IsBranchSetItem,
  SheetBranchDetails: record.SheetBranchDetails,
  lines: SheetDetails.map((line) => {
    // Keeps the price fields and their Org twins, so whatever else a line was sent with doesn't
    // reach the sheet. Fields that weren't sent are undefined, which approval skips.
    const fields = prices.flatMap(({ field }) => [field, `Org${field}`])
    const known = Object.fromEntries(fields.map((field) => [field, line[field]]))
    return { ...known, Id: line.Id, ItemId: line.ItemId }
  }),
})

function entryOf(tenant: Tenant, sheet: Sheet<RetailDraft>) {
  // Rows of the list go without lines; showSheet adds them again as SheetDetails.
  const { lines: _, ...header } = sheet
  const BranchNames = branchesOf(tenant, header).map(({ Name }) => Name)
  return { ...header, BranchRang: isForAll(header) ? 1 : 0, BranchNames: BranchNames.join('、') }
}

function showSheet({ tenant, params }: Ask<{ Id: string }>) {
  const sheet = sheets.find(tenant, params.Id)
  if (!sheet) return refuse('单据不存在')
  // A sheet for all names no branches here; entryOf marks it with BranchRang 1 instead.
  const branches = isForAll(sheet) ? [] : branchesOf(tenant, sheet)
  return ok({
    IsBranchSetItem: false,
    SheetBranchDetails: [],
    ...entryOf(tenant, sheet),
    ItemPriceAdjustBranch: branches.map(({ Id, Code, Name }) => ({
      BranchId: Id,
      BranchCode: Code,
      BranchName: Name,
    })),
    SheetDetails: told(tenant, sheet),
  })
}

/** Only an approved sheet with weighed goods has something for the scales. */
function sendToScales({ tenant, params }: Ask<{ Id: number }>) {
  const sheet = sheets.find(tenant, params.Id)
  const isWeighed = ({ ItemId }: Line) => goodsById(tenant, ItemId)?.MeasureFlag === 'Z'
  // An unknown sheet has no Status to compare and ends in the same refusal.
  const isReady = sheet?.Status === 1 && sheet.lines.some(isWeighed)
  return isReady ? ok() : refuse('没有可传秤的生鲜商品')
}

export interface GoodsFilter extends Paging {
  OperDateBegin: string
  OperDateEnd: string
  BranchId?: number
  ItemId?: number
  /** A part of a name or a code. */
  ItemQuery?: string
  Query?: string
  CategoryCode?: string
  BrandId?: number
}

/** Tells what concerns the branch and the goods that were asked for. */
export function concerns(tenant: Tenant, params: GoodsFilter) {
  // ItemQuery steps in when Query is undefined, not when it is empty. An empty CategoryCode is the
  // start of any code and so sets no limit.
  const { BranchId, ItemId, ItemQuery, Query = ItemQuery, CategoryCode = '', BrandId } = params
  const world = goodsOf(tenant)
  // A category's code begins with its parent's, so '01' takes in '0101' and what lies below it.
  const within = world.categories.filter(({ Code }) => Code.startsWith(CategoryCode))
  const categories = new Set(within.map(({ Id }) => Id))
  const query = { Query, BrandIds: BrandId ? [BrandId] : [], LimitStatus: [] }
  // Holds the goods objects themselves, which fits the log because known files are changed in
  // place. The search runs once here and not again for each entry tested.
  const found = new Set(findGoods(world, query).hits.map(({ goods }) => goods))
  return ({ goods, branch }: { goods: Goods; branch: Branch }) =>
    (!BranchId || branch.Id === BranchId) &&
    (!ItemId || goods.Id === Number(ItemId)) &&
    categories.has(goods.CategoryId) &&
    found.has(goods)
}

function listChanges({ tenant, params }: Ask<GoodsFilter>) {
  const { OperDateBegin, OperDateEnd } = params
  // The examples among the sheets have changed prices too.
  sheets.find(tenant, 0)
  // The end is compared with the day alone: a full time is longer than the bare date and sorts
  // after it, so entries from the last day would drop out.
  const found = changesOf(tenant)
    .filter(concerns(tenant, params))
    .filter(({ OperDate }) => OperDate >= OperDateBegin && OperDate.slice(0, 10) <= OperDateEnd)
  return ok(
    olderPage(found, params).map(({ goods, branch, ...change }) =>
      Object.assign(change, {
        ItemName: goods.Name,
        ItemCode: goods.Code,
        SelfCode: goods.SelfCode,
        UnitName: goods.UnitName,
        BranchName: branch.Name,
        BranchCode: branch.Code,
      }),
    ),
  )
}

const SHEETS = 'api/v1/ItemPriceAdjustSheet'

export const goodsPricing: Area = {
  calls: {
    [`${SHEETS}/Index`]: (ask: Ask) => {
      const entries = sheets.list(ask).map((sheet) => entryOf(ask.tenant, sheet))
      return ok(newerPage(entries, ask.params))
    },
    [`${SHEETS}/(?<Id>\\d+)`]: showSheet,
    ...onlyWith('priceAdjust', {
      // Creating, editing, approving and deleting go through onlyWith; listing and showing sheets
      // stand outside it.
      [`${SHEETS}/create`]: (ask: Ask<RetailRecord>) => sheets.create(ask, draftOf(ask.params)),
      [`${SHEETS}/edit`]: ({ tenant, params }: Ask<RetailRecord & { Id: number }>) =>
        sheets.edit(tenant, params, draftOf(params)),
      [`${SHEETS}/approve`]: sheets.approve,
      [`${SHEETS}/delete`]: sheets.remove,
    }),
    'qvtool/ClientQVTool/GetPriceAdjustType': ({ tenant }) =>
      ok(offeredPrices(tenant).map(({ Name, Value }) => ({ Name, Value }))),
    'qvtool/ClientQVTool/PriceAdjustSheetValidateScare': sendToScales,
    'qvtool/ClientQVTool/ItemPriceAdjustGenerateScaleSheet': sendToScales,
    'qvtool/ClientQVTool/ItemPriceAdjustLogQuery': listChanges,
  },
}
