/*
 * Sets up requisitions, with which a branch orders goods from the head office, and fills their
 * lines from templates or imported goods. Which of `BranchId` and `DBranchId` ships depends on the
 * edition, so code that builds a route has to ask `isNewer`. A template's demands are looked up
 * again by its id whenever the newer back end's detail is read. Payment finds a requisition by its
 * number without dashes: `preparePayment` requires approval, `pay` marks it, and `GetPayResult`
 * reads the mark.
 */
import dayjs from 'dayjs'
import { TenantType } from '../src/common/enums'
import { goodsById, goodsOf } from './goods'
import { stockForRequisition, tell } from './goodsSearch'
import { REQUISITIONS } from './permission'
import { ok, refuse, type Answer, type Area, type Ask, type Calls } from './server'
import { createSheets, type Sheet } from './sheets'
import type { Operator, Tenant } from './world'

/** `BranchId` ships to `DBranchId` on the newer back end, and the other way round on the older. */
export const isNewer = ({ edition }: Tenant) => edition !== TenantType.rt

interface Template {
  Id: number
  Name: string
  DBBranchId?: number
  /** By goods: how many, and the fewest that are accepted. Those "must" be ordered. */
  lines: { ItemId: number; Qty: number; LeastQty: number; must?: true }[]
}

/**
 * Built anew at each call, so changes to the result are lost. The first branch counts as the head
 * office, here as in `overseen`.
 */
const templatesOf = ({ branches }: Tenant): Template[] => [
  {
    Id: 1,
    Name: '每日补货',
    DBBranchId: branches[0]?.Id,
    lines: [
      { ItemId: 1, Qty: 24, LeastQty: 12, must: true },
      { ItemId: 8, Qty: 12, LeastQty: 6 },
      { ItemId: 40, Qty: 10, LeastQty: 4 },
      { ItemId: 45, Qty: 0, LeastQty: 2 },
    ],
  },
  { Id: 2, Name: '节日备货（尚未整理）', lines: [] },
]

/** What the template of a requisition demands of its goods. */
function demandOf(tenant: Tenant, templateId: unknown, ItemId: unknown) {
  // The id may come as text, hence `Number`. A missing id becomes NaN, which equals no template's
  // id.
  const template = templatesOf(tenant).find(({ Id }) => Id === Number(templateId))
  const line = template?.lines.find((one) => one.ItemId === ItemId)
  // Goods 1 in template 1 gives `IsMustItem` 1 and `LeastQty` 12; goods 40 gives 0 and 4. Goods
  // outside the template give undefined, which adds nothing when spread into a line.
  return line && { IsMustItem: line.must ? 1 : 0, LeastQty: line.LeastQty }
}

interface Branches {
  BranchId: number
  DBranchId: number
}

/** A goods as a line of a requisition. */
function lineOf(tenant: Tenant, route: Branches, id: unknown, Qty: number) {
  const goods = goodsById(tenant, id)
  // An empty list, not null, lets callers drop unknown goods with `flatMap`.
  if (!goods) return []
  const { Id: ItemId, DistributionPrice: Price } = goods
  const told = tell(goodsOf(tenant), goods, route.BranchId)
  // The stock figures win over what `tell` says, and the last fields win over both: `Id` is the
  // line's own and starts at 0, while the goods' id goes into `ItemId`.
  return [{ ...told, ...stockForRequisition(tenant, goods, route), Id: 0, ItemId, Qty, Price }]
}

function templateLines({ tenant, params }: Ask<Branches & { Id: number }>) {
  const template = templatesOf(tenant).find(({ Id }) => Id === Number(params.Id))
  // Lines with quantity 0, such as goods 45, are kept and still tell their `LeastQty` of 2. An
  // unknown template answers undefined, an empty one an empty list.
  return ok(
    template?.lines.flatMap(({ ItemId, Qty }) =>
      lineOf(tenant, params, ItemId, Qty).map((line) => ({
        ...line,
        ...demandOf(tenant, params.Id, ItemId),
      })),
    ),
  )
}

