/*
 * Serves wholesale orders, sales and returns as three sheet families built from one common
 * description. Approving a sale or a return moves stock and writes a debt, while an order does
 * neither. Sales can quote approved orders, and returns approved sales, linked by the number in
 * VoucherNo. The family calls from createSheets are wrapped here to add customer prices and debts.
 * A sheet can also be shared by token: the token is kept in memory with its tenant, and the open
 * call finds the sheet through it without a login.
 */
import { TenantType } from '../src/common/enums'
import { priceFor } from './agreedPrices'
import { warehousesOf } from './branch'
import { accountsOf, owedBy } from './customerDebts'
import { goodsOf, type Goods } from './goods'
import { newerSearch, tell, type GoodsQuery } from './goodsSearch'
import { newerPage, type Paging } from './paging'
import { partnersOf } from './partners'
import { ok, refuse, type Answer, type Area, type Ask, type Calls } from './server'
import { createSheets, withoutDashes, type Sheet, type SheetFamily } from './sheets'
import type { Tenant } from './world'

const LINES = 'WhslesaleSheetDetails'

/**
 * The comparison is strict, so an id that arrives as text finds no customer.
 */
const customerOf = (tenant: Tenant, id: unknown) =>
  partnersOf(tenant).customers.find(({ Id }) => Id === id)

const amountOf = (lines: Sheet['lines']) => lines.reduce((all, { Amount }) => all + Amount, 0)

/** An approved sale is owed, and what has come back no longer. */
function owe(tenant: Tenant, { Id, number, header, lines, ...sheet }: Sheet, sign: 1 | -1) {
  // The sign applies to the total alone. A return with lines of 12.5 and 7.25 is entered as
  // -19.75, while its lines keep positive quantities and prices. Rounding to two decimals removes
  // the noise of adding fractions, such as 0.1 + 0.2. The price is worked back from the line: an
  // Amount of 10 for a Qty of 4 gives 2.5.
  accountsOf(tenant).debts.push({
    SheetId: Id,
    SheetNo: withoutDashes(number),
    SheetDate: sheet.OperDate,
    CustomerId: Number(header.CustomerId),
    SheetAmount: sign * Number(amountOf(lines).toFixed(2)),
    RealAmount: 0,
    RealDiscountAmount: 0,
    lines: lines.map(({ ItemId, Qty, Amount }) => ({ ItemId, Qty, Price: Amount / Qty })),
  })
}

const debtOf = (tenant: Tenant, customerId: unknown) => ({
  SumNoPayAmount: owedBy(tenant, customerId),
  CreditLine: customerOf(tenant, customerId)?.CreditLine,
})

/**
 * Spread into all three families, so a change here reaches orders, sales and returns alike.
 */
const common = {
  linesField: LINES,
  savesWithoutNumber: true,
  fields: ['CustomerId', 'WorkerId', 'WarehouseId', 'VoucherNo', 'Discount', 'Memo'],
  // Names are looked up from the ids in the header. An id that matches nothing leaves its name
  // undefined instead of failing.
  names({ branch, header }, tenant) {
    const customer = customerOf(tenant, header.CustomerId)
    return {
      CustomerCode: customer?.Code,
      CustomerName: customer?.Name,
      CustomerPhone: customer?.Phone,
      CustomerAddress: customer?.Address,
      WarehouseName: warehousesOf(branch.Id).find(({ Id }) => Id === header.WarehouseId)?.Name,
      WorkerName: tenant.operators.find(({ id }) => id === header.WorkerId)?.name,
    }
  },
  price: 'TradePrice',
  // Customers rotate through ids 1 to 5, so n = 7 gives customer 3. The memo is filled where n is
  // a multiple of 4.
  example: (n, maker) => ({
    CustomerId: 1 + (n % 5),
    WarehouseId: warehousesOf(maker.branch.Id)[0]?.Id,
    WorkerId: maker.id,
    Memo: n % 4 ? '' : '送到后门，先打电话',
  }),
  // Mixes filled and empty fields: row 1 has a memo and no date, row 2 a date and no memo, row 3
  // neither.
  exampleLine: (RowNo) => ({
    ProductionDate: RowNo % 2 ? '' : '2026-05-12T00:00:00',
    Memo: RowNo % 3 === 1 ? '外箱有破损，已和客户说好按九五折结算' : '',
  }),
} satisfies Partial<SheetFamily>

