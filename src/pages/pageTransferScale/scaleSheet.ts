import dayjs from 'dayjs'
import { changedOnto } from '@/common/changedOnto'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { useOptions, type Options } from '@/common/wxp'
import { useLoaded } from '@/kit/useLoaded'
import { enteredOnto } from '@/kit/goods/enteredOnto'
import type { SheetFamily } from '@/kit/sheet/family'
import {
  DeleteTransferScaleSheet,
  QueryTransferScaleSheet,
  QueryTransferScaleSheetDetail,
  type ScaleGoods,
  type TransferScaleSheetRecord,
} from '@/services/transferScale'
import { dateAdd, type DateLike } from '@/utils/date'

const route = (screen: string) => `pages/pageTransferScale/${screen}/${screen}`

/** Price lists for the scales of a branch. */
export const scaleSheet = {
  name: '传秤单',
  routes: {
    list: route('transferScaleOrder'),
    query: route('transferOrderQuery'),
    form: route('transferOrderAdd'),
    cart: route('transferOrderCommit'),
    detail: route('transferOrderDetail'),
    success: route('transferSuccess'),
  },
  points: {
    list: '传秤单单据列表',
    query: '传秤单单据查询条件',
    detail: '传秤单详情',
    success: '传秤单成功页',
  },
  list: {
    load: QueryTransferScaleSheet,
    remove: ({ Id }) => DeleteTransferScaleSheet({ SheetId: Id }),
  },
  success: {
    title: '提交成功',
    facts: ({ BranchName }) => [{ label: '生效门店', value: BranchName }],
    ways: ['detail', 'again'],
  },
} satisfies Omit<SheetFamily, 'code' | 'lines' | 'saving' | 'detail'>

export type ScaleHeader = Omit<TransferScaleSheetRecord, 'QVTransferScaleSheetDetail'>

export interface ScaleSheet {
  header: ScaleHeader
  lines: ScaleGoods[]
  /** As the operator knows it, once it is stored. */
  SheetNo?: string
  isApproved?: boolean
}

/** What the editor and the detail are opened with: a new price list, or a stored one. */
interface ScaleOptions extends Options {
  sheet?: ScaleSheet
  sheetId?: number
  sheetBranchId?: number
}

export function useScaleSheet() {
  const { sheet, sheetId, sheetBranchId } = useOptions<ScaleOptions>()
  const SheetId = Number(sheetId)
  const BranchId = Number(sheetBranchId) || session.homeselectBranchId
  return useLoaded(async () => (sheet || !SheetId ? sheet : loadScaleSheet({ SheetId, BranchId })))
}

/** The stored price list as it is now. Without one, the operator has been told why. */
export async function loadScaleSheet(
  ask: Parameters<typeof QueryTransferScaleSheetDetail>[0],
): Promise<ScaleSheet | undefined> {
  const reply = await QueryTransferScaleSheetDetail(ask)
  if (!succeeded(reply)) return undefined
  const { QVTransferScaleSheet: stored, QVTransferScaleSheetDetail: goods } = reply.Data
  return {
    header: {
      BranchId: stored.BranchId,
      ...momentOf(stored.EffectiveDate),
      Id: String(ask.SheetId),
      SheetType: stored.SheetType,
      IsClearingScale: stored.IsClearingScale,
    },
    lines: ticked(goods),
    SheetNo: stored.SheetNoFormat,
    isApproved: stored.Status === 1,
  }
}

/** Goods are on a price list or not: nothing else is counted. */
export const ticked = (goods: ScaleGoods[]): ScaleGoods[] =>
  goods.map((line) => ({ ...line, Qty: 1 }))

export type Moment = Pick<ScaleHeader, 'EffectiveDate' | 'EffectiveTime'>

export const momentFields = [
  { field: 'EffectiveDate', label: '生效日期', mode: 'date' },
  { field: 'EffectiveTime', label: '生效时间', mode: 'time' },
] as const

export function momentOf(date: DateLike): Moment {
  const moment = dayjs(date)
  return { EffectiveDate: moment.format('YYYY-MM-DD'), EffectiveTime: moment.format('HH:mm') }
}

/** A price list as it is `now`, with what was ticked and set `here` since it `was` otherwise. */
export const scaleOnto = (now: ScaleSheet, here: ScaleSheet, was: ScaleSheet): ScaleSheet => ({
  header: changedOnto(now.header, here.header, was.header, [['EffectiveDate', 'EffectiveTime']]),
  lines: enteredOnto(now.lines, here.lines, was.lines, ({ ItemId }) => ItemId),
})

/** Time enough to choose the goods, and for the back end to take it. */
export const soon = () => momentOf(dateAdd(new Date(), 'n', 2))

export const recordOf = (header: ScaleHeader, lines: ScaleGoods[]): TransferScaleSheetRecord => ({
  ...header,
  QVTransferScaleSheetDetail: lines.map(({ DetailSheetId, ItemId, Price }) => ({
    Id: DetailSheetId,
    TransferScaleItemId: ItemId,
    SpecialPrice: Price,
  })),
})