const importLines = ({
  tenant,
  params,
}: Ask<Branches & { Items: { Id: number; Qty: number }[] }>) =>
  ok(params.Items.flatMap(({ Id, Qty }) => lineOf(tenant, params, Id, Qty)))

function exampleBranches({ branch }: Operator, tenant: Tenant): Branches {
  // The defaults cover tenants with one branch or none: the maker's own branch then takes the
  // missing part.
  const [headOffice = branch, store = branch] = tenant.branches
  // A maker in a branch of type 'Z' does not ask for himself; the tenant's second branch does.
  const asking = branch.Type === 'Z' ? store : branch
  // With head office 1 and store 2, the newer back end gets `BranchId` 1 and `DBranchId` 2, the
  // older one the reverse.
  return isNewer(tenant)
    ? { BranchId: headOffice.Id, DBranchId: asking.Id }
    : { BranchId: asking.Id, DBranchId: headOffice.Id }
}

const newer = 'api/v1/chain/sheet/yh/'

/** Approved ones are what distribution documents will quote. */
export const requisitions = createSheets({
  code: 'YH',
  newer,
  linesField: 'SheetDetails',
  older: {
    list: 'qvtool/ClientQVTool/QueryYhSheetList',
    rowsField: 'YHSheetList',
    detail: 'qvtool/ClientQVTool/QueryYhSheetDetail',
    headerField: 'Master',
    linesField: 'Detail',
    save: 'qvtool/ClientQVTool/SaveYHSheets',
    approve: 'qvtool/ClientQVTool/ApproveYHSheets',
    remove: 'qvtool/ClientQVTool/DeltetYHSheets',
  },
  rights: REQUISITIONS,
  fields: ['DBranchId', 'ValidDate', 'Memo', 'ItemRequiredTemplateId'],
  // The pattern removes a zero after each dash, so "2026-03-05" reads "2026/3/5 0:00:00" on the
  // older back end and "2026-03-05T00:00:00" on the newer one.
  names({ branch, header }, tenant) {
    const other = tenant.branches.find(({ Id }) => Id === header.DBranchId)
    const day = String(header.ValidDate ?? '')
    return {
      BranchType: branch.Type,
      TemplateName: templatesOf(tenant).find(({ Id }) => Id === header.ItemRequiredTemplateId)
        ?.Name,
      DBranchName: other?.Name,
      DBranchType: other?.Type,
      ValidDate: isNewer(tenant) ? `${day}T00:00:00` : `${day.replace(/-0?/g, '/')} 0:00:00`,
    }
  },
  price: 'DistributionPrice',
  // A missing or zero `DBranchId` keeps every sheet; `overseen` relies on this when it sends 0.
  matches: ({ header }, { DBranchId }) => !DBranchId || header.DBranchId === DBranchId,
  // `PayStatus` is not among `fields`, yet it sits in the header, where `pay` writes the same 2.
  // Examples 0, 9, 18 and so on are therefore paid from the start.
  example: (n, maker, tenant) => ({
    ...exampleBranches(maker, tenant),
    ValidDate: dayjs().add(15, 'day').format('YYYY-MM-DD'),
    Memo: n % 4 === 1 ? '周末客流大，请尽早送到' : '',
    PayStatus: n % 9 === 0 ? 2 : 0,
  }),
})

/** These lists, in which the head office finds what all branches do. */
export const overseen = (calls: Calls, ...lists: string[]): Calls =>
  Object.fromEntries(
    lists.map((path) => [
      path,
      (ask: Ask<Partial<Branches>>) => {
        const headOffice = ask.tenant.branches[0]?.Id
        // The head office can be on either side, depending on the edition, so both ids are checked
        // and both are cleared. Clearing just one would still restrict the list to a single
        // branch.
        const isAll = [ask.params.BranchId, ask.params.DBranchId].includes(headOffice)
        const params = isAll ? { ...ask.params, BranchId: 0, DBranchId: 0 } : ask.params
        // Takes the handler from the record passed in, not from the merged one, so a wrapper put
        // under the same path does not call itself.
        return calls[path]?.({ ...ask, params } as unknown as Ask<never>)
      },
    ]),
  ) as Calls