export const orders = createSheets({ ...common, code: 'SE', newer: 'api/v1/Whslesale/sheet/se/' })

export const sales = createSheets({
  ...common,
  code: 'SW',
  newer: 'api/v1/Whslesale/sheet/sw/',
  // A sale takes goods out of the branch. The returns below name the same branch under "to", so
  // theirs come back in.
  stock: ({ branch }) => ({ from: branch.Id }),
  approved: (sheet, { tenant }) => owe(tenant, sheet, 1),
})

const returns = createSheets({
  ...common,
  code: 'SR',
  newer: 'api/v1/Whslesale/sheet/sr/',
  stock: ({ branch }) => ({ to: branch.Id }),
  approved: (sheet, { tenant }) => owe(tenant, sheet, -1),
})

type Sheets = typeof orders

interface Quotable extends Paging {
  Query?: string
  BranchId: number
}

interface QuoteKey {
  PullInMasterId: number
  IsSumNoPayAmount?: boolean
}

/** The approved documents that those of another family quote, each only once. */
const quotedCalls = (path: string, quoted: Sheets, quoting: Sheets): Calls => ({
  [`${path}queryrefsheet`]({ tenant, params }: Ask<Quotable>) {
    // Dashes are taken out on both sides of the comparison, so a number matches however it was
    // written down.
    const numbers = new Set(
      quoting.sheetsOf(tenant).map(({ header }) => withoutDashes(header.VoucherNo)),
    )
    // Quoted sheets are dropped before the page is cut. The other way round, pages would come out
    // short.
    const found = quoted
      .list({ tenant, params: { ...params, SheetNo: params.Query, Status: 1 } })
      .filter(({ SheetNo }) => !numbers.has(withoutDashes(SheetNo)))
    return ok(newerPage(found, params))
  },
  [`${path}queryrefsheetdetail`]({ tenant, params }: Ask<QuoteKey>) {
    const sheet = quoted.sheetsOf(tenant).find(({ Id }) => Id === params.PullInMasterId)
    if (!sheet) return refuse('单据不存在或已被删除')
    const { header, lines } = quoted.detail(tenant, sheet.Id)
    // Without the flag this is false or undefined, and spreading either adds no fields to the
    // reply.
    const debt = params.IsSumNoPayAmount && debtOf(tenant, sheet.header.CustomerId)
    return ok({ ...header, ...debt, [LINES]: lines })
  },
})

type Search = GoodsQuery & { CustomerId: number }

/** Goods at the prices of the document's customer. */
function searchGoods(ask: Ask<Search>) {
  // The ordinary search does the finding, and its reply is kept apart from Price, which is
  // replaced for the chosen customer. A reply without a list stays without one.
  const { tenant, params } = ask
  const reply = newerSearch('TradePrice')(ask)
  const found = reply.Data as { Data?: Goods[] }
  const Data = found.Data?.map((goods) => ({
    ...goods,
    Price: priceFor(tenant, params.CustomerId, goods),
  }))
  return { ...reply, Data: { ...found, Data } }
}

interface Import {
  CustomerId: number
  BranchId: number
  Items: { Id: number; Qty: number; Price: number }[]
}

function importGoods({ tenant, params }: Ask<Import>) {
  const world = goodsOf(tenant)
  return ok(
    params.Items.flatMap(({ Id, Qty, Price }) => {
      // Unknown goods are left out of the reply, so it can have fewer lines than were sent.
      const goods = world.goods.find((one) => one.Id === Id)
      if (!goods) return []
      // A price of 0 counts as not given. With a Qty of 3, a Price of 0 and an agreed price of
      // 4.5, the Amount is 13.5.
      const own = Price || priceFor(tenant, params.CustomerId, goods)
      return [
        { ...tell(world, goods, params.BranchId), ItemId: Id, Qty, Price: own, Amount: Qty * own },
      ]
    }),
  )
}

interface DetailAsk {
  SheetId: string
  IsSumNoPayAmount?: string
}

