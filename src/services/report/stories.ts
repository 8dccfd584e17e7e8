/*
 * Fetches the figures of a month, the list of months to choose from and the summary of a year. The
 * month figures share `monthCall`, which hands the `Data` of a reply to the `answer` of the single
 * call, or marks the reply as unusable when there is none. The year comes as a list of keys and
 * values, which `readYear` turns into one record. It takes the names, types and defaults from
 * `noFigures`, and `listPlaces` tells `readList` how to unpack the lists that come as JSON text.
 */
import { call, unusable, withList, type CallRow } from '@/bll/call'
import { isRt } from '@/common/edition'
import { RootType } from '@/common/enums'
import type { ResponseEnvelope } from '@/common/records'
import { percentage } from './query'

interface MonthQuery {
  /** As yyyymm. */
  Month: string
}

interface MonthRow<Data> extends Pick<
  CallRow<MonthQuery, ResponseEnvelope<Data>>,
  'name' | 'key' | 'has'
> {
  /**
   * Gets and returns the `Data` alone, unlike the `answer` of `call`, which handles the whole
   * reply.
   */
  answer?: (data: Data) => Data
  /** What it comes to where the back end leaves it out. */
  none?: Data
}

/** Both back ends tell a month by the same names. */
function monthCall<Data>(path: string, { answer = (data) => data, none, ...row }: MonthRow<Data>) {
  return call<MonthQuery, Data>({
    newer: `api/Report/MonthReport/${path}`,
    older: `qvtool/ClientQVTMonthReport/${path}`,
    isNewer: () => !isRt(),
    hostType: RootType.report,
    // Several go out together, and each part of the screen waits for its own.
    showLoading: false,
    ...row,
    // `none` steps in for undefined only. A null `Data` stays null and is handled as unusable
    // below.
    answer({ Data = none, ...reply }) {
      // An empty list is truthy, so a ranking without rows still passes as a result. Null, 0 and
      // empty text do not. `told` is spread last below, so its fields win over those of the reply.
      const told = Data ? { Data: answer(Data) } : unusable
      return { ...reply, ...told } as ResponseEnvelope<Data>
    },
  })
}

export const getQueryMonth = call<{ Year: string }, { Month: string[] }>({
  name: '获取月度账单',
  key: 'getQueryMonth',
  newer: 'api/Report/MonthReport/QueryMonth',
  older: 'qvtool/ClientQVTMonthReport/QueryMonth',
  isNewer: () => !isRt(),
  hostType: RootType.report,
  cacheTime: 60,
  // The newer back end has the months in `Data.Month`, the older one has the bare list in `Data`.
  // Both end up as { Month: [...] }, with an empty list where nothing came.
  answer: (reply, isNewer) => ({
    ...reply,
    Data: { Month: (isNewer ? reply.Data?.Month : (reply.Data as unknown as string[])) ?? [] },
  }),
})

export const getSaleMonthToMonth = monthCall<{
  Amount: number
  LastAmount: number
  DiffAmount: number
}>('SaleMonthToMonth', {
  name: '获取销售环比月总收入',
  key: 'getSaleMonthToMonth',
  has: { Data: { Amount: 0, LastAmount: 0, DiffAmount: 0 } },
})

export const getSaleMonthProfit = monthCall<{
  SaleProfit: number
  LastSaleProfit: number
  /** Percent. */
  SaleProfitPercent: number
}>('SaleMonthProfit', {
  name: '获取销售利润销售金额',
  key: 'getSaleMonthProfit',
  answer: (data) => ({ ...data, SaleProfitPercent: percentage(data.SaleProfitPercent) }),
  has: { Data: { SaleProfit: 0, LastSaleProfit: 0 } },
})

export const getSaleCount = monthCall<{ SaleCount: number; LastSaleCount: number }>('SaleCount', {
  name: '获取来客数',
  key: 'getSaleCount',
  has: { Data: { SaleCount: 0, LastSaleCount: 0 } },
})

export const getSalePrice = monthCall<{ SalePrice: number }>('SalePrice', {
  name: '获取客单价',
  key: 'getSalePrice',
  has: { Data: { SalePrice: 0 } },
})

export const getMemberSale = monthCall<{
  SaleAmount: number
  MemberAmount: number
  /** Percent. */
  MemberPercent: number
}>('MemberSale', {
  name: '获取会员占比',
  key: 'getMemberSale',
  answer: (data) => ({ ...data, MemberPercent: percentage(data.MemberPercent) }),
})

/** The older back end has the list in a record. */
const itemsOf = <Row>(data: Row[]) =>
  Array.isArray(data) ? data : ((data as { Items?: Row[] }).Items ?? [])

/**
 * With `none` as an empty list, a month without `Data` shows an empty ranking. Without it,
 * `monthCall` would mark the reply as unusable.
 */
export const getSaleAmountItemSort = monthCall<{ ItemName: string; SaleAmount: number }[]>(
  'SaleAmountItemSort',
  { name: '获取消费金额商品排行榜', key: 'getSaleAmountItemSort', answer: itemsOf, none: [] },
)

export const getSaleProfitItemSort = monthCall<{ ItemName: string; Profit: number }[]>(
  'SaleProfitItemSort',
  { name: '获取销售利润商品排行榜', key: 'getSaleProfitItemSort', answer: itemsOf, none: [] },
)

export const getSaleSummary = monthCall<{
  SavingAmount: number
  SaleCount: number
  SaleProfit: number
  SalePrice: number
  /** By the ways to pay. */
  PayItems: { Name: string; Value: number }[]
}>('SaleSummary', {
  name: '获取销售汇总',
  key: 'getSaleSummary',
  // Missing `PayItems` become an empty list. Each value is made a number, so "12.5" gives 12.5 and
  // null gives 0.
  answer: ({ PayItems = [], ...data }) => ({
    ...data,
    PayItems: PayItems.map((item) => ({ ...item, Value: Number(item.Value ?? 0) })),
  }),
})