/** The requisition that an order of the payment program is for. */
const findPaid = (tenant: Tenant, orderNo: string): Sheet | undefined =>
  requisitions.sheetsOf(tenant).find(({ number }) => number.replaceAll('-', '') === orderNo)

/** What the payment program reports when somebody has paid. */
export function pay(tenant: Tenant, orderNo: string) {
  // An unknown number is ignored silently. `GetPayResult` finds the sheet in the same way and
  // tells 0 until this has run.
  const sheet = findPaid(tenant, orderNo)
  if (sheet) sheet.header.PayStatus = 2
}

type Order = { OrderNo: string; RealPay?: number }

function preparePayment({ tenant, operator, params }: Ask<Order>) {
  const sheet = findPaid(tenant, params.OrderNo)
  // One refusal covers both an unknown number and a sheet that nobody has approved.
  if (!sheet?.approver) return refuse('单据未审核，不能支付')
  return ok({
    halfscreenappid: 'wx-demo-pay',
    halfscreenpath: 'pages/pay/pay',
    merc_id: `M${tenant.id}`,
    out_trade_no: params.OrderNo,
    branch_no: operator.branch.Code,
    branch_name: operator.branch.Name,
    order_title: '要货单支付',
    app_name: '门店管家',
    notify_url: 'https://pay.example.com/notify',
    hrlu_oper_name: operator.name,
    hrlu_oper_id: operator.id,
    attach: String(tenant.id),
  })
}

const { calls } = requisitions
/**
 * Has to be spelled exactly like the key in the calls of `requisitions`. Otherwise
 * `detailWithDemands` finds no handler, gets undefined and throws when it reads `Data`.
 */
const newerDetail = `${newer}(?<SheetId>\\d+)`

interface StoredRequisition extends Branches {
  ItemRequiredTemplateId?: number
  SheetDetails: { ItemId: number }[]
}

/** Its lines tell stock and what the template demands, also after they have been stored. */
function detailWithDemands(ask: Ask) {
  const answer = calls[newerDetail]?.(ask as unknown as Ask<never>) as Answer
  const sheet = answer.Data as StoredRequisition | null
  // A refusal or an empty answer has no lines to extend and goes back as it is.
  if (!sheet) return answer
  // The present stock replaces the stored `StockQty`. If the goods no longer exists, the line
  // keeps what it had.
  const SheetDetails = sheet.SheetDetails.map((line) => {
    const goods = goodsById(ask.tenant, line.ItemId)
    return {
      ...line,
      ...(goods && { StockQty: stockForRequisition(ask.tenant, goods, sheet).StockQty }),
      ...demandOf(ask.tenant, sheet.ItemRequiredTemplateId, line.ItemId),
    }
  })
  // Copies the answer, so present stock and demands do not get into the stored sheet.
  return { ...answer, Data: { ...sheet, SheetDetails } }
}

/**
 * Later keys win, so the wrapped lists and the extended detail must stay below the spread of
 * `calls`.
 */
export const requisitionCalls: Area = {
  calls: {
    ...calls,
    ...overseen(calls, `${newer}index`, 'qvtool/ClientQVTool/QueryYhSheetList'),
    [newerDetail]: detailWithDemands,
    'api/v1/ChainSheetTemplate/query': ({ tenant }: Ask) =>
      ok({
        Data: templatesOf(tenant).map(({ Id, Name, DBBranchId }) => ({ Id, Name, DBBranchId })),
      }),
    [`${newer}getitemdetailbytemplateid`]: templateLines,
    [`${newer}GeneraSheetDetail`]: importLines,
    'qvtool/halfscreen/ReadyPay': preparePayment,
    'qvtool/halfscreen/GetPayResult': ({ tenant, params }: Ask<Order>) =>
      ok({ PayStatus: findPaid(tenant, params.OrderNo)?.header.PayStatus ?? 0 }),
  },
}