/** The calls that all three families have. */
function familyCalls(path: string, { calls }: Sheets): Calls {
  // This must be the very key under which createSheets files its detail call: it is used to fetch
  // that call and then to replace it in the result.
  const detail = `${path}(?<SheetId>\\d+)`
  const read = calls[detail] as (ask: Ask<DetailAsk>) => Answer
  return {
    ...calls,
    [detail](ask: Ask<DetailAsk>) {
      // The family's own call answers first. A reply without Data is passed on untouched, since
      // there is no customer to look up.
      const reply = read(ask)
      const header = reply.Data as { CustomerId: number } | null
      const asksDebt = header && ask.params.IsSumNoPayAmount
      return asksDebt
        ? { ...reply, Data: { ...header, ...debtOf(ask.tenant, header.CustomerId) } }
        : reply
    },
    [`${path}queryselectitem`]: searchGoods,
    [`${path}generasheetdetail`]: importGoods,
  }
}

/**
 * In milliseconds: 604,800,000, which is seven days.
 */
const LIFETIME = 7 * 24 * 3_600_000

/** The documents that their customers may see, by token. One has been forgotten for too long. */
const shared = new Map<string, { tenant?: Tenant; SheetId: number; expires: number }>([
  ['0ld', { SheetId: 0, expires: 0 }],
])

function shareSheet({ tenant, params }: Ask<{ SheetId: number }>): string {
  // Each call makes a new token, and earlier ones for the same sheet go on working until they
  // expire. The sheet's content isn't copied, so the link shows it as it is when opened.
  const token = crypto.randomUUID().replaceAll('-', '')
  shared.set(token, { tenant, SheetId: params.SheetId, expires: Date.now() + LIFETIME })
  return token
}

function showShared({ params }: Ask<{ token: string }>) {
  // An unknown token falls back to an empty object and so has no tenant, which gives the same
  // refusal as an expired one.
  const { tenant, SheetId = 0, expires = 0 } = shared.get(params.token) ?? {}
  if (!tenant || expires < Date.now()) return refuse('该链接已过期')
  // The token doesn't say which family the sheet belongs to, so they are asked in turn and the
  // first that has the id wins.
  const family = [orders, sales, returns].find((sheets) =>
    sheets.sheetsOf(tenant).some(({ Id }) => Id === SheetId),
  )
  if (!family) return refuse('单据不存在或已被删除')
  const { header, lines } = family.detail(tenant, SheetId)
  // The header is narrowed to the fields named here, because this call answers people who aren't
  // logged in. A new header field stays hidden until it is added to the reply.
  const { SheetNoFormat, BranchName, ...more } = header as Record<string, unknown>
  const { WarehouseName, CustomerName, WorkerName, Discount, Memo } = more
  const names = { WarehouseName, CustomerName, WorkerName }
  return ok({ Master: { SheetNoFormat, BranchName, ...names, Discount, Memo }, Detail: lines })
}

/** Who locks prices, who has floors, and who settles at once. */
const settingsOf = ({ edition }: Tenant) => ({
  // Short codes are filled up with blanks.
  'WholesaleModifyPrice  ': edition === TenantType.morvel ? 'N' : 'Y',
  IsWhslePriceNotUnderMinSalePrice: edition === TenantType.dalvo ? 'Y' : 'N',
  IsWhslePriceNotUnderPurcPrice: edition === TenantType.varsen ? 'Y' : 'N',
  WhsleAutoSettle: edition === TenantType.quaden ? 'N' : 'Y',
})

export const wholesale: Area = {
  calls: {
    ...familyCalls('api/v1/Whslesale/sheet/se/', orders),
    ...familyCalls('api/v1/Whslesale/sheet/sw/', sales),
    ...familyCalls('api/v1/Whslesale/sheet/sr/', returns),
    ...quotedCalls('api/v1/Whslesale/sheet/sw/', orders, sales),
    ...quotedCalls('api/v1/Whslesale/sheet/sr/', sales, returns),
    'qvtool/clientqvtool/GetWholesaleSetting': ({ tenant }) =>
      ok(Object.entries(settingsOf(tenant)).map(([Code, Value]) => ({ Code, Value }))),
    'qvtool/WholesalePre/CreateQrCode': (ask: Ask<{ SheetId: number }>) =>
      ok({ Token: shareSheet(ask) }),
    'qvtool/WholesalePre/Token': (ask: Ask<{ SheetId: number }>) => ok(shareSheet(ask)),
    'qvtool/WholesalePre/QuerySelectCustomerDetail': ({ tenant, params }: Ask<{ Id: number }>) => {
      const customer = customerOf(tenant, params.Id)
      return customer ? ok({ ...customer, ...debtOf(tenant, customer.Id) }) : refuse('客户不存在')
    },
  },
  openCalls: { 'qvtool/WholesalePre/QuerySheetInfoByCode': showShared },
}