/** What a year came to. Until the back end tells it, each figure is this. */
const noFigures = {
  TenantName: '**',
  RegisterTime: '',
  UseDay: 0,
  MaximumTurnoverDate: '',
  MaximumTurnover: 0,
  RegisterGoodNum: 0,
  MovingGoodNum: 0,
  NewStoreNum: 0,
  ClosedStoreNum: 0,
  CheckBatchNoes: 0,
  stockAmount: 0,
  NormalStockQty: 0,
  AbnormalStockQty: 0,
  FirstRegisterMemberDate: '',
  FirstRegisterMemberName: '**',
  TotalMembership: 0,
  MemberSavingQty: 0,
  AccruingSavingAmount: 0,
  AccruingSavingKeepAmount: 0,
  /** Suppliers, and how many of them were bought from. */
  RegisterSupplier: 0,
  OccurPurchaseQty: 0,
  SupplierPurchaseAmount: 0,
  /** New wholesale customers, and how many bought. */
  RegisterSupplierQty: 0,
  OccurWholesaleQty: 0,
  OccurWholesaleAmount: 0,
  AccruingDealQty: 0,
  AccruingAmount: 0,
  AnnualSales: 0,
  Profit: 0,
  /** Percent. */
  GrossProfitRate: 0,
}

/** Where each list lies in its text, and which fields of its records tell the name and the value. */
const listPlaces = {
  MostFrequentCooperation: 'MostFrequentCooperations Cooperation CooperationName Amount',
  MostCooperateWholesale: 'MostCooperateWholesales Wholesale WholesaleName Amount',
  IncomeComposition: 'IncomeTypes Income Type Amount',
  CategorySales: 'CategorySales Sale CategoryName SaleAmount',
  MonthIncome: 'MonthIncomes Income SaleMonth SaleAmount',
  MonthDealNum: 'MonthDealNums DealNum SaleMonth SaleAmount',
  MonthGuest: 'MonthGuests Guest SaleMonth SaleAmount',
  MemberDealAmount: 'MemberDealAmounts DealAmount SaleMonth SaleAmount',
  MemberSavingAmount: 'MemberSavingAmount SavingAmount SaleMonth SaleAmount',
}

interface NamedValue {
  name: string
  value: number
}

/**
 * Built from the two tables above, so a key added to either joins both this type and what
 * `readYear` returns. The type of a figure follows from its default.
 */
export type YearFigures = typeof noFigures & Record<keyof typeof listPlaces, NamedValue[]>

/** A list that is damaged or missing is empty. A single record stands for a list of one. */
function readList(text: string, place: string): NamedValue[] {
  // The four words are the outer key, the inner key, the name field and the value field. For
  // `IncomeComposition` the records lie at IncomeTypes.Income, and each gives its `Type` as name
  // and its `Amount` as value.
  const [outer = '', inner = '', name = '', value = ''] = place.split(' ')
  try {
    const found = (JSON.parse(text) as Record<string, Record<string, unknown>>)[outer]?.[inner]
    // Wrapping and flattening by one level brings three cases together: a list stays as it is, a
    // single record becomes a list of one, and null or undefined becomes an empty list.
    const records = [found ?? []].flat() as Record<string, unknown>[]
    // A value that can't be read as a number counts as 0, so no NaN gets out.
    return records.map((row) => ({ name: String(row[name]), value: Number(row[value]) || 0 }))
  } catch {
    // Empty text ends up here too, since `JSON.parse` throws on it, and that is what `readYear`
    // passes for a key that wasn't sent. A null among the records also throws, which empties the
    // whole list.
    return []
  }
}

interface Entry {
  Key: string
  Value?: string | number | null
}

function readYear(entries: Entry[]): YearFigures {
  // Where a key comes twice, the later entry wins. A null value becomes empty text, which the next
  // step treats as missing.
  const values = Object.fromEntries(entries.map(({ Key, Value }) => [Key, Value ?? '']))
  const figures = Object.entries(noFigures).map(([key, none]) => {
    // `||` rather than `??`, so that empty text falls back to the default as well.
    const value = values[key] || none
    // The default decides the type: "120" for `UseDay` becomes the number 120, and text that isn't
    // a number becomes 0. Where the default is text, the value is kept as text.
    return [key, typeof none === 'number' ? Number(value) || 0 : String(value)]
  })
  const lists = Object.entries(listPlaces).map(([key, place]) => [
    key,
    readList(String(values[key] ?? ''), place),
  ])
  const year = Object.fromEntries([...figures, ...lists]) as YearFigures
  // Comes last because `percentage` is to work on the number made above, not on the raw entry.
  return { ...year, GrossProfitRate: percentage(year.GrossProfitRate) }
}

export const getYearReport = call<{ Year: string }, YearFigures>({
  name: '获取年报汇总',
  key: 'getYearReport',
  newer: 'api/Report/YearReport/GetData',
  older: 'qvtool/ClientQVTYearReport/GetData',
  isNewer: () => !isRt(),
  hostType: RootType.report,
  cacheTime: 86_400,
  answer(reply) {
    // `readYear` maps over the entries, so `Data` has to be a list before it gets there. From an
    // empty one come the defaults and empty lists.
    const told = withList(reply as ResponseEnvelope as ResponseEnvelope<Entry[]>)
    return { ...told, Data: readYear(told.Data) }
  },
})
