import type { GoodsFile } from '@/bll/goodsFile/file'
import { findOnFile } from '@/bll/goodsFile/sources'
import { eventEmit } from '@/common/broadcast'
import { toNothing } from '@/common/failures'
import { nameIn, type NewGoods } from '@/common/pickers'
import type { ResponseEnvelope } from '@/common/records'
import { session } from '@/common/session'
import { refused } from '@/common/succeeded'
import { tellUnknownResult } from '@/common/unknownResult'
import { exposeOperations, open, redirect } from '@/common/wxp'
import { measureFlags } from '@/services/product/goodsTypes'

export const EDITOR = 'pages/pageGoods/goodsFilesNew/goodsFilesNew'
const SUCCESS = 'pages/pageGoods/goodsFilesSuccess/goodsFilesSuccess'
const FILES = 'pages/pageGoods/goodsEdit/goodsEdit'

/** What the success screen tells of a new goods. */
export interface GoodsSaveSummary {
  Id: number
  ItemCode: string
  Name: string
  Mnemonic: string
  CategoryName: string
  SalePrice: number
  WholesaleData: number
  MeasureName: string
  UnitName: string
  VendorName: string
  StockQty: number
}

const summaryOf = (file: GoodsFile, Id: number): GoodsSaveSummary => ({
  Id,
  ItemCode: file.Code,
  Name: file.Name,
  Mnemonic: file.Mnemonic,
  CategoryName: file.CategoryName,
  SalePrice: Number(file.SalePrice),
  WholesaleData: Number(file.TradePrice),
  MeasureName: nameIn(measureFlags, file.MeasureFlag),
  UnitName: file.UnitName,
  VendorName: file.VendorName,
  StockQty: Number(file.StockQty) || 0,
})

/** After a lost answer, those who may open the goods files can look there. */
export function useLookAtFiles() {
  if (session.goodEditUse) exposeOperations({ showResults: () => open(FILES) })
}

/** A copy's editor is done with; the other one stays beneath, ready for the next goods. */
export function showSaved(file: GoodsFile, id: number, isCopy: boolean) {
  const show = isCopy ? redirect : open
  show(SUCCESS, { params: summaryOf(file, id), tag: 0 })
}

type Filed = ResponseEnvelope<{ ItemId: number } | null>

/**
 * Sends a new goods. Where the answer got lost, the next save of the same looks first whether it is on
 * file: the back end would refuse its code, and a document that had it filed would go without it.
 */
export function useFiling<Reply extends Filed>() {
  let unanswered = ''
  return async (file: GoodsFile, send: () => Promise<Reply | undefined>) => {
    const entered = JSON.stringify(file)
    const stored = entered === unanswered ? await findOnFile(file.Code) : null
    if (stored === undefined) return undefined
    // A colleague may have filed the code meanwhile.
    if (stored?.Name === file.Name && Number(stored.SalePrice) === Number(file.SalePrice)) {
      return { Code: 0, Data: { ItemId: Number(stored.Id) } } as Reply
    }
    const reply = await send().catch(toNothing)
    unanswered = reply?.Code || reply?.Data?.ItemId ? '' : entered
    return reply
  }
}

/**
 * The id of a new goods, from the answer to its saving. Where there is none, the operator has been
 * told why, or that nobody knows.
 */
export async function idOfNew(reply: Filed | undefined) {
  if (refused(reply, '请求失败')) return undefined
  eventEmit('updateSalePrice')
  if (!reply) return undefined
  if (!reply.Data?.ItemId) await tellUnknownResult()
  return reply.Data?.ItemId
}

/** What a document gets back that had a goods filed. */
export const newGoodsOf = (file: GoodsFile, ItemId: number): NewGoods => ({
  ItemId,
  ItemCode: file.Code,
  ItemName: file.Name,
  SalePrice: Number(file.SalePrice),
  PurcPrice: Number(file.PurcPrice) || 0,
})

/** A goods that costs nothing spoils the margins, unless its supplier sells it here himself. */
export const asksAboutCost = ({ PurcPrice, BusinessWay }: GoodsFile) =>
  Number(PurcPrice) === 0 && BusinessWay !== 2

export const COST_QUESTION = '当前商品进价为0，将会造成毛利异常，是否继续保存？'
